/*
 * Builds a level up and takes it down again. Initialize clears the play before, loads the level,
 * makes the board, reads the record and then starts the parts that depend on it, while OnDisabled
 * unsubscribes and CleanUp gives the bubbles and the board back. Shots are added through
 * AddMoreBall, either silently during setup or as a visible flight during play.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/birds/HatchlingSpine.h"
#include "characters/birds/MotherBirdSpine.h"
#include "characters/creatures/AnimalWalk.h"
#include "characters/creatures/ChariotController.h"
#include "characters/creatures/HamsterManager.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "core/helpers/Extensions.h"
#include "economy/ItemManager.h"
#include "economy/boosts/AddBubbles.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "engine/animation/Animator.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/records/EnumNames.h"
#include "engine/text/Text.h"
#include "engine/world/Tween.h"
#include "events/keyrush/KeyProgressionUI.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/timed/LevelNews.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/GameSceneController.h"
#include "play/effects/BonusBubbleEffect.h"
#include "play/gameplay/GameplayController.h"
#include "play/gameplay/GameplayScoreBoard.h"
#include "play/hud/LanternHandler.h"
#include "play/hud/LevelControls.h"
#include "play/launcher/AimingController.h"
#include "play/launcher/Canon.h"
#include "play/launcher/NewBallHelper.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"

namespace {

void Hide(const Ref<GameObject>& object) {
  if (object) object->SetActive(false);
}

}  // namespace

void GameplayController::Initialize() {
  BeginAnew();
  GlobalData::LoadLevelData();
  MakeBoard();
  // Without a record there are no shots, targets or goal, so the setup ends before the level is
  // reported as started or a life is taken.
  if (!ReadLevelRecord()) {
    QivLog::Error(std::to_string(GlobalData::Level) + " current level data not found");
    MapGameSceneTransitioner::Instance()->LeaveUnplayableLevel();
    return;
  }
  // Needs the star targets that ReadLevelRecord has just stored.
  scoreBoard->Initialize();
  if (animalWalk) animalWalk->Begin();
  if (!IsEventLevel()) LevelUpMonitor::Instance()->LevelStarted(GlobalData::Level);
  AddExtraShots(IsEventLevel() ? 0 : LevelUpMonitor::Instance()->GetExtraBalls(GlobalData::Level));
  // Taken after the extra shots, so that they count as part of the allotment.
  allottedBubbles = remainBubbleShoot;
  LevelUpMonitor::UseKeptHelp();
  isDragonLevel = GlobalData::IsDragonLevel();
  isBossDeathAnimationStart = !isDragonLevel;
  ReportLevelStart(false);
  LevelPlayedTimes->Set(GlobalData::Level, LevelPlayedTimes->Get(GlobalData::Level) + 1);

  gameSceneController->EnableBottomPanel(true);
  UpdateHUD();
  _bubbleBoard->InitBubbleBoard();
  LanternHandler::Instance()->Init();
  ResetArrow();
  KeyProgressionUI->UpdateHUD();
  TensionObjectSetActive(false);
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) LoveTaleHandler::Instance()->DeductOneLife();
  gameSceneController->EnableSidePanels(true);
  newBallHelper->gameObject->SetActive(true);
  // These events are static and outlive this object, so each subscription has its counterpart in
  // OnDisabled. Add or remove them in pairs.
  AimingController::OnAimSettingUpdate->AddOnce(this, &GameplayController::OnAimSettingUpdate);
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &GameplayController::OnSceneSwitched);
  Bubble::KeyGained->AddOnce(this, &GameplayController::ShowKey);
}

// Nothing is left of the play before.
void GameplayController::BeginAnew() {
  // Tasks and delayed calls go first, or a late one from the play before could write into the
  // state that is reset below.
  StopTasks();
  Tween::Cancel(gameObject);
  bonusBubbleEffect->Stop();
  // Assigns just the LevelPlay part of the controller, which puts its members back to their
  // defaults and leaves the scene references alone. A new field that must not survive a replay
  // belongs in LevelPlay.
  static_cast<LevelPlay&>(*this) = {};
  SetIsGameTouchActive(true);
  for (const auto& entry : EnumEntries<BoostType>()) {
    const auto boost = static_cast<BoostType>(entry.value);
    if (!Extensions::IsPreLevelBoost(boost)) continue;
    preLvlBoosterActivated.Set(boost, false);
    preLvlBoosterApplied.Set(boost, false);
  }
  SetBubbleOrder();
  HideAim();
  canon->RotateCanon(90);
  if (ChariotController::HasInstance()) ChariotController::Instance()->Reset();
  // Has to be straight again before MakeBoard hangs the next circular board on it.
  rotatorBoard->SetLocalRotation({});
  gameSceneController->ShowLeftRightPanels();
  newBallHelper->Init();
  inGameBottomHUD->ShiftHUDForBannerAd(false);
  addTenBubbles->Reset();
  addThreeBubbles->Reset();
  GameplayAnimReporter::Instance()->GameLoaded();

  txtRemainingBubble->gameObject->SetActive(false);
  Hide(InfiniteBalls);
  Hide(spritePipObject);
  if (hamsterSpin) hamsterSpin->Rest();
  Hide(mp_Popup);
  Hide(KeyProgressionUI->gameObject);
  Hide(gameSceneController->coinBonanzaGroup);
  LevelNews{LevelNews::SetUp, GlobalData::Level}.Tell();
  // The background and the HUD layer are put back here too, since stopping the tasks may have cut
  // off the splash boost before ClosePaintTray did it.
  gameBGTop->color = {0, 0, 0, 20 / 255.0f};
  gameSceneController->SetHudCanvasLayer("Default", 25);
  for (const auto& description : mp_Descriptions) Hide(description);
  for (const auto& bottle : mp_Bottles) {
    Hide(bottle);
    // PaintBurstEffect switches the animator on when its bucket is chosen. The bottle has just
    // been hidden, hence the search among inactive objects.
    if (const auto animator = bottle->GetBelow<Animator>(Search::InactiveToo)) animator->SetEnabled(false);
  }
}

// The board of circular levels hangs in the middle, on what turns it. The bubbles have the same parent as the board.
void GameplayController::MakeBoard() {
  GameObject* board = GameObject::Copy(*bubbleBoardPrefab);
  if (GlobalData::IsCircularLevel()) {
    board->SetPosition({-2.11f, 7.65f, -0.01f});
    board->SetParent(rotatorBoard.Get());
  }
  _bubbleBoard = board->Get<IBubbleBoard>();
  const auto pool = BubblePoolHandler::Instance();
  pool->gameObject->SetParent(board->Parent());
  pool->gameObject->SetLocalPosition(board->LocalPosition());
}

// Writes to the controller after both checks have passed, so a false result leaves the freshly
// reset values as they were.
bool GameplayController::ReadLevelRecord() {
  const int level = GlobalData::GetCurrentLevelMapped(GlobalData::Level, false);
  const auto* record = GlobalData::LevelConfigDataMap->Find(level);
  if (!GlobalData::IsValidLevel() || !record) return false;
  requiredSquirrel = (*record)->SquirrelBirds;
  remainBubbleShoot = (*record)->Balls;
  starTargets = {(*record)->StarOneScore, (*record)->StarTwoScore, (*record)->StarThreeScore};
  gameMode = GlobalData::GetLevelGameMode();
  levelType = GlobalData::GetLevelType();
  return true;
}

// Limits the help or handicap to a share of the level's own shots, cut to whole shots towards
// zero. If the shares were -0.5 and 0.5, a level of 25 shots would allow -12 to 12, and a figure
// of 15 would become 12.
void GameplayController::AddExtraShots(int figure) {
  const auto own = static_cast<float>(remainBubbleShoot);
  const auto fewest = static_cast<int>(AppConfig::MAX_SUB_PERCENT * own);
  const auto most = static_cast<int>(AppConfig::MAX_ADD_PERCENT * own);
  AddMoreBall(std::clamp(figure, fewest, most), false);
}

// Shots that are to be seen fly in one by one. A pause for them ends with the last, unless the settings are open.
void GameplayController::AddMoreBall(int count, bool showEffect) {
  if (!showEffect) {
    remainBubbleShoot += count;
    return;
  }
  // Counted before the delay, so that shots promised but not yet arrived are known from the start.
  // Each arrival moves one from this count to the remaining shots.
  shotsOnTheirWay += count;
  const auto fly = [this, count] {
    if (!gameObject->IsActiveInTree()) {  // the player has left, and gets them in the next level
      shotsOnTheirWay -= count;
      return ItemManager::Instance()->AddPlusBubbles(count);
    }
    const auto seconds = static_cast<float>(count);
    const auto resume = [this] {
      if (WaitForSettingClose()) gamePaused = false;
    };
    // Ends the pause after one second per shot even if the effect never reports back. The effect
    // itself is given a second less: for 3 shots it gets 2 seconds and the fallback 3.
    const int fallback = Tween::Call(seconds, resume, gameObject);
    const auto goOn = [resume, fallback] {
      resume();
      Tween::Cancel(fallback);
    };
    // The counter is shared because the callback may be copied, and every copy must count down the
    // same number.
    const auto arrive = [this, goOn, left = std::make_shared<int>(count)] {
      shotsOnTheirWay--;
      remainBubbleShoot++;
      if (--*left == 0) goOn();
    };
    bonusBubbleEffect->ShowEffect(true, count, seconds - 1, arrive, goOn);
  };
  Tween::Call(0.8f, fly, gameObject);
}

void GameplayController::GiveShots(int count) {
  AddMoreBall(count, true);
  // The toast names the full count at once, while the shots themselves arrive later.
  QivToast::Instance()->Show(TextStrings::GetFmt(Localization::ID_ADDED_BALLS, count));
}

void GameplayController::OnDisabled() {
  AimingController::OnAimSettingUpdate->Remove(this, &GameplayController::OnAimSettingUpdate);
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &GameplayController::OnSceneSwitched);
  Bubble::KeyGained->Remove(this, &GameplayController::ShowKey);
  CleanUp();
}

void GameplayController::CleanUp() {
  Hide(coinUI);
  ShowLifeUI(false);
  if (gameSceneController) {
    gameSceneController->ShowWinMenu(false);
    gameSceneController->ShowLoseMenu(false);
    if (const auto mother = gameSceneController->motherBirdSpine) mother->Reset();
    if (const auto egg = gameSceneController->hatchling) egg->Reset();
  }
  // The check keeps the teardown from asking for a pool that is already gone. Bubbles go back
  // while the board still exists, since it is the board that holds their list.
  if (BubblePoolHandler::HasInstance()) ReturnAllBubblesToPool();
  if (_bubbleBoard) _bubbleBoard->gameObject->Destroy();
  _bubbleBoard = nullptr;
  bubbleBoard = nullptr;
}
