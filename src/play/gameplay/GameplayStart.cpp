/*
 * Brings a loaded level up to the player's first shot. Phase one shows the board, by lowering the
 * camera to y 0 or, in a second attack, by sliding the board down. Phase two then shows panels and
 * goal, waits for the first bubbles and starts the boosts, whose callback leads through ShowHelp
 * to LetPlayerBegin. The banner's end runs beside this on its own timer. The steps share
 * camMoveStartTime and camMoveTime, gamePaused and the touch and pause switches, so these must be
 * set in that order.
 */
#include "analytics/GoalManager.h"
#include "board/IBubbleBoard.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/birds/HatchlingSpine.h"
#include "characters/creatures/ChariotController.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "core/QivLibSetting.h"
#include "core/helpers/QivExtensions.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/picture/Camera.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "map/MapFlow.h"
#include "map/QivLoading.h"
#include "map/world/MovingQueue.h"
#include "monetization/ads/AdvManager.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/hud/LevelControls.h"
#include "play/launcher/NewBallHelper.h"
#include "play/launcher/ShotsForVideo.h"
#include "play/menus/SpecialFruitsUiShow.h"
#include "ui/buttons/QivEscapeButton.h"

namespace {

// A camera that starts at y 10 takes 5.5 seconds.
constexpr float secondsPerUnit = 0.55f;  // of the way from the top of the board
constexpr float bannerTime = 3.5f;       // the goal is told before play begins

// An object keeps one MovingQueue: the first move adds it and later moves reuse it.
void MoveTo(GameObject* object, Vector3 place, float seconds) {
  const Ref<MovingQueue> queue = object->Get<MovingQueue>();
  (queue ? queue : Ref<MovingQueue>(object->Add<MovingQueue>()))->moveTo(place, seconds, false);
}

// Play happens at y 0; x and z stay as the camera has them.
Vector3 CameraAtPlay() {
  const Vector3 place = Camera::Main()->gameObject->Position();
  return {place.x, 0, place.z};
}

void LowerCamera(float seconds) { MoveTo(Camera::Main()->gameObject, CameraAtPlay(), seconds); }

void PlaceCamera() { Camera::Main()->gameObject->SetPosition(CameraAtPlay()); }

// The first match wins, so the kinds of level asked by GlobalData come before the mode. A dragon
// level is told apart only within the collecting modes; with another mode it gets that mode's
// goal. Whatever matches nothing counts as a bird rescue.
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
  if (mode == GameMode::ChariotMode) return goals.SetBeeCount();
  goals.ShowRescueBirdUI();
}

bool CollectsInBasket() {
  return !GlobalData::IsDragonLevel() && !GlobalData::IsLeadTheBirdLevel() && !GlobalData::IsFeedTheBakerLevel() &&
         !GlobalData::IsFeedTheHamsterLevel() && !GlobalData::IsBigBirdLevel() && !GlobalData::IsChariotLevel();
}

}  // namespace

// ---- The board is shown from its top down ----

Task<> GameplayController::StartTheGamePhase1() {
  allLoadingDone = true;
  // HasInstance is asked again at each check, so a loading screen that goes away in the meantime
  // also ends the wait.
  co_await Until([] { return !QivLoading::HasInstance() || QivLoading::Instance()->IsSnowFlakeHidden(); });
  GoldPiggyBankManager::Instance()->ResetCoinRewardOnNewGameStart();
  if (MapFlow::IsSecondWitchAttack) {
    // Taken from boardOrigPos, because the board itself is about to be put 5 units higher.
    startingBubbleBoardPosY = boardOrigPos.y;
    PlaceCamera();
    boardOrigPos.x = _bubbleBoard->gameObject->Position().x;  // centred once all bubbles were there
    // The board and the pool of bubbles start from the same place and move alike, so they stay
    // together. The slide takes 2 seconds but the wait below only 1.5, so phase two begins while
    // they still settle.
    for (GameObject* part : {_bubbleBoard->gameObject, BubblePoolHandler::Instance()->gameObject}) {
      part->SetPosition(boardOrigPos + Vector3{0, 5, 0});
      MoveTo(part, boardOrigPos, 2);
    }
    co_await Seconds(1.5);
  } else {
    startingBubbleBoardPosY = _bubbleBoard->gameObject->Position().y;
    origY = Camera::Main()->gameObject->Position().y;
    camMoveTime = origY * secondsPerUnit;
    // The clock starts before the half second of rest, so by the regular end of this phase
    // RestOfCameraMove finds nothing left and gives its minimum.
    camMoveStartTime = static_cast<float>(Time::Game());
    co_await Seconds(0.5);
    LowerCamera(camMoveTime);
    co_await Seconds(camMoveTime);
  }
  startGamePhase1Ended = true;
  StartTask(StartTheGamePhase2());
}

// ---- Goal, first bubbles, boosts, help; then the player may shoot ----

Task<> GameplayController::StartTheGamePhase2() {
  // Read once, so that every branch below agrees whatever happens to the flag during the waits.
  const bool isSecondAttack = MapFlow::IsSecondWitchAttack;
  gameObject->SetPosition({});
  if (!isSecondAttack) {
    const float rest = RestOfCameraMove();
    LowerCamera(rest);
    // The extra 0.2 seconds let the move finish before PlaceCamera sets the exact height.
    co_await Seconds(rest + 0.2f);
    CheckEventItemsToAdd();
  }
  PlaceCamera();
  GameplayAnimReporter::Instance()->GameStarting();
  if (!isSecondAttack) {
    co_await Seconds(QivLibSetting::IsAmazonUnderground() ? 2.5 : 0.5);
    ShowPanels();
  }
  // This returns at once, while the banner stays for bannerTime. Play therefore counts as started
  // below about 3 seconds before EndGoal lifts gamePaused.
  ShowGoal();
  co_await Seconds(0.5);

  gameStarted = true;
  CreateBubbleBullet(0);
  // Boosts start only when the launcher has both its loaded and its waiting bubble and the
  // settings no longer hold things up.
  co_await Until([this] { return HasLoadedBubble(); });
  co_await Until([this] { return HasWaitingBubble(); });
  co_await Until([this] { return WaitForSettingClose(); });
  co_await Seconds(0.4);

  const auto boosts = BoostManager::Instance();
  boosts->MarkPreLevelBoostUsed();
  // Help is handed over as a callback, so this task doesn't wait for it and the lines below may
  // run before or after the lesson.
  boosts->LevelStarted(0.25f, true, {this, &GameplayController::ShowHelp});
  OnAimSettingUpdate();
  if (isDragonLevel) gameSceneController->SpawnTensionObject();
  co_await NextFrame();
  if (AdvManager::Instance()->CanShowBannerAd()) AdvManager::Instance()->ShowBanner(0);
  // Only the height changes: the text goes a quarter unit above the count of remaining bubbles.
  const Vector3 place = subTextRoot->Position();
  subTextRoot->SetPosition({place.x, txtRemainingBubble->gameObject->Position().y + 0.25f, place.z});
}

// A touch lets what is left of the way go by faster.
float GameplayController::RestOfCameraMove() {
  // With a way of 5.5 seconds, a call 1 second after the start gives 4.5 / 2.5 = 1.8 seconds. The
  // limits keep a finished way at 0.5 and a very long one at 3. A negative start means that no
  // move was timed yet, so the whole way counts from now.
  const auto now = static_cast<float>(Time::Game());
  if (camMoveStartTime < 0) camMoveStartTime = now;
  return std::clamp((camMoveStartTime + camMoveTime - now) / 2.5f, 0.5f, 3.0f);
}

void GameplayController::ShowPanels() {
  for (const auto& curtain : {leftCurtain, rightCurtain}) QivExtensions::SafeSetActive(curtain, true);
  gameSceneController->ShowTopPanel(true, true);
  gameSceneController->ShowBottomPanel(true, true);
  SetEnableSpritePip(true);
  QivExtensions::SafeSetActive(bottomBalls, true);
  txtRemainingBubble->gameObject->SetActive(true);
  ShowBasket();
  if (GlobalData::IsLeadTheBirdLevel() && !isDragonLevel) {
    QivExtensions::SafeSetActive(gameSceneController->motherBird, true);
    if (const auto egg = gameSceneController->hatchling) egg->PlayFullEggAnim();
  }
  if (HasChariot()) ChariotController::Instance()->InitilizeChariot(requiredSquirrel);
  // Touches rest from here until LetPlayerBegin. A second attack skips this method, so ShowHelp
  // gives touches back itself.
  SetIsGameTouchActive(false);
}

// Fruit babies and pets land where the basket would be, but it isn't to be seen.
void GameplayController::ShowBasket() {
  const auto basket = gameSceneController->basket;
  // The basket is switched on or off first; for the two kinds of level below its pictures are then
  // made transparent instead, including those on inactive children, which could otherwise appear
  // later.
  basket->SetActive(CollectsInBasket());
  if (!GlobalData::IsFrootyFlyoutRescuableLevel() && !GlobalData::IsPetRescuableLevel()) return;
  for (const auto& picture : basket->GetAllBelow<SpriteRenderer>(Search::InactiveToo)) picture->color.a = 0;
}

// Nothing is loaded before the banner has gone.
void GameplayController::ShowGoal() {
  ShotsForVideo::TakeOwed();
  const auto banner = gameSceneController->inGameTutorial, panel = gameSceneController->topBgShow;
  // With extra bubbles still to be given in a collecting level the banner stays hidden, but it is
  // filled in all the same and its time still runs, since EndGoal hands out the bubbles.
  const bool waitsForShots = QivExtensions::IsCollectible(gameMode) && ItemManager::PLUS_BUBBLES > 0;
  banner->gameObject->SetActive(!waitsForShots);
  for (const auto& goals : {panel, banner}) {
    ShowKindOfGoal(*goals, gameMode);
    goals->SetFruitColor();
  }
  gamePaused = true;
  Tween::Call(bannerTime, {this, &GameplayController::EndGoal}, gameObject);
  inGameBottomHUD->ShiftHUDForBannerAd(AdvManager::Instance()->CanShowBannerAd());
}

void GameplayController::EndGoal() {
  gamePaused = false;
  StartTheGamePhase2Continue();
  // The stored count is emptied before the bubbles are given, so 5 owed bubbles are added once and
  // 0 is what gets saved.
  if (const int gift = std::exchange(*ItemManager::PLUS_BUBBLES, 0); gift > 0) AddMoreBall(gift, true);
  ItemManager::Instance()->SavePlusBubbles();
  // One start uses up one of these at most, however many the player owns.
  if (ItemManager::PLUS_TEN_BUBBLES > 0) {
    AddMoreBall(AppConfig::ADD_TEN_BALLS, true);
    ItemManager::Instance()->SpendPlusTenBubbles(1);
  }
}

void GameplayController::StartTheGamePhase2Continue() { gameSceneController->inGameTutorial->Close(); }

// A lesson stops the game, and one on a boost needs a fruit in the launcher whose place it can take.
static Task<> ShowHelpOnceLoaded(Ref<GameplayController> level, Action<> onClosed) {
  // The end of the game also ends this wait, as no bubble may come after it. In that case no
  // lesson is shown and onClosed is not called.
  co_await Until([level] { return level->HasLoadedBubble() || level->gameEnded; });
  if (!level->gameEnded) level->newBallHelper->ShowLevelHelp(onClosed);
}

void GameplayController::ShowHelp() {
  if (MapFlow::IsSecondWitchAttack) {  // the help was closed in the first, and won't call back
    SetIsGameTouchActive(true);
    canPause = true;
  } else {
    newBallHelper->gameObject->SetActive(true);  // closing the lesson on the splash has put it away
  }
  StartTask(ShowHelpOnceLoaded(Ref<GameplayController>(this), {this, &GameplayController::LetPlayerBegin}));
}

// Undoes what held the player back: touches, the bottom panel, pausing, and last the settings
// button with its back key. A scene without that button is done before the last step.
void GameplayController::LetPlayerBegin() {
  if (GoalManager::HasInstance()) GoalManager::Instance()->TutorialClosed(GlobalData::Level);
  SetIsGameTouchActive(true);
  gameSceneController->EnableBottomPanelRaycast(true);
  canPause = true;
  const auto settings = gameSceneController->settingButton;
  if (!settings) return;
  if (const auto backKey = settings->gameObject->Get<QivEscapeButton>()) backKey->SetEnabled(true);
  settings->SetEnabled(true);
}
