/*
 * Keeps the lifetime record of the player (days, sessions, play time, levels and revenue) together
 * with the times of the current session. Init loads the record from the player preferences or
 * starts a fresh one, other classes change it through LocalData(), and Save adds the play time and
 * writes it back as JSON. OnPaused decides whether a return to the game continues the session or
 * starts a new one. Installation dates taken from an unconfirmed clock are corrected once the date
 * is confirmed, and RetrievedFromCloud merges in a record from the cloud.
 */
#include "analytics/LocalAnalytics.h"

#include "config/LevelsConfigDownloader.h"
#include "core/storage/QivPlayerPrefs.h"
#include "core/storage/StoredValue.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/world/Time.h"

namespace {

constexpr const char* dataKey = "LocalAnalytics.Data";
constexpr const char* firstSessionKey = "LocalAnalytics.FirstSession";
constexpr const char* lastStartKey = "LocalAnalytics.LastSessionStart";
constexpr const char* lastEndKey = "LocalAnalytics.LastSessionEnd";
constexpr const char* videoSeenKey = "LocalAnalytics.IsRewardVideoSeen";
constexpr int64_t lastLevel = 75060;
// By a date that no site has confirmed since.
constexpr StoredValue<bool> isInstalledInDoubt{"LocalAnalytics.IsInstalledInDoubt", false};

float GameTime() { return static_cast<float>(Time::Game()); }
float RealTime() { return static_cast<float>(Time::Real()); }

}  // namespace

LocalAnalytics::Data::Data()
    : InstallationDate(QivUnbiasedTime::ReportedUtcNow()),
      LevelsConfigVersion(LevelsConfigDownloader::HasInstance() ? LevelsConfigDownloader::Instance()->levelConfigVersion
                                                                : 0) {}

void LocalAnalytics::Data::Describe(Members<Data>& members) {
  members("NumUniqueDays", &Data::NumUniqueDays);
  members("SessionCount", &Data::SessionCount);
  members("TotalPlayTimeMin", &Data::TotalPlayTimeMin);
  members("TierValue", &Data::TierValue);
  members("InstallationDate", &Data::InstallationDate);
  members("MaxLevelPlayed", &Data::MaxLevelPlayed);
  members("NumTimesLevelPlayed", &Data::NumTimesLevelPlayed);
  members("LevelsConfigVersion", &Data::LevelsConfigVersion);
  members("NumCustomEvents", &Data::NumCustomEvents);
  members("LastPurchasedDate", &Data::LastPurchasedDate);
  members("IapRevenue", &Data::IapRevenue);
  members("IapRevenueWithoutSubscription", &Data::IapRevenueWithoutSubscription);
  members("AdRevenue", &Data::AdRevenue);
}

std::string LocalAnalytics::Data::ToJson(QivJsonConvert::Formatting format) const {
  return QivJsonConvert::SerializeObjectIgnoreNull(*this, format);
}

void LocalAnalytics::Init() {
  QivSingleton::Init();
  QivUnbiasedTime::DateConfirmed->AddOnce(this, &LocalAnalytics::CorrectInstallation);
  startTime = origStartTime = countedUntil = GameTime();
  origStartTimeExcludingBgTime = RealTime();
  data = QivJsonConvert::DeserializePlayerPrefs<Shared<Data>>(dataKey);
  if (data) {
    // A stored level outside 1 to 75060 is set to 0, so 80000 counts as no level played.
    data->MaxLevelPlayed = ValidateLevel(data->MaxLevelPlayed);
  } else {
    ResetFreshUser();
  }
  QivLog::Info("LocalAnalytics.Data InstallationDate = " + data->InstallationDate.ToText());

  const DateTime now = QivUnbiasedTime::ReportedUtcNow();
  // Both dates must be read before the new start is written below; otherwise the previous session
  // would be lost and the day comparison would see today twice.
  lastSessionTimeStart = QivPlayerPrefs::GetDate(lastStartKey);
  // If no end was ever saved, the start of that session stands in for it.
  lastSessionTimeClose = QivPlayerPrefs::GetDate(lastEndKey, lastSessionTimeStart);
  // Calendar days are compared, not hours: starts at 23:50 and at 00:10 count as two days, two
  // starts on the same day as one.
  if (lastSessionTimeStart.Date() != now.Date()) data->NumUniqueDays++;
  QivPlayerPrefs::SetDate(lastStartKey, now);
  IsContinuedSession = false;
  // Starting the game is always a new session, which the first Save then counts.
  isSessionCounted = false;
}

void LocalAnalytics::OnPaused(bool paused) {
  QivSingleton::OnPaused(paused);
  if (paused) {
    exitTime = RealTime();
    return;
  }
  startTime = GameTime();
  // Moving the start forward by the time away removes it from the play time: paused at 100 and
  // resumed at 160, the start moves by 60 seconds. The check skips a resume that had no pause
  // before it.
  if (exitTime > 0) origStartTimeExcludingBgTime += RealTime() - exitTime;
  // The absence is measured from the end date that Save last stored, not from exitTime.
  const TimeSpan away = QivUnbiasedTime::ReportedUtcNow() - GetLastSessionEnd();
  IsContinuedSession = away.TotalSeconds() < CONTINUED_SESSION_SEC;
  // After a long absence the next Save may count a session again; after a short one the flag is
  // left as it was.
  if (!IsContinuedSession) isSessionCounted = false;
}

// A session counts once, however often it is saved, and so does each minute of it.
void LocalAnalytics::Save() {
  QivSingleton::Save();
  const Shared<Data> record = LocalData();
  // The exchange runs only for a session that isn't a continued one. The first Save finds false
  // and counts, and the following ones find true and don't.
  if (!IsContinuedSession && !std::exchange(isSessionCounted, true)) record->SessionCount++;
  // Only the time since the previous Save is added. With a start at 0, saves at 120 and 300
  // seconds add 2 and then 3 minutes.
  record->TotalPlayTimeMin += (GameTime() - std::exchange(countedUntil, GameTime())) / 60;
  QivPlayerPrefs::SetDate(lastEndKey, QivUnbiasedTime::ReportedUtcNow());
  Preferences::SetText(dataKey, record->ToJson());
}

Shared<LocalAnalytics::Data> LocalAnalytics::LocalData() {
  // Callers may come before Init, so the record is loaded on demand. They get the shared record
  // itself, and their changes are written by the next Save.
  if (!data) Init();
  return data;
}

int64_t LocalAnalytics::ValidateLevel(int64_t level) { return level >= 1 && level <= lastLevel ? level : 0; }

void LocalAnalytics::ReportLevelPlay(int level) {
  const Shared<Data> record = LocalData();
  record->NumTimesLevelPlayed++;
  // Expects a level from 1 to 75060, the range that LevelPlayMonitor::LevelStarted lets through,
  // since ValidateLevel turns others into 0.
  if (record->MaxLevelPlayed < level) record->MaxLevelPlayed = ValidateLevel(level);
}

bool LocalAnalytics::IsRewardedVideoSeen() { return QivPlayerPrefs::GetBool(videoSeenKey, false); }

void LocalAnalytics::SetRewardedVideoSeen(bool seen) { QivPlayerPrefs::SetBool(videoSeenKey, seen); }

DateTime LocalAnalytics::GetFirstSessionTime() { return QivPlayerPrefs::GetDate(firstSessionKey); }

DateTime LocalAnalytics::GetLastSessionEnd() { return QivPlayerPrefs::GetDate(lastEndKey); }

bool LocalAnalytics::IsNewFreshUser(float maxTime) {
  return (QivUnbiasedTime::ReportedUtcNow() - GetFirstSessionTime()).TotalSeconds() < maxTime;
}

TimeSpan LocalAnalytics::GetTimeSinceLastSession() const {
  // The earliest date stands for no earlier session, which gives a zero span. Otherwise the time
  // runs from the start of that session, not from its end.
  if (lastSessionTimeStart == DateTime::Min()) return {};
  return QivUnbiasedTime::ReportedUtcNow() - lastSessionTimeStart;
}

float LocalAnalytics::GetSessionPlayTimeFromLastResumeInSeconds() const { return GameTime() - startTime; }

float LocalAnalytics::GetSessionPlayTimeInSeconds() const { return GameTime() - origStartTime; }

float LocalAnalytics::GetSessionPlayTimeInRealtimeSeconds() const { return RealTime() - origStartTimeExcludingBgTime; }

void LocalAnalytics::ResetFreshUser() {
  data = MakeShared<Data>();
  QivPlayerPrefs::SetDate(firstSessionKey, QivUnbiasedTime::ReportedUtcNow());
  // An unconfirmed date is remembered in storage, so that the correction can still happen in a
  // later run of the game.
  isInstalledInDoubt = !QivUnbiasedTime::IsDateConfirmed();
}

// A phone that was switched on for the first time may say 1970, and crowns are paid by the years since then.
void LocalAnalytics::CorrectInstallation() {
  if (!isInstalledInDoubt) return;
  // Cleared before the work, so that the dates are shifted only once; a second shift would move
  // them again.
  isInstalledInDoubt = false;
  const DateTime now = QivUnbiasedTime::ReportedUtcNow();
  // If the device says 17:00 and the confirmed time is 12:00, it is 5 hours ahead, and an
  // installation noted at 15:00 becomes 10:00. For a device that is behind, the span is negative
  // and the date moves forward.
  const TimeSpan ahead = DateTime::UtcNow() - now;
  // The device was as far ahead then as it is now, unless its date was put right meanwhile.
  const auto corrected = [&](DateTime date) {
    date = date - ahead;
    // A result that is too early or not in the past shows that the clock was changed meanwhile;
    // the confirmed present is used then.
    const bool isPossible = date > QivUnbiasedTime::MIN_DATE_TIME && date < now;
    return isPossible ? date : now;
  };
  data->InstallationDate = corrected(data->InstallationDate);
  QivPlayerPrefs::SetDate(firstSessionKey, corrected(GetFirstSessionTime()));
}

void LocalAnalytics::RetrievedFromCloud(const Shared<Data>& cloud) {
  const Shared<Data> local = LocalData();
  // The merged record takes the older date, so that the same cloud record never merges twice.
  if (!cloud) return;
  // A cloud record that isn't older than the local one may already be part of it, so adding would
  // count twice. Only the purchase sums and the tier are raised to the larger value, and the other
  // fields stay local.
  if (cloud->InstallationDate == DateTime::Min() || cloud->InstallationDate >= local->InstallationDate) {
    for (const auto sum : {&Data::IapRevenue, &Data::IapRevenueWithoutSubscription}) {
      (*local).*sum = std::max((*local).*sum, (*cloud).*sum);
    }
    local->TierValue = std::max(local->TierValue, cloud->TierValue);
    return;
  }
  QivLog::Warn("Merging local analytics data : " + cloud->InstallationDate.ToText());
  // With local revenue 8 and cloud revenue 5, the merge gives 13. When the same record comes
  // again, the dates are equal and the maximum of 13 and 5 leaves 13.
  local->InstallationDate = cloud->InstallationDate;
  local->NumUniqueDays += cloud->NumUniqueDays;
  local->SessionCount += cloud->SessionCount;
  local->TotalPlayTimeMin += cloud->TotalPlayTimeMin;
  local->TierValue += cloud->TierValue;
  // The highest level and the last purchase are maxima, not sums. Both levels are validated first,
  // so that an impossible one can't win.
  local->MaxLevelPlayed = std::max(ValidateLevel(local->MaxLevelPlayed), ValidateLevel(cloud->MaxLevelPlayed));
  local->NumTimesLevelPlayed += cloud->NumTimesLevelPlayed;
  local->NumCustomEvents += cloud->NumCustomEvents;
  local->LastPurchasedDate = std::max(local->LastPurchasedDate, cloud->LastPurchasedDate);
  local->IapRevenue += cloud->IapRevenue;
  local->IapRevenueWithoutSubscription += cloud->IapRevenueWithoutSubscription;
  local->AdRevenue += cloud->AdRevenue;
}
