#pragma once

#include <optional>

#include "core/QivUpdateManager.h"
#include "engine/culture/DateTime.h"

class WebRequest;

// The clock for every date that a rule of the game compares: events, sales, gifts, timers. It corrects the device's
// clock by what well-known web sites say, so that moving the device's date gains nothing. Until a site has answered,
// and after each failure, it shows the device's time.
class QivUnbiasedTime : public QivSingletonUpdater<QivUnbiasedTime> {
 public:
  // No server that knows the time answers outside of these.
  static inline const DateTime MIN_DATE_TIME{2020, 1, 1, DateKind::Utc}, MAX_DATE_TIME{2200, 1, 1, DateKind::Utc};

  // None of these makes the clock when it is not there yet.
  static DateTime UtcNow();
  static DateTime Now();
  static bool IsNetworkTimeUpdated();
  // Seconds by which the device is ahead.
  static float GetNtpTimeOffset();
  static double DaysMyClockIsAhead();
  static std::string UtcIsoString();

  // Asks the next site, unless one is being asked; force asks all the same.
  void PingTimeServerNow(bool force);
  // Any finished request will do: servers say the date with each answer.
  void GotResponseFromQivasServer(const WebRequest& request);

  void RefreshPause() override;

 protected:
  void OnStarted() override;
  void QivUpdate() override;

 private:
  void StartNewSession();
  Task<> AskForTime(std::string url);
  std::string GetTimeServer();
  bool ValidateDateHeader(const std::string& header, const std::string& url);
  void ReportFailure(const std::string& error, const std::string& url);

  static constexpr int PING_TIMEOUT = 10;
  static constexpr int RETRY_TIME_SEC_SUCCESS = 200;
  static constexpr int RETRY_TIME_SEC_FAILED[] = {10, 20, 50, 100, 200};

  float ntpTimeOffset = 0;
  int errCount = 0;
  size_t timeServerIndex = 0;
  float nextHit = 0;
  std::optional<float> updateProgressStartTime;
  bool isNetworkTimeUpdated = false;
  TaskHandle measurement;
};
