#pragma once

#include "core/QivSingleton.h"
#include "engine/culture/DateTime.h"

// A named timer: its period in seconds, and the moment from which on it is ready.
struct EventInfo {
  float lifeTime = 0;
  DateTime nextHit;
  static void Describe(Members<EventInfo>& members);
};

// Recurring timers on the trusted clock, for whatever may happen once in so many hours only. They survive restarts. A
// timer keeps the period of its first registration.
//
// A timer that was set under a wrong date would lock its feature for as long as that date was ahead. Once the date is
// sure, no wait is longer than its own length; a date from 2100 on means never. Nothing in the game calls ResetEventTo
// yet.
class QivEventManager : public QivSingleton<QivEventManager> {
 public:
  void Init() override;

  // These leave a registered timer as it is.
  void RegisterEvent(const std::string& eventName, float initialTimeInSeconds, float timeInSeconds);
  void RegisterEventHours(const std::string& eventName, float initialTimeInHours, float timeInHours);
  void RegisterEventDateTime(const std::string& eventName, float lifeTime, DateTime nextHit);

  // The default holds for names that were never registered.
  bool IsReady(const std::string& eventName, bool defaultVal) const;
  // How many periods have begun since the timer became ready.
  int GetReadyCount(const std::string& eventName) const;
  // Negative once the timer is ready.
  TimeSpan GetTimeRemaining(const std::string& eventName) const;
  bool Validate(const std::string& eventName) const { return eventDict.Contains(eventName); }
  static DateTime GetNow();
  // The same for a date that somebody else stores: the end of a wait of so many hours. It may last a day all the same,
  // and `now` is the clock that the date was taken from.
  static bool Shorten(DateTime& end, double hours, DateTime now = GetNow());
  // The same for an event that began ahead of time, and would keep the next one away until then. It begins now instead
  // and lasts as long, so that nobody loses what he has in it.
  static bool BeginNow(DateTime& start, DateTime& end, DateTime now = GetNow());

  // Ready again after its period, or once after another time.
  void ResetEvent(const std::string& eventName);
  void ResetEvent(const std::string& eventName, float lifeTimeSeconds);
  void ResetEventTo(const std::string& eventName, float lifeTime, DateTime nextHit);
  void NowEvent(const std::string& eventName);
  // A registered timer ignores the period given here; with a forced time it holds for this once.
  void ResetRegisterEvent(const std::string& eventName, float lifeTimeSeconds);
  void ResetRegisterEventHours(const std::string& eventName, float lifeTimeHours);
  void ResetRegisterEventForcedTime(const std::string& eventName, float lifeTimeSeconds);

 private:
  void ShortenAll();
  void SaveLocal() const;
  void SetNextHit(const std::string& eventName, DateTime nextHit);

  static constexpr const char* PP_KEY = "PPKey";

  Dictionary<std::string, EventInfo> eventDict;
};
