/*
 * Keeps the seconds by which the device's clock is off, and corrects the dates it hands out. A
 * session start drops the old answers, reads the phone's own offset on Android and asks the time
 * pool. The pool's offset replaces the present one only when they differ by more than a tolerance.
 * Each finished query books the next one and raises an event if the internet status changed, while
 * a session end stops both query and timer.
 */
#include "core/time/UnbiasedTime.h"

#include <cmath>

#include "analytics/LocalAnalytics.h"
#include "core/helpers/QivExtensions.h"
#include "core/time/TimePoolRequest.h"
#include "devtools/TimeChanger.h"
#include "engine/app/Platform.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "services/Services.h"
#include "services/time/TimePlugin.h"

Ref<UnbiasedTime> UnbiasedTime::Instance() {
  if (!*instance) GameObject::Create("UnbiasedTimeSingleton")->Add<UnbiasedTime>();
  return *instance;
}

bool UnbiasedTime::HasInstance() { return static_cast<bool>(*instance); }

void UnbiasedTime::OnCreated() {
  // A second component removes its own object, so that the first stays the instance.
  if (HasInstance()) return gameObject->Destroy();
  *instance = this;
  gameObject->SurviveSceneLoads();
}

void UnbiasedTime::OnPaused(bool paused) {
  if (paused) {
    SessionEnd();
  } else {
    SessionStart();
  }
}

void UnbiasedTime::OnQuitting() {
  SessionEnd();
  *instance = nullptr;
}

DateTime UnbiasedTime::Now() const { return Corrected(DateTime::Now()) + TimeChanger::Shift(); }
DateTime UnbiasedTime::UtcNow() const { return Corrected(DateTime::UtcNow()) + TimeChanger::Shift(); }
std::string UnbiasedTime::UtcIsoString() const { return QivExtensions::ToIsoString(UtcNow()); }

double UnbiasedTime::GetQivOffset() const {
  const double offset = GetOffset();
  // Less than a second counts as none: 0.8 gives 0, while -1.5 stays.
  return std::abs(offset) < 1 ? 0 : offset;
}

bool UnbiasedTime::IsTimeout(float timeout) const {
  return startDetectionTime && Time::Game() - *startDetectionTime > timeout;
}

void UnbiasedTime::SessionStart() {
  const bool isKnown = isLocalTimeUpdated && isNetworkTimeUpdated;
  if (isKnown && LocalAnalytics::HasInstance() && LocalAnalytics::Instance()->IsContinuedSession) return;
  if (startDetectionTime && Time::Game() - *startDetectionTime < 0.001) return;  // in this very step
  isNetworkTimeUpdated = false;
  isLocalTimeUpdated = false;
  startDetectionTime = Time::Game();
  internetStatus = InternetStatus::Pending;
  ntpTimeOffset.reset();
  if (Platform::IsAndroid()) {
    Service<TimePlugin>::Get()->SessionStart();
    UpdateTimeOffset();
  }
  retryCount = 0;
  UpdateNetworkTimeOffset();
}

void UnbiasedTime::SessionEnd() {
  if (Platform::IsAndroid()) Service<TimePlugin>::Get()->SessionEnd();
  StopAllThreads();
}

void UnbiasedTime::UpdateTimeOffset() {
  if (!Platform::IsAndroid()) return;
  timeOffset = Service<TimePlugin>::Get()->TimestampOffset();
  isLocalTimeUpdated = true;
  KeepNetworkOffset();
}

void UnbiasedTime::KeepNetworkOffset() {
  if (!ntpTimeOffset) return;
  const double whole = std::trunc(*ntpTimeOffset);
  // The fraction is cut off toward zero, so 90.7 counts as 90 and -90.7 as -90.
  if (std::abs(whole - static_cast<double>(timeOffset)) > TOLERANCE_DELTA) timeOffset = static_cast<int64_t>(whole);
}

void UnbiasedTime::QivUpdate() {
  QivUpdater::QivUpdate();
  const InternetStatus now = QivReachability::GetVantixStatus();
  // Only a change of status goes further: it puts the retry waits back to the first and asks
  // without waiting for the timer.
  if (now == std::exchange(internetStatusFromVantix, now)) return;
  retryCount = 0;
  UpdateNetworkTimeOffset();
}

void UnbiasedTime::UpdateNetworkTimeOffset() {
  // A running query is left to finish; otherwise the booked one is cancelled, since this one takes
  // its place.
  if (query.IsRunning()) return;
  StopAllThreads();
  query = StartOwnedTask(AskPool());
}

void UnbiasedTime::StopAllThreads() {
  Tween::Cancel(tweenId);
  query.Stop();
}

Task<> UnbiasedTime::AskPool() {
  const TimePoolRequest request;
  co_await request;
  ntpTimeOffset.reset();
  if (request.Error().empty()) {
    isNetworkTimeUpdated = true;
    // Positive when the device is ahead: 12:05 against the pool's 12:00 gives 300. Without a
    // believable date the offset stays empty, and the present correction holds.
    if (const auto date = request.Date()) ntpTimeOffset = (DateTime::UtcNow() - *date).TotalSeconds();
    KeepNetworkOffset();
    OnNetworkTimeUpdateSuccess();
  } else {
    if (!request.Error().starts_with("Could not resolve host")) {
      QivLog::Info("---Failed to update network time: " + request.Error());
    }
    OnNetworkTimeUpdateFailure();
  }
}

void UnbiasedTime::OnNetworkTimeUpdateSuccess() {
  retryCount = 0;
  EndQuery(InternetStatus::Online, RETRY_TIME_SEC_SUCCESS);
}

void UnbiasedTime::OnNetworkTimeUpdateFailure() {
  QivLog::Info(">>> UnbiasedTime ---OnNetworkTimeUpdateFailure retryCount :" + std::to_string(retryCount));
  const float wait = RETRY_TIME_SEC_FAILED[retryCount];
  // The wait was read before this step, so the first failure takes the first entry. The count
  // stops at the last one, which keeps the index in range.
  retryCount = std::min(retryCount + 1, std::size(RETRY_TIME_SEC_FAILED) - 1);
  EndQuery(InternetStatus::Offline, wait);
}

void UnbiasedTime::EndQuery(InternetStatus status, float secondsToNext) {
  Tween::Cancel(tweenId);
  tweenId = Tween::Call(secondsToNext, {this, &UnbiasedTime::UpdateNetworkTimeOffset}, gameObject);
  // A session start sets the status to pending, so the first result after it is raised even if it
  // equals the one before.
  if (std::exchange(internetStatus, status) != status) OnInternetStatusChanged->Raise(status);
}
