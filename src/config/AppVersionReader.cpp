/*
 * Compares the installed version with a downloaded table and keeps the answer in three flags. Init
 * applies the copy saved last time, then RefreshPause asks for the table if its waiting time is
 * over or an update is forced. FileDownloaded picks the line of this game and platform, sets the
 * flags through SetUpdateInfo and saves the line for the next start. A download that is empty or
 * can't be parsed leaves the flags and the saved copy as they were.
 */
#include "config/AppVersionReader.h"

#include "backend/QivasAPI.h"
#include "core/QivLibSetting.h"
#include "core/helpers/SplitText.h"
#include "core/net/DownloadText.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/app/Platform.h"
#include "engine/base/Strings.h"
#include "services/Services.h"
#include "services/web/WebServers.h"

namespace {

// Two to four numbers; none for anything else. Of two versions that begin alike the shorter one is the lower.
std::optional<std::vector<int>> ReadVersion(std::string_view text) {
  std::vector<int> version;
  // Empty pieces are kept so that "1..2" counts as three pieces and can't pass for "1.2".
  for (const std::string_view part : SplitText(text, ".", EmptyPieces::Keep)) {
    const auto number = ParseWhole(part);
    if (!number || *number < 0) return std::nullopt;
    version.push_back(*number);
  }
  if (version.size() < 2 || version.size() > 4) return std::nullopt;
  return version;
}

}  // namespace

void AppVersionReader::AppVersionInfo::Describe(Members<AppVersionInfo>& members) {
  members("MinimumVersionRequired", &AppVersionInfo::MinimumVersionRequired);
  members("LatestGameVersion", &AppVersionInfo::LatestGameVersion);
}

void AppVersionReader::Init() {
  QivSingleton::Init();
  // Applied before any download, so a forced update holds from the start, even offline.
  const auto known = QivJsonConvert::DeserializeObscuredPrefs<Shared<AppVersionInfo>>(PP_KEY_APP_VERSION_CSV);
  if (known) SetUpdateInfo(*known);
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &AppVersionReader::RefreshPause);
  RefreshPause();
}

void AppVersionReader::RefreshPause() {
  QivSingleton::RefreshPause();
  std::string table = Service<WebServers>::Get()->DataSite() + CLOUD_PATH;
  if (ForceUpdateRequired) {
    // The makers may have taken it back, and neither the 12 hours nor an old copy on the way keep anybody out.
    table += "?asked=" + std::to_string(DateTime::UtcNow().Ticks());
  } else if (!QivEventManager::Instance()->IsReady(EVENT_LOAD_APPVERSION_CSV, true)) {
    return;
  }
  DownloadText::Instance()->Download(table, {this, &AppVersionReader::FileDownloaded}, true);
}

void AppVersionReader::FileDownloaded(const std::string& fileText) {
  if (fileText.empty()) return;
  // The wait starts only once some text has come, so after an empty answer the next refresh may
  // try again. Text that can't be parsed starts it as well.
  QivEventManager::Instance()->ResetRegisterEventHours(EVENT_LOAD_APPVERSION_CSV, LOAD_REFRESH_HOURS);
  const auto info = ParseAppVersionCsv(fileText);
  if (!info) return;
  Log::Warning("App Update Info Downloaded = " + QivJsonConvert::Serialize(info));
  const bool wasRequired = ForceUpdateRequired;
  SetUpdateInfo(*info);
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_APP_VERSION_CSV, info);
  // Asks again only when the flag has just gone up. The second answer finds wasRequired true,
  // which keeps this from going round forever.
  if (ForceUpdateRequired && !wasRequired) RefreshPause();  // an old copy may have said so
}

Shared<AppVersionReader::AppVersionInfo> AppVersionReader::ParseAppVersionCsv(std::string_view input) {
  auto lines = SplitLines(input);
  constexpr std::string_view header = "GameId";
  if (!lines.empty() && SameIgnoringCase(lines[0].substr(0, header.size()), header)) lines.erase(lines.begin());
  for (const std::string_view line : lines) {
    const auto cells = SplitCells(line, EmptyPieces::Keep);
    const bool isMine =
        cells.size() > 1 && SameIgnoringCase(cells[0], GetMyGameId()) && SameIgnoringCase(cells[1], GetMyPlatform());
    // A line needs two cells to be told apart and four if it is ours. A shorter one rejects the
    // whole table, but only if it comes before our line, as the search ends there.
    if (cells.size() < 2 || (isMine && cells.size() < 4)) {
      QivLog::Error("Invalid AppVersion csv : a cell is missing in \"" + std::string(line) + "\"");
      return nullptr;
    }
    if (isMine) return MakeShared<AppVersionInfo>(std::string(cells[2]), std::string(cells[3]));
  }
  return nullptr;
}

void AppVersionReader::SetUpdateInfo(const AppVersionInfo& info) {
  const std::string& current = Platform::Profile().appVersion;
  Log::Warning("---UPDATE CURRENT VERSION -- " + current + "-- Latest Version -- " + info.LatestGameVersion +
               " ---MinimumVersionRequired -- " + info.MinimumVersionRequired);
  // All three are set anew, so a flag can also drop. Version 2.3 with minimum 2.4 and latest 2.10
  // sets the first two; the parts compare as numbers, so 2.10 is above 2.9.
  UpdateAvailable = IsLessThan(current, info.LatestGameVersion);
  ForceUpdateRequired = IsLessThan(current, info.MinimumVersionRequired);
  IsFutureVersion = IsLessThan(info.LatestGameVersion, current);
}

// An unreadable version gives false, so a broken entry in the table forces no update.
bool AppVersionReader::IsLessThan(const std::string& current, const std::string& target) {
  if (current.empty() || target.empty()) return false;
  const auto low = ReadVersion(current);
  const auto high = ReadVersion(target);
  if (!low || !high) QivLog::Error("Invalid version :" + current + " , " + target);
  return low && high && *low < *high;
}

std::string AppVersionReader::GetMyGameId() { return QivasAPI::Instance()->QivasGameId; }
std::string AppVersionReader::GetMyPlatform() { return QivLibSetting::IsAmazon() ? "Amazon" : "Android"; }
