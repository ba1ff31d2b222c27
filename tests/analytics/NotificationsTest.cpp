/*
 * Follows notifications from the first permission request to the report that one was tapped.
 * LocalNotificationCenter stands for the phone and shows what is posted, while LocalNotifications
 * queues requests and QivLocalNotificationManager keeps the game's own record of them. Posting
 * takes game time, so most tests schedule, run the game for some seconds and then compare the
 * titles in the center. Some use a whole game with its own plan, others the fixture that keeps
 * that plan out.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "Driver.h"
#include "analytics/notifications/LocalNotifications.h"
#include "analytics/notifications/QivLocalNotificationManager.h"
#include "config/ConfigDownloader.h"
#include "core/QivUpdateManager.h"
#include "core/device/QivIdentifiers.h"
#include "core/storage/QivSetting.h"
#include "economy/ItemManager.h"
#include "engine/app/Platform.h"
#include "engine/base/Log.h"
#include "services/Services.h"
#include "services/analytics/LocalEventCollector.h"
#include "services/config/LocalRemoteConfig.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "services/web/LocalWebServers.h"

namespace {

Shared<LocalNotificationCenter> Center() { return Service<NotificationCenter>::As<LocalNotificationCenter>(); }

// Titles come in the center's order with a space after each, so one comparison checks content,
// count and order.
std::string Titles() {
  std::string titles;
  for (const auto& one : Center()->Notifications()) titles += one.title + " ";
  return titles;
}

int Errors() {
  const auto lines = Log::Lines();
  return static_cast<int>(std::count_if(lines.begin(), lines.end(), [](const auto& line) {
    return line.kind == LogKind::Error || line.kind == LogKind::Exception;
  }));
}

// Gives one line for each event that has the result as a quoted value; counting line ends
// therefore counts events.
std::string Reported(const std::string& result) {
  std::string found;
  for (const ServiceCall& call : Service<EventCollector>::As<LocalEventCollector>()->Calls("LogEvent")) {
    if (call.ToText().find("\"" + result + "\"") != std::string::npos) found += call.ToText() + "\n";
  }
  return found;
}

// The settings update arrives once and without errors. The answer to the permission request is
// remembered, so the second start does not ask again.
TEST(FirstStartTest, PlayersAreAskedOnceAndTheServersSettingsArrive) {
  Driver game;
  int updates = 0;
  ConfigDownloader::ConfigUpdated->Add([&] { updates++; });
  game.Run(15);
  EXPECT_EQ(updates, 1);
  EXPECT_EQ(Errors(), 0) << game.ReadLog();
  EXPECT_EQ(Center()->Calls("RequestPermission").size(), 1u);
  EXPECT_NE(Reported("granted"), "");
  game.Restart();
  game.Run(5);
  EXPECT_TRUE(Center()->Calls("RequestPermission").empty());
}

// Hours are measured from the end of the 30 seconds and rounded, which hides the seconds already
// passed. Four messages carry the game's name, and the two sales have a plan of their own.
TEST(FirstStartTest, WhoStaysAwayIsMissedFourTimesAndToldOfTwoSales) {
  Driver game;
  game.Run(30);
  std::string hours;
  for (const auto& one : Center()->Notifications()) {
    if (one.title.ends_with("% Store Sale")) {
      hours += "sale ";
    } else {
      EXPECT_EQ(one.title, "Blossara");
    }
    EXPECT_FALSE(one.text.empty());
    hours += std::to_string(std::lround((one.fireTime - DateTime::Now()).TotalHours())) + " ";
  }
  EXPECT_EQ(hours, "25 48 120 350 sale 23 sale 72 ");
}

// The scheduler with nothing around it that would schedule, too.
class NotificationsTest : public testing::Test {
 protected:
  // Counts the permission as asked for already, so the first start does not stop to ask.
  NotificationsTest() { QivIdentifiers::SetNotificationPermissionShown(true); }

  // Past the clean-up that follows each start. On a small phone, its own plan comes to nothing.
  Ref<LocalNotifications> Start() {
    const auto scheduler = LocalNotifications::Instance();
    // With 1 MB the game's own requests are refused, since the limit is 512. The old value must
    // come back before a test schedules, or its messages would be refused too.
    const auto memory = std::exchange(Platform::Profile().memoryMegabytes, 1);
    game.Run(40.5);
    Platform::Profile().memoryMegabytes = memory;
    return scheduler;
  }
  void Schedule(const std::string& title) {
    const auto message = MakeShared<NotificationMessage>(title, "text", 3600);
    // Called with the number once a message is posted, so ids lists successes in order; a refused
    // or failed message leaves no entry.
    message->onScheuduled = [this](int id) { ids.push_back(id); };
    LocalNotifications::Instance()->Schedule(message);
  }

  Driver game{{.content = "tests/engine/data"}};
  List<int> ids;
};

// The queue posts one message in three seconds. The cancellations were requested before anything
// was posted, yet "a", which gets number 1, is still there after nine seconds because they wait
// behind the posts.
TEST_F(NotificationsTest, OneIsPostedEveryThreeSecondsAndCancellingComesAfterAll) {
  const auto scheduler = Start();
  for (const char* title : {"a", "b", "c"}) Schedule(title);
  scheduler->CancelLocalNotification(1);
  scheduler->CancelLocalNotification(0);
  game.Run(3);
  EXPECT_EQ(Titles(), "a ");
  game.Run(3);
  EXPECT_EQ(Titles(), "a b ");
  game.Run(3);
  EXPECT_EQ(Titles(), "a b c ");
  EXPECT_EQ(ids, (List<int>{1, 2, 3}));
}

// Half a second in, the clean-up is still to come. The game's own plan is not held back here, so
// only the beginning of the list is compared.
TEST_F(NotificationsTest, WhatIsPlannedRightAfterTheStartOutlivesTheCleanUp) {
  LocalNotifications::Instance();
  game.Run(0.5);
  Schedule("early");
  game.Run(40);
  EXPECT_TRUE(Titles().starts_with("early ")) << Titles();
}

// Pausing posts the whole queue at once, since no more steps will come. While paused, cancelling
// and scheduling take effect immediately as well, which is why the game does not run between these
// checks.
TEST_F(NotificationsTest, NothingWaitsForAPlayerWhoHasLeft) {
  const auto scheduler = Start();
  for (const char* title : {"a", "b"}) Schedule(title);
  game.Pause();
  EXPECT_EQ(Titles(), "a b ");
  scheduler->CancelLocalNotification(ids[0]);
  Schedule("c");
  EXPECT_EQ(Titles(), "b c ");
}

// Spending four lives plans the reminder. A restart cleans up what was planned, so the new run has
// to leave the reminder in place or plan it again, though the player does nothing.
TEST(ReminderTest, WhoOnlyLooksInIsStillToldWhenTheLivesAreFull) {
  Driver game;
  game.Run(30);
  ItemManager::Instance()->SpendLife(4);
  game.Run(30);
  const std::string reminder = "Life is full";
  ASSERT_NE(Titles().find(reminder), std::string::npos) << Titles();
  game.Restart();
  game.Run(45);
  EXPECT_NE(Titles().find(reminder), std::string::npos) << Titles();
}

// Compares sizes after three restarts: entries that pile up in the record, or are lost from it,
// would make the two differ.
TEST(ReminderTest, TheRecordHoldsWhatThePhoneHoldsHoweverOftenTheGameStarts) {
  Driver game;
  for (int start = 0; start < 3; start++) {
    game.Run(30);
    game.Restart();
  }
  EXPECT_EQ(QivLocalNotificationManager::Instance()->LoadPendingNotifications(true).size(),
            Center()->Notifications().size());
}

// Number 2 after the restart shows that the counter is stored; starting again at 1 would reuse the
// number of a message that may still be out.
TEST_F(NotificationsTest, NumbersGoOnAfterARestart) {
  Start();
  Schedule("a");
  game.Run(3);
  game.Restart();
  Start();
  Schedule("b");
  game.Run(3);
  EXPECT_EQ(ids, (List<int>{1, 2}));
}

// Both conditions are back to normal before the game runs, so the refusal happens in Schedule
// itself. 511 MB are too few and 512 enough. Nine seconds would suffice for three posts, so the
// missing two were dropped, not delayed.
TEST_F(NotificationsTest, NothingIsScheduledWhereItIsNotWanted) {
  Start();
  const auto setting = QivSetting::Instance()->userSetting;
  setting->notificationOn = false;
  Schedule("off");
  setting->notificationOn = true;
  Platform::Profile().memoryMegabytes = 511;
  Schedule("small phone");
  Platform::Profile().memoryMegabytes = 512;
  Schedule("wanted");
  game.Run(9);
  EXPECT_EQ(Titles(), "wanted ");
  EXPECT_EQ(ids.size(), 1u);
}

// The failed message uses up number 1 without calling back, so the next one reports 2. The phone's
// reason ends up in the log and the queue goes on.
TEST_F(NotificationsTest, AFailureOfThePhoneStopsOnlyOne) {
  Start();
  game.Run(2);
  Center()->failure = "no room";
  Schedule("a");
  game.Run(3);
  Center()->failure.clear();
  Schedule("b");
  game.Run(3);
  EXPECT_EQ(Titles(), "b ");
  EXPECT_EQ(ids, (List<int>{2}));
  EXPECT_NE(game.ReadLog().find("no room"), std::string::npos);
}

TEST_F(NotificationsTest, TheGameRemembersWhatIsOut) {
  QivUpdateManager::Instance();
  const auto pending = QivLocalNotificationManager::Instance();
  // Due after 60, 120 and 180 seconds. Number 2 is cancelled, and once the clock has moved two
  // minutes number 1 has fired and 3 has not.
  for (int id : {1, 2, 3}) pending->SaveNotificationLocal(id, "abc", "xyz", "English", id * 60, false, "");
  pending->CancelLocalNotification(2);
  game.Run(2.1);
  game.MoveDate(TimeSpan(0, 2, 0));
  // With true the fired ones are included, with false just those still to come.
  EXPECT_EQ(pending->LoadPendingNotifications(true).size(), 2u);
  const auto& unfired = pending->LoadPendingNotifications(false);
  ASSERT_EQ(unfired.size(), 1u);
  EXPECT_EQ(unfired[0]->id, 3);
  EXPECT_EQ(unfired[0]->Language, "English");
  pending->CancelAllLocalNotifications();
  game.Run(2.1);
  EXPECT_TRUE(pending->LoadPendingNotifications(true).empty());

  const QivLocalNotificationTemplate read("7|||abc|||xyz|||100||| false ");
  EXPECT_EQ(read.SerializedString(), "N3x8fGFiY3x8fHh5enx8fDEwMHx8fEZhbHNl");
}

// Tapped is declared before the game because the prepare step holds a reference to it and reads it
// anew at the restart. That step also serves the setting that turns tracking on.
TEST(NotificationTrackingTest, WhatWasSeenAndTappedIsReportedOnce) {
  std::optional<int> tapped;
  Driver game({.prepare = [&] {
    Service<WebServers>::As<LocalWebServers>()->server.Serve(std::string("/data") + LocalRemoteConfig::PATH,
                                                             LocalReply{.body = R"({"enable_notify_tracking": true})"});
    Center()->openedBy = tapped;
  }});
  game.Run(30);
  ASSERT_EQ(Center()->Notifications().size(), 6u);
  const std::string second = Center()->Notifications()[1].text;
  tapped = Center()->Notifications()[1].id;
  game.Restart();
  // After 49 hours the messages planned for 23, 25 and 48 hours have fired, which makes three
  // views; the tapped one, second in the list, gives the single click.
  game.MoveDate(TimeSpan(49, 0, 0));
  game.Run(9);
  const std::string viewed = Reported("Viewed"), clicked = Reported("Clicked");
  EXPECT_EQ(std::count(viewed.begin(), viewed.end(), '\n'), 3) << viewed;
  EXPECT_EQ(std::count(clicked.begin(), clicked.end(), '\n'), 1) << clicked;
  EXPECT_NE(clicked.find("Blossara - " + second), std::string::npos) << clicked;

  game.Run(30);  // the reported ones are forgotten
  tapped = {};
  game.Restart();
  game.Run(9);
  EXPECT_EQ(Reported("Viewed"), "");
}

}  // namespace
