/*
 * Builds the console entries that change level progress from the map and those that act inside a
 * running level. The progress handlers change the locks or stars and then mostly have the map
 * loaded again, so that it is drawn from the new state. The handlers for play go through InLevel,
 * which turns them away outside a level and has the HUD updated after each effect.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "config/GlobalData.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/console/ConsoleAction.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/gameplay/GameplayController.h"

namespace {

// The map is reloaded after the unlocking, so it is built from the new progress.
void UnlockMore(int count) {
  EnhancedDebugTool::Instance()->Unlock(count);
  MapGameSceneTransitioner::Instance()->ReloadMapSceneForTesting();
}

// Locks everything first, so the result does not depend on earlier progress. A field of 100 then
// unlocks 99 more. A missing or negative number is first raised to 0, which passes -1 on.
void UnlockTill(ConsoleInput& level) {
  LevelRoutines::LockAllLevels(MapFlow::MAXLEVEL);
  UnlockMore(std::max(level.NumberOrZero(), 0) - 1);
}

void LockAll(ConsoleInput&) {
  LevelRoutines::LockAllLevels(MapFlow::MAXLEVEL);
  MapGameSceneTransitioner::Instance()->LoadMapSceneForTesting();
}

void CompleteLevel(ConsoleInput& level) {
  EnhancedDebugTool::Instance()->CompleteLevel(level.NumberOrZero());
  MapGameSceneTransitioner::Instance()->LoadMapSceneForTesting();
}

// Works on the level queued on the map, not on a number from a field, and copies that level into
// the console's own text.
void IncreaseStars(ConsoleInput&) {
  EnhancedDebugTool::Instance()->levels = std::to_string(MapFlow::QueuedLevel);
  LevelRoutines::IncreaseStar(MapFlow::QueuedLevel);
  MapGameSceneTransitioner::Instance()->LoadMapSceneForTesting();
}

void FlipLevelTable(ConsoleInput&) {
  EnhancedDebugTool::GameLevelConfigABTest = !EnhancedDebugTool::GameLevelConfigABTest;
  // The flag alone would not replace the level data already in memory, so the data is loaded again
  // at once.
  GlobalData::LoadLevelData(true);
}

// The level's controller outlives the level, so the mode decides.
template <void (*effect)(GameplayController& level)>
void InLevel(ConsoleInput&) {
  if (!GameplayController::HasInstance() || !MapGameSceneTransitioner::Instance()->IsGameModeOn()) return;
  effect(*GameplayController::Instance());
  // Raised here for each effect, so the small functions below can change the shots without
  // thinking of the HUD.
  GameplayController::Instance()->needUpdateHUD = true;
}

void DropAll(GameplayController& level) { level.BubbleBoard()->DropEveryThing(); }
// Has no lower limit: from 3 shots it gives -2, where TakeFiveShotsButOne gives 1. From 8 both
// give 3.
void TakeFiveShots(GameplayController& level) { level.remainBubbleShoot -= 5; }
void TakeFiveShotsButOne(GameplayController& level) {
  level.remainBubbleShoot = std::max(1, level.remainBubbleShoot - 5);
}
void GiveFiveShots(GameplayController& level) { level.remainBubbleShoot += 5; }
void Praise(GameplayController& level) { level.ShowGratifications(); }

void FailLevel(GameplayController& level) {
  // A level that is no longer active is left alone, so defeat is not announced on top of an
  // earlier ending.
  if (!level.IsGameActive()) return;
  level.remainBubbleShoot = 0;
  for (Ref<Bubble>* held : {&level._loadedBubble, &level._waitingBubble}) {
    // The exchange empties the controller's pointer before the pool receives the bubble, so the
    // level does not go on holding one that may be handed out again. An empty slot is skipped.
    if (*held) BubblePoolHandler::Instance()->ReturnBubbleToPool(std::exchange(*held, nullptr));
  }
  // Comes last, when no shots are left and both slots are empty.
  level.AnnounceDefeated();
}

void WinLoveTaleLevel(ConsoleInput&) {
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) LoveTaleHandler::Instance()->WinLevelFasterForTesting();
}

// Goes through the direct children of the pool's object and leaves out the inactive ones.
void LogBubbles(ConsoleInput&) {
  if (!BubblePoolHandler::HasInstance()) return;
  for (const GameObject* bubble : BubblePoolHandler::Instance()->gameObject->Children()) {
    if (bubble->IsActive()) Log::Message(bubble->Name());
  }
}

}  // namespace

std::vector<ConsoleAction> LevelActions() {
  return {
      {"OnUnlockTillClicked", "Jump to level", UnlockTill, nullptr, "100"},
      {"OnUnlockPlusClicked", "Unlock more", [](ConsoleInput& count) { UnlockMore(count.NumberOrZero()); }, nullptr,
       "1"},
      {"OnCompleteLevelClicked", "Complete level", CompleteLevel, nullptr, "1"},
      {"OnUnlockAllClicked", "Unlock all",
       [](ConsoleInput&) { EnhancedDebugTool::Instance()->UnlockAllLevels(MapFlow::MAXLEVEL); }},
      {"OnClickLockAllLevel", "Lock all", LockAll},
      {"OnClickIncreaseStar", "All stars up to the chosen level", IncreaseStars},
      {"UpdateLevelConfigVariant", "ChangeConfig-", FlipLevelTable, ShowFlag<EnhancedDebugTool::GameLevelConfigABTest>},
  };
}

std::vector<ConsoleAction> PlayActions() {
  return {
      {"OnFinishLevelClicked", "Finish level", InLevel<DropAll>},
      {"OnFailLevelClicked", "Fail level", InLevel<FailLevel>},
      {"OnClickWinLevel", "Win love tale level", WinLoveTaleLevel},
      {"OnPlusBallsClicked", "+5 shots", InLevel<GiveFiveShots>},
      {"OnMinus5BallsClicked", "-5 shots, keep one", InLevel<TakeFiveShotsButOne>},
      {"OnClickDecreseMoves", "-5 shots", InLevel<TakeFiveShots>},
      {"OnGratificationClicked", "Praise", InLevel<Praise>},
      {"LogRemainingBubbles", "Log bubbles", LogBubbles},
      ConsoleSwitch<EnhancedDebugTool::FastLoadBoost>("FastLoadBubble", "Fast load boost : "),
      ConsoleSwitch<EnhancedDebugTool::AlwaysThreeStar>("OnClickAlwaysThreeStar", "Always Three star = "),
  };
}
