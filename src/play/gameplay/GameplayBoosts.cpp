/*
 * Runs a level's boosts: those switched on before it, those loaded into the launcher and the one a
 * lantern will give, along with the camera's look at the board and the shots for a video. A
 * launcher boost moves through boostLoadingState: LoadBoostBubble sets Start,
 * LoadBoostBubbleContinue sets Creating, and BoostBubbleLoaded sets Loaded and gives the touches
 * back. Until it is shot, the bubble carries the boost in unshotBoost, from which ReturnBoost can
 * put it back into the player's stock.
 */
#include "analytics/QivFirebaseAnalytics.h"
#include "board/ArrowController.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/cast/CharacterItem.h"
#include "characters/cast/LevelCharacterManager.h"
#include "characters/creatures/HamsterManager.h"
#include "clans/chat/ClanGift.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivRandom.h"
#include "devtools/EnhancedDebugTool.h"
#include "economy/BoostManager.h"
#include "economy/boosts/AddBubbles.h"
#include "engine/picture/Camera.h"
#include "engine/world/Tween.h"
#include "events/crownrush/CrownRushManager.h"
#include "map/MapFlow.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/videos/VideoOffer.h"
#include "play/GameSceneController.h"
#include "play/effects/BonusBubbleEffect.h"
#include "play/gameplay/GameplayController.h"
#include "play/hud/LanternHandler.h"
#include "play/launcher/ShotsForVideo.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"

namespace {

constexpr const char* videoButton = "VideoIconInGame";

// After a row of wins mostly the simple ones, else mostly the strong ones, and any from the third try on.
BoostType PickLanternBoost() {
  using enum BoostType;
  const List<BoostType> simple{Bomb, Magic}, strong{Snake, Fireball};
  const bool isOnStreak = LevelPlayerPrefs::GetStreakforLastLevels(10, GlobalData::Level);
  // Three or more plays since the app started, without a streak, skip the weighting below and draw
  // from all four.
  if (!isOnStreak && GameplayController::LevelPlayedTimes->Get(GlobalData::Level) > 2) {
    return QivRandom::pickRandom(Bomb, Fireball, Snake, Magic);
  }
  const bool isUsual = QivRandom::getRandomWeightageBool(80);
  // On a streak the usual draw is true == true and gives a simple boost. Without one it is true ==
  // false and gives a strong one. The unusual draw turns both round.
  return QivRandom::pickRandom(isUsual == isOnStreak ? simple : strong);
}

}  // namespace

int BubbleIds::GetBoostBubbleId(BoostType boostType) {
  switch (boostType) {
    case BoostType::Bomb:
      return BOMB;
    case BoostType::Magic:
      return MAGIC;
    case BoostType::Fireball:
      return FIREBALL;
    case BoostType::Snake:
      return SNAKE;
    default:
      // The other boosts have no bubble in the launcher, and -1 stands for none.
      return -1;
  }
}

// Boosts without an entry are not chosen before a level and so never in the way.
bool GameplayController::IsPreLvlBoostActive(BoostType boostType) const {
  return preLvlBoosterActivated.Get(boostType, true);
}

bool GameplayController::IsPreLvlBoostApplied(BoostType boostType) const {
  // As above, a boost without an entry counts as applied, so nothing waits for it.
  return preLvlBoosterApplied.Get(boostType, true);
}

void GameplayController::PreLvlBoostActivated(BoostType boostType) {
  // Find gives null for a boost without an entry, and then nothing is added to the dictionary.
  if (bool* applied = preLvlBoosterApplied.Find(boostType)) *applied = true;
}

void GameplayController::MarkPreLvlBoostActive(BoostType boostType, bool enabled) {
  bool* active = preLvlBoosterActivated.Find(boostType);
  if (!active) return;
  *active = enabled;
  // Arrow and DoubleScore are booked as applied at once. PlusBalls and ThreeBubbles are booked
  // later, by a callback that FlyInShots hands to the effect.
  switch (boostType) {
    case BoostType::Arrow:
      IsUsingAimBooster = true;
      _shootArrow->IncreaseArrowLength();
      return PreLvlBoostActivated(boostType);
    case BoostType::DoubleScore:
      return ActivateDoubleScoreBoost();
    case BoostType::ThreeBubbles:
      return ActivateBonusWaitingBubbleBoost();
    case BoostType::PlusBalls:
      return ActivatePlusBallsBoost();
    case BoostType::Splash:
      return ActivateSplashBoost();
    case BoostType::ThunderBubble:
      return BubbleBoard()->ActiveThunderBubbleEffect();
    case BoostType::BigBomb_Board:
    case BoostType::Bomb_Board:
      return BubbleBoard()->ActiveBoardBombLoadingEffect(boostType == BoostType::BigBomb_Board);
    default:
      return;
  }
}

void GameplayController::ActivateDoubleScoreBoost() {
  // The multiplier lasts, so a second call must not double it again: 1 becomes 2 and stays 2
  // instead of going on to 4.
  if (IsPreLvlBoostApplied(BoostType::DoubleScore)) return;
  scoreMultiplier *= 2;
  PreLvlBoostActivated(BoostType::DoubleScore);
}

void GameplayController::ActivatePlusBallsBoost() { StartTask(IncrementPlusBalls()); }
void GameplayController::ActivateBonusWaitingBubbleBoost() { StartTask(IncrementThreeBalls()); }

Task<> GameplayController::IncrementPlusBalls() {
  return FlyInShots(AppConfig::PLUS_BALLS_BOOST_BALLS, 4, BoostType::PlusBalls);
}
Task<> GameplayController::IncrementThreeBalls() { return FlyInShots(3, 3, BoostType::ThreeBubbles); }

Task<> GameplayController::FlyInShots(int count, float seconds, BoostType boost) {
  co_await Seconds(1);
  // The first callback adds a single shot per call, so the number in the launcher grows along with
  // the effect and not by count at once. The second books the boost as applied.
  bonusBubbleEffect->ShowEffect(
      false, count, seconds, [this] { remainBubbleShoot++; }, [this, boost] { PreLvlBoostActivated(boost); });
}

// ---- Boosts in the launcher ----

void GameplayController::LoadBoostBubble(BoostType boostType, float animSpeed) {
  // While an earlier boost is in Start or Creating, the request is dropped. LoadOwnBoostBubble
  // tests this beforehand, so that the player's boost goes to his stock instead of getting lost.
  if (!CanLoadBoostBubble()) return;
  // The next fruit makes room, and the boost follows this one. Where there is no fruit, one goes to the player's stock:
  // his own before one that the level gave.
  const bool isGiftWaiting = _waitingBubble && _waitingBubble->unshotBoost && !_waitingBubble->isOwnBoost;
  // A loaded boost normally changes places with the waiting bubble, and whatever comes to the
  // front is replaced. With the player's own boost loaded and a gift waiting there is no swap: his
  // own goes back to stock and the gift stays where it is.
  if (HasLoadedBoostBall() && !(isGiftWaiting && _loadedBubble->isOwnBoost)) SwapCannonBubbles();
  // This must come before unshotBoost is overwritten below, or the boost that was pushed out would
  // be lost. For a plain fruit it does nothing.
  ReturnBoost(_loadedBubble);
  // From here until BoostBubbleLoaded, CanLoadBoostBubble is false, which also keeps
  // IsGameTouchable false.
  boostLoadingState = BoostLoadingState::Start;
  selectedBoostType = boostType;
  if (!MapFlow::UsingLevelUp && gameSceneController) gameSceneController->EnableBottomPanel(false);
  SetIsGameTouchActive(false);
  if (_loadedBubble) {
    _loadedBubble->HideBubble();
    const GiftType gift = ClanRewardGameSceneManager::GetGiftType(boostType);
    // With UsingLevelUp the bubble carries no boost, so ReturnBoost later finds nothing to give
    // back.
    if (!MapFlow::UsingLevelUp)
      _loadedBubble->unshotBoost = MakeShared<GiftReward>(gift, 1, ReasonLabel::ReawardedBoost);
  }
  isBoosterLoaded = true;
  const auto characters = LevelCharacterManager::Instance();
  if (characters && characters->selectedCharacter) characters->selectedCharacter->SetPowerupAnim(animSpeed);
  if (EnhancedDebugTool::FastLoadBoost) return LoadBoostBubbleContinue(500);
  Tween::Call(
      0.5f, [this, animSpeed] { LoadBoostBubbleContinue(animSpeed); }, gameObject);
}

void GameplayController::LoadBoostBubbleContinue(float animSpeed) {
  if (!hamsterSpin) return;
  boostLoadingState = BoostLoadingState::Creating;
  // The bubble is read now and not when the boost was asked for, so it is the one in the launcher
  // after the wait.
  hamsterSpin->Show(selectedBoostType, _loadedBubble, animSpeed);
}

void GameplayController::BoostBubbleLoaded() {
  // The touches come back before the state is looked at, so the early return below can't leave the
  // game locked.
  SetIsGameTouchActive(true);
  if (boostLoadingState == BoostLoadingState::Idle) return;  // it was shot as soon as it had landed
  if (_loadedBubble) {
    GameObject& bubble = *_loadedBubble->gameObject;
    const Vector3 slot = LoadedBubblePos();
    // The parent goes first. Without one, the local scale and rotation set below are those in the
    // world.
    bubble.SetParent(nullptr);
    bubble.SetPosition({slot.x, slot.y, 0});
    bubble.SetLocalScale(0.65f);
    bubble.SetLocalRotation({});
  }
  boostLoadingState = BoostLoadingState::Loaded;
  // Only a player who aims by dragging needs the aim set up again for the new bubble.
  if (!TapToShoot()) OnAimSettingUpdate();
}

// When the game ends before the shot, it comes back on the map. The player keeps it where boosts have no end, or where
// another one is just on its way.
void GameplayController::LoadOwnBoostBubble(BoostType boostType, float animSpeed) {
  if (MapFlow::UsingLevelUp || !CanLoadBoostBubble() || !_loadedBubble) {
    return BoostManager::Instance()->AddBoost(boostType, 1, true, ReasonLabel::ReawardedBoost, false, 0);
  }
  LoadBoostBubble(boostType, animSpeed);
  // LoadBoostBubble has to run first: it returns the boost that was there, which clears this flag,
  // and it creates the unshotBoost that is noted as owed on the next line.
  _loadedBubble->isOwnBoost = true;
  OwedGifts::Add({_loadedBubble->unshotBoost});
}

// None when the player has got it back already.
Shared<GiftReward> GameplayController::TakeBoostOut(Bubble& bubble) {
  // Both fields are emptied in any case, so a second call finds nothing and the same boost can't
  // be given back twice.
  const auto boost = std::exchange(bubble.unshotBoost, nullptr);
  // Remove is asked only for the player's own boost. If it answers false, the debt was settled
  // elsewhere and the result is null; a gift from the level is handed out without asking.
  const bool isGone = std::exchange(bubble.isOwnBoost, false) && !OwedGifts::Remove(*boost);
  return isGone ? nullptr : boost;
}

void GameplayController::ReturnBoost(const Ref<Bubble>& bubble) {
  const auto boost = bubble ? TakeBoostOut(*bubble) : nullptr;
  if (!boost) return;
  const BoostType type = BoostManager::ConvertGiftTypeToBoostType(boost->type);
  BoostManager::Instance()->AddBoost(type, 1, true, boost->reason, false, 0);
}

void GameplayController::ReturnOwnBoosts() {
  for (const auto& bubble : {_loadedBubble, _waitingBubble}) {
    // Gifts from the level are passed over and end with it.
    if (bubble && bubble->isOwnBoost) ReturnBoost(bubble);
  }
}

void GameplayController::ConvertToBoostBubble(int id) {
  if (!_loadedBubble) return;
  _loadedBubble->SetBubbleColor(id, false, true);
  // The line may differ for the new kind of bubble, and OnLateFrame draws it again on this
  // request.
  needUpdateArrowPosition = true;
}

bool GameplayController::HasLoadedBoostBall(int id) const { return _loadedBubble && _loadedBubble->ID == id; }

bool GameplayController::HasLoadedBoostBall() const {
  return HasLoadedBoostBall({BubbleIds::MAGIC, BubbleIds::BOMB, BubbleIds::FIREBALL, BubbleIds::SNAKE});
}

bool GameplayController::HasLoadedBoostBall(const List<int>& idList) const {
  return _loadedBubble && idList.Contains(_loadedBubble->ID);
}

// ---- A look at the whole board ----

void GameplayController::ShowCrownrushHamster() {
  hamsterSpin->SlideInForCrownRush(CrownRushManager::Instance()->GetCurrentCrownLevel(), 1);
}

void GameplayController::AwardPeekUp() { StartTask(PeekUp()); }

// The camera goes where it began the level, moved by as much as the board has moved since.
Task<> GameplayController::PeekUp() {
  isPeeking = true;
  SetEnableSpritePip(false);
  SetIsGameTouchActive(false);
  GameObject* camera = Camera::Main()->gameObject;
  const Vector3 place = camera->Position();
  // For example, with origY 6 and a board that went from 1 to -1, top is 6 - 1 - 1 = 4. From a
  // camera at 0 the way takes 4 * 0.7 = 2.8 seconds. A top below the camera gives a time of 0,
  // never a negative one.
  const float top = origY + _bubbleBoard->gameObject->Position().y - startingBubbleBoardPosY;
  camMoveTime = std::max((top - place.y) * 0.7f, 0.0f);
  Tween::Move(camera, {place.x, top, place.z}, camMoveTime);
  // The wait covers the move and two seconds of standing still at the top.
  co_await Seconds(camMoveTime + 2);
  Tween::Move(camera, {place.x, 0, place.z}, camMoveTime);
  co_await Seconds(camMoveTime);
  // Touches are given back only after the camera is down again, since aiming relies on places on
  // the screen.
  SetIsGameTouchActive(true);
  isPeeking = false;
  SetEnableSpritePip(true);
}

// --- lanterns

// A boost that the player can't use yet is drawn again a few times.
void GameplayController::SetLevelWinLossFactor() {
  const auto lanterns = LanternHandler::Instance();
  boostTypeToAward = PickLanternBoost();
  while (!UnlockManager::Instance()->IsUnlocked(boostTypeToAward)) {
    // The counter is a member and is not reset here, so redraws add up over several lanterns until
    // ResetIteratedCounter. Once they are used up, the lantern handler chooses, which also keeps
    // this loop from running forever.
    if (counter >= maxIterations) {
      boostTypeToAward = lastRewardedBoost = lanterns->GetNotEarnedPowerUp();
      return;
    }
    counter++;
    boostTypeToAward = PickLanternBoost();
  }
  // An unlocked boost that was already earned is exchanged for one that was not.
  if (lanterns->IsPowerUpEarned(boostTypeToAward)) boostTypeToAward = lanterns->GetNotEarnedPowerUp();
}

void GameplayController::SetIncrementalPercentage() {
  // A target of 0 is taken as 1 to avoid dividing by zero. 4500 points of 9000 give 0.5, and a
  // higher score than the target gives more than 1.
  increametalPercentage = static_cast<float>(currentScore) / static_cast<float>(std::max(starTargets[2], 1));
}

// --- shots for a video

void GameplayController::ShowAdAndGiveBubbles() {
  using Names = Constants::Analytics::Ads;
  if (!IsGameActive() || !VideoOffer::CanStart()) return;
  QivFirebaseAnalytics::SetContinueBallsClickHit(videoButton);
  AdvManager::Instance()->ShowRewardedVideo(AdPlacement(Names::ADD_THREE, Names::CONTINUE),
                                            ShotsForVideo::Claim(AppConfig::ADD_THREE_BALLS),
                                            {this, &GameplayController::GiveBubbles});
}

void GameplayController::GiveBubbles(const OwedGifts::Prize& shots) {
  constexpr const char* paid = "ad_paid_rewarded_plus3";
  QivFirebaseAnalytics::SetContinueBallsCompletedHit(videoButton);
  // The offer is hidden only when the shots were really given. The reports around it are sent
  // either way.
  if (ShotsForVideo::Give(shots)) {
    addThreeBubbles->rewardTaken = true;
    addThreeBubbles->Hide();
  }
  QivFirebaseAnalytics::SetContinueBallsAdRewarded(paid);
  QivFirebaseAnalytics::SetAdWatchedInGame(paid);
}
