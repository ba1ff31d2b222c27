#pragma once

#include <optional>

#include "core/QivUpdateManager.h"
#include "engine/culture/DateTime.h"

// Whether the network can be reached, from what the device says and from what the trusted clock's servers answer.
// IsReachable and IsOffline are both false while one of the two is not known yet.
class QivReachability : public QivSingletonUpdater<QivReachability> {
 public:
  enum class InternetStatus { Pending = 0, Offline = 1, Online = 2 };

  static inline Static<Event<>> InternetAvailable;
  static inline Static<Event<>> InternetNotAvailable;

  InternetStatus pingStatus = InternetStatus::Pending;
  InternetStatus vantixStatus = InternetStatus::Pending;  // the device's own

  bool IsReachable() const;
  bool IsOffline() const;
  // Both say offline, and that for longer than so many seconds.
  bool IsAirplaneMode(float seconds) const;
  double GetOfflineSeconds() const;
  // The outcome of one question to a server.
  void ReportInternetResponse(bool success);
  static InternetStatus GetVantixStatus();
  static DateTime GetNowTime() { return DateTime::UtcNow(); }
  void CheckInternetChanged();

 protected:
  void QivUpdate() override;

 private:
  static constexpr int REQUIRED_OFFLINE_PINGS = 2;  // in a row

  int offlinePings = 0;
  std::optional<DateTime> offlineTime;
};
