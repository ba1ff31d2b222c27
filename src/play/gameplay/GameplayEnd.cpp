/*
 * Settles how a level ends and what follows: victory, defeat, a continued play, or the second
 * attack of a double boss. AnnounceVictory and AnnounceDefeated start coroutines, and GameEnded
 * records the result in gameEnded and levelCleared and passes it on to scores, quests and
 * listeners. GameContinued takes a loss back, while GameOverAfterContinue makes it final.
 * EndFirstAttack reports the first half as won and rebuilds the board, and
 * MapFlow::IsSecondWitchAttack tells the two halves apart. Smaller helpers place event items and
 * ask for ratings.
 */
#include "analytics/GoalManager.h"
#include "analytics/LevelPlayMonitor.h"
#include "analytics/QivGoogleAnalytics.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/BubbleIds.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/cast/DragonItem.h"
#include "characters/cast/LevelCharacterManager.h"
#include "characters/creatures/AnimalWalk.h"
#include "characters/creatures/ChariotController.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/QivLibSetting.h"
#include "core/net/QivReachability.h"
#include "economy/boosts/AddBubbles.h"
#include "economy/boosts/AddTenBubblesPopUp.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/base/Random.h"
#include "engine/picture/Camera.h"
#include "engine/world/Scenes.h"
#include "engine/world/Tween.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/crownrush/CrownRushManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/timed/LevelNews.h"
#include "events/wager/WagerEventManager.h"
#include "map/MapFlow.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/RewardedVideoPreRoll.h"
#include "play/GameSceneController.h"
#include "play/effects/TextEffects.h"
#include "play/gameplay/GameplayController.h"
#include "play/gameplay/GameplayScoreBoard.h"
#include "play/menus/LevelOffers.h"
#include "popups/PopupCanvas.h"
#include "rewards/quests/QivQuestManager.h"
#include "services/Services.h"
#include "services/rating/RatingPrompt.h"
#include "settings/SettingToggle.h"
#include "social/RateDialog.h"
#include "social/gameservices/ScoreManager.h"
#include "ui/audio/GameAudioManager.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/TweenMeNonUI.h"

namespace {

int SecondAttackLevel() {
  constexpr int levelsBetween = UnlockManager::DRAGON_DOUBLE_BOSS_GAP;
  // The integer division comes first, so a whole span of levels shares one number. Were the gap
  // 20, level 40 would give 40 / 20 * 100 = 200, and level 59 the same 200, before the mapping.
  return GlobalData::GetCurrentLevelMapped(GlobalData::Level / levelsBetween * 100, true);
}

// Null if there is no such level. HasSecondAttack tests for that, but RestartBabyWitchSecondAttack
// uses the record directly, so HasSecondAttack must have said yes before the first attack is
// ended.
Shared<GlobalData::LevelConfigData> SecondAttackRecord() {
  return GlobalData::LevelConfigDataMap->Get(SecondAttackLevel());
}

void CountDragonForQuest() {
  if (!GameplayAnimReporter::HasInstance()) return;
  const auto dragon = LevelCharacterManager::Instance()->selectedDragon;
  if (dragon) QivQuestManager::Instance()->KilledDragon(dragon->me);
}

// Without a popup canvas or a settings panel this is false, so the victory is not held up.
bool AreSettingsOpen() {
  const auto settings = PopupCanvas::HasInstance() ? PopupCanvas::Instance()->settingUI : nullptr;
  return settings && settings->gameObject->IsActiveInTree();
}

// The last fruits fall on behind the settings, from where the player may still leave the level or begin it again.
Task<> WinWhenSettingsClose(Ref<GameplayController> level) {
  // AnnounceVictory runs again from its top afterwards: it gives up if the player has left, and
  // waits once more if the settings are open again.
  co_await Until([] { return !AreSettingsOpen(); });
  level->AnnounceVictory();
}

}  // namespace

// With the settings open, the win is kept at once and only its announcement is put off. Otherwise
// isGameAboutToWin is set before anything else, which makes a StartDefeatSequence that is still
// waiting end without declaring a loss.
void GameplayController::AnnounceVictory() {
  if (hasLeft) return;
  if (AreSettingsOpen()) {
    KeepWin();
    StartTask(WinWhenSettingsClose(this));
    return;
  }
  isGameAboutToWin = true;
  LevelOffers::Close();
  LevelNews{LevelNews::Cleared, GlobalData::Level}.Tell();
  if (QivQuestManager::HasInstance()) QivQuestManager::Instance()->SaveLocal();
  StartTask(LoveTaleHandler::IsLoveTaleEventInProgress() ? AnnounceLoveTaleVictoryCor() : AnnounceVictoryCor());
}

// This does not yet mean a loss: the aim is hidden now, but gameEnded stays as it is until
// StartDefeatSequence has found no way on.
void GameplayController::AnnounceDefeated() {
  AdvManager::Instance()->HasInterstitial();  // one is loaded by the time the player is back on the map
  HideAim();
  StartTask(StartDefeatSequence());
}

// Two level numbers go out: the one used for reporting and the one whose data is really played.
// Levels of the love tale are left out of the goals, as their numbers mean other levels.
void GameplayController::ReportLevelStart(bool isSecondAttack) {
  const int reported = GlobalData::GetReportingLevel(isSecondAttack);
  const int actual = isSecondAttack ? SecondAttackLevel() : GlobalData::GetCurrentLevelMapped(GlobalData::Level, false);
  LevelPlayMonitor::Instance()->LevelStarted(reported, actual, remainBubbleShoot);
  if (!LoveTaleHandler::IsLoveTaleEventInProgress()) GoalManager::Instance()->LevelStarted(reported);
}

void GameplayController::ReportLevelWon(bool isSecondAttack, bool usedLevelUp) {
  LevelPlayMonitor::Instance()->LevelFinished(true, usedLevelUp, currentScore);
  GoalManager::Instance()->LevelCompleted(GlobalData::GetReportingLevel(isSecondAttack));
}

// The flags are set first, then open offers are closed, so that neither can be accepted for a
// level already decided. A loss also ends the level-up help and puts away the pip, which
// GameContinued shows again.
void GameplayController::GameEnded(bool win) {
  gameEnded = true;
  levelCleared = win;
  if (const auto offer = Scenes::FindFirst<AddTenBubblesPopUp>()) offer->Close();
  if (const auto offer = Scenes::FindFirst<RewardedVideoPreRoll>()) offer->gameObject->Get<PlaneTweener>()->Close();
  if (!win) LevelUpMonitor::EndHelp();
  gameSceneController->EnableBottomPanel(false);
  if (!win && spritePipObject) spritePipObject->Get<TweenMeNonUI>()->CloseDisable();
  // Everything below is skipped for a wager, including OngameEnd and the animal's reaction, so a
  // new step that wagers need as well belongs above this line.
  if (WagerEventManager::IsWagerLevel) return;  // it counts for nothing else
  // The flag is read and cleared in one step; wasHelped keeps the answer for this level while
  // UsingLevelUp no longer affects the next one.
  wasHelped = std::exchange(*MapFlow::UsingLevelUp, false);
  if (win) ReportLevelWon(MapFlow::IsSecondWitchAttack, false);
  if (win) ScoreManager::Instance()->SubmitScore(GlobalData::GetCurrentLevel());
  if (win && GlobalData::IsDragonLevel()) CountDragonForQuest();
  if (animalWalk) animalWalk->GameOver();
  OngameEnd->Raise(true);
  if (!win) GoldPiggyBankManager::Instance()->OnLevelEnd();
}

// Only the newest level hides keys or coins, and no keys while the chest waits to be opened.
void GameplayController::CheckEventItemsToAdd() {
  if (!IsPlayingMaxUnlockedLevel()) return;
  const auto events = LiveEventManager::Instance();
  // Keys go before coins. Coins are added only when no key rush is live or its chest is already
  // full, so a level never gets both.
  if (events->IsKeyRushLive() && !events->IsKeyChestFull()) {
    events->SetKeysTargetForCurrentLevel();
    AddKeyEventKeys(events->KeysTargetForCurrentLevel);
  } else if (CoinBonanzaManager::Instance()->IsEventLive()) {
    AddCoinsInbubbles(Random::Range(2, 6));
  }
}

void GameplayController::AddKeyEventKeys(int number) {
  for (int i = 0; i < number; i++) BubbleBoard()->AddEventItemToBoard(BubbleSpecialIds::KEY);
}

void GameplayController::AddCoinsInbubbles(int number) {
  for (int i = 0; i < number; i++) BubbleBoard()->AddCoinBubblesToBoard(BubbleSpecialIds::COIN);
}

// --- a lost level goes on, or doesn't

void GameplayController::ReportCrownAtStake(const char* label, int continuePrice) {
  const auto crowns = CrownRushManager::Instance();
  // Without a running crown streak nothing is at stake, and no event is sent. The price travels as
  // the value of the event.
  if (!crowns->IsStreakAvailable()) return;
  const std::string level = "Level:" + std::to_string(crowns->GetCurrentCrownLevel());
  QivGoogleAnalytics::Instance()->SendEventHit(Constants::Analytics::Crownrush::CATEGORY, level, label, continuePrice);
}

// Whoever calls this has added the shots; the launcher takes them up by itself.
void GameplayController::GameContinued(int continuePrice, bool wasItClose, bool isVideoContinue, bool isBilling) {
  gameSceneController->EnableSidePanels(true);
  if (coinUI) coinUI->SetActive(false);
  // gameEnded has to be false again, or the next StartDefeatSequence would return at its check and
  // the level could not be lost a second time.
  gameEnded = SkipAnimations = false;
  LevelUpMonitor::UseKeptHelp();  // the shop above the offer sells it, too
  continueCount++;
  const auto showAgain = [this] {
    gameSceneController->ShowTopPanel(true, true);
    if (spritePipObject) spritePipObject->Get<TweenMeNonUI>()->Show();
    if (HasChariot()) ChariotController::Instance()->Continue();
  };
  // The top panel, the pip and the chariot come back half a second later, while the offers are
  // closed right away.
  Tween::Call(0.5f, showAgain, gameObject);
  gameSceneController->ShowContinueMenu(false);
  gameSceneController->ShowWagerWarningPanel(false);
  gameSceneController->ShowCrownRushPanel(false, false);
  ReportCrownAtStake(Constants::Analytics::Crownrush::CONTINUED, continuePrice);
  GameplayAnimReporter::Instance()->Continue();
  if (GameAudioManager::HasInstance()) {
    const auto sounds = GameAudioManager::Instance();
    sounds->CreatePlayAudioObject(sounds->ingameEffect.comboClips[2], 1);
  }
  using Names = Constants::Analytics::Continue;
  // A video is tested first, so it is reported as a video even if isBilling is set too; with
  // neither flag the continue counts as purchased.
  const auto* way = isVideoContinue ? Names::CONTINUE_VIDEO
                    : isBilling     ? Names::CONTINUE_BILLING
                                    : Names::CONTINUE_PURCHASED;
  const auto* label = wasItClose ? Names::SO_CLOSE : Names::NOT_SO_CLOSE;
  QivGoogleAnalytics::Instance()->SendEventHit(Names::CATEGORY, way, label, continuePrice);
  onGameContinue->Raise();
}

// Listeners of onGameContinue are told, but gameEnded stays as it is and no continue is counted or
// reported, unlike in GameContinued.
void GameplayController::OnLevelFailClickedOnRetryAndHelpButton() {
  gameSceneController->ShowBottomPanel(false, false);
  onGameContinue->Raise();
}

// The loss becomes final only when the text effect calls back. The love tale then takes its own
// way, so GameOverAfterContinueCor and its reports do not run for it.
void GameplayController::GameOverAfterContinue() {
  gameSceneController->ShowContinueMenu(false);
  GameplayAnimReporter::Instance()->GameOver();
  textEffects->GameOver([this] {
    if (LoveTaleHandler::IsLoveTaleEventInProgress()) return LoseLoveTaleLevel();
    StartTask(GameOverAfterContinueCor());
  });
}

// --- the second attack of the bosses that have one

bool GameplayController::HasSecondAttack() const {
  // During the second attack the answer is no, which keeps the boss from starting a third one. A
  // missing record is logged and treated like a level with a single attack.
  if (!GlobalData::IsDragonDoubleBossLevel() || MapFlow::IsSecondWitchAttack) return false;
  if (SecondAttackRecord()) return true;
  QivLog::Error(std::to_string(GlobalData::Level) + " second attack level data not found");
  return false;
}

Task<> GameplayController::EndFirstAttack() {
  co_await WaitFor([this] { return AllBabyBirdSquirrelsLanded(); });
  // The first attack is reported and its dragon counted before the flag changes and PickDragon
  // runs in the restart. Later, GameEnded reads the flag and reports the win as that of the second
  // attack.
  ReportLevelWon(false, MapFlow::UsingLevelUp);
  CountDragonForQuest();
  MapFlow::IsSecondWitchAttack = true;
  // The old board stays until the boss has begun to die, plus 2.5 seconds, as the restart destroys
  // it.
  co_await WaitFor([this] { return isBossDeathAnimationStart; });
  co_await Seconds(2.5);
  CancelAim();
  RestartBabyWitchSecondAttack();
}

// The same play goes on: the score stays, the board, the goal and the shots are new.
void GameplayController::RestartBabyWitchSecondAttack() {
  // The flags of the first attack must be cleared, above all gameEnded and isGameAboutToWin, since
  // either would stop StartDefeatSequence in the second one.
  gameStarted = gameEnded = allLoadingDone = startGamePhase1Ended = false;
  isGameAboutToWin = allBirdRescued = canPause = SkipAnimations = false;
  addTenBubbles->Hide();
  addThreeBubbles->Hide();
  GameplayAnimReporter::Instance()->birdLanded = 0;
  SetIsGameTouchActive(true);
  isBossDeathAnimationStart = true;
  origY = camMoveTime = 0;
  camMoveStartTime = -1;

  const auto record = SecondAttackRecord();
  futureCurrentSquirrel = currentSquirrel = comboCount = 0;
  requiredSquirrel = record->SquirrelBirds;
  remainBubbleShoot = record->Balls;
  // Extra shots come after the assignment above, which would otherwise overwrite them. They are
  // looked up under the reporting number of the second attack.
  AddExtraShots(LevelUpMonitor::Instance()->GetExtraBalls(GlobalData::GetReportingLevel(true)));
  starTargets = {record->StarOneScore, record->StarTwoScore, record->StarThreeScore};
  scoreBoard->Initialize();

  // The bubbles go back to the pool before the board is destroyed, and the new board is made only
  // after that.
  ReturnAllBubblesToPool();
  _bubbleBoard->gameObject->Destroy();
  MakeBoard();
  UpdateHUD();
  _bubbleBoard->InitBubbleBoard();
  // The place is read before the board is lifted by 100, so that boardOrigPos holds where the
  // board belongs and not where it hides.
  boardOrigPos = _bubbleBoard->gameObject->Position();
  // Out of sight until it is complete; the bubbles hang on the pool.
  for (GameObject* part : {_bubbleBoard->gameObject, BubblePoolHandler::Instance()->gameObject}) {
    part->SetPosition(boardOrigPos + Vector3{0, 100, 0});
  }
  LevelCharacterManager::Instance()->PickDragon();
  CreateBubbleBullet(0);
  ResetArrow();
  ReportLevelStart(true);
  const Ref<GameObject> camera = Camera::Main()->gameObject;
  const Vector3 place = camera->Position();
  // origY keeps the camera's height from before it is set to 0 on the next line; swapped, the two
  // lines would lose it.
  origY = place.y;
  camera->SetPosition({place.x, 0, place.z});
  gameSceneController->EnableSidePanels(true);
}

// --- what the level means for the player

// A wager may draw the same level, which then is an old one like all others.
bool GameplayController::IsPlayingMaxUnlockedLevel() const {
  return GlobalData::Level == UnlockManager::MaxLevelUnlocked() && !WagerEventManager::IsWagerLevel;
}

bool GameplayController::IsEventLevel() {
  return WagerEventManager::IsWagerLevel || LoveTaleHandler::IsLoveTaleEventInProgress();
}

bool GameplayController::LevelClearedInFirstAttempt() const {
  // The current play is expected to be counted already: a count of 1 is the first attempt, 2 is a
  // retry and shows no pin effect.
  return IsPlayingMaxUnlockedLevel() && LevelUpMonitor::Instance()->GetPlayCount(GlobalData::Level) == 1;
}

void GameplayController::ShowFirstPinEffect() {
  if (LevelClearedInFirstAttempt()) gameSceneController->ShowFirstPinEffect();
}

void GameplayController::HideFirstPinEffect() {
  if (LevelClearedInFirstAttempt()) gameSceneController->HideFirstPinEffect();
}

// Offline, nobody is asked. Elsewhere than on Amazon the native dialog opens on listed levels
// until the player has rated; on Amazon a prompt that is due is enough by itself, whatever the
// level.
void GameplayController::PromptForNativeRate() {
  if (!QivReachability::Instance()->IsReachable()) return;
  const auto prompt = Service<RatingPrompt>::Get();
  const auto isOneOf = [](const auto& levels) { return std::ranges::count(levels, GlobalData::GetCurrentLevel()) > 0; };
  if (!QivLibSetting::IsAmazon()) {
    if (!prompt->IsRated() && isOneOf(UnlockManager::NATIVE_RATE_LEVELS)) prompt->OpenDialog();
  } else if (prompt->IsDue() || (!prompt->IsRated() && isOneOf(UnlockManager::RATE_LEVELS_GAME_END_AMAZON_ONLY))) {
    RateDialog::Instance()->Prompt();
  }
}
