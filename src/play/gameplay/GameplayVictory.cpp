#include "backend/Qivas.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/cast/CharacterItem.h"
#include "characters/cast/LevelCharacterManager.h"
#include "characters/creatures/ChariotController.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/Extensions.h"
#include "core/helpers/QivExtensions.h"
#include "core/time/TimeScalor.h"
#include "economy/boosts/BoostDialogUI.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/piggy/PiggyBankCoinEffectUI.h"
#include "engine/base/Random.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/timed/LevelNews.h"
#include "events/wager/WagerEventManager.h"
#include "play/GameSceneController.h"
#include "play/effects/TextEffects.h"
#include "play/gameplay/GameplayController.h"
#include "play/gameplay/LevelResult.h"
#include "play/gameplay/QivSkillProfiler.h"
#include "play/launcher/Canon.h"
#include "rewards/MoveMeManipulated.h"
#include "rewards/WinMenu.h"
#include "ui/audio/BgMusicManager.h"
#include "ui/panels/TweenMeNonUI.h"

// How a won level ends: what is left in the launcher bursts for points, the spent life comes back, and the result is
// stored and shown. A double tap sets SkipAnimations, which leaves out every wait from then on.

namespace {

constexpr Vector3 packPlace{0, -2.75f, 0};
constexpr float packedScale = 0.25f;

int RandomColor() { return Random::Range(1, 6); }

}  // namespace

bool GameplayController::AllBabyBirdSquirrelsLanded() const {
  return allBirdRescued || GameplayAnimReporter::Instance()->birdLanded >= requiredSquirrel;
}

Task<> GameplayController::AnnounceVictoryCor() {
  gameEnded = true;
  if (HasSecondAttack()) {
    co_await EndFirstAttack();
    co_return;
  }
  gameSceneController->TrySpawnWinMenu();
  TimeScalor::Instance()->IstimeScalingEnable = true;
  HideFlyingBubbles();
  KeepWin();
  if (WagerEventManager::IsWagerLevel) BookWagerLevel();
  CancelAim();
  if (GlobalData::IsLeadTheBirdLevel()) {
    allBirdRescued = true;
    co_await Seconds(2);
  }
  co_await WaitFor([this] { return AllBabyBirdSquirrelsLanded(); });
  if (!SkipAnimations) Tween::Call(0, {this, &GameplayController::AnnounceVictoryCorContinue}, gameObject);
  if (isDragonLevel) co_await Seconds(1);

  GameEnded(true);
  QivExtensions::SafeSetActive(bottomBalls, false);
  gameSceneController->EnableSidePanels(false);
  gameSceneController->HideLeftRightPanels();
  StartTask(WagerEventManager::IsWagerLevel ? StartVictorySequenceForWager() : StartVictorySequence());
}

// With the last bird, and again with the points and coins that came after it.
void GameplayController::KeepWin() const {
  if (hasLeft) return;
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) return LoveTaleHandler::Instance()->KeepWin();
  if (HasSecondAttack()) return;
  if (WagerEventManager::IsWagerLevel) {
    WagerEventManager::IsLevelWon = true;
  } else {
    ResultOf(ScoreInAHurry()).Keep();
    if (IsPlayingMaxUnlockedLevel()) LevelNews{LevelNews::Kept, GlobalData::Level}.Tell();
  }
}

bool GameplayController::IsWinKept() const {
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) return LoveTaleHandler::Instance()->IsWinKept();
  return WagerEventManager::IsWagerLevel ? WagerEventManager::IsLevelWon : LevelResult::IsKept();
}

void GameplayController::Leave() {
  if (IsWinKept()) KeepWin();  // with what has burst behind the settings
  hasLeft = true;
  ReturnOwnBoosts();
  if (!IsWinKept()) return;
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) return LoveTaleHandler::Instance()->BookWin();
  if (WagerEventManager::IsWagerLevel) return WagerEventManager::Instance()->MarkLevelComplete();
  LevelResult::BookKept();
  Qivas::Instance()->SaveScoreNow();
}

void GameplayController::AnnounceVictoryCorContinue() {
  ShowFirstPinEffect();
  textEffects->Win();
}

// Shots that were still in the air are the player's again.
void GameplayController::HideFlyingBubbles() {
  for (const auto& shot : std::exchange(_flyingBubbles, {})) {
    BubblePoolHandler::Instance()->ReturnBubbleToPool(shot);
    remainBubbleShoot++;
  }
}

Task<> GameplayController::StartVictorySequence() {
  ReportSkill();
  const Ref<Bubble> kept = co_await PackLauncher();
  co_await ShowWinMoment(1, 1.5f);
  KeepWin();
  HideFirstPinEffect();
  co_await ShootRemainingBubbles(kept);
  if (HasChariot()) ChariotController::Instance()->TakeOutChariot();
  if (!SkipAnimations) co_await ShootHeart();
  ShowLifeUI(true);
  LeaveLauncher();
  co_await WaitForBonusPoints();
  if (!SkipAnimations) co_await Seconds(1);
  co_await StartScoreMultiplier();
  co_await RewardPiggyBankCoin();
  ShowResult();
}

// --- the steps on the way

// What the player has still to see comes first, but nothing that has lost its way keeps the result back.
Task<> GameplayController::WaitFor(std::function<bool()> condition) {
  constexpr double longest = 8;
  const double end = Time::Game() + longest;
  co_await Until([condition, end] { return condition() || Time::Game() >= end; });
}

// Levels that were made easy, or that teach a boost, say nothing about the player.
void GameplayController::ReportSkill() {
  const BoostType taught = UnlockManager::Instance()->ToUnlockBoost(GlobalData::Level, true);
  if (wasHelped || Extensions::IsGameplayBoost(taught)) return;
  QivSkillProfiler::Instance()->ReportLevelCompleted(GlobalData::Level, allottedBubbles - RealRemaingBubble());
}

// The bubbles of the launcher count as shots again. The loaded one stays in sight until the first of them flies.
Task<Ref<Bubble>> GameplayController::PackLauncher() {
  if (_waitingBubble) {
    co_await PackBubble(&GameplayController::_waitingBubble, PACK_BUBBLE_TIME / 2);
    remainBubbleShoot++;
  }
  const Ref<Bubble> loaded = std::exchange(_loadedBubble, nullptr);
  if (loaded) remainBubbleShoot++;
  if (needUpdateHUD) UpdateHUD();
  co_return loaded;
}

Task<> GameplayController::PackBubble(Ref<Bubble> GameplayController::*slot, float seconds) {
  (this->*slot)->moveTo(packPlace, PACK_BUBBLE_TIME, {});
  (this->*slot)->scaleTo(packedScale, PACK_BUBBLE_TIME);
  co_await Seconds(seconds);
  BubblePoolHandler::Instance()->ReturnBubbleToPool(std::exchange(this->*slot, nullptr));
}

Task<> GameplayController::ShowWinMoment(float beforeMusic, float afterwards) {
  if (!SkipAnimations) co_await Seconds(1.2);
  GameplayAnimReporter::Instance()->Win();
  if (!SkipAnimations) co_await Seconds(beforeMusic);
  if (BgMusicManager::HasInstance()) BgMusicManager::Instance()->PlayWinClip();
  _bubbleBoard->gameObject->SetActive(false);
  if (!SkipAnimations) co_await Seconds(afterwards);
}

Task<> GameplayController::ShootRemainingBubbles(Ref<Bubble> kept) {
  bubblePFXReached = remainBubbleShoot;
  while (remainBubbleShoot > 0) {
    if (const auto loaded = std::exchange(kept, nullptr)) BubblePoolHandler::Instance()->ReturnBubbleToPool(loaded);
    if (SkipAnimations) {
      GiveWinBubbleRewardWithoutAnim();
    } else {
      co_await GiveWinBubbleRewardWithAnim();
    }
  }
}

// Its points come when it has burst, and then count by the shots that are left.
Task<> GameplayController::GiveWinBubbleRewardWithAnim() {
  const Ref<Bubble> shot = TakeBonusBubble(RandomColor());
  const auto arrive = [this] {
    if (bubblePFXReached <= 0) return;  // a hurried player has them already
    bubblePFXReached--;
    GiveWinBubbleReward(remainBubbleShoot);
  };
  const auto burst = [this, arrive] { Tween::Call(1, arrive, gameObject); };
  const Vector2 push{static_cast<float>(Random::Range(-75, 75)), Random::Range(200.0f, 280.0f)};
  StartTask(shot->shootUp(Vector2(canon->gameObject->Up()), push, burst, LoveTaleHandler::IsLoveTaleEventInProgress()));

  constexpr int many = 12;
  remainBubbleShoot--;
  needUpdateHUD = true;
  co_await Seconds(remainBubbleShoot > many ? SHOOT_WIN_BUBBLE_DELAY : 0.125);
}

void GameplayController::GiveWinBubbleRewardWithoutAnim() {
  GiveWinBubbleReward(remainBubbleShoot--);
  bubblePFXReached--;
}

// Points that are still on their way count at once for a player in a hurry, so that they are in the result.
Task<> GameplayController::WaitForBonusPoints() {
  co_await Until([this] { return bubblePFXReached <= 0 || SkipAnimations; });
  for (; bubblePFXReached > 0; bubblePFXReached--) GiveWinBubbleReward(remainBubbleShoot);
}

Ref<Bubble> GameplayController::TakeBonusBubble(int id) {
  const Ref<Bubble> bubble = TakeBubble();
  bubble->gameObject->SetParent(nullptr);
  bubble->gameObject->SetPosition(LoadedBubblePos());
  bubble->gameObject->SetRotation({});
  bubble->SetBubbleColor(id, false, false);
  return bubble;
}

// The life that the level has cost flies back.
Task<> GameplayController::ShootHeart() {
  const Ref<Bubble> heart = TakeBonusBubble(RandomColor() * 100 + BubbleSpecialIds::HEART);
  int order = 7;
  for (const auto& picture : heart->gameObject->GetAllBelow<SpriteRenderer>()) {
    picture->sortingLayer = "UI";
    picture->order = order++;
  }
  co_await heart->shootUp(Vector2(canon->gameObject->Up()), {0, 300}, nullptr, false);
}

void GameplayController::SpawnLevelWinHeart(Vector3 position) {
  if (!lifeIcon) return;
  lifeIcon->gameObject->SetPosition({position.x, position.y, lifeIcon->gameObject->Position().z});
  lifeIcon->Show();
}

void GameplayController::LeaveLauncher() {
  canon->ResetCanon(0);
  if (spritePipObject) spritePipObject->Get<TweenMeNonUI>()->CloseDisable();
  gameSceneController->GameEndHideBottomPanel();
  if (const auto player = LevelCharacterManager::Instance()->selectedCharacter) player->BasketPick();
}

// The score runs up in ten steps; what they leave over comes with the last.
Task<> GameplayController::StartScoreMultiplier() {
  if (scoreMultiplier < 2) co_return;
  if (BoostDialogUI::HasInstance()) BoostDialogUI::Instance()->SpawnPreLevelBoost(BoostType::DoubleScore);
  co_await Seconds(1);
  constexpr int steps = 10;
  const int final = currentScore * scoreMultiplier;
  const int step = currentScore * (scoreMultiplier - 1) / steps;
  for (int i = 0; i < steps; i++) {
    currentScore += step;
    co_await Seconds(0.1);
  }
  currentScore = final;
  co_await Seconds(0.1);
}

// The first win of a level also fills the gold piggy bank. The gems are booked with the result.
Task<> GameplayController::RewardPiggyBankCoin() {
  if (!GoldPiggyBankManager::IsUnlocked() || !IsPlayingMaxUnlockedLevel()) co_return;
  const auto bank = GoldPiggyBankManager::Instance();
  bank->SetCoinsToBeAdded(GetStar(), true);
  if (SkipAnimations || EndFast()) co_return;
  const auto isOver = std::make_shared<bool>(false);
  PiggyBankCoinEffectUI::Instance()->ShowCoinEffect(bank->IsPiggyBankFull(), [isOver] { *isOver = true; });
  co_await WaitFor([isOver] { return *isOver; });
}

// --- the result

void GameplayController::ShowResult() {
  const int highScore = GetHighScore();
  const LevelResult result = ResultOf(currentScore);
  if (IsPlayingMaxUnlockedLevel()) CoinEarnedinLastMatch = LevelResult::FIRST_WIN_GEMS;
  canPlayNextLevel = result.Book() && !isDragonLevel;
  Qivas::Instance()->SaveScoreNow();
  gameSceneController->ShowWinMenu(true);
  gameSceneController->WinMenu->ShowScore(currentScore);
  gameSceneController->WinMenu->ShowHighScore(highScore);
  EndHurry();
  PromptForNativeRate();
  GameplayAnimReporter::Instance()->WinOver();
  gameSceneController->WinMenu->AnimateStars(result.Stars);
  txtRemainingBubble->gameObject->SetActive(false);
}

LevelResult GameplayController::ResultOf(int score) const {
  return {GlobalData::Level,
          score,
          StarsFor(score),
          LevelClearedInFirstAttempt(),
          LiveEventManager::Instance()->KeysCollectedInCurrentLevel,
          CoinBonanzaManager::Instance()->coinCollectedInLastLevel};
}

void GameplayController::EndHurry() {
  const auto time = TimeScalor::Instance();
  time->SetAnimationSpeed(1);
  time->IstimeScalingEnable = false;
}
