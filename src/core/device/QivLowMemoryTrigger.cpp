/*
 * Keeps the time of the last memory warning and uses it to thin out reports. A warning more than
 * 600 seconds after the one before is sent to analytics, frees unused resources and raises
 * OnLowMemoryEvent.
 */
#include "core/device/QivLowMemoryTrigger.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "engine/app/App.h"
#include "engine/app/Platform.h"
#include "engine/assets/Resources.h"
#include "monetization/ads/AdvManager.h"

double QivLowMemoryTrigger::GetGapSeconds() const {
  return timeLowMemory == DateTime::Min() ? -1 : (GetNowTime() - timeLowMemory).TotalSeconds();
}

bool QivLowMemoryTrigger::IsLowMemory(float seconds) const {
  const double gap = GetGapSeconds();
  // The second test keeps the -1 for "no warning" from passing when seconds is below -1.
  return gap > seconds && gap > -1;
}

bool QivLowMemoryTrigger::IsLowEndDevice() {
  return Platform::Profile().memoryMegabytes < LOW_END_MEGABYTES ||
         (HasInstance() && Instance()->IsLowMemory(REPORT_GAP));
}

void QivLowMemoryTrigger::Init() {
  QivSingleton::Init();
  App::LowMemoryWarned->AddOnce({this, &QivLowMemoryTrigger::OnLowMemory});
}

void QivLowMemoryTrigger::OnDestroyed() { App::LowMemoryWarned->Remove(this, &QivLowMemoryTrigger::OnLowMemory); }

// Of warnings in quick succession only the first is told, and never the first of a run.
void QivLowMemoryTrigger::OnLowMemory() {
  if (IsLowMemory(REPORT_GAP)) {
    QivFirebaseAnalytics::SendLowMemoryHit(GetNowTime().ToText(), EnumName(*AdvManager::LastAdNetwork));
    Resources::FreeUnused();
    OnLowMemoryEvent->Raise();
  }
  // Set after the test, which needs the former time. Warnings at 0, 700 and 900 seconds have gaps
  // of 700 and 200, so only the second is told.
  timeLowMemory = GetNowTime();
}
