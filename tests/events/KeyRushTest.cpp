/*
 * Follows the key event from the play dialog through levels to the chest, and checks on which days
 * and levels it opens, how many keys a level holds and when the phone reminds of it. The fixture
 * sets the date, the days of play and the level before it opens the map, because the event depends
 * on them. Tests then go round by OpenDialog, StartLevel, PopKeys and WinLevel, which ends on the
 * map again. The time rules are checked on the manager itself, with a clock that is moved.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "analytics/LocalAnalytics.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/GameplayAnimReporter.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "events/crownrush/CrownRushManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "map/arrival/ShowAdPopup.h"
#include "play/gameplay/GameplayController.h"
#include "services/Services.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

namespace {

const std::string chest = "Play Dialog/Popup/Panel/Key Chest/";

// A player at level 128 on his tenth day.
class KeyRushTest : public testing::Test {
 protected:
  KeyRushTest() {
    game.WaitForTitle();
    game.SetDate({2026, 10, 5, 10, 0, 0});  // no weekend, no wager
    LevelPlayerPrefs::SetMaxUnlockedLevel(128);
    LocalAnalytics::Instance()->LocalData()->NumUniqueDays = 10;
    CrownRushManager::Instance()->CrownRushCurrentStreak = CrownRushManager::MAX_STREAK;  // no more news of it
    GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);  // the first one would ask to be broken
    game.LetGreet("love tale");
    game.SeeGreetings();
    OpenMap();
    // The popup of the love tale covers the map and would be in the way of the first tap.
    Tap("LoveTaleInfo/Panel/Close");
  }

  static LiveEventManager& Events() { return *LiveEventManager::Instance(); }
  static std::string Running() { return LiveEventManager::GetLiveEventParameterNamesForAnalytics(); }

  void OpenMap() {
    game.WaitForTitle();
    game.Tap("Buttons/Play");
    game.WaitForCurtain();
  }
  void Tap(const std::string& path) {
    game.RunUntil([&] { return game.CanTap(path); });
    // A button can be reached while its popup is still moving, so the tap waits a little longer.
    game.Run(0.6);
    game.Tap(path);
  }
  void OpenDialog() {
    Tap("Guides/Play");
    game.RunUntil([&] { return game.CanTap("Play Dialog/Popup/Panel/Play"); });
  }
  void StartLevel() {
    Tap("Play Dialog/Popup/Panel/Play");
    game.RunUntil([] { return Constants::Levels::IsGame() && GameplayController::Instance()->canPause; });
  }
  // Kills the key bubbles directly instead of shooting at them and returns how many there were.
  // The list can hold empty places, which are passed over.
  int PopKeys() {
    int keys = 0;
    for (const auto& bubble : GameplayController::Instance()->BubbleBoard()->_bubbleList) {
      if (!bubble || bubble->special != BubbleSpecialIds::KEY) continue;
      bubble->KillSpecial();
      keys++;
    }
    return keys;
  }
  void WinLevel() {
    const auto level = GameplayController::Instance();
    // Fills up the birds that are lacking, however many the level asks for, and reports a landing
    // for each one counted.
    while (level->currentSquirrel < level->requiredSquirrel) {
      level->IncreaseSquirrel();
      GameplayAnimReporter::Instance()->BirdLanded();
    }
    ShowAdPopup::SetTime("AnyPopup");  // no offer greets the player
    Tap("WinMenu/Panel/Next");
    game.RunUntil([] { return Constants::Levels::IsMap(); });
  }

  PlayedMap game;
};

TEST_F(KeyRushTest, KeysOfWonLevelsFillTheChestWhichGivesAPrize) {
  // Nothing stands before the plus yet: the key event begins when the play dialog opens, not with
  // the map.
  EXPECT_EQ(Running(), "+LoveTale");
  OpenDialog();
  EXPECT_EQ(Running(), "KeyRush+LoveTale");
  EXPECT_EQ(game.Get<QivText>(chest + "Keys/Bar/Label")->Get(), "0/3");
  StartLevel();
  const int first = PopKeys();
  // The first chest takes 3 keys, and the first level may hold 2 or 3 of them.
  EXPECT_TRUE(first == 2 || first == 3) << first;
  game.Run(2);
  EXPECT_EQ(game.Get<QivText>("Warnings/Safe/Keys/Bar/Label")->Get(), std::to_string(first) + "/3");
  WinLevel();
  EXPECT_EQ(Events().GetKeysCollected(), first);

  game.Restart();
  OpenMap();
  EXPECT_TRUE(game.Find("Right/Live Event")->IsActive());
  // With 2 keys from the first level this runs once and finds the missing one; with 3 it does not
  // run at all.
  while (!Events().IsKeyChestFull()) {
    OpenDialog();
    StartLevel();
    EXPECT_EQ(PopKeys(), 1) << "no more than the chest lacks";
    WinLevel();
  }
  OpenDialog();
  StartLevel();
  // A chest that is full but not yet claimed gets no more keys, so the level holds none.
  EXPECT_EQ(PopKeys(), 0);
  WinLevel();

  OpenDialog();
  Tap(chest + "Claim");
  // The claim empties the chest and puts a larger one in its place, for 6 keys instead of 3.
  EXPECT_EQ(game.Get<QivText>(chest + "Keys/Bar/Label")->Get(), "0/6");
  EXPECT_FALSE(game.CanTap(chest + "Claim"));
  game.Run(5);
  EXPECT_NE(game.ReadLog().find("KeyRushReward"), std::string::npos);
}

TEST_F(KeyRushTest, WindowsComeOnSomeDaysOfPlayAndADayApart) {
  const auto opens = [](int days) {
    LocalAnalytics::Instance()->LocalData()->NumUniqueDays = days;
    // Without its old record the manager has to decide anew from the days and the level. Otherwise
    // an event opened for one day would still be live for the next one tried.
    Events().LiveEventData = nullptr;
    Events().CheckForEvent();
    return Events().IsKeyRushLive();
  };
  for (const int days : {10, 11, 13, 15, 17, 19, 20, 21}) EXPECT_TRUE(opens(days)) << days;
  for (const int days : {3, 9, 12, 14, 16, 18, 22}) EXPECT_FALSE(opens(days)) << days;
  // Day 11 opened above at level 128, so the level alone makes the difference here: 110 is too low
  // and 111 is enough.
  LevelPlayerPrefs::SetMaxUnlockedLevel(110);
  EXPECT_FALSE(opens(11));
  LevelPlayerPrefs::SetMaxUnlockedLevel(111);
  ASSERT_TRUE(opens(11));

  const DateTime end = Events().LiveEventData->GetCurrentEventEndTime();
  // A day has to pass between two events: 23 hours after the end nothing opens and a reset is
  // refused, while 25 hours after it the next event is live.
  game.SetDate(end.AddHours(23));
  Events().CheckForEvent();
  EXPECT_FALSE(Events().IsEventLive());
  EXPECT_FALSE(Events().ResetLiveEvent());
  game.SetDate(end.AddHours(25));
  Events().CheckForEvent();
  EXPECT_TRUE(Events().IsEventLive());

  Events().LiveEventData->KeysCollected = 2;
  game.MoveDate(TimeSpan::FromDays(3));
  ASSERT_TRUE(Events().ResetLiveEvent());
  EXPECT_TRUE(Events().IsKeyRushLive());
  EXPECT_EQ(Events().GetKeysCollected(), 2) << "a record that is used again keeps its keys";
}

TEST_F(KeyRushTest, WhoTakesNoPartSeesOnlyTheWayBack) {
  OpenDialog();
  EXPECT_TRUE(game.Find(chest + "Keys")->IsActiveInTree());
  Tap("Play Dialog/Popup/Panel/Close");
  Tap("Right/Live Event");
  Tap("LiveEventsPopUpUI[Off]/Panel/Part/Switch");
  Tap("LiveEventsPopUpUI[Off]/Panel/Close");
  // The time at the map button goes away once the switch has taken effect, so the test waits for
  // that before it opens the dialog.
  game.RunUntil([&] { return !game.Find("Right/Live Event/Time")->IsActive(); });
  OpenDialog();
  EXPECT_FALSE(game.Find(chest + "Keys")->IsActiveInTree());
  StartLevel();
  // Who takes no part finds no keys in the level either.
  EXPECT_EQ(PopKeys(), 0);
  WinLevel();

  Tap("Right/Live Event");
  Tap("LiveEventsPopUpUI[Off]/Panel/Part/Switch");
  Tap("LiveEventsPopUpUI[Off]/Panel/Close");
  game.RunUntil([&] { return game.Find("Right/Live Event/Time")->IsActive(); });
  EXPECT_TRUE(Events().IsKeyRushLive());
}

// In the morning of the last day, and while there is still an hour to win something.
TEST_F(KeyRushTest, ThePhoneRemindsOfTheChest) {
  // Opening the dialog begins the event, and without an event there would be nothing to remind of.
  OpenDialog();
  game.Restart();
  game.Run(40);
  const DateTime end = Events().LiveEventData->GetCurrentEventEndTime();
  List<DateTime> due;
  for (const auto& one : Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications()) {
    if (one.title == "Treasure Hunt") due.push_back(one.fireTime);
  }
  ASSERT_EQ(due.Count(), 2);
  // For an event that ends at 18:00 the two would be due at 8:00 and at 17:00 of that day. The 20
  // seconds leave room for small differences in the times.
  EXPECT_NEAR((due[0] - end.Date().AddHours(8)).TotalSeconds(), 0, 20);
  EXPECT_NEAR((due[1] - end.AddHours(-1)).TotalSeconds(), 0, 20);
}

}  // namespace
