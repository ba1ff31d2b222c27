#pragma once

#include "engine/base/Lists.h"
#include "engine/culture/DateTime.h"

template <class T>
class Members;

enum class LiveEvent { None = -1, CrownRush, KeyRush };

// A window in which an event runs, and what the player has in its chest.
struct LiveEventModel {
  static void Describe(Members<LiveEventModel>& members);

  LiveEventModel() = default;
  LiveEventModel(DateTime start, TimeSpan length, TimeSpan pause, LiveEvent kind);

  int CurrentCrownrushStreak = 0;  // from before the crown rush kept its own count
  DateTime CurrentEventStartTime = DateTime::Max();
  TimeSpan EventTimeSpan, TimeBetweenTwoEvents;
  bool IsIntroShown = false;
  int KeysCollected = 0;
  int KeyTarget = 0;  // keys that fill the chest
  int EventOnGoingNotificationId = 0, EventEndNotificationId = 0;
  LiveEvent CurrentEvent = LiveEvent::None;
  Dictionary<LiveEvent, bool> EventRated{{LiveEvent::KeyRush, false}};

  // Another window, with the keys that are in the chest.
  void ResetLiveEventData(DateTime start, TimeSpan length, TimeSpan pause, LiveEvent kind);
  DateTime GetCurrentEventEndTime() const { return CurrentEventStartTime + EventTimeSpan; }
  DateTime GetNextEventStartTime() const { return GetCurrentEventEndTime() + TimeBetweenTwoEvents; }
  bool IsCurrentEventLive() const;
  bool IsEventLive(LiveEvent kind) const { return CurrentEvent == kind && IsCurrentEventLive(); }
};
