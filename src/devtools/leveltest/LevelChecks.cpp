/*
 * Checks the built-in level table against simple rules and, separately, shuffles levels within
 * batches on disk. The two checking components walk the table through ForEachBuiltInLevel and only
 * write to the log. EditorLevelShuffle works on the files below FOLDER instead: its start cuts the
 * range into batches and FixIt handles one batch at a time. TestGoalManager stands apart and waits
 * for its flag each frame.
 */
#include "devtools/leveltest/LevelChecks.h"

#include "analytics/GoalManager.h"
#include "config/LevelsConfigDownloader.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/SplitText.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/app/App.h"
#include "engine/culture/Culture.h"
#include "engine/storage/Files.h"

COMPONENT(CheckLevelTypeAndGameModeConflicts, Component) {}

COMPONENT(CountBirdsInLevels, Component) { FIELDS(mode, levelType); }

COMPONENT(TestGoalManager, Component) { FIELDS(level, complete); }

COMPONENT(EditorLevelShuffle, Component) { FIELDS(isDryRun, minLevel, maxLevel, batchSize, FOLDER); }

namespace {

// The table is a local here, so a callback should not count on a row after it has returned.
void ForEachBuiltInLevel(const std::function<void(const GlobalData::LevelConfigData&)>& look) {
  Log::Message(" ========= Start ========= ");
  const LevelConfigFileData table = LevelsConfigDownloader::Instance()->GetRawDataLocal();
  for (const auto& [level, row] : table.Data) look(*row);
  Log::Message(" ========= End ========= ");
}

}  // namespace

void CheckLevelTypeAndGameModeConflicts::OnStarted() {
  ForEachBuiltInLevel([](const auto& row) { Check(row.Level, GameMode{row.GameMode}, LevelType{row.LevelType}); });
}

// Normal levels pass whatever their mode. A chariot level of type LeadTheBird is reported, while a
// Rescue level of that type is not.
void CheckLevelTypeAndGameModeConflicts::Check(int level, GameMode mode, LevelType type) {
  if (type == LevelType::Normal) return;
  if (mode == GameMode::ChariotMode) {
    QivLog::Error(Format("ChariotMode LEVEL{0} is not compatible with any leveltype{1}", level, type));
  } else if (mode == GameMode::FeedTheBaker) {
    QivLog::Error(Format("Level type OF LEVEL{0} is {1} and this is not compatible with {2}", level, type, mode));
  }
}

// Both counts can run in one start if both fields are set. With the defaults, Rescue and Normal,
// neither does.
void CountBirdsInLevels::OnStarted() {
  LevelsConfigDownloader::Instance()->ForceInit();
  if (mode == GameMode::ChariotMode) CountBirdsForChariotLevel();
  if (levelType == LevelType::LeadTheBird) CountBirdsForLeadTheBirdLevel();
}

void CountBirdsInLevels::CountBirdsForChariotLevel() const {
  ForEachBuiltInLevel([this](const auto& row) {
    // Counts of 4, 5 and 6 are the usual ones and are passed over, so 3 and 7 are listed.
    if (GameMode{row.GameMode} != mode || (row.SquirrelBirds > 3 && row.SquirrelBirds < 7)) return;
    Log::Message(Format("ChariotMode : Lvl :{0} Bird :{1}", row.Level, row.SquirrelBirds));
  });
}

void CountBirdsInLevels::CountBirdsForLeadTheBirdLevel() const {
  ForEachBuiltInLevel([this](const auto& row) {
    if (LevelType{row.LevelType} != levelType || row.SquirrelBirds < 1) return;
    Log::Message(Format("LeadTheBird : Lvl :{0} Bird :{1}", row.Level, row.SquirrelBirds));
  });
}

void TestGoalManager::OnCreated() { gameObject->SurviveSceneLoads(); }

void TestGoalManager::OnFrame() {
  // The flag is cleared before the call, so one setting gives one report and the same level can be
  // reported again later.
  if (std::exchange(complete, false)) GoalManager::Instance()->LevelCompleted(level);
}

void EditorLevelShuffle::OnStarted() {
  // File names are appended directly, so a folder set by hand must end with a slash.
  if (FOLDER.empty()) FOLDER = App::Options().madeFolder + "/resources/MapData/";
  // Batches include both ends: the defaults give 2201 to 2225, then 2226 to 2250, and so on up to
  // 2400. A batch size of 0 would never move on, hence the test.
  for (int first = minLevel; first <= maxLevel && batchSize > 0; first += batchSize) {
    const int last = std::min(first + batchSize - 1, maxLevel);
    if (first < last) FixIt(first, last);
  }
  QivLog::Warn("---- Done -----");
}

std::string EditorLevelShuffle::CONFIG_FILE() const { return FOLDER + "GameLevelsConfigV14.csv"; }
std::string EditorLevelShuffle::LevelFile(int level) const { return FOLDER + Format(LEVEL_FILE_PRE, level); }

// Without a comma the whole line is tried as a number. An unreadable line gives 0, which no wanted
// level matches because FixIt begins at 1.
int EditorLevelShuffle::GetLevel(std::string_view line) {
  const auto level = ParseWhole<int>(line.substr(0, line.find(',')));
  if (!level) QivLog::Warn("Cannot find level: " + std::string(line));
  return level.value_or(0);
}

// Everything is read before anything is written, so that a missing row or board leaves all as it was.
void EditorLevelShuffle::FixIt(int start, int end) const {
  List<int> levels;
  for (int level = std::max(start, 1); level <= end; level++) {
    if (!GlobalData::IsDragonDoubleBossLevel(level)) levels.push_back(level);
  }
  // The targets are the same levels in another order, so each board is used exactly once. A level
  // may draw itself and then stays as it is.
  List<int> targets = levels;
  QivExtensions::Shuffle(targets);
  QivLog::Warn(Format("Shuffling [{0} , {1}]  = {2}", start, end, QivJsonConvert::Serialize(levels)));
  Dictionary<int, int> targetOf;
  for (size_t i = 0; i < levels.size(); i++) targetOf.Set(levels[i], targets[i]);
  Log::Message(QivJsonConvert::Serialize(targetOf));

  const std::string table = Files::Read(CONFIG_FILE());
  const auto lines = SplitText(table, "\n", EmptyPieces::Drop);
  Dictionary<int, size_t> lineOf;
  for (size_t i = 1; i < lines.size(); i++) lineOf.Set(GetLevel(lines[i]), i);
  List<std::string> changed(lines.begin(), lines.end());
  Dictionary<int, std::string> boards;
  for (const auto& [level, target] : targetOf) {
    for (const int needed : {level, target}) {
      if (!lineOf.Contains(needed)) return QivLog::Error(Format("Cannot find level in existing config: {0}", needed));
    }
    Log::Message(Format(" [{0}] Processing level: {1}", level, lines[lineOf[level]]));
    if (target == level) continue;
    Log::Message(Format("Replacing Level [{0}] with [{1}]", level, target));
    const std::string_view row = lines[lineOf[target]];
    // Only the level number stays; the rest comes from the target. If 2201 draws the row
    // "2203,7,x", it becomes "2201,7,x". Rows are taken from `lines`, which stays unchanged, so
    // one replacement cannot leak into the next.
    changed[lineOf[level]] = std::to_string(level) + std::string(row.substr(row.find(',')));
    // The target's file may be overwritten in turn, so its board must be in memory before the
    // first write.
    if (!isDryRun) boards.Set(level, Files::Read(LevelFile(target)));
  }
  if (isDryRun) return;
  for (const auto& [level, board] : boards) Files::Write(LevelFile(level), board);
  std::string text;
  for (const std::string& line : changed) text += line + '\n';
  Files::Write(CONFIG_FILE(), text);
}
