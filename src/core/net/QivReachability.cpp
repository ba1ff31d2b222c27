/*
 * Joins two signals: the device's own network state, polled in QivUpdate, and the outcomes of
 * server questions, handed in through ReportInternetResponse. A change in either one runs
 * CheckInternetChanged, which keeps the offline time and raises the events. While the pair is
 * neither reachable nor offline, no event is raised and the offline time stays as it was.
 */
#include "core/net/QivReachability.h"

#include "core/time/QivUnbiasedTime.h"
#include "engine/net/Reachability.h"

bool QivReachability::IsReachable() const {
  return pingStatus == InternetStatus::Online && vantixStatus == InternetStatus::Online;
}

bool QivReachability::IsOffline() const {
  return pingStatus == InternetStatus::Offline || vantixStatus == InternetStatus::Offline;
}

bool QivReachability::IsAirplaneMode(float seconds) const {
  return pingStatus == InternetStatus::Offline && vantixStatus == InternetStatus::Offline &&
         GetOfflineSeconds() > seconds;
}

double QivReachability::GetOfflineSeconds() const {
  return offlineTime ? (GetNowTime() - *offlineTime).TotalSeconds() : 0;
}

QivReachability::InternetStatus QivReachability::GetVantixStatus() {
  switch (Reachability::Get()) {
    case NetworkKind::None:
      return InternetStatus::Offline;
    case NetworkKind::CarrierData:
    case NetworkKind::LocalNetwork:
      return InternetStatus::Online;
    default:
      return InternetStatus::Pending;
  }
}

void QivReachability::QivUpdate() {
  QivSingletonUpdater::QivUpdate();
  const InternetStatus now = GetVantixStatus();
  if (now == vantixStatus) return;
  // The servers could not be reached until now; ask again at once. A question on its way without a network is lost.
  if (now == InternetStatus::Online && pingStatus != InternetStatus::Online && QivUnbiasedTime::HasInstance()) {
    // This must run before vantixStatus is overwritten, since the argument tells whether the
    // device was offline until now rather than still pending.
    QivUnbiasedTime::Instance()->PingTimeServerNow(vantixStatus == InternetStatus::Offline);
  }
  vantixStatus = now;
  CheckInternetChanged();
}

void QivReachability::ReportInternetResponse(bool success) {
  // One success clears the count. From Online, a first failure gives 1 and Pending, a second gives
  // 2 and Offline.
  offlinePings = success ? 0 : offlinePings + 1;
  const InternetStatus now = success                                  ? InternetStatus::Online
                             : offlinePings >= REQUIRED_OFFLINE_PINGS ? InternetStatus::Offline
                                                                      : InternetStatus::Pending;
  if (now == pingStatus) return;
  pingStatus = now;
  CheckInternetChanged();
}

void QivReachability::CheckInternetChanged() {
  if (IsReachable()) {
    offlineTime.reset();
    QivLog::WarnGreen("---- InternetAvailable -----");
    InternetAvailable->Raise();
  } else if (IsOffline()) {
    // When the second signal goes offline too, the time is stamped anew, so IsAirplaneMode
    // measures how long both have been offline.
    offlineTime = GetNowTime();
    QivLog::WarnGreen("---- InternetNotAvailable -----");
    InternetNotAvailable->Raise();
  }
}
