/*
 * Keeps named timers, each with a length in seconds and the moment of its next hit. Registering
 * adds a timer if the name is new, the reset methods move its next hit, and the queries compare
 * that hit with GetNow. The methods here that change eventDict also store it. Init loads the
 * stored timers and has ShortenAll go over them once the date is confirmed.
 */
#include "core/time/QivEventManager.h"

#include "core/storage/QivJsonConvert.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "engine/culture/Culture.h"

namespace {

constexpr float secondsPerHour = 3600;

std::string NotRegistered(const std::string& eventName) { return "Please register event first: " + eventName; }

}  // namespace

void EventInfo::Describe(Members<EventInfo>& members) {
  members("lifeTime", &EventInfo::lifeTime);
  members("nextHit", &EventInfo::nextHit);
}

void QivEventManager::Init() {
  QivSingleton::Init();
  if (!Preferences::Has(PP_KEY)) SaveLocal();
  // The current dictionary is the default, so an unreadable text leaves it as it is.
  eventDict = QivJsonConvert::DeserializeObscuredPrefs(PP_KEY, eventDict);
  QivUnbiasedTime::DateConfirmed->AddOnce(this, &QivEventManager::ShortenAll);
}

// Pulls in an end that lies too far ahead and tells whether it did. With 2 hours, an end 30 hours
// away moves to 2 hours from now, but one 20 hours away stays, since less than a day is tolerated.
// Ends from the year 2100 on count as never and stay.
bool QivEventManager::Shorten(DateTime& end, double hours, DateTime now) {
  constexpr double leastHours = 24;
  constexpr int never = 2100;
  if (end <= now.AddHours(std::max(hours, leastHours)) || end.Year() >= never) return false;
  end = now.AddHours(hours);
  return true;
}

bool QivEventManager::BeginNow(DateTime& start, DateTime& end, DateTime now) {
  if (start <= now) return false;
  // The end is worked out first, as it needs the old start. At 10:00, a span from 12:00 to 15:00
  // becomes 10:00 to 13:00.
  end = now + (end - start);
  start = now;
  return true;
}

void QivEventManager::ShortenAll() {
  bool isShorter = false;
  // The |= evaluates its right side even when isShorter is already true, so no timer is skipped.
  for (auto& [name, timer] : eventDict) isShorter |= Shorten(timer.nextHit, timer.lifeTime / secondsPerHour);
  if (isShorter) SaveLocal();
}

void QivEventManager::SaveLocal() const { QivJsonConvert::SerializeObscuredPrefs(PP_KEY, eventDict); }

DateTime QivEventManager::GetNow() {
  // A nextHit handed in by a caller must be on this same clock, or the comparisons are off by the
  // time zone.
  return EnhancedDebugTool::IsDeviceTimeOn() ? QivUnbiasedTime::Now() : QivUnbiasedTime::UtcNow();
}

void QivEventManager::RegisterEvent(const std::string& eventName, float initialTimeInSeconds, float timeInSeconds) {
  RegisterEventDateTime(eventName, timeInSeconds, GetNow().AddSeconds(initialTimeInSeconds));
}

void QivEventManager::RegisterEventHours(const std::string& eventName, float initialTimeInHours, float timeInHours) {
  RegisterEvent(eventName, initialTimeInHours * secondsPerHour, timeInHours * secondsPerHour);
}

void QivEventManager::RegisterEventDateTime(const std::string& eventName, float lifeTime, DateTime nextHit) {
  // A known timer keeps its length and next hit, so registering again doesn't restart the
  // countdown.
  if (Validate(eventName)) return;
  eventDict.Set(eventName, {lifeTime, nextHit});
  SaveLocal();
}

bool QivEventManager::IsReady(const std::string& eventName, bool defaultVal) const {
  const EventInfo* timer = eventDict.Find(eventName);
  return timer ? timer->nextHit <= GetNow() : defaultVal;
}

int QivEventManager::GetReadyCount(const std::string& eventName) const {
  if (!IsReady(eventName, false)) return 0;
  const EventInfo& timer = eventDict[eventName];
  // Counts the hit itself plus each full length since. With 3600 seconds and a hit 9000 seconds
  // ago, 2.5 is cut to 2 and the result is 3. The length must be above zero.
  return static_cast<int>((GetNow() - timer.nextHit).TotalSeconds() / timer.lifeTime) + 1;
}

TimeSpan QivEventManager::GetTimeRemaining(const std::string& eventName) const {
  // Negative once the hit has passed.
  if (const EventInfo* timer = eventDict.Find(eventName)) return timer->nextHit - GetNow();
  QivLog::Info(NotRegistered(eventName));
  return {};
}

void QivEventManager::SetNextHit(const std::string& eventName, DateTime nextHit) {
  eventDict[eventName].nextHit = nextHit;
  SaveLocal();
}

// Counts from now and not from the old hit, so missed rounds are dropped; read GetReadyCount
// before calling this.
void QivEventManager::ResetEvent(const std::string& eventName) {
  if (!Validate(eventName)) return QivLog::Error(NotRegistered(eventName));
  const float lifeTime = eventDict[eventName].lifeTime;
  const DateTime now = GetNow();
  Log::Warning("ResetEvent :  " + eventName + " to " + Format("{0}", lifeTime) + " Getnow = " + now.ToText());
  SetNextHit(eventName, now.AddSeconds(lifeTime));
  Log::Warning("ResetEvent next hit:  " + eventDict[eventName].nextHit.ToText());
}

// Changes the coming round alone; the stored length stays for later resets.
void QivEventManager::ResetEvent(const std::string& eventName, float lifeTimeSeconds) {
  if (!Validate(eventName)) return QivLog::Error(NotRegistered(eventName));
  SetNextHit(eventName, GetNow().AddSeconds(lifeTimeSeconds));
}

// Overwrites a known timer and adds an unknown one, with no check of the name.
void QivEventManager::ResetEventTo(const std::string& eventName, float lifeTime, DateTime nextHit) {
  eventDict.Set(eventName, {lifeTime, nextHit});
  SaveLocal();
}

void QivEventManager::NowEvent(const std::string& eventName) {
  if (!Validate(eventName)) return QivLog::Info(NotRegistered(eventName));
  SetNextHit(eventName, GetNow());
}

// For a known timer RegisterEvent does nothing, and the reset uses the stored length: one
// registered with 3600 seconds hits in 3600, even if 600 is passed.
void QivEventManager::ResetRegisterEvent(const std::string& eventName, float lifeTimeSeconds) {
  RegisterEvent(eventName, lifeTimeSeconds, lifeTimeSeconds);
  ResetEvent(eventName);
}

void QivEventManager::ResetRegisterEventHours(const std::string& eventName, float lifeTimeHours) {
  ResetRegisterEvent(eventName, lifeTimeHours * secondsPerHour);
}

// Here the passed length sets the next hit for a known timer too: 600 gives a hit in 600 seconds,
// while a stored length of 3600 remains.
void QivEventManager::ResetRegisterEventForcedTime(const std::string& eventName, float lifeTimeSeconds) {
  RegisterEvent(eventName, lifeTimeSeconds, lifeTimeSeconds);
  ResetEvent(eventName, lifeTimeSeconds);
}
