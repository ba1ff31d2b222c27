/*
 * Keeps the posted notifications in one list, where each turns from scheduled to shown when its
 * time has come. Watch calls ShowDue every second, and the status check and the cancelling methods
 * call it first as well, so that they judge by the present time. The cancelling methods share
 * Remove and differ only in its two filters. Changes to the list are handed to Remember, and the
 * constructor gets them back through Recall.
 */
#include "services/notifications/LocalNotificationCenter.h"

#include <stdexcept>

#include "engine/app/App.h"
#include "engine/ui/Cover.h"
#include "engine/world/Task.h"
#include "services/Services.h"

STAND_IN(NotificationCenter, LocalNotificationCenter);

namespace {

// Shows what falls due, as long as the game runs.
Task<> Watch() {
  while (true) {
    co_await RealSeconds(1);
    // Looked up anew after each wait instead of being held, so that the task ends once the lookup
    // finds no such center.
    const auto center = Service<NotificationCenter>::As<LocalNotificationCenter>();
    if (!center) co_return;
    center->ShowDue();
  }
}

}  // namespace

void LocalNotificationCenter::Posted::Describe(Members<Posted>& members) {
  members("id", &Posted::id);
  members("channel", &Posted::channel);
  members("title", &Posted::title);
  members("text", &Posted::text);
  members("smallIcon", &Posted::smallIcon);
  members("largeIcon", &Posted::largeIcon);
  members("fireTime", &Posted::fireTime);
  members("shown", &Posted::shown);
}

void LocalNotificationCenter::Kept::Describe(Members<Kept>& members) {
  members("permission", &Kept::permission);
  members("posted", &Kept::posted);
}

LocalNotificationCenter::LocalNotificationCenter() : StandIn("NotificationCenter") {
  Recall(kept);
  // A Post while the question is open saves RequestPending too. After a restart nobody would
  // answer that question, so it counts as not asked.
  if (kept.permission == Permission::RequestPending) kept.permission = Permission::NotRequested;
  StartFreeTask(Watch());
}

void LocalNotificationCenter::RequestPermission() {
  Record("RequestPermission");
  // Only a permission already given ends the matter here; after a refusal the player is asked
  // again.
  if (kept.permission == Permission::Allowed) return;
  kept.permission = Permission::RequestPending;
  const auto decide = [this](Permission decided) {
    kept.permission = decided;
    Remember(kept);
  };
  if (App::HasWindow()) {
    Cover::Show({.title = "Blossara",
                 .message = "May Blossara send you notifications?",
                 .buttons = {"Allow", "Don't allow"},
                 .mustChoose = true},
                [=](int button) { decide(button == 0 ? Permission::Allowed : Permission::Denied); });
  } else {
    // The member answer is read when the callback runs, so a change made after the request still
    // counts.
    Begin("RequestPermission", 0, [=, this] { decide(answer); });
  }
}

void LocalNotificationCenter::RegisterGroup(const std::string& id, const std::string& name) {
  Record("RegisterGroup", id, name);
}

void LocalNotificationCenter::RegisterChannel(const Channel& channel) {
  Record("RegisterChannel", channel.id, channel.name, channel.description, channel.group, channel.importance);
}

void LocalNotificationCenter::Post(int id, const std::string& channelId, const Notification& notification) {
  Record("Post", id, notification.title, notification.text);
  CheckFailure();
  // An id stands in the list once: posting 7 again drops the old 7, shown or not, and puts the new
  // one at the end, not yet shown.
  Remove(id, {});
  kept.posted.push_back({id, channelId, notification.title, notification.text, notification.smallIcon,
                         notification.largeIcon, notification.fireTime});
  Remember(kept);
}

NotificationCenter::Status LocalNotificationCenter::CheckStatus(int id) {
  CheckFailure();
  // Notifications marks the due ones first, so one whose time has just come counts as Delivered. A
  // cancelled id is Unknown, like one that was never posted.
  for (const Posted& one : Notifications()) {
    if (one.id == id) return one.shown ? Status::Delivered : Status::Scheduled;
  }
  return Status::Unknown;
}

void LocalNotificationCenter::Cancel(int id) {
  Record("Cancel", id);
  Remove(id, {});
}

void LocalNotificationCenter::CancelDisplayed(int id) {
  Record("CancelDisplayed", id);
  Remove(id, true);
}

void LocalNotificationCenter::CancelScheduled(int id) {
  Record("CancelScheduled", id);
  Remove(id, false);
}

void LocalNotificationCenter::CancelAll() {
  Record("CancelAll");
  Remove({}, {});
}

void LocalNotificationCenter::CancelAllDisplayed() {
  Record("CancelAllDisplayed");
  Remove({}, true);
}

void LocalNotificationCenter::CancelAllScheduled() {
  Record("CancelAllScheduled");
  Remove({}, false);
}

void LocalNotificationCenter::CheckFailure() const {
  if (!failure.empty()) throw std::runtime_error(failure);
}

// Hands out the list itself, not a copy, so a later Post or cancel can invalidate references to
// its elements.
const List<LocalNotificationCenter::Posted>& LocalNotificationCenter::Notifications() {
  ShowDue();
  return kept.posted;
}

void LocalNotificationCenter::ShowDue() {
  const DateTime now = DateTime::Now();
  bool showsNew = false;
  for (Posted& one : kept.posted) {
    // The shown flag keeps a notification from appearing twice. One whose fireTime equals now is
    // already due.
    if (one.shown || one.fireTime > now) continue;
    one.shown = showsNew = true;
    const std::string line = "Notification " + std::to_string(one.id) + " shows: " + one.title + " - " + one.text;
    Log::Message(line);
    if (App::HasWindow()) std::puts(line.c_str());  // the terminal is this phone's lock screen
  }
  // Saved once after the loop, and only after a change, since this runs every second.
  if (showsNew) Remember(kept);
}

void LocalNotificationCenter::Remove(std::optional<int> id, std::optional<bool> shown) {
  CheckFailure();
  // Must come before the erasing: at 12:00:01 one due at 12:00:00 counts as displayed, so
  // CancelScheduled leaves it and CancelDisplayed takes it.
  ShowDue();
  const auto gone = std::erase_if(kept.posted, [&](const Posted& one) {
    // A filter without a value is compared with the notification's own value and so fits each one:
    // {} and true remove all that are shown, 7 and {} remove number 7 in either state.
    return one.id == id.value_or(one.id) && one.shown == shown.value_or(one.shown);
  });
  if (gone > 0) Remember(kept);
}
