/*
 * Describes a stored event and works out whether its window is open. The constructor and a later
 * reset share ResetLiveEventData, which stores the start, the length and the pause, and the end
 * and the next start are derived from these on each call.
 */
#include "events/keyrush/LiveEventModel.h"

#include "core/time/QivUnbiasedTime.h"

void LiveEventModel::Describe(Members<LiveEventModel>& members) {
  members("CurrentCrownrushStreak", &LiveEventModel::CurrentCrownrushStreak);
  members("CurrentEventStartTime", &LiveEventModel::CurrentEventStartTime);
  members("EventTimeSpan", &LiveEventModel::EventTimeSpan);
  members("TimeBetweenTwoEvents", &LiveEventModel::TimeBetweenTwoEvents);
  members("IsIntroShown", &LiveEventModel::IsIntroShown);
  members("KeysCollected", &LiveEventModel::KeysCollected);
  members("KeyTarget", &LiveEventModel::KeyTarget);
  members("EventOnGoingNotificationId", &LiveEventModel::EventOnGoingNotificationId);
  members("EventEndNotificationId", &LiveEventModel::EventEndNotificationId);
  members("CurrentEvent", &LiveEventModel::CurrentEvent);
  members("EventRated", &LiveEventModel::EventRated);
}

LiveEventModel::LiveEventModel(DateTime start, TimeSpan length, TimeSpan pause, LiveEvent kind) {
  ResetLiveEventData(start, length, pause, kind);
}

// Keys, ratings, intro flag and notification ids aren't touched. A new model therefore has their
// defaults, while a reused one keeps its old keys against a target of 3.
void LiveEventModel::ResetLiveEventData(DateTime start, TimeSpan length, TimeSpan pause, LiveEvent kind) {
  CurrentEventStartTime = start;
  EventTimeSpan = length;
  TimeBetweenTwoEvents = pause;
  KeyTarget = 3;
  CurrentEvent = kind;
}

bool LiveEventModel::IsCurrentEventLive() const {
  const DateTime now = QivUnbiasedTime::UtcNow();
  // Both ends are excluded. A blank model starts at DateTime::Max, so the first test fails and the
  // end isn't worked out.
  return CurrentEventStartTime < now && now < GetCurrentEventEndTime();
}
