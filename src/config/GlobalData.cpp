/*
 * Finds the row for a level number and tells which levels are special. A number is first corrected
 * by LevelMapFix, then wrapped into the supported range, and from 4001 on its row names another
 * level whose row counts. LevelConfigDataMap is the table in use; EnterLoveTaleMode and
 * ExitLoveTaleMode swap it, so LoadLoveTaleData and LoadLevelData must have filled their sources
 * first. Outside the love tale, dragon levels follow from the number and outrank the table.
 */
#include "config/GlobalData.h"

#include "config/ConfigDownloader.h"
#include "config/LevelPlayerPrefs.h"
#include "config/LevelsConfigDownloader.h"
#include "config/MyUtilities.h"
#include "engine/culture/Culture.h"
#include "events/lovetale/LoveTaleHandler.h"

namespace {

constexpr int lastLevel = 75060;       // of the map
constexpr int firstRedirected = 4001;  // rows from here on name the level whose row and board are used
constexpr int secondAttack = 10000;    // added to a witch level that is attacked again
constexpr int storyGroup = 8;          // levels

bool IsOnMap(int level) { return level >= 1 && level <= lastLevel; }

// 0 stands for the level being played.
int OrCurrent(int level) { return level == 0 ? GlobalData::Level : level; }

int Wrapped(int level, int firstOfCycle) {
  const int valid = GlobalData::CheckCurrentLevelAndGetValidLevel(level);
  constexpr int last = GlobalData::MAX_SUPPORTED_LEVELS;
  // If last were 100 and firstOfCycle 40, 101 would give 41, 159 would give 99 and 160 would give
  // 40. The two must differ, or the remainder would divide by zero.
  return valid <= last ? valid : (valid - last) % (last - firstOfCycle) + firstOfCycle;
}

int BossStep(EnemyTheme enemyTheme) { return enemyTheme == EnemyTheme::Boss ? 90 : 45; }

// The row that the game uses for a level; none when the table lacks it.
Shared<GlobalData::LevelConfigData> MappedRow(int level) {
  return GlobalData::LevelConfigDataMap->Get(GlobalData::GetCurrentLevelMapped(level, false));
}

}  // namespace

// All parameters are ints, so the compiler can't catch a swap, and leaving out one of nine
// arguments picks this constructor, which sets AverageBalls to 0.
GlobalData::LevelConfigData::LevelConfigData(int level, int squirrelBirds, int balls, int starOne, int starTwo,
                                             int starThree, int gameMode, int levelType)
    : LevelConfigData(level, squirrelBirds, balls, 0, starOne, starTwo, starThree, gameMode, levelType) {}

GlobalData::LevelConfigData::LevelConfigData(int level, int squirrelBirds, int balls, int averageBalls, int starOne,
                                             int starTwo, int starThree, int gameMode, int levelType)
    : Level(level),
      SquirrelBirds(squirrelBirds),
      Balls(balls),
      AverageBalls(averageBalls),
      StarOneScore(starOne),
      StarTwoScore(starTwo),
      StarThreeScore(starThree),
      GameMode(gameMode),
      LevelType(levelType) {}

std::string GlobalData::LevelConfigData::ToText() const {
  return Format(
      "[LevelConfigData: Level={0}, SquirrelBirds={1}, Balls={2}, StarOneScore={3}, StarTwoScore={4}, "
      "StarThreeScore={5}, GameMode={6},LevelType={7}]",
      Level, SquirrelBirds, Balls, StarOneScore, StarTwoScore, StarThreeScore, GameMode, LevelType);
}

void GlobalData::LoadLevelData(bool forceRefresh) {
  if (DataLoaded && !forceRefresh) return;
  OriginalLevelConfigDataMap = LevelsConfigDownloader::Instance()->GetRawData();
  // During the love tale its own table stays in use; the new one takes effect with
  // ExitLoveTaleMode.
  if (!LoveTaleHandler::IsLoveTaleEventInProgress()) LevelConfigDataMap = *OriginalLevelConfigDataMap;
  PointReward = MyUtilities::ParseFile("MapData/config_high_score_rules", 4);
  LevelPlayerPrefs::SetUnlock(1);
  LevelPlayerPrefs::TotalStarsUpdatePending = true;  // a new table may give other stars for the same scores
  DataLoaded = true;
}

void GlobalData::LoadLoveTaleData() {
  LoveTaleLevelConfigDataMap = LevelsConfigDownloader::Instance()->GetLoveTaleRawData();
}

void GlobalData::EnterLoveTaleMode() { LevelConfigDataMap = *LoveTaleLevelConfigDataMap; }

void GlobalData::ExitLoveTaleMode() { LevelConfigDataMap = *OriginalLevelConfigDataMap; }

// Groups count from 0 and hold eight levels each: level 3 of group 2 is 3 + 2 * 8 = 19. Level
// becomes 19 too, so lookups by the current level use that number.
void GlobalData::SetLoveTaleLevel(int level, int group) {
  LoveTaleLevel = level;
  LoveTaleGroup = group;
  LoveTaleMappedLevel = level + group * storyGroup;
  Level = *LoveTaleMappedLevel;
}

int GlobalData::CheckCurrentLevelAndGetValidLevel(int currentLevel) {
  if (!ConfigDownloader::HasInstance()) return currentLevel;
  const int fixed = ConfigDownloader::Instance()->config()->LevelMapFix.Get(currentLevel, currentLevel);
  // An entry that points off the map is ignored; the level then stays as it was asked.
  return IsOnMap(fixed) ? fixed : currentLevel;  // a mistyped one would close the level
}

int GlobalData::GetMaxSupportedLevel(int level) { return Wrapped(level, MAX_SUPPORTED_LEVELS_OFFSET); }

int GlobalData::GetMaxSupportedSecondWitchLevel(int level) {
  return Wrapped(level, MAX_SUPPORTED_LEVELS_OFFSET_SECOND_WITCH);
}

int GlobalData::GetMaxSupportedCurrentLevel(int level, bool secondWitchAttack) {
  return secondWitchAttack ? GetMaxSupportedSecondWitchLevel(level) : GetMaxSupportedLevel(level);
}

int GlobalData::GetReportingLevel(int currentLevel, bool isSecondWitchAttack) {
  // Level 300, if nothing remaps it, is reported as 10300 for the second attack.
  return GetMaxSupportedCurrentLevel(currentLevel, isSecondWitchAttack) + (isSecondWitchAttack ? secondAttack : 0);
}

int GlobalData::GetCurrentLevelMapped(int level, bool isSecondWitchAttack) {
  const int reported = GetReportingLevel(level, isSecondWitchAttack);
  // Tests the level without the added 10000, or 10300 would be taken for a redirected row. In
  // redirected rows StarOneScore holds a level number, not a score.
  if (GetMaxSupportedCurrentLevel(level, isSecondWitchAttack) < firstRedirected) return reported;
  const auto row = LevelConfigDataMap->Get(reported);
  return row ? row->StarOneScore : reported;
}

Shared<GlobalData::LevelConfigData> GlobalData::GetLevelConfig(int level, const LevelTable& table) {
  const int supported = GetMaxSupportedLevel(level);
  auto row = table.Get(supported);
  // Follows one redirect only. If either row is missing the result is null, so callers must check
  // it.
  if (row && supported >= firstRedirected) row = table.Get(row->StarOneScore);
  if (!row) QivLog::Error("Config not found for level: " + std::to_string(supported));
  return row;
}

bool GlobalData::IsValidLevel() { return IsOnMap(Level); }

bool GlobalData::IsDragonDoubleBossLevel(int level) { return OrCurrent(level) % 90 == 0; }

bool GlobalData::IsDragonMiniBossLevel(int level) {
  // True for 45, 135 and 225, but not for 90.
  return OrCurrent(level) % 45 == 0 && !IsDragonDoubleBossLevel(level);
}

// The love tale has no bosses.
bool GlobalData::IsDragonLevel(int level) {
  return OrCurrent(level) % 15 == 0 && !LoveTaleHandler::IsLoveTaleEventInProgress();
}

// True for 60, 120 and 240, but not for 180, which is a multiple of 45 as well.
bool GlobalData::isGiantMinionLevel() { return Level % 60 == 0 && Level % 45 != 0; }

int GlobalData::GetNextDragonLevel(int level, EnemyTheme enemyTheme) { return GetDragonLevel(level, 1, enemyTheme); }

int GlobalData::GetDragonLevel(int level, int temp, EnemyTheme enemyTheme) {
  const int step = BossStep(enemyTheme);
  // Level 100 with a step of 45 gives 90 for temp 0 and 135 for temp 1. On a boss level temp 0
  // gives that level itself, and before the first one it gives 0.
  return level - level % step + temp * step;
}

int GlobalData::GetPrevDragonLevel(int level, EnemyTheme enemyTheme) { return GetDragonLevel(level, 0, enemyTheme); }

GameMode GlobalData::GetLevelGameMode(int level) {
  // A dragon level ignores the mode in its row; a level without a row falls back to Rescue.
  if (IsDragonLevel(level)) return GameMode::Fruits;
  const auto row = MappedRow(OrCurrent(level));
  return row ? static_cast<GameMode>(row->GameMode) : GameMode::Rescue;
}

LevelType GlobalData::GetLevelType(int level) {
  // A negative level becomes 0 and so means the current one.
  const int asked = std::max(level, 0);
  if (IsDragonLevel(asked)) return LevelType::Normal;
  const auto row = MappedRow(OrCurrent(asked));
  return row ? static_cast<LevelType>(row->LevelType) : LevelType::Normal;
}
