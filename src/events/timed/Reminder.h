#pragma once

#include <functional>
#include <memory>

#include "core/storage/StoredRecord.h"
#include "engine/base/Action.h"
#include "engine/culture/DateTime.h"

class LocalNotifications;

// One notification that calls the player back to a feature. Planning it again takes the place of the one before, also
// when that one is still waiting for its number. A manager holds it as a member:
//   Reminder endReminder{LiveEventData, &LiveEventModel::EventEndNotificationId};
//   endReminder.Plan(end - now, &LocalNotifications::ScheduleCrownRushEnd);
class Reminder {
 public:
  using Posted = const Action<int>&;
  using Schedule = std::function<void(LocalNotifications& phone, int delay, Posted posted)>;

  // Its number is known until the game ends.
  Reminder() = default;
  // Its number is kept elsewhere; below 1 is none.
  Reminder(std::function<int()> storedId, std::function<void(int)> storeId);
  // Its number is a member of the feature's record, which is saved with each change.
  template <class T>
  Reminder(StoredRecord<T>& record, int T::*id)
      : Reminder([&record, id] { return record ? (*record).*id : 0; },
                 [&record, id](int posted) {
                   if (!record) return;
                   (*record).*id = posted;
                   record.Save();
                 }) {}
  Reminder(const Reminder&) = delete;

  // Nothing is planned for a time that is `tooSoon` seconds away or less.
  void Plan(TimeSpan in, const Schedule& schedule, double tooSoon = 0);
  void Cancel();

 private:
  int id = 0;
  std::function<int()> storedId = [this] { return id; };
  std::function<void(int)> storeId = [this](int posted) { id = posted; };
  std::shared_ptr<int> plans = std::make_shared<int>(0);  // counts them, so that a late number knows it is outdated
};
