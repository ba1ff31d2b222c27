#pragma once

#include <optional>

#include "core/net/QivReachability.h"

// A second trusted clock, for the schedule of notifications. It asks a pool of network-time servers and until these
// answer trusts the phone's own time plugin.
class UnbiasedTime : public QivUpdater {
 public:
  using InternetStatus = QivReachability::InternetStatus;

  static inline Static<Event<InternetStatus>> OnInternetStatusChanged;

  // Made on first use; lives across scene loads.
  static Ref<UnbiasedTime> Instance();
  static bool HasInstance();

  DateTime Now() const;
  DateTime UtcNow() const;
  DateTime Today() const { return Corrected(DateTime::Now().Date()); }
  static DateTime NowStatic() { return HasInstance() ? Instance()->Now() : DateTime::Now(); }
  std::string UtcIsoString() const;
  // Seconds by which the device is ahead; the second form counts less than one second as none.
  double GetOffset() const { return ntpTimeOffset.value_or(static_cast<double>(timeOffset)); }
  double GetQivOffset() const;

  bool IsNetworkTimeUpdated() const { return isNetworkTimeUpdated; }
  bool IsOnline() const { return internetStatus == InternetStatus::Online; }
  bool IsOffline() const { return internetStatus == InternetStatus::Offline; }

  void SessionStart();
  void SessionEnd();
  void UpdateTimeOffset();
  void UpdateNetworkTimeOffset();
  void StopAllThreads();

  // Nothing in the game calls these yet.
  bool IsLocalTimeUpdated() const { return isLocalTimeUpdated; }
  bool IsInternetStatusChanged(InternetStatus status) const { return status != internetStatus; }
  // More than so many seconds of game time have passed since the session began.
  bool IsTimeout(float timeout) const;

 protected:
  void QivUpdate() override;

 private:
  void OnCreated() override;
  void OnPaused(bool paused) override;
  void OnQuitting() override;

  DateTime Corrected(DateTime device) const { return device.AddSeconds(-GetQivOffset()); }
  Task<> AskPool();
  void KeepNetworkOffset();
  void OnNetworkTimeUpdateSuccess();
  void OnNetworkTimeUpdateFailure();
  void EndQuery(InternetStatus status, float secondsToNext);

  static constexpr float RETRY_TIME_SEC_SUCCESS = 120;
  static constexpr float RETRY_TIME_SEC_FAILED[] = {5, 15, 30, 60, 120};
  static constexpr double TOLERANCE_DELTA = 5;

  static inline Static<Ref<UnbiasedTime>> instance;

  InternetStatus internetStatus = InternetStatus::Pending;
  InternetStatus internetStatusFromVantix = InternetStatus::Pending;
  int64_t timeOffset = 0;  // by the plugin, or by the network once that differs much
  std::optional<double> ntpTimeOffset;
  bool isNetworkTimeUpdated = false;
  bool isLocalTimeUpdated = false;
  std::optional<double> startDetectionTime;
  TaskHandle query;
  size_t retryCount = 0;
  int tweenId = 0;  // of the next query
};
