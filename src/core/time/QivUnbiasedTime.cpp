#include "core/time/QivUnbiasedTime.h"

#include <cmath>
#include <stdexcept>

#include "analytics/LocalAnalytics.h"
#include "core/helpers/QivExtensions.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivObscuredPrefs.h"
#include "core/time/TimePoolRequest.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/TimeChanger.h"
#include "engine/app/App.h"
#include "engine/net/WebRequest.h"
#include "engine/world/Time.h"
#include "services/Services.h"
#include "services/time/TimePlugin.h"
#include "services/web/WebServers.h"

namespace {

float RealNow() { return static_cast<float>(Time::Real()); }

// The second and third letters of a month's name, added up, tell the month; January is whatever remains.
int MonthOf(char second, char third) {
  static constexpr int sums[] = {199, 211, 226, 218, 227, 225, 220, 213, 215, 229, 200};  // from February on
  const auto* found = std::find(std::begin(sums), std::end(sums), second + third);
  return found == std::end(sums) ? 1 : static_cast<int>(found - sums) + 2;
}

// "Sun, 06 Nov 2022 08:49:37 GMT", read by its fixed places. None when it is no date.
std::optional<DateTime> TryGetDate(const std::string& text) {
  try {
    const auto number = [&](size_t from, size_t length) {
      int value = 0;
      for (size_t i = from; i < from + length; i++) value = value * 10 + (text.at(i) & 15);
      return value;
    };
    return DateTime(number(12, 4), MonthOf(text.at(9), text.at(10)), number(5, 2), number(17, 2), number(20, 2),
                    number(23, 2), DateKind::Utc);
  } catch (const std::out_of_range& error) {
    QivLog::Error(std::string("Error while parsing date: ") + error.what());
    return std::nullopt;
  }
}

constexpr const char* usedKey = "QivUnbiasedTime.LastUsed";
constexpr const char* confirmedKey = "QivUnbiasedTime.LastConfirmed";
constexpr const char* offsetKey = "QivUnbiasedTime.Offset";

// How far the device is ahead of the phone's own clock. That counts on while the date is moved, but forgets what was
// before when the phone is restarted.
TimeSpan AheadOfPhone() {
  return TimeSpan::FromSeconds(static_cast<double>(Service<TimePlugin>::Get()->TimestampOffset()));
}

// What the game makes of the device's clock. All dates are in UTC.
struct Reckoning {
  bool hasBegun = false;  // since the start or the return
  bool isConfirmed = false;
  bool isWithoutNetwork = false;
  bool isLost = false;  // the phone shows a date that can't be, so the clock only goes on from where it was
  TimeSpan ahead;       // of the device
  TimeSpan offset = TimeSpan(Preferences::GetInt64(offsetKey));  // the same when a site answered last
  TimeSpan aheadOfPhone;
  TimeSpan leap;
  DateTime seen;  // on the device, when somebody last asked
  DateTime used = QivObscuredPrefs::GetDate(usedKey);
  DateTime confirmed = QivObscuredPrefs::GetDate(confirmedKey);

  // The present can't lie before it, also when no site has ever answered: a phone with an empty battery says 1970.
  DateTime Earliest() const { return std::max(confirmed, QivUnbiasedTime::MIN_DATE_TIME); }
  void Begin();
  void Follow();
  void GoOnWithoutNetwork();
  void Confirm(DateTime date);
  void Remember();
};

Static<Reckoning> reckoning;

void Reckoning::Begin() {
  hasBegun = true;
  isConfirmed = isWithoutNetwork = false;
  const DateTime device = seen = DateTime::UtcNow();
  aheadOfPhone = AheadOfPhone();
  if (used == DateTime::Min()) used = LocalAnalytics::GetLastSessionEnd();  // all that older versions have left
  const bool goesOn = used != DateTime::Min() && (device > used || device < Earliest());
  ahead = goesOn ? device - used : TimeSpan();
  if (QivReachability::GetVantixStatus() == QivReachability::InternetStatus::Offline) GoOnWithoutNetwork();
}

// The date may also move while the game is in front: the phone puts it right after its battery was empty, or its owner
// sets it beside the game.
void Reckoning::Follow() {
  const DateTime device = DateTime::UtcNow();
  const TimeSpan step = device - std::exchange(seen, device);
  if (std::abs(step.TotalMinutes()) < 1) return;
  const TimeSpan before = std::exchange(aheadOfPhone, AheadOfPhone());
  ahead += aheadOfPhone - before;
  if (isConfirmed) offset = ahead;
}

// The device is as far ahead as the phone's own clock says, or as it was when a site answered last: some people always
// keep it so. The date nearest to the last sure one holds. It may lie a little before that, since a date that was set
// by hand is often slow, but the clock doesn't go back there.
void Reckoning::GoOnWithoutNetwork() {
  constexpr int mostDaysSlow = 1;
  isWithoutNetwork = true;
  const DateTime device = DateTime::UtcNow();
  const auto daysSince = [&](TimeSpan by) { return (device - by - Earliest()).TotalDays(); };
  TimeSpan offsets[] = {AheadOfPhone(), offset};
  std::ranges::sort(offsets, {}, [&](TimeSpan by) { return std::abs(daysSince(by)); });
  const auto* possible = std::ranges::find_if(offsets, [&](TimeSpan by) { return daysSince(by) >= -mostDaysSlow; });
  const TimeSpan before = ahead;
  isLost = possible == std::end(offsets);
  if (!isLost) ahead = std::min(*possible, device - Earliest());
  leap = before - ahead;
}

void Reckoning::Confirm(DateTime date) {
  offset = DateTime::UtcNow() - date;
  if (!std::exchange(isConfirmed, true)) leap = ahead - offset;
  aheadOfPhone = AheadOfPhone();
  ahead = offset;
  Remember();
}

void Reckoning::Remember() {
  used = DateTime::UtcNow() - ahead;
  if (isConfirmed) confirmed = used;
  QivObscuredPrefs::SetDate(usedKey, used);
  QivObscuredPrefs::SetDate(confirmedKey, confirmed);
  Preferences::SetInt64(offsetKey, offset.Ticks());
}

// The first to ask after a return is often older than the clock's own component. During a pause the device's date may
// be moved: what counts is the date at its beginning.
Reckoning& Present() {
  if (App::IsPaused()) {
    if (std::exchange(reckoning->hasBegun, false)) reckoning->Remember();
  } else if (!reckoning->hasBegun) {
    reckoning->Begin();
  } else {
    reckoning->Follow();
  }
  return *reckoning;
}

bool ShowsDeviceTime() { return !TimeChanger::UseOffset && EnhancedDebugTool::IsDeviceTimeOn(); }

DateTime Trusted(DateTime onDevice) {
  return ShowsDeviceTime() ? onDevice : onDevice - Present().ahead + TimeChanger::Shift();
}

void TellOfLeap() {
  if (reckoning->leap.TotalMinutes() > 1) QivUnbiasedTime::TimeCaughtUp->Raise();
}

}  // namespace

DateTime QivUnbiasedTime::UtcNow() { return Trusted(DateTime::UtcNow()); }
DateTime QivUnbiasedTime::Now() { return Trusted(DateTime::Now()); }
bool QivUnbiasedTime::IsDateConfirmed() { return Present().isConfirmed; }
bool QivUnbiasedTime::HasSettled() {
  const Reckoning& now = Present();
  return now.isConfirmed || (now.isWithoutNetwork && !now.isLost);
}
bool QivUnbiasedTime::HasCaughtUp() {
  constexpr double mostMinutesLate = 10;
  const Reckoning& now = Present();
  return now.isConfirmed || now.isWithoutNetwork || std::abs((now.ahead - now.offset).TotalMinutes()) < mostMinutesLate;
}
TimeSpan QivUnbiasedTime::LastLeap() { return reckoning->leap; }
bool QivUnbiasedTime::IsNetworkTimeUpdated() { return HasInstance() && Instance()->isNetworkTimeUpdated; }
float QivUnbiasedTime::GetNtpTimeOffset() { return static_cast<float>(reckoning->offset.TotalSeconds()); }
double QivUnbiasedTime::DaysMyClockIsAhead() { return std::nearbyint(GetNtpTimeOffset() / 86400.0 * 100) / 100; }
DateTime QivUnbiasedTime::ConfirmedUtcNow() { return IsDateConfirmed() ? UtcNow() : reckoning->confirmed; }
DateTime QivUnbiasedTime::ReportedUtcNow() {
  return ShowsDeviceTime() ? DateTime::UtcNow() : DateTime::UtcNow() - reckoning->offset + TimeChanger::Shift();
}
std::string QivUnbiasedTime::UtcIsoString() { return QivExtensions::ToIsoString(ReportedUtcNow()); }

void QivUnbiasedTime::OnStarted() { StartNewSession(); }

void QivUnbiasedTime::RefreshPause() {
  QivSingletonUpdater::RefreshPause();
  StartNewSession();
  if (HasSettled()) TellOfLeap();
}

// An answer to a question from before the pause would tell an old time.
void QivUnbiasedTime::StartNewSession() {
  QivLog::WarnOrange("------ StartNewSession:: Remove this log after testing-----");
  isNetworkTimeUpdated = false;
  updateProgressStartTime.reset();
  askedSince = RealNow();
  nextHit = RealNow() + RETRY_TIME_SEC_SUCCESS;
  PingTimeServerNow(true);
}

void QivUnbiasedTime::QivUpdate() {
  QivSingletonUpdater::QivUpdate();
  if (RealNow() > nextHit) PingTimeServerNow(false);
  const bool hasNoNetwork = errCount >= FAILURES_WITHOUT_NETWORK || RealNow() > askedSince + PATIENCE_SEC ||
                            QivReachability::GetVantixStatus() == QivReachability::InternetStatus::Offline;
  Reckoning& now = Present();
  if (hasNoNetwork && !now.isConfirmed && !now.isWithoutNetwork) {
    now.GoOnWithoutNetwork();
    TellOfLeap();
  }
  if (RealNow() > nextSave) Save();
}

void QivUnbiasedTime::Save() {
  QivSingletonUpdater::Save();
  if (Reckoning& now = Present(); now.hasBegun) now.Remember();
  nextSave = RealNow() + SAVE_EVERY_SEC;
}

void QivUnbiasedTime::PingTimeServerNow(bool force) {
  if (!force && updateProgressStartTime && RealNow() - *updateProgressStartTime < PING_TIMEOUT + 2) return;
  if (force) errCount = 0;
  QivLog::Warn("$$$$$$$ PingTimeServerNow: " + BoolText(force));
  const std::string url = GetTimeServer();
  measurement.Stop();
  isNetworkTimeUpdated = false;
  updateProgressStartTime = RealNow();
  measurement = StartOwnedTask(AskForTime(url));
}

void QivUnbiasedTime::PingForPlayer() {
  errCount = 0;
  PingTimeServerNow(false);
}

std::string QivUnbiasedTime::GetTimeServer() {
  const std::vector<std::string> TIME_SERVER = Service<WebServers>::Get()->TimeSites();
  if (timeServerIndex >= TIME_SERVER.size()) timeServerIndex = 0;
  return TIME_SERVER.at(timeServerIndex);
}

Task<> QivUnbiasedTime::AskForTime(std::string url) {
  const WebRequest request({.url = url, .method = "HEAD", .timeOut = PING_TIMEOUT});
  co_await request;
  updateProgressStartTime.reset();
  if (TakeAnswer(request, url) || QivReachability::GetVantixStatus() == QivReachability::InternetStatus::Offline) {
    co_return;
  }
  // A device that is months ahead finds every site's certificate too old.
  const TimePoolRequest pool;
  co_await pool;
  if (const std::optional<DateTime> date = pool.Date()) TakeDate(*date);
}

bool QivUnbiasedTime::TakeAnswer(const WebRequest& request, const std::string& url) {
  if (request.Result() == WebResult::ConnectionError) {
    ReportFailure("QivUnbiasedTime.GetOnlineTimeAsync.Exception:" + request.Error(), url);
  } else if (request.Status() < 200 || request.Status() > 299) {
    ReportFailure("QivUnbiasedTime.Response has error:" + request.StatusName(), url);
  } else if (const std::string date = request.Header("Date"); date.empty()) {
    ReportFailure("QivUnbiasedTime.Can't find Date response header value", url);
  } else {
    return ValidateDateHeader(date, url);
  }
  return false;
}

void QivUnbiasedTime::GotResponseFromQivasServer(const WebRequest& request) {
  if (request.Error().empty()) ValidateDateHeader(request.Header("Date"), request.Url());
}

bool QivUnbiasedTime::ValidateDateHeader(const std::string& header, const std::string& url) {
  const auto fail = [&](const std::string& error) {
    ReportFailure(error, url);
    return false;
  };
  if (header.empty()) return fail("Couldn't find Date response header value");
  const std::optional<DateTime> date = TryGetDate(header);
  if (!date) return fail("Couldn't parse Date response header value: " + header);
  if (*date <= MIN_DATE_TIME || *date >= MAX_DATE_TIME) return fail("Date is not valid in header");
  QivLog::WarnGreen("@@@@@SUCCESS: ValidNetworkTime:" + date->ToText() + " at " + url);
  nextHit = RealNow() + RETRY_TIME_SEC_SUCCESS;
  if (QivReachability::HasInstance()) QivReachability::Instance()->ReportInternetResponse(true);
  TakeDate(*date);
  return true;
}

void QivUnbiasedTime::TakeDate(DateTime date) {
  const bool isNews = !IsDateConfirmed();
  reckoning->Confirm(date);
  isNetworkTimeUpdated = true;
  if (!isNews) return;
  DateConfirmed->Raise();
  TellOfLeap();
}

void QivUnbiasedTime::ReportFailure(const std::string& error, const std::string& url) {
  QivLog::Warn(error + " at " + url);
  QivLog::WarnOrange("Failed to get timeoffset at " + url);
  errCount++;
  timeServerIndex++;
  const size_t failure = std::min<size_t>(static_cast<size_t>(errCount), std::size(RETRY_TIME_SEC_FAILED));
  nextHit = RealNow() + static_cast<float>(RETRY_TIME_SEC_FAILED[failure - 1]);
  if (QivReachability::HasInstance()) QivReachability::Instance()->ReportInternetResponse(false);
}
