/*
 * Unlocks, wins and locks levels by writing scores, unlock marks and skill values directly,
 * without play. The bulk routines write level by level and save the skill map once at the end,
 * because ReportCompleted changes it only in memory. The wishes set in the scene are carried out
 * in turn by WipeIfWanted, UnlockAndLockAsWanted and JumpOnce, which the owner calls. JumpOnce
 * also hands over to a task that opens the level's dialog and presses play.
 */
#include "devtools/LevelRoutines.h"

#include <chrono>
#include <cmath>

#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/net/DownloadImage.h"
#include "engine/culture/Culture.h"
#include "engine/storage/Preferences.h"
#include "map/QivLoading.h"
#include "map/world/LevelSelectController.h"
#include "play/gameplay/QivSkillProfiler.h"
#include "play/menus/PreLevelPopUp.h"

namespace {

constexpr int leastScore = 100, fairScore = 20'000, topScore = 1'000'000;

// The dialog begins a level only while it is open.
Task<> PlayFromDialog(Ref<PreLevelPopUp> dialog, int level) {
  co_await Until([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });
  LevelSelectController::ShowPlayDialog(level);
  // A destroyed dialog ends this wait too, which is why it is tested again after the pause before
  // it is used.
  co_await Until([dialog] { return !dialog || dialog->gameObject->IsActiveInTree(); });
  co_await Seconds(1);
  if (dialog) dialog->PlayGame();
}

}  // namespace

void LevelRoutines::Describe(Members<LevelRoutines>& members) {
  members("freshStart", &LevelRoutines::freshStart);
  members("unlock", &LevelRoutines::unlock);
  members("unlockTill", &LevelRoutines::unlockTill);
  members("gotoLevel", &LevelRoutines::gotoLevel);
  members("lockAll", &LevelRoutines::lockAll);
  members("avgBallsMultiplier", &LevelRoutines::avgBallsMultiplier);
}

// Saving is left to the caller, who may have thousands of them.
void LevelRoutines::ReportCompleted(int level) const {
  const auto row = GlobalData::LevelConfigDataMap->Get(level);
  const auto profiler = QivSkillProfiler::Instance();
  if (!row || !profiler->IsValidLevel(level)) return;
  const auto usual = static_cast<float>(row->AverageBalls);
  // Rounded up to whole shots: a multiplier of 1.5 with 25 usual balls gives 37.5, so 38 shots.
  const auto shots = static_cast<int>(std::ceil(avgBallsMultiplier * usual));
  profiler->levelToSkillMap.Set(level, profiler->CalculateSkill(level, shots, usual));
}

void LevelRoutines::UnlockAllLevels(int max) const {
  Log::Message("Editor: UnlockAllLevels");
  const auto start = std::chrono::steady_clock::now();
  // Level 0 and max are both included: a max of 3 writes levels 3, 2, 1 and 0. A negative max
  // writes none.
  for (int level = max; level >= 0; level--) {
    LevelPlayerPrefs::SetUnlock(level);
    LevelPlayerPrefs::SetScore(level, leastScore);
    ReportCompleted(level);
  }
  QivSkillProfiler::Instance()->SaveLevelToSkillMap();
  const std::chrono::duration<float> taken = std::chrono::steady_clock::now() - start;
  Log::Message(Format("Editor: {0} : Done : {1}", LevelPlayerPrefs::GetMaxUnlockedLevel(), taken.count()));
}

void LevelRoutines::LockAllLevels(int max) {
  // The youngest score first: taking one out of the middle of some ten thousand is slow.
  std::vector<int> scored;
  for (const auto& [level, score] : *LevelPlayerPrefs::LevelScoreMap) scored.push_back(level);
  // The levels were copied out first, so that deleting scores can't disturb a walk over the map
  // itself.
  for (auto level = scored.rbegin(); level != scored.rend(); ++level) {
    if (*level <= max) LevelPlayerPrefs::DeleteScore(*level);
  }
  if (max > 1) LevelPlayerPrefs::DeleteUnlock(2);
}

void LevelRoutines::Unlock(int num, bool isLastWon) const {
  MapFlow::IsSecondWitchAttack = false;
  const int highest = LevelPlayerPrefs::GetMaxUnlockedLevel();
  // Added in 64 bits, since a huge number typed by a tester could overflow an int before the cap
  // applies.
  const int top = static_cast<int>(std::min<int64_t>(int64_t{highest} + num, MapFlow::MAXLEVEL));
  // The highest level so far is included, as it is unlocked but perhaps not won. With highest 40
  // and num 5 the loop runs from 45 down to 40: 40 to 44 count as won, and 45 is only unlocked
  // unless isLastWon is set. A negative num leaves the loop empty.
  for (int level = top; level >= highest; level--) {
    LevelPlayerPrefs::SetUnlock(level);
    if (level == top && !isLastWon) continue;
    LevelPlayerPrefs::SetScore(level, topScore);
    LevelPlayerPrefs::SetFirstPinStatus(level, true);
    ReportCompleted(level);
  }
  QivSkillProfiler::Instance()->SaveLevelToSkillMap();
  LevelPlayerPrefs::Instance()->DebugSave();
}

void LevelRoutines::IncreaseStar(int num) {
  // Counts from level 0 up to and including num, so 3 touches four levels.
  for (int level = 0; level <= std::min(num, MapFlow::MAXLEVEL); level++) {
    LevelPlayerPrefs::SetUnlock(level);
    LevelPlayerPrefs::SetScore(level, topScore);
  }
  LevelPlayerPrefs::Instance()->DebugSave();
}

void LevelRoutines::CompleteLevel(int level) const {
  level = std::clamp(level, 0, MapFlow::MAXLEVEL);  // the map has no world for any other
  const int next = level + 1;
  GlobalData::Level = level;
  MapFlow::LastVisit = level;
  LevelPlayerPrefs::SetScore(level, fairScore);
  LevelPlayerPrefs::SetUnlock(next);
  ReportCompleted(next);
  QivSkillProfiler::Instance()->SaveLevelToSkillMap();
  // After the last level there is no next one to show: the new level stays at MAXLEVEL, and the
  // flag for all levels complete is raised below.
  MapFlow::NewUnlockedLevel = std::min(next, MapFlow::MAXLEVEL);
  MapFlow::NeedUpdateMoveSquirrelIcon = true;
  MapFlow::NewLevelRewardRecieved = false;
  MapFlow::NeedShowLevelsComplete = next > MapFlow::MAXLEVEL;
}

void LevelRoutines::WipeIfWanted() const {
  if (!freshStart) return;
  Preferences::DeleteAll();
  DownloadImage::Instance()->Clear();
}

void LevelRoutines::UnlockAndLockAsWanted(Component* owner) {
  // gotoLevel outranks unlockTill. The unlocking waits 0.2 seconds while the locking below runs at
  // once, so with both wished for, the levels are locked first and then unlocked again.
  if (unlock || gotoLevel > 0)
    owner->CallLater([this] { UnlockAllLevels(gotoLevel > 0 ? gotoLevel : unlockTill); }, 0.2f);
  if (lockAll) LockAllLevels(MapFlow::MAXLEVEL);
}

void LevelRoutines::JumpOnce() {
  // A number out of range returns before the flag is set, so it doesn't use up the one jump.
  if (gotoCompleted || gotoLevel < 1 || gotoLevel > MapFlow::MAXLEVEL) return;
  gotoCompleted = true;
  MapFlow::LastVisit = gotoLevel;
  UnlockAllLevels(gotoLevel);
  if (const auto map = Scenes::FindFirst<LevelSelectController>())
    StartFreeTask(PlayFromDialog(map->preLevelPopup, gotoLevel));
}
