/*
 * Checks which local notifications the game has planned when it goes to the background. A table
 * pairs each feature's title with a number of reminders and a function that brings the feature
 * into a state worth reminding of. The tests set such states, pause the game and count the waiting
 * notifications by title in the local notification center. They also change language, switches,
 * clock and network speed in between, since a plan has to be renewed without doubling or moving
 * what it held before.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "competition/race/MultiplayerRaceManager.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/wager/WagerEventManager.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "passes/season/TundrelPassManager.h"
#include "rewards/PlayGiftManager.h"
#include "services/Services.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "services/web/LocalWebServers.h"
#include "social/Communicator.h"
#include "text/TextStrings.h"

namespace {

// A Saturday in December, on which everything can be on at once.
const DateTime saturday(2026, 12, 12, 10, 0, 0);

// One row of the table: the title to search for, how many notifications must wait under it, and
// the code that stores the state from which they follow.
struct Feature {
  Localization::rowIds title;
  int reminders;
  std::function<void()> store;
};

// Eleven rows with eighteen reminders in total. They have to be able to run side by side, as the
// first test stores them one after the other in the same game.
const Feature features[] = {
    {Localization::ID_LIFE_FULL, 1, [] { ItemManager::Instance()->SpendLife(4); }},
    {Localization::ID_MAGIC_WHEEL_READY, 1,
     [] { QivEventManager::Instance()->ResetRegisterEventHours(PlayGiftManager::SPIN_TIMER, 24); }},
    {Localization::ID_NOTIFICATION_TITLE_FREE_GIFT, 1, [] { PlayGiftManager::Instance()->Reset(); }},
    {Localization::ID_NOTIFICATION_TITLE_PIGGY, 1,
     [] {
       // The bank gets the same 4000 that it is made with, so that it is full.
       GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);
       GoldPiggyBankManager::Instance()->AddCoins(4000);
     }},
    {Localization::ID_NOTIFICATION_TITLE_RACE_START, 1,
     [] {
       MultiplayerRaceManager::Instance()->StartNewRace();
       MultiplayerRaceManager::Instance()->SetBoolForNewRacePopUp();
     }},
    {Localization::ID_FLOWER_HARVEST_TITLE, 1,
     [] {
       const auto harvest = FlowerHarvestManager::Instance();
       harvest->saveData = MakeShared<FlowerHarvestSaveData>();
       harvest->saveData->EndTime = QivUnbiasedTime::Now().AddDays(3);
       harvest->saveData->WaterAvailable = 100;
       harvest->saveData.Save();
     }},
    // On the last day's morning, and in the last hour.
    {Localization::ID_EVENT_TITLE_KEYRUSH, 2,
     [] {
       // 26 hours in minutes: more than a day, so that both reminders still lie ahead.
       LiveEventManager::Instance()->LiveEventData = LiveEventManager::StartLiveEvent(LiveEvent::KeyRush, 26 * 60);
       LiveEventManager::Instance()->SaveLocal();
     }},
    {Localization::ID_NOTIFICATION_TITLE_COIN_BONANZA, 1,
     [] {
       const auto bonanza = CoinBonanzaManager::Instance();
       bonanza->eventData = MakeShared<CoinBonanzaEventData>();
       bonanza->eventData->StartTime = QivUnbiasedTime::UtcNow();
       bonanza->eventData->EndTime = bonanza->eventData->StartTime.AddHours(2);
       bonanza->SaveLocal();
     }},
    // Its last hours, its end, and the next one.
    {Localization::ID_AMAZING, 3,
     [] {
       WagerEventManager::Instance()->EventData = MakeShared<WagerEventData>(5, 2, 40);
       WagerEventManager::Instance()->SaveData();
     }},
    {Localization::ID_TITLE_SANTA_WORKSHOP, 5,
     [] {
       const auto workshop = SantaWorkshopManager::Instance();
       workshop->playerProgress =
           MakeShared<SW_PlayerProgress>(SantaWorkshopManager::Now(), SantaWorkshopManager::EventEndDate());
       workshop->Save();
     }},
    {Localization::ID_NOTIFICATION_TITLE_TUNDREL_PASS, 1,
     [] {
       // The purchase is set before FinishEvent, which then ends the event for an owner of the
       // pass.
       TundrelPassManager::Instance()->playerProgress->IsPassPurchased = true;
       TundrelPassManager::Instance()->FinishEvent();
     }},
};

// The helpers are static because they read from the notification service, while each test gets a
// game of its own.
class RemindersTest : public testing::Test {
 protected:
  static const List<LocalNotificationCenter::Posted>& Planned() {
    return Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications();
  }
  // It is enough that a title contains the text. Those already shown are left out, so the result
  // is the number still waiting.
  static int64_t Count(const std::string& title) {
    return std::ranges::count_if(
        Planned(), [&](const auto& one) { return !one.shown && one.title.find(title) != std::string::npos; });
  }
  static void ExpectEachOnce() {
    for (const Feature& feature : features) {
      // Looked up at each call, so after a change of language the reminders are expected under
      // their new titles.
      const std::string title = TextStrings::Get(feature.title);
      EXPECT_EQ(Count(title), feature.reminders) << title;
    }
  }
  // Gives 0 if no such notification is planned, which fails a check for a later hour. The title
  // has to equal the game's name here, not just contain it.
  static double HoursToFirstMissYou() {
    const auto first = std::ranges::find(Planned(), Communicator::GAME_NAME, &LocalNotificationCenter::Posted::title);
    return first == Planned().end() ? 0 : (first->fireTime - DateTime::Now()).TotalHours();
  }

  PlayedMap game;
};

TEST_F(RemindersTest, EachFeatureCallsBackWhoeverOnlyLooksInInHisLanguage) {
  game.WaitForTitle();
  // 50 hours before the Saturday is Thursday the 10th at 8 in the morning.
  game.SetDate(saturday.AddHours(-50));
  game.OpenMap(61);
  for (const Feature& feature : features) feature.store();
  game.Run(2);
  // From here on only the title screen is visited, so the plan has to come from the stored states
  // without the map being entered.
  game.Restart();
  game.WaitForTitle();
  game.Run(10);
  game.Pause();
  ExpectEachOnce();
  game.Resume();

  for (const double seconds : {12, 1}) {  // the second time, most of the first plan still waits
    game.TapWhenShown("Menu/Language");
    game.TapWhenShown("Content/FR");
    game.Run(seconds);
  }
  game.Pause();
  ExpectEachOnce();
  EXPECT_EQ(Count("Treasure Hunt"), 0);

  game.MoveDate(TimeSpan::FromHours(20));
  game.Resume();
  game.Run(1);
  game.Pause();
  // A call set for 25 hours ahead at the previous pause would be only 5 hours away after these 20,
  // so a value of 25 shows that it was planned anew.
  EXPECT_NEAR(HoursToFirstMissYou(), 25, 0.1);
}

TEST_F(RemindersTest, LivesAndWheelFollowTheirSwitchesAtOnceAndAreNeverToldTwice) {
  game.OpenMap(30);
  QivEventManager::Instance()->ResetRegisterEventHours(PlayGiftManager::SPIN_TIMER, 24);
  game.Run(12);
  // Goes to the background and back, so that the plan is brought up to date, and gives the lives'
  // count first and the wheel's second.
  const auto planned = [&] {
    game.Pause();
    game.Resume();
    return std::pair(Count("Life is full"), Count("Spin Wheel is ready"));
  };
  // Lives are spent in two goes, and still a single reminder may come of them.
  ItemManager::Instance()->SpendLife(3);
  game.Run(1);
  ItemManager::Instance()->SpendLife(1);
  game.Tap("Guides/Settings");
  game.Run(1);
  // Both switches are on at first, so the first round of taps turns them off and the second turns
  // them on again.
  for (const bool isOn : {false, true}) {
    game.Tap("Reminders/Lives/Toggle");
    game.Run(0.6);
    game.Tap("Reminders/Wheel/Toggle");
    game.Run(0.6);
    EXPECT_EQ(planned(), std::pair(int64_t{isOn}, int64_t{isOn}));
  }
  // With full lives there is nothing to wait for, so the reminder must go although its switch is
  // on.
  ItemManager::Instance()->FullLife();
  EXPECT_EQ(planned().first, 0);

  ItemManager::Instance()->SpendLife(4);
  EXPECT_EQ(planned().first, 1);
  game.Restart();
  game.WaitForTitle();
  // The same switch is now used from the title screen. It must take away the reminder for lives
  // and leave the wheel's alone.
  game.Tap("Menu/Settings");
  game.Run(1);
  game.Tap("Reminders/Lives/Toggle");
  game.Run(0.6);
  EXPECT_EQ(planned(), std::pair(int64_t{0}, int64_t{1}));
}

TEST_F(RemindersTest, WhoLooksInOnASlowNetworkIsCalledBackAtTheSameTime) {
  game.OpenMap(30);
  QivEventManager::Instance()->ResetRegisterEventHours(PlayGiftManager::SPIN_TIMER, 24);
  game.Run(12);
  game.Pause();
  // The title is fetched once and kept in the lambda. If no reminder is found a default date comes
  // back, which is far off the expected time and fails the check.
  const auto readyAt = [title = TextStrings::Get(Localization::ID_MAGIC_WHEEL_READY)] {
    const auto wheel =
        std::ranges::find_if(Planned(), [&](const auto& one) { return one.title.find(title) != std::string::npos; });
    return wheel == Planned().end() ? DateTime() : wheel->fireTime;
  };
  const DateTime before = readyAt();
  // Slows the answers down only after the first plan was made, so that "before" comes from a quick
  // network.
  Service<WebServers>::As<LocalWebServers>()->server.PutBetween(
      [](const auto&, const auto&) { return LocalReply{.delay = 1000}; });
  // The wheel takes 24 hours, so about four are left and its reminder must still be waiting.
  game.MoveDate(TimeSpan::FromHours(20));
  // The pauses fall early in the lag, shortly before its end and well after it. The planned time
  // may not shift by more than a minute in any of them, whichever clock it was worked out from.
  for (const double seconds : {1.0, 9.5, 30.0}) {  // the clock lags for ten after each return
    game.Resume();
    game.Run(seconds);
    game.Pause();
    EXPECT_NEAR((readyAt() - before).TotalMinutes(), 0, 1) << seconds;
  }
}

}  // namespace
