#pragma once

#include <functional>

#include "core/storage/StoredRecord.h"
#include "engine/base/Action.h"
#include "engine/culture/DateTime.h"

class LocalNotifications;

// One notification that calls the player back to a feature. It is made with a function that says, from what the feature
// has stored, what the phone shall show and when. The feature plans it after each change that matters; whenever all
// notifications are planned afresh, as after a start, the reminder asks by itself. A manager holds it as a member:
//   Reminder dryCan{[this] { return Reminder::Call{UntilDry(), &LocalNotifications::ScheduleFlowerHarvest}; }};
class Reminder : public Object {
 public:
  using Posted = const Action<int>&;
  using Schedule = std::function<void(LocalNotifications& phone, int delay, Posted posted)>;
  struct Call {
    TimeSpan in;
    Schedule schedule;
    double tooSoon = 0;  // nothing is planned for a time that is so many seconds away or less
  };
  using Planner = std::function<Call()>;  // an empty call is none

  // Its number is known until the game ends.
  explicit Reminder(Planner planner);
  // Its number is kept elsewhere; below 1 is none.
  Reminder(Planner planner, std::function<int()> storedId, std::function<void(int)> storeId);
  // Its number is a member of the feature's record, which is saved with each change.
  template <class T>
  Reminder(Planner planner, StoredRecord<T>& record, int T::*id)
      : Reminder(
            std::move(planner), [&record, id] { return record ? (*record).*id : 0; },
            [&record, id](int posted) {
              if (!record) return;
              (*record).*id = posted;
              record.Save();
            }) {}

  // In place of the one before.
  void Plan();
  void Cancel();

 private:
  void PlanAgain();  // the phone has forgotten it
  void Keep(int posted) { storeId(posted); }

  int id = 0;
  Planner planner;
  std::function<int()> storedId;
  std::function<void(int)> storeId;
};
