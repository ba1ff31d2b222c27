/*
 * Keeps a list of posted notifications in memory and in the preferences. Init loads it and drops
 * those whose time has passed; saving, cancelling and collecting then work on the list in memory.
 * Cancelling only marks the list with savePending, and QivUpdate writes it once it differs from
 * the last saved copy. A record can also be packed into a single Base64 text and rebuilt from the
 * plain fields.
 */
#include "analytics/notifications/QivLocalNotificationManager.h"

#include <stdexcept>

#include "analytics/QivFirebaseCrashlytics.h"
#include "core/helpers/QivExtensions.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/base/Crypto.h"
#include "engine/base/Strings.h"

namespace {

// Gives one field more than there are splitters and keeps empty ones: "a||||||b" becomes "a", ""
// and "b". A text without a splitter comes back whole as the only field.
List<std::string> SplitFields(const std::string& joined) {
  const std::string_view splitter = QivLocalNotificationTemplate::DATA_SPLITTER;
  List<std::string> fields;
  size_t start = 0;
  for (size_t end; (end = joined.find(splitter, start)) != std::string::npos; start = end + splitter.size()) {
    fields.push_back(joined.substr(start, end - start));
  }
  fields.push_back(joined.substr(start));
  return fields;
}

}  // namespace

QivLocalNotificationTemplate::QivLocalNotificationTemplate(int id, std::string title, std::string message,
                                                           DateTime fireDate, bool pictureAdded)
    : id(id), pictureAdded(pictureAdded), title(std::move(title)), message(std::move(message)), fireDate(fireDate) {}

// Needs the five fields in the order that SerializedString writes them. Where a number or the flag
// can't be parsed, value() throws.
QivLocalNotificationTemplate::QivLocalNotificationTemplate(const std::string& joined) {
  const List<std::string> fields = SplitFields(joined);
  id = ParseWhole(fields[0]).value();
  title = fields[1];
  message = fields[2];
  fireDate = DateTime(ParseWhole<int64_t>(fields[3]).value());
  pictureAdded = ParseBool(Trimmed(fields[4])).value();
}

std::string QivLocalNotificationTemplate::SerializedString() const {
  std::string joined;
  // Each of these four gets a splitter after it and pictureAdded follows last, which makes five
  // fields: id 7, "Hi", "Go" and 100 ticks start as "7|||Hi|||Go|||100|||". Language, rewards and
  // rewardCollected are not part of it.
  for (const std::string& field : {std::to_string(id), title, message, std::to_string(fireDate.Ticks())}) {
    joined += field + DATA_SPLITTER;
  }
  return Crypto::Base64(joined + BoolText(pictureAdded));
}

void QivLocalNotificationTemplate::Describe(Members<QivLocalNotificationTemplate>& members) {
  using Self = QivLocalNotificationTemplate;
  members("id", &Self::id);
  members("pictureAdded", &Self::pictureAdded);
  members("rewardCollected", &Self::rewardCollected);
  members("title", &Self::title);
  members("message", &Self::message);
  members("fireDate", &Self::fireDate);
  members("Language", &Self::Language);
  members("rewards", &Self::rewards);
  // These two are worked out by methods from the other fields, so they have no field of their own.
  members.Computed("SerializedString", &Self::SerializedString);
  members.Computed("IsFired", &Self::IsFired);
}

std::string QivLocalNotificationData::ToJson() const { return QivJsonConvert::SerializeObjectIgnoreNull(*this); }

void QivLocalNotificationData::Describe(Members<QivLocalNotificationData>& members) {
  members("pendingNotifications", &QivLocalNotificationData::pendingNotifications);
}

void QivLocalNotificationManager::Init() {
  QivSingletonUpdater::Init();
  SetUpdateConfig(2, true);
  LoadPendingNotifications(false);
}

QivLocalNotificationManager::Notifications& QivLocalNotificationManager::LoadPendingNotifications(bool includeAll) {
  // Replaces the whole list, so changes that were not yet saved are lost, and the returned
  // reference shows the new content after the next load too.
  localNotificationData = QivJsonConvert::DeserializeObscuredPrefs<QivLocalNotificationData>(PP_KEY);
  Notifications& pending = localNotificationData.pendingNotifications;
  // Nulls must go first, because the filter below calls IsFired on each record.
  std::erase(pending, nullptr);
  if (!includeAll) std::erase_if(pending, [](const auto& one) { return one->IsFired(); });
  return pending;
}

void QivLocalNotificationManager::SaveNotificationLocal(int id, const std::string& title, const std::string& message,
                                                        const std::string& language, int timeInSec, bool isPictureAdded,
                                                        const std::string& rewards) {
  const auto sent = MakeShared<QivLocalNotificationTemplate>(id, title, message, DateTime::Now().AddSeconds(timeInSec),
                                                             isPictureAdded);
  sent->Language = language;
  sent->rewards = rewards;
  localNotificationData.pendingNotifications.push_back(sent);
  QivFirebaseCrashlytics::SendLog(
      Format("Save Local Notification with id {0}, title:{1}, Msg:{2}", id, title, message));
  // Written at once instead of at the next update. The saved copy then equals the list, so
  // QivUpdate stays idle until the list changes again.
  SaveNotifications();
  savePending = true;
}

void QivLocalNotificationManager::CancelLocalNotification(int id) {
  // Removes every record with this id, but only from the game's own memory of them; the
  // preferences follow with the next QivUpdate.
  std::erase_if(localNotificationData.pendingNotifications, [id](const auto& one) { return one->id == id; });
  QivFirebaseCrashlytics::SendLog("Cancel Notification with id " + std::to_string(id));
  savePending = true;
}

void QivLocalNotificationManager::CancelAllLocalNotifications() {
  localNotificationData.pendingNotifications.clear();
  QivFirebaseCrashlytics::SendLog("Cancel All Notification");
  savePending = true;
}

void QivLocalNotificationManager::OnRewardCollected(int id) {
  for (const auto& one : localNotificationData.pendingNotifications) {
    if (one->id != id) continue;
    one->rewardCollected = true;
    break;
  }
  // Has to save directly: savedNotifications shares the same records, so QivUpdate would see no
  // difference after a flag has changed inside one.
  SaveNotifications();
}

void QivLocalNotificationManager::SaveNotifications() {
  Preferences::SetText(PP_KEY, localNotificationData.ToJson());
  savedNotifications = localNotificationData.pendingNotifications;
}

void QivLocalNotificationManager::QivUpdate() {
  // While the lists are the same, savePending stays set, and a later change is still written.
  if (!savePending || AreListsSame(localNotificationData.pendingNotifications, savedNotifications)) return;
  SaveNotifications();
  savePending = false;
}
