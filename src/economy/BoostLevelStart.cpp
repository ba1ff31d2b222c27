/*
 * Gives a level its boosts in a fixed order: the free gift, then those of the crown rush, then the
 * chosen ones with a pause after each. On a normal level two tasks run side by side and are kept
 * in order by isAwardingFreeReward and CrownrushAwarded, which they wait on. The other levels take
 * a shorter path with one task. Both paths end in FinishLevelStart, which calls back and empties
 * the choice. The level can be left during a wait, so the tasks ask again whether its controller
 * exists.
 */
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/helpers/Extensions.h"
#include "economy/BoostManager.h"
#include "economy/InfiniteBoosts.h"
#include "economy/boosts/BoostDialogUI.h"
#include "events/crownrush/CrownRushManager.h"
#include "events/wager/WagerEventManager.h"
#include "map/MapFlow.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"

namespace {

using enum BoostType;

// The level shows each boost before the next one comes: how long after it has taken effect.
struct Pause {
  BoostType boost;
  // If set, the seconds count from when the level reports the boost as applied, otherwise from
  // when it is awarded. Arrow waits 2.1 seconds from the award; DoubleScore waits until applied
  // and then 1.8 more.
  bool untilApplied;
  float seconds;
};
constexpr Pause pauses[] = {{Arrow, false, 2.1f},    {DoubleScore, true, 1.8f}, {ThreeBubbles, true, 0.5f},
                            {PlusBalls, true, 0.5f}, {Splash, true, 0},         {ThunderBubble, true, 0}};

Task<> LetItWork(BoostType boost) {
  const auto* pause =
      std::find_if(std::begin(pauses), std::end(pauses), [&](const Pause& p) { return p.boost == boost; });
  // A boost without a row needs no pause, and the next one follows at once.
  if (pause == std::end(pauses)) co_return;
  if (pause->untilApplied) {
    co_await Until([boost] {
      // A missing controller ends the wait too, or leaving the level would keep this task waiting
      // for good.
      return !GameplayController::HasInstance() || GameplayController::Instance()->IsPreLvlBoostApplied(boost);
    });
  }
  if (pause->seconds > 0) co_await Seconds(pause->seconds);
}

void StopBoardTouches() { GameplayController::Instance()->SetIsGameTouchActive(false); }

}  // namespace

void BoostManager::AwardFreeGift() {
  if (freePreLevelBooster == None) return;
  if (Extensions::IsPreLevelBoost(freePreLevelBooster)) {  // it works with the chosen ones, not from the launcher
    // It may have been chosen as well, and must not be in the list twice.
    if (!preLevelBoosts.Contains(freePreLevelBooster)) preLevelBoosts.push_back(freePreLevelBooster);
    return MarkFreeBoostUsed();
  }
  GameplayController::Instance()->LoadOwnBoostBubble(freePreLevelBooster, 1);
  // While the launcher can't take another boost bubble, this flag holds back both award tasks.
  // MarkFreeBoostUsed lets them go on.
  isAwardingFreeReward = !GameplayController::Instance()->CanLoadBoostBubble();
  freePreLevelBooster = None;  // the launcher keeps it for the player
}

void BoostManager::LevelStarted(float spawnDelay, bool isNormalLevel, Action<> callback) {
  if (MapFlow::IsSecondWitchAttack) return callback();
  CrownrushAwarded = false;
  if (!isNormalLevel) {
    StartTask(AwardStoryBoosts(spawnDelay, std::move(callback)));
    return;
  }
  // Comes before the tasks, as it can add to preLevelBoosts and set the flag they wait on.
  AwardFreeGift();
  const bool hasCrown = CrownRushManager::Instance()->GetCurrentCrownLevel() > 0 &&
                        GameplayController::Instance()->IsPlayingMaxUnlockedLevel();
  // Without a crown no task would ever set this, and AwardPreLevelBoosts would wait forever.
  CrownrushAwarded = !hasCrown;
  if (hasCrown) StartTask(AwardCrownRushBoosts());
  StartTask(AwardPreLevelBoosts(spawnDelay, std::move(callback)));
}

// The hamster brings them before all others.
Task<> BoostManager::AwardCrownRushBoosts() {
  co_await Until([this] { return !isAwardingFreeReward; });
  StopBoardTouches();
  GameSceneController::Instance()->ShowCrownRushPanel(true, false);
  const List<BoostType> boosts = CrownRushManager::Instance()->GetBoostForCurrentLevel();
  for (const BoostType boost : boosts) CrownRushPowerupAwarded->Raise(boost);
  GameplayController::Instance()->ShowCrownrushHamster();
  co_await Until(
      [] { return !GameplayController::HasInstance() || GameplayController::Instance()->CrownRushBoostersAwarded; });
  if (!GameplayController::HasInstance()) co_return;
  for (const BoostType boost : boosts) BoostDialogUI::Instance()->AwardCrownrushBoost(boost);
  co_await Seconds(1);
  // Releases AwardPreLevelBoosts, which turns the touches off again for its own boosts.
  CrownrushAwarded = true;
  GameSceneController::Instance()->ShowCrownRushPanel(false, false);
  GameplayController::Instance()->SetIsGameTouchActive(true);
  BoostChanged->Raise();
}

Task<> BoostManager::AwardPreLevelBoosts(float spawnDelay, Action<> callback) {
  if (!GameplayController::HasInstance()) co_return;
  const BoostType newBoost = UnlockManager::Instance()->ToUnlockBoost(GlobalData::Level, false);
  // MarkPreLevelBoostUsed took these out so that they cost nothing; here they come back. The time
  // is looked at before the waits, so one that runs out meanwhile is still given.
  for (const auto& [timed, ordinary] : infiniteBoosts) {
    if (GetTimeRemainingForInfiniteBoost(timed) > TimeSpan()) preLevelBoosts.push_back(ordinary);
  }
  co_await Until([this] { return !isAwardingFreeReward; });
  co_await Until([this] { return CrownrushAwarded; });
  if (!GameplayController::HasInstance()) co_return;
  StopBoardTouches();
  if (!preLevelBoosts.empty()) {
    // Sorts by enum number, whatever the order of choosing: Splash (5) and Arrow (1) come as
    // Arrow, Splash.
    std::sort(preLevelBoosts.begin(), preLevelBoosts.end());
    co_await Seconds(spawnDelay);
    // Goes through a copy, because the member can change while this task is suspended, which would
    // break the loop.
    for (const BoostType boost : List<BoostType>(preLevelBoosts)) {
      if (!GameplayController::HasInstance()) co_return;
      BoostDialogUI::Instance()->AwardBoost(boost, boost == newBoost);
      co_await LetItWork(boost);
    }
  }
  FinishLevelStart(callback);
}

// Here only the boosts that work by themselves are given at once; the player uses the others during the level.
Task<> BoostManager::AwardStoryBoosts(float spawnDelay, Action<> callback) {
  StopBoardTouches();
  if (!preLevelBoosts.empty()) co_await Seconds(spawnDelay);
  for (const BoostType boost : List<BoostType>(preLevelBoosts)) {
    if (boost != DoubleCollectiable && boost != Sheild) continue;
    BoostDialogUI::Instance()->AwardBoost(boost, false);
    // With both chosen, the level waits 3 seconds in all.
    co_await Seconds(boost == Sheild ? 2 : 1);
  }
  FinishLevelStart(callback);
}

void BoostManager::FinishLevelStart(const Action<>& callback) {
  callback();
  if (GameSceneController::HasInstance()) GameSceneController::Instance()->ShowFreeBoostButton();
  BoostChanged->Raise();
  // Comes last, so listeners to BoostChanged still see what was chosen.
  ClearSelectedBooster();
}
