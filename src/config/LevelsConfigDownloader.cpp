/*
 * Turns level tables from text into rows by level number and settles which rows the game uses.
 * Init fetches a new text when none is stored or the stored one is stale; FileDownloaded stores it
 * and makes GlobalData load again. GetRawData starts from the built-in table and, if the stored
 * text has a higher version, lays its usable rows over it one by one. Both texts go through
 * ParseLevelConfig, where a bad row costs only itself.
 */
#include "config/LevelsConfigDownloader.h"

#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/SplitText.h"
#include "core/net/DownloadText.h"
#include "core/storage/QivPlayerPrefs.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Strings.h"
#include "services/Services.h"
#include "services/web/WebServers.h"

namespace {

// The position of each cell in a row, counted from 0, so the order has to match the text. ReadRow
// leaves COL_DIFF_CATEGORY, COL_BALLS and COL_RANGE unread; shots are worked out from two other
// cells.
enum Column {
  COL_LEVEL,
  COL_STAR1,
  COL_STAR2,
  COL_STAR3,
  COL_AVG_WINBALLS,
  COL_DIFF_CATEGORY,
  COL_DIFF_SCORE,
  COL_BIRDS,
  COL_BALLS,
  COL_RANGE,
  COL_MODE,
  COL_LEVEL_TYPE,
  EXPECTED_LENGTH
};

constexpr int fewestShots = 2;  // a level opens once one is loaded and another waits
constexpr int mostShots = 500;  // those that are left burst one by one when the level is won

bool BeginsWith(std::string_view line, std::string_view word) {
  return SameIgnoringCase(line.substr(0, word.size()), word);
}

// Throws a std::logic_error of the kind that ParseLevelConfig catches for each row.
int ReadNumber(std::string_view text) {
  const auto number = ParseWhole(text);
  if (!number) throw std::invalid_argument("\"" + std::string(text) + "\" is not a whole number");
  return *number;
}

// The second piece is the number: "version,12" gives 12. Failure gives 0, which GetRawData can't
// prefer to a built-in version of 0 or more.
int ReadTableVersion(std::string_view line) {
  const auto pieces = SplitCells(line, EmptyPieces::Drop);
  if (pieces.size() < 2) {
    QivLog::Error("Invalid Version: " + std::string(line));
    return 0;
  }
  try {
    return ReadNumber(pieces[1]);
  } catch (const std::invalid_argument& error) {
    QivLog::Error("Invalid Version: " + std::string(line) + ":" + error.what());
    return 0;
  }
}

int VersionOf(std::string_view table) {
  // Leading line breaks are skipped and only the first line is cut out, so the version is known
  // without splitting the whole table. In a text without any other character, start becomes its
  // length and the line is empty.
  const size_t start = std::min(table.find_first_not_of("\r\n"), table.size());
  const std::string_view line = table.substr(start, table.find_first_of("\r\n", start) - start);
  if (BeginsWith(line, "version")) return ReadTableVersion(line);
  QivLog::Error("No Version found in level csv");
  return 0;
}

// Late levels name another one to play instead. A witch's second attack has a row of its own, 10000 further on.
bool HasBoard(int level) { return level % 10'000 < UnlockManager::REPEAT_LEVEL_DATA; }

Shared<GlobalData::LevelConfigData> ReadRow(const std::vector<std::string_view>& cells) {
  const auto number = [&](Column column) {
    if (column >= cells.size()) throw std::out_of_range("cell " + std::to_string(column) + " is missing");
    return ReadNumber(cells[column]);
  };
  // Winners needed so many shots, and the level allows some more.
  const int average = number(COL_AVG_WINBALLS);
  // Added in 64 bits, as two large cells could overflow an int and slip past the range check
  // below. An average of 20 and a score of 5 make 25 shots.
  const int64_t balls = static_cast<int64_t>(average) + number(COL_DIFF_SCORE);
  const int level = number(COL_LEVEL);
  // A row that only names another level is exempt, because its own shots are not the ones played.
  if (HasBoard(level) && (balls < fewestShots || balls > mostShots)) {
    throw std::out_of_range(std::to_string(balls) + " shots make no level");
  }
  // Rows that end before the last column are accepted as LevelType::Normal.
  const int levelType = cells.size() < EXPECTED_LENGTH ? 0 : number(COL_LEVEL_TYPE);
  return MakeShared<GlobalData::LevelConfigData>(level, number(COL_BIRDS), static_cast<int>(balls), average,
                                                 number(COL_STAR1), number(COL_STAR2), number(COL_STAR3),
                                                 number(COL_MODE), levelType);
}

void LogBadRow(const std::vector<std::string_view>& cells, const std::string& reason) {
  Log::Message("Error : " + reason);
  Log::Message("Trace : " + Log::StackTrace());
  const List<std::string> texts(cells.begin(), cells.end());
  Log::Error("Invalid level config row: " + QivExtensions::ToQivString(texts) + " : " + reason);
}

LevelConfigFileData ParseResource(const char* path) {
  const auto table = Resources::Get<TextAsset>(path);
  return LevelsConfigDownloader::ParseLevelConfig(table ? std::string_view(table->text) : std::string_view());
}

}  // namespace

void LevelsConfigDownloader::Init() {
  QivSingleton::Init();
  // The size of the difference counts, so a stored date that lies far ahead, as after the clock
  // was set back, leads to a download, too.
  const TimeSpan age = DateTime::UtcNow() - QivPlayerPrefs::GetDate(PP_LAST_FETCH_DATE);
  if (Preferences::GetText(PP_KEY).empty() || std::abs(age.TotalHours()) > REFRESH_HOURS) DownloadNow();
}

void LevelsConfigDownloader::DownloadNow() {
  DownloadText::Instance()->Download(Service<WebServers>::Get()->DataSite() + CLOUD_PATH,
                                     {this, &LevelsConfigDownloader::FileDownloaded}, true);
}

void LevelsConfigDownloader::FileDownloaded(const std::string& fileText) {
  // An empty answer leaves the stored text and its date alone, so a stale table is asked for again
  // at the next Init.
  if (fileText.empty()) return;
  // Has to be stored before the forced load, since GetRawData takes the text from the preferences.
  Preferences::SetText(PP_KEY, fileText);
  QivPlayerPrefs::SetDate(PP_LAST_FETCH_DATE, DateTime::UtcNow());
  GlobalData::LoadLevelData(true);
}

void LevelsConfigDownloader::DeleteCache() {
  Preferences::Delete(PP_KEY);
  Preferences::Delete(PP_LAST_FETCH_DATE);
}

LevelConfigFileData LevelsConfigDownloader::GetRawDataLocal() { return ParseResource(RESOURCE_PATH); }

GlobalData::LevelTable LevelsConfigDownloader::GetLoveTaleRawData() {
  return ParseResource(LOVETALE_LEVEL_RESOURCE_PATH).Data;
}

GlobalData::LevelTable LevelsConfigDownloader::GetRawData() {
  LevelConfigFileData local = GetRawDataLocal();
  levelConfigVersion = local.Version;
  const std::string downloaded = CanLoadFromCloud ? Preferences::GetText(PP_KEY) : "";
  if (downloaded.empty()) {
    QivLog::Info("- Reading level config data from local ---" + std::to_string(local.Version));
    // A member of a local variable is not moved by a plain return; without std::move the whole
    // table would be copied.
    return std::move(local.Data);
  }
  // The first line tells whether the rows are worth reading.
  const int version = VersionOf(downloaded);
  QivLog::Warn("Level Config Local: [" + std::to_string(local.Version) + "] Cloud: " + std::to_string(version));
  // At equal versions the built-in table wins.
  if (version <= local.Version) return std::move(local.Data);
  const LevelConfigFileData cloud = ParseLevelConfig(downloaded);
  // A text without a single readable row leaves the built-in version in force.
  if (!cloud.Data.IsEmpty()) levelConfigVersion = version;
  // A table that ends short takes no level away, nor does one that names a level that this version lacks.
  for (const auto& [level, row] : cloud.Data) {
    // A row beyond the last board with 120 as StarOneScore is taken only if the built-in table has
    // level 120. The level it names must have a board itself, so rows can't be chained.
    const int played = HasBoard(level) ? level : row->StarOneScore;
    if (HasBoard(played) && local.Data.Contains(played)) {
      local.Data.Set(level, row);
    } else {
      QivLog::Error(Format("Level {0} stays as it was: there is no level {1} to play", level, played));
    }
  }
  return std::move(local.Data);
}

LevelConfigFileData LevelsConfigDownloader::ParseLevelConfig(std::string_view input) {
  LevelConfigFileData table;
  const auto lines = SplitLines(input);
  const bool hasVersion = !lines.empty() && BeginsWith(lines[0], "version");
  table.Version = VersionOf(input);
  for (size_t line = hasVersion ? 1 : 0; line < lines.size(); line++) {
    // Column titles are expected only on the second line, after the version.
    if (line == 1 && BeginsWith(lines[line], "Level")) continue;
    // Empty cells must keep their place, or all later columns would shift to the left.
    const auto cells = SplitCells(lines[line], EmptyPieces::Keep);
    // One try for each row, so the loop goes on after a bad one. When a level occurs twice, the
    // later row stays.
    try {
      const auto row = ReadRow(cells);
      table.Data.Set(row->Level, row);
    } catch (const std::logic_error& error) {
      LogBadRow(cells, error.what());
    }
  }
  return table;
}
