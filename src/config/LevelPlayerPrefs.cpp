/*
 * Progress lives in two maps in memory, best scores and pins, which Init fills from the stored
 * preferences. Setters change the maps and raise mapsChanged, and OnLateFrame then writes both
 * together, so several changes in one step cost one save. A changed score also raises
 * TotalStarsUpdatePending; the next GetTotalStars starts a count that runs over several steps,
 * while the caller gets the sum stored before. The highest unlocked level and the star sum are
 * plain preferences outside the maps and are written directly.
 */
#include "config/LevelPlayerPrefs.h"

#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/storage/QivJsonConvert.h"
#include "core/storage/QivPlayerPrefs.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "engine/storage/Preferences.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"

namespace {

// Progress is stored under these keys, so a changed key leaves what players have saved unread.
constexpr const char* PP_LEVEL_SCORE_MAP = "LevelPlayerPrefs.PP_LEVEL_SCORE_MAP";
constexpr const char* PP_PLAYED_LEVEL_MAP = "LevelPlayerPrefs.PP_PLAYED_LEVEL_MAP";
constexpr const char* maxUnlockedLevel = "MaxUnlockedLevel";
constexpr const char* totalStars = "TotalStars";
constexpr const char* welcomePack = "WelcomePackOccrance";
constexpr int FRAME_MAX = 250;  // levels whose stars are counted in one step

// Tested from the top down, and a score that just meets a limit earns the star: with limits 100,
// 200 and 300, a score of 200 gives 2 and 99 gives 0.
int StarsFor(const GlobalData::LevelConfigData& level, int score) {
  if (score >= level.StarThreeScore) return 3;
  if (score >= level.StarTwoScore) return 2;
  return score >= level.StarOneScore ? 1 : 0;
}

}  // namespace

void LevelPlayerPrefs::FirstPinMap::Describe(Members<FirstPinMap>& members) {
  members("isFirstPin", &FirstPinMap::isFirstPin);
  members("isLevelPlayedBefore", &FirstPinMap::isLevelPlayedBefore);
}

void LevelPlayerPrefs::Init() {
  QivSingleton::Init();
  LevelScoreMap = QivJsonConvert::DeserializeObscuredPrefs(PP_LEVEL_SCORE_MAP, *LevelScoreMap);
  FirstPinMapData = QivJsonConvert::DeserializeObscuredPrefs(PP_PLAYED_LEVEL_MAP, *FirstPinMapData);
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce({this, &LevelPlayerPrefs::SceneSwitched});
  if (!Preferences::Has(PP_LEVEL_SCORE_MAP)) Log::Message("Backword Filling Start");
}

void LevelPlayerPrefs::SceneSwitched(ActiveScene) {
  if (Constants::Levels::IsMap() || Constants::Levels::IsGame()) SaveData();
}

// A game that is killed on the win screen keeps what was won.
void LevelPlayerPrefs::OnLateFrame() {
  if (mapsChanged) SaveData();
}

// The mark is cleared even while CanSave is off, so OnLateFrame doesn't try again every frame. The
// changes stay in the maps, and the next permitted save writes them, since it writes the maps
// whole.
void LevelPlayerPrefs::SaveData() {
  mapsChanged = false;
  if (!CanSave) return;
  QivJsonConvert::SerializeObscuredPrefs(PP_LEVEL_SCORE_MAP, *LevelScoreMap);
  QivJsonConvert::SerializeObscuredPrefs(PP_PLAYED_LEVEL_MAP, *FirstPinMapData);
}

void LevelPlayerPrefs::ResetDataForDebugTool() {
  LevelScoreMap->Clear();
  FirstPinMapData->Clear();
  mapsChanged = true;
}

// An equal score passes, too. This only marks the star sum as outdated; counting waits for
// GetTotalStars.
void LevelPlayerPrefs::SetScore(int level, int score) {
  if (score < GetScore(level)) return;
  LevelScoreMap->Set(level, score);
  mapsChanged = true;
  TotalStarsUpdatePending = true;
}

void LevelPlayerPrefs::DeleteScore(int level) {
  LevelScoreMap->Remove(level);
  mapsChanged = true;
  TotalStarsUpdatePending = true;
}

// Levels above the highest unlocked one give 0 whatever the score. The limits come from the table
// that is being played, unlike those in UpdateTotalStars.
int LevelPlayerPrefs::GetStar(int level, int score) {
  if (level > UnlockManager::MaxLevelUnlocked()) return 0;
  if (const auto row = GlobalData::GetLevelConfig(level)) return StarsFor(*row, score);
  QivLog::Error("Invalid GetStar for: " + std::to_string(level) + " : " + std::to_string(GlobalData::Level));
  return 0;
}

int LevelPlayerPrefs::GetScoreForStar(int level, int star) {
  const auto row = GlobalData::GetLevelConfig(level);
  if (!row) return 0;
  if (star <= 1) return row->StarOneScore;
  return star == 2 ? row->StarTwoScore : row->StarThreeScore;
}

int LevelPlayerPrefs::GetTotalStars() {
  // Cheap to repeat: the task ends at once when no score has changed or a count is already under
  // way.
  if (HasInstance()) Instance()->StartTask(Instance()->UpdateTotalStars());
  return QivPlayerPrefs::GetInt(totalStars, 0);
}

void LevelPlayerPrefs::SetTotalStars(int stars) {
  // Stored before the event, so that a listener who calls GetTotalStars reads the new sum.
  QivPlayerPrefs::SetInt(totalStars, stars);
  TotalStarsUpdated->Raise();
}

// The main table counts, also while the story's levels are played. A score that changes meanwhile starts the count
// anew.
Task<> LevelPlayerPrefs::UpdateTotalStars() {
  if (!TotalStarsUpdatePending || IsUpdating) co_return;
  IsUpdating = true;
  int total = 0;
  // The mark is taken down before the count. A SetScore during one of the waits raises it again,
  // and another pass starts from 0 with the highest level read afresh.
  while (std::exchange(*TotalStarsUpdatePending, false)) {
    total = 0;
    co_await NextFrame();
    const int highest = UnlockManager::MaxLevelUnlocked();
    for (int level = 1; level <= highest; level++) {
      // With 600 levels unlocked, a pass pauses at 250 and at 500.
      if (level % FRAME_MAX == 0) co_await NextFrame();
      const auto row = GlobalData::GetLevelConfig(level, *GlobalData::OriginalLevelConfigDataMap);
      if (row) total += StarsFor(*row, GetScore(level));
    }
  }
  // Cleared before the event, or a listener that changes a score and asks for the sum could not
  // start the next count.
  IsUpdating = false;
  SetTotalStars(total);
}

void LevelPlayerPrefs::SetFirstPinStatus(int level, bool isFirstPinAquired) {
  FirstPinMap pin = FirstPinMapData->Get(level, {.isLevelPlayedBefore = true});
  // A pin that was won stays, even when a later call passes false.
  pin.isFirstPin = pin.isFirstPin || isFirstPinAquired;
  FirstPinMapData->Set(level, pin);
  mapsChanged = true;
}

void LevelPlayerPrefs::CheckAndSetFirstPinData() {
  FirstPinMap pin = FirstPinMapData->Get(GlobalData::Level);
  pin.isLevelPlayedBefore = true;
  FirstPinMapData->Set(GlobalData::Level, pin);
  mapsChanged = true;
}

// Whoever has ended the game in the middle of a level has played it, too. In a level the present try counts already.
bool LevelPlayerPrefs::IsLevelPreviouslyPlayed(bool isOnMap) {
  const int level = isOnMap ? MapFlow::QueuedLevel : GlobalData::Level;
  // On the map one counted play is enough; inside the level it takes two, the present one and an
  // earlier one.
  const int present = isOnMap ? 0 : 1;
  return LevelUpMonitor::Instance()->GetPlayCount(level) > present || FirstPinMapData->Get(level).isLevelPlayedBefore;
}

bool LevelPlayerPrefs::GetStreakforLastLevels(int, int) { return !FirstPinMapData->IsEmpty(); }

int LevelPlayerPrefs::GetMaxUnlockedLevel() { return QivPlayerPrefs::GetInt(maxUnlockedLevel, 1); }

void LevelPlayerPrefs::SetMaxUnlockedLevel(int level) { QivPlayerPrefs::SetInt(maxUnlockedLevel, level); }

bool LevelPlayerPrefs::SetUnlock(int level) {
  if (level <= GetMaxUnlockedLevel()) return false;
  SetMaxUnlockedLevel(level);
  return true;
}

// Locks all later levels as well, since only the highest is stored: with 40 unlocked,
// DeleteUnlock(25) leaves 24. Level 1 can't be locked.
void LevelPlayerPrefs::DeleteUnlock(int level) {
  if (level > 1 && GetUnlock(level)) SetMaxUnlockedLevel(level - 1);
}

void LevelPlayerPrefs::WelcomePackFirstOccurance(bool value) { Preferences::SetBool(welcomePack, value); }

bool LevelPlayerPrefs::IsWelComePackCame() { return Preferences::GetBool(welcomePack, false); }
