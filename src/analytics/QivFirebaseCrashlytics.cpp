/*
 * Leaves a trail of keys and log lines with the crash service and hands it errors that the game
 * survives. Caught errors go through LogException, which refreshes the default keys before Record
 * picks message and stack trace; SendReport wraps a logged error and takes the same way.
 * SendErrorReport goes to the service directly, with its text spread over numbered keys. Between
 * calls only the ad queue and the last reported exception are kept here.
 */
#include "analytics/QivFirebaseCrashlytics.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFireAnalyticsManager.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "backend/Qivas.h"
#include "core/Constants.h"
#include "core/QivFire.h"
#include "core/helpers/QivExtensions.h"
#include "core/net/QivLocationReader.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/app/Platform.h"
#include "engine/base/Utf16.h"
#include "engine/culture/Culture.h"
#include "services/Services.h"
#include "services/crashes/CrashReports.h"

namespace {

// With pieces of at most 99 units, one report keeps up to 20 * 99 = 1980 units; what follows is
// left out.
constexpr size_t mostPieces = 20;

Shared<CrashReports> Reports() { return Service<CrashReports>::Get(); }

// A value that arrives before Firebase is ready is dropped, not kept for later.
void SetKeyWhenReady(const char* key, const std::string& value) {
  if (QivFire::IsReady()) QivFirebaseCrashlytics::SetCustomKey(key, value);
}

// Rethrows to find out the type, so the pointer must not be null; LogException sees to that.
// TracedError has to be caught before std::exception, its base, or the stack trace that it carries
// would be lost.
void Record(const std::exception_ptr& exception) {
  try {
    std::rethrow_exception(exception);
  } catch (const QivFirebaseCrashlytics::TracedError& error) {
    Reports()->RecordException(error.what(), error.StackTrace());
  } catch (const std::exception& error) {
    Reports()->RecordException(error.what(), Log::StackTrace());
  } catch (...) {
    Reports()->RecordException("Unknown error", Log::StackTrace());
  }
}

}  // namespace

void QivFirebaseCrashlytics::SendLog(const std::string& text) {
  const std::string line = "[" + DateTime::UtcNow().ToText() + "]:+ " + text;
  // Before Firebase is ready the line still reaches the game's own log.
  if (QivFire::IsReady()) Reports()->Log(line);
  QivLog::Warn(line);
}

void QivFirebaseCrashlytics::LastActivity(const std::string& activity) { SetKeyWhenReady("LastActivity", activity); }

void QivFirebaseCrashlytics::LastUIScreen(const std::string& screen) { SetKeyWhenReady("LastUIScreen", screen); }

void QivFirebaseCrashlytics::LastUIPopup(const std::string& popupName) { SetKeyWhenReady("LastUIPopup", popupName); }

// The queue grows even while Firebase isn't ready, so the next call that gets through also carries
// the earlier entries. The 21st entry pushes out the oldest. The whole queue goes under one key
// each time.
void QivFirebaseCrashlytics::SetAdActivity(const std::string& format, const std::string& activity,
                                           const std::string& network) {
  const std::string text = format + " : " + network + " : " + activity;
  LastActivity(text);
  adActivity->push_back(text);
  if (adActivity->size() > MAX_AD_ACTIVITY_SIZE) adActivity->pop_front();
  const std::string queue = QivJsonConvert::Serialize(std::vector<std::string>(adActivity->begin(), adActivity->end()));
  SetKeyWhenReady("AdActivity", queue);
  QivLog::Error("QUEUE = " + queue);
}

void QivFirebaseCrashlytics::SetUserId(const std::string& id) {
  if (QivFire::IsReady()) Reports()->SetUserId(id);
}

void QivFirebaseCrashlytics::SetAutoCollection(bool) {
  if (QivFire::IsReady()) Reports()->SetCollection(true);
}

// An empty value leaves the key as it was. Readiness isn't tested here, so callers test first.
void QivFirebaseCrashlytics::SetCustomKey(const std::string& key, const std::string& value) {
  if (!key.empty() && !value.empty()) Reports()->SetCustomKey(key, value);
}

void QivFirebaseCrashlytics::SetDefaultCustomKeys() {
  const Shared<LocalAnalytics::Data> data = LocalAnalytics::Instance()->LocalData();
  const PlatformProfile& profile = Platform::Profile();
  SetCustomKey("SceneName", Constants::Levels::GetActiveSceneName());
  SetCustomKey("CurrentLevel", QivExtensions::ToLevelString(QivFirebaseAnalytics::GetLevel()));
  SetCustomKey("MaxLevel", QivExtensions::ToLevelString(QivFirebaseAnalytics::GetMaxLevel()));
  SetCustomKey("SessionCount", Format("{0:d5}", data->SessionCount));
  SetCustomKey("AdCount", QivExtensions::ToLevelString(Preferences::GetInt("ad_count")));
  SetCustomKey("UserId", Qivas::UserId());
  SetCustomKey("IsTester", BoolText(QivFireAnalyticsManager::IsTester()));
  SetCustomKey("Country", QivLocationReader::Instance()->CountryName());
  SetCustomKey("IsNetworkTimeUpdated", BoolText(QivUnbiasedTime::IsNetworkTimeUpdated()));
  SetCustomKey("BuildVersion", Format("{0}-{1}", profile.appVersion, profile.buildNumber));
  SetCustomKey("Platform", "A");
  SetCustomKey("IapRevenue", Format("{0}", data->IapRevenue));
  SetCustomKey("AdRevenue", Format("{0}", data->AdRevenue));
}

void QivFirebaseCrashlytics::SceneLoaded() {
  if (QivFire::IsReady()) SetDefaultCustomKeys();
}

void QivFirebaseCrashlytics::SendReport(const std::string& logText, const std::string& stackTrace, LogKind logType) {
  // The logged stack trace travels inside the VantixError, so Record reports that one and not the
  // stack of this call.
  if (logType != LogKind::Error || !QivFire::IsReady()) return;
  LogException(std::make_exception_ptr(VantixError(logText, stackTrace)));
}

void QivFirebaseCrashlytics::LogException(const std::exception_ptr& exception) {
  // Pointers are equal only for the same exception object, not for equal messages. Only the last
  // one is remembered: A, A, B, A is reported as A, B, A.
  if (!QivFire::IsEnabled() || !IsCrashlyticsEnabled || !exception || exception == *previousException) return;
  SetDefaultCustomKeys();
  Record(exception);
  // Holding the pointer also keeps the object alive, so a later exception can't take its address
  // and pass for the same one.
  previousException = exception;
}

void QivFirebaseCrashlytics::SendErrorReport(const std::string& reporter, const std::string& report) {
  if (!QivFire::IsReady()) return;
  const std::string name = ReplaceDot(reporter);
  const std::vector<std::string> pieces = SplitParameter(report);
  if (pieces.empty()) return;
  // The keys are set before the error is recorded, so that they are in place for it.
  for (size_t i = 0; i < std::min(pieces.size(), mostPieces); i++) SetCustomKey(std::to_string(i), pieces[i]);
  const std::string line = "Non-fatal error reported by: " + (name.empty() ? "reporter" : name);
  Reports()->Log(line);
  Reports()->RecordException(line, Log::StackTrace());
}

// An empty text is only warned about and comes back empty; SendErrorReport then puts "reporter" in
// its place.
std::string QivFirebaseCrashlytics::ReplaceDot(const std::string& text) {
  if (text.empty()) QivLog::Warn("Input string is null or empty!");
  std::string replaced = text;
  std::replace(replaced.begin(), replaced.end(), '.', '_');
  return replaced;
}

std::vector<std::string> QivFirebaseCrashlytics::SplitParameter(const std::string& text) {
  if (text.empty()) QivLog::Warn("Parameter value is null or empty!");
  std::vector<std::string> pieces;
  const int length = Utf16::Length(text);
  // Steps by the length of the piece just cut, so that the next one begins where it ended. With
  // full cuts, 250 units give starts 0, 99 and 198 and pieces of 99, 99 and 52.
  for (int start = 0; start < length; start += Utf16::Length(pieces.back())) {
    pieces.push_back(Utf16::Cut(text, start, MAX_VALUE_LENGTH));
  }
  return pieces;
}
