// What the notifications say.
#include "analytics/notifications/LocalNotifications.h"
#include "core/device/QivIdentifiers.h"
#include "core/helpers/QivRandom.h"
#include "economy/ItemManager.h"
#include "social/Communicator.h"
#include "text/TextStrings.h"

namespace {

using Icon = Communicator::AndroidNotificationIcons;
using Row = Localization::rowIds;

// 48 hours in seconds. AddBoss uses it for all three kinds, which is why they take a level and no
// delay.
constexpr int BOSS_NOTIFICATION_TIME = 172800;

// Three of four notifications are decorated.
bool IsDecorated() { return QivRandom::getRandomWeightageBool(75); }

std::string Framed(const std::string& title, const std::string& emoji) { return emoji + " " + title + " " + emoji; }

// Older phones don't know all of them.
std::string ValidateEmoji(const std::string& emoji) {
  const int version = QivIdentifiers::GetOsVersion();
  // Only the raccoon and the gorilla can pass, from versions 28 and 24. On version 26 the gorilla
  // stays and the raccoon becomes the wolf; on 18 both become the joker. Any other emoji is
  // replaced too, so a new one needs its own condition here.
  if ((emoji == "🦝" && version > 27) || (emoji == "🦍" && version > 23)) return emoji;
  return version > 18 ? "🐺" : "🃏";
}

}  // namespace

// All the methods below come down to this one. Icons and callback must be set before Schedule,
// which posts the message at once when the player is away.
void LocalNotifications::Add(const std::string& title, const std::string& text, const char* icon, int delay,
                             Scheduled onScheduled) {
  const auto message = MakeShared<NotificationMessage>(title, text, delay);
  message->SmallIconName = Icon::DEFAULT_SMALL_ICON;
  message->BigIconName = icon;
  message->onScheuduled = onScheduled;
  Schedule(message);
}

void LocalNotifications::Add(Row title, Row text, const char* icon, int delay, Scheduled onScheduled) {
  // The words are fixed in the language of this moment, and a message that waits keeps them. That
  // is why a change of language needs the fresh plan that ForceInit asks for.
  Add(TextStrings::Get(title), TextStrings::Get(text), icon, delay, onScheduled);
}

// Title and text are copies, so they can be changed here without touching the caller's. One draw
// covers both: a framed title comes with its ending, a plain one without. The same notification
// can look different after the next plan.
void LocalNotifications::AddDecorated(std::string title, std::string text, const char* icon, int delay,
                                      Scheduled onScheduled, const std::string& frame, const std::string& ending) {
  if (IsDecorated()) {
    title = Framed(title, frame);
    if (!ending.empty()) text += " " + ending;
  }
  Add(title, text, icon, delay, onScheduled);
}

// Decorates by itself instead of through AddDecorated, because the row of hearts depends on the
// cap of lives and may stand on either side of the text.
void LocalNotifications::ScheduleFullLife(int timeToFull, Scheduled onScheduled) {
  std::string title = TextStrings::Get(Row::ID_LIFE_FULL), text = TextStrings::Get(Row::ID_LIFE_FULL_NOTIFICATION);
  if (IsDecorated()) {
    title = Framed(title, "💖");
    std::string hearts;
    // A cap of 5 gives 5 hearts, one of 20 gives 11.
    for (int i = 0; i < std::min(11, ItemManager::CapOfLife()); i++) hearts += "💙";
    text = QivRandom::getRandomBool() ? hearts + " " + text : text + " " + hearts;
  }
  Add(title, text, Icon::LIFE_ICON, timeToFull, onScheduled);
}

void LocalNotifications::ScheduleSpinWheel(int delay, Scheduled onScheduled) {
  AddDecorated(TextStrings::Get(Row::ID_MAGIC_WHEEL_READY), TextStrings::Get(Row::ID_SPIN_WHEEL_NOTIFICATION),
               Icon::SPIN_WHEEL_ICON, delay, onScheduled, "🎡", "🃏");
}

// The type picks the wording in Communicator, and the level follows the text: level 42 ends it
// with " 42", before any emoji.
void LocalNotifications::AddBoss(const char* type, int level, const char* icon, Scheduled onScheduled,
                                 const std::string& frame, const std::string& ending) {
  AddDecorated(Communicator::GetBossNotificationTitle(type),
               Communicator::GetBossNotificationMsg(type) + " " + std::to_string(level), icon, BOSS_NOTIFICATION_TIME,
               onScheduled, frame, ending);
}

void LocalNotifications::ScheduleMinionNotification(int level, Scheduled onScheduled) {
  AddBoss("MINION_BOSS", level, Icon::MINION_ICON, onScheduled, ValidateEmoji("🦝"), "❄");
}
void LocalNotifications::ScheduleMiniBossNotification(int level, Scheduled onScheduled) {
  AddBoss("MINI_BOSS", level, Icon::MINI_BOSS_ICON, onScheduled, "🐺", "☃");
}
void LocalNotifications::ScheduleBossNotification(int level, Scheduled onScheduled) {
  // On version 23 the gorilla becomes the wolf, which frames the mini boss too; title and icon are
  // still chosen separately.
  AddBoss("BIG_BOSS", level, Icon::BOSS_ICON, onScheduled, ValidateEmoji("🦍"), "☃");
}

// ---- Race and tournaments ----

void LocalNotifications::ScheduleRaceStart(int delay, Scheduled onScheduled) {
  Add(Row::ID_NOTIFICATION_TITLE_RACE_START, Row::ID_NOTIFICATION_MESSAGE_RACE_START, Icon::RACE_ICON, delay,
      onScheduled);
}
void LocalNotifications::ScheduleRaceHalfWay(int delay, Scheduled onScheduled) {
  Add(Row::ID_NOTIFICATION_TITLE_RACE_HALF_FINISH, Row::ID_NOTIFICATION_MESSAGE_RACE_HALF_FINISH, Icon::RACE_ICON,
      delay, onScheduled);
}

void LocalNotifications::ScheduleTourneyStart(int delay, Scheduled onScheduled) {
  AddDecorated(TextStrings::Get(Row::ID_TOURNEY_START_NOTIFY_TITLE),
               TextStrings::Get(Row::ID_TOURNEY_START_NOTIFY_MESSAGE), Icon::TOURNEY_ICON, delay, onScheduled, "🏆",
               "🥳");
}
void LocalNotifications::ScheduleTourneyEnd(int delay, Scheduled onScheduled) {
  // The rows for the end say NOTIFICATION, those for the warning below say NOTIFY. Swapping them
  // would announce the wrong moment.
  AddDecorated(TextStrings::Get(Row::ID_TOURNEY_END_NOTIFICATION_TITLE),
               TextStrings::Get(Row::ID_TOURNEY_END_NOTIFICATION_MESSAGE), Icon::TOURNEY_ICON, delay, onScheduled, "🏆",
               "🥳");
}
void LocalNotifications::ScheduleTourneyEndWarning(int delay, Scheduled onScheduled) {
  // The empty ending leaves the text as it is, even when the title is framed.
  AddDecorated(TextStrings::Get(Row::ID_TOURNEY_END_NOTIFY_TITLE), TextStrings::Get(Row::ID_TOURNEY_END_NOTIFY_MESSAGE),
               Icon::TOURNEY_ICON, delay, onScheduled, "🏆", {});
}

// ---- Passes ----

void LocalNotifications::RemindToBecomeVipOnMonday(int delay, Scheduled onScheduled) {
  // The weekday is only in the name: the delay decides when it shows, so the caller must work it
  // out. Monday and Wednesday share a text under different titles, while Friday has its own title
  // and text.
  Add(Row::ID_BECOME_VIP_TITLE, Row::ID_BECOME_VIP_MSG, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::RemindToBecomeVipOnWednesday(int delay, Scheduled onScheduled) {
  Add(Row::ID_CLASSIC_VIP_TITLE, Row::ID_BECOME_VIP_MSG, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::RemindToBecomeVipOnFriday(int delay, Scheduled onScheduled) {
  Add(Row::ID_NEW_VIP_TITLE, Row::ID_NEW_VIP_MSG, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::RemindToGetVipRewards(int delay, Scheduled onScheduled) {
  Add(Row::ID_VIP_REWARDS, Row::ID_GET_YOUR_FREE_REWARD, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::RemindVipAccessEndingToday(int delay, Scheduled onScheduled) {
  Add(Row::ID_VIP_ENDING_SOON_TITLE, Row::ID_VIP_ENDING_SOON_MSG, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::RemindToBecomeRoyaltyOnMonday(int delay, Scheduled onScheduled) {
  Add(Row::ID_BECOME_ROYALTY_TITLE, Row::ID_BECOME_ROYALTY_MSG, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::RemindToBecomeRoyaltyOnWednesday(int delay, Scheduled onScheduled) {
  Add(Row::ID_CLASSIC_ROYALTY_TITLE, Row::ID_BECOME_ROYALTY_MSG, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::RemindToBecomeRoyaltyOnFriday(int delay, Scheduled onScheduled) {
  Add(Row::ID_NEW_ROYALTY_TITLE, Row::ID_NEW_ROYALTY_MSG, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::RemindToGetRoyaltyRewards(int delay, Scheduled onScheduled) {
  // Shares its text with RemindToGetVipRewards, so a change to that row reaches both.
  Add(Row::ID_ROYALTY_REWARDS, Row::ID_GET_YOUR_FREE_REWARD, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::ScheduleTundrelPass(int delay, Scheduled onScheduled) {
  Add(Communicator::GetTundrelPassTitle(), Communicator::GetTundrelPassMessage(), Icon::DEFAULT_ICON, delay,
      onScheduled);
}

// ---- Events and gifts ----

void LocalNotifications::ScheduleCrownRushOnGoing(int delay, Scheduled onScheduled) {
  Add(Row::ID_EVENT_TITLE_KEYRUSH, Row::ID_EVENT_KEYRUSH_DES, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::ScheduleCrownRushEnd(int delay, Scheduled onScheduled) {
  // The title is the same as for the running event, so the text alone tells them apart. It comes
  // from a row named for the wager, and rewording that row changes this notification too.
  Add(Row::ID_EVENT_TITLE_KEYRUSH, Row::ID_WAGER_NOTIF_ALMOSTOVER, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::ScheduleSantaWorkshop(const std::string& message, int delay, Scheduled onScheduled) {
  // Only the title is looked up here, so the caller must bring the message in the player's
  // language.
  Add(TextStrings::Get(Row::ID_TITLE_SANTA_WORKSHOP), message, Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::SchedulePiggyBank(int delay, Scheduled onScheduled) {
  Add(Communicator::GetPiggyBankTitle(), Communicator::GetPiggyBankMessage(), Icon::PIGGY_Bank, delay, onScheduled);
}
void LocalNotifications::ScheduleCoinBonanza(int delay, Scheduled onScheduled) {
  Add(Row::ID_NOTIFICATION_TITLE_COIN_BONANZA, Row::ID_NOTIFICATION_MESSAGE_COIN_BONANZA, Icon::CURRENCY_ICON, delay,
      onScheduled);
}
void LocalNotifications::ScheduleFlowerHarvest(int delay, Scheduled onScheduled) {
  // The draw is made when scheduling, so a fresh plan may bring the other text.
  Add(Row::ID_FLOWER_HARVEST_TITLE,
      QivRandom::pickRandom(Row::ID_FLOWER_HARVEST_NOTIFICATION1, Row::ID_FLOWER_HARVEST_NOTIFICATION2),
      Icon::DEFAULT_ICON, delay, onScheduled);
}
void LocalNotifications::ScheduleWager(int delay, const std::string& message, Scheduled onScheduled) {
  // Takes the delay before the message, the other way round than ScheduleSantaWorkshop. Here too
  // the message must come ready to read.
  Add(TextStrings::Get(Row::ID_AMAZING), message, Icon::WAGER_ICON, delay, onScheduled);
}
void LocalNotifications::ScheduleFreeGiftNotification(int delay, Scheduled onScheduled) {
  Add(Communicator::GetFreeGiftTitle(), Communicator::GetFreeGiftMessage(), Icon::DEFAULT_ICON, delay, onScheduled);
}
