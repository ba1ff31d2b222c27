/*
 * Starts play in two phases: the first waits for the loading screen to clear, and the second sets
 * up camera, panels and goal and asks for the first bubble. ShowGoal schedules EndGoal, which
 * closes the banner and hands out extra balls after bannerTime. Pausing is allowed only once both
 * bubbles are in place.
 */
#include "characters/GameplayAnimReporter.h"
#include "config/GlobalData.h"
#include "core/QivExtensions.h"
#include "economy/ItemManager.h"
#include "engine/picture/Camera.h"
#include "engine/text/Text.h"
#include "engine/world/Tween.h"
#include "map/QivLoading.h"
#include "play/GameSceneController.h"
#include "play/GameplayController.h"
#include "play/SpecialFruitsUiShow.h"

namespace {

constexpr float bannerTime = 3.5f;  // the goal is told before play begins

// The kind of level is tested before the mode, so the order matters: a dragon level in Fruits mode
// shows rotten fruits, not the usual ones. Whatever matches nothing is a bird rescue.
void ShowKindOfGoal(SpecialFruitsUiShow& goals, GameMode mode) {
  if (GlobalData::IsBigBirdLevel()) {
    goals.ShowHamster();
    return goals.ShowHamsterUI();
  }
  if (GlobalData::IsFeedTheHamsterLevel()) return goals.ShowBurgerUI();
  if (GlobalData::IsLeadTheBirdLevel()) return goals.SetLeadTheBirdCount();
  if (QivExtensions::IsCollectible(mode)) {
    if (GlobalData::IsDragonLevel()) return goals.ShowRottenFruitsUI();
    return mode == GameMode::Fruits ? goals.ShowFruitsUI() : goals.ShowCollectJamUI();
  }
  if (mode == GameMode::Frooty) return goals.ShowFrootyUI();
  if (mode == GameMode::ResuablePet) return goals.ShowPetsUI();
  goals.ShowRescueBirdUI();
}

bool CollectsInBasket() {
  return !GlobalData::IsDragonLevel() && !GlobalData::IsLeadTheBirdLevel() && !GlobalData::IsFeedTheBakerLevel() &&
         !GlobalData::IsFeedTheHamsterLevel() && !GlobalData::IsBigBirdLevel() && !GlobalData::IsChariotLevel();
}

}  // namespace

Task<> GameplayController::StartTheGamePhase1() {
  allLoadingDone = true;
  co_await Until([] { return !QivLoading::HasInstance() || QivLoading::Instance()->IsSnowFlakeHidden(); });
  startGamePhase1Ended = true;
  StartTask(StartTheGamePhase2());
}

Task<> GameplayController::StartTheGamePhase2() {
  const Ref<GameObject> camera = Camera::Main()->gameObject;
  const Vector3 place = camera->Position();
  // Only the height is reset; x and z stay as they were.
  camera->SetPosition({place.x, 0, place.z});
  GameplayAnimReporter::Instance()->GameStarting();
  gameSceneController->ShowTopPanel(true, true);
  gameSceneController->ShowBottomPanel(true, true);
  txtRemainingBubble->gameObject->SetActive(true);
  gameSceneController->basket->SetActive(CollectsInBasket());
  ShowGoal();
  gameStarted = true;
  CreateBubbleBullet(0);
  co_await Until([this] { return HasLoadedBubble() && HasWaitingBubble() && WaitForSettingClose(); });
  OnAimSettingUpdate();
  canPause = true;
}

// Nothing is loaded before the banner has gone.
void GameplayController::ShowGoal() {
  const auto banner = gameSceneController->inGameTutorial, panel = gameSceneController->topBgShow;
  // In a collecting level with extra bubbles to give, the banner stays hidden, but EndGoal still
  // runs after the same delay.
  const bool waitsForShots = QivExtensions::IsCollectible(gameMode) && ItemManager::PLUS_BUBBLES > 0;
  banner->gameObject->SetActive(!waitsForShots);
  for (const auto& goals : {panel, banner}) {
    ShowKindOfGoal(*goals, gameMode);
    goals->SetFruitColor();
  }
  gamePaused = true;
  Tween::Call(bannerTime, {this, &GameplayController::EndGoal}, gameObject);
}

void GameplayController::EndGoal() {
  gameSceneController->inGameTutorial->Close();
  const auto items = ItemManager::Instance();
  // The count is set to zero as it is read, so the gift is given once. With 5 extra bubbles and a
  // pack of ten, 5 balls are added here and 10 below.
  if (const int gift = std::exchange(*ItemManager::PLUS_BUBBLES, 0); gift > 0) AddMoreBall(gift, true);
  if (ItemManager::PLUS_TEN_BUBBLES > 0) {
    AddMoreBall(10, true);
    items->SpendPlusTenBubbles(1);
  }
}
