/*
 * Follows the calendar of daily gifts over days, time zones, wrong clocks and interruptions. The
 * day that comes next and the time when it opens are kept in the preferences, so they outlast a
 * restart. A test moves the clock, lets Greets bring the player back and see whether the calendar
 * shows, and then claims and reads NextDay. A claim moves the day on by one, from 7 to 1, and
 * staying away for a whole day begins the week anew.
 */
#include <gtest/gtest.h>

#include "Interruptions.h"
#include "WrongDate.h"
#include "config/LevelPlayerPrefs.h"
#include "core/storage/QivObscuredPrefs.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/Tester.h"
#include "engine/ui/Button.h"
#include "engine/world/Scenes.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/OwedGifts.h"
#include "rewards/calendar/DailyLoginReward.h"
#include "rewards/calendar/DailyLoginRewardsPopUp.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

namespace {

using Calendar = DailyLoginReward;

// Serves both as the button to tap and as the sign that the calendar is on the screen.
const std::string claim = "DailyLoginRewardPopUpNew/Claim";

int NextDay() { return Preferences::GetInt(Calendar::PP_KEY_CURRENT_DAY_OF_WEEK, 1); }

// Makes the given day, from 1 to 7, ready since an hour ago. It reads the clock, so a test that
// moves the date has to do so first.
void ComeOnDay(Player& game, int day) {
  game.LetGreet("calendar");
  Preferences::SetInt(Calendar::PP_KEY_CURRENT_DAY_OF_WEEK, day);
  QivObscuredPrefs::SetDate(Calendar::PP_KEY_REWARD_READY_TIME, QivUnbiasedTime::UtcNow().AddHours(-1));
}

void WaitForCalendar(Player& game) {
  game.RunUntil([&] { return game.CanTap(claim); });
  game.Run(1);
}

void Claim(Player& game) {
  game.Tap(claim);
  // The popup leaves some time after the tap, and the checks that follow need the claim to be
  // finished.
  game.RunUntil([&] { return !game.Find(claim); });
}

bool Greets(Player& game) {
  game.ComeBackFrom(3);
  // Waits until the arrival is through. A calendar that isn't there by then was not due, or its
  // turn didn't come.
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  game.Run(1);
  return game.CanTap(claim);
}

TEST(CalendarTest, ADayOpensAtThePlayersMidnightAndAMissedOneBeginsTheWeekAnew) {
  Player game;
  game.SetZone(TimeSpan::FromHours(-5));
  game.LetGreet("calendar");
  game.OpenMap(12);  // at nine in the morning
  WaitForCalendar(game);
  EXPECT_TRUE(game.Find("DailyLoginRewardPopUpNew/Panel/Hand")->IsActive());
  game.Tap(claim);
  Claim(game);  // a second tap gives nothing more
  EXPECT_EQ(NextDay(), 2);
  EXPECT_TRUE(OwedGifts::All().empty());
  EXPECT_FALSE(ShowAdPopup::IsPopUpOpen);

  // It is 23:00 now, still the day of the first claim. The 1.5 hours below lead to 00:30, and the
  // calendar opens though less than 24 hours have passed.
  game.MoveDate(TimeSpan::FromHours(14));
  EXPECT_FALSE(Greets(game));
  game.Restart();
  game.ReturnToMap();
  game.CloseGreetings();
  game.MoveDate(TimeSpan::FromHours(1.5));
  ASSERT_TRUE(Greets(game));
  EXPECT_FALSE(game.Find("DailyLoginRewardPopUpNew/Panel/Hand")->IsActive());
  EXPECT_FALSE(game.Find("Day 1/Tile")->IsActive());
  Claim(game);
  EXPECT_EQ(NextDay(), 3);

  // From 00:30 to 23:00 on the following day: almost two days between claims, but no date is left
  // out.
  game.MoveDate(TimeSpan::FromHours(46.5));  // late the next day
  ASSERT_TRUE(Greets(game));
  Claim(game);
  EXPECT_EQ(NextDay(), 4);

  // From 23:00 to 00:30 two dates later. Just 25.5 hours have passed, yet one date was left out,
  // so this claim is day 1 again and 2 comes next.
  game.MoveDate(TimeSpan::FromHours(25.5));  // early on the day after the next
  ASSERT_TRUE(Greets(game));
  Claim(game);
  EXPECT_EQ(NextDay(), 2);
}

// On a day with much news, or a short one, the calendar's turn doesn't come.
TEST(CalendarTest, WhoComesEachDayKeepsHisWeek) {
  Player game;
  game.SetZone(TimeSpan::FromHours(2));
  game.LetGreet("calendar");
  game.OpenMap(12);
  WaitForCalendar(game);
  Claim(game);
  // The player comes on both days but claims nothing. That must neither move the week on nor begin
  // it anew, so the claim after them is the second.
  for (int day = 0; day < 2; day++) {
    game.MoveDate(TimeSpan::FromHours(24));
    game.ComeBackFrom(3);
  }
  game.MoveDate(TimeSpan::FromHours(24));
  ASSERT_TRUE(Greets(game));
  Claim(game);
  EXPECT_EQ(NextDay(), 3);

  game.SetZone(TimeSpan::FromHours(1));  // summer time ends
  // Leads from about 15:00 to 23:15 on the next day. By the old zone it would be 00:15 one day
  // later, with a date left out in between.
  game.MoveDate(TimeSpan::FromHours(32.25));
  ASSERT_TRUE(Greets(game));
  Claim(game);
  EXPECT_EQ(NextDay(), 4);

  // A flight to Australia takes him from late one day to early on the next but one.
  game.SetZone(TimeSpan::FromHours(11));
  game.MoveDate(TimeSpan::FromHours(22));
  ASSERT_TRUE(Greets(game));
  Claim(game);
  EXPECT_EQ(NextDay(), 5);
}

TEST(CalendarTest, ADayCountsAlsoWithoutInternet) {
  using World = WrongDate<>;
  for (const bool starts : {true, false}) {
    SCOPED_TRACE(starts ? "a start" : "a return");
    World world;
    Player& game = world.game;
    game.LetGreet("calendar");
    game.OpenMap(12);
    WaitForCalendar(game);
    Claim(game);
    const TimeSpan day = TimeSpan::FromHours(24);
    // The day in the middle is visited but not claimed. If that visit didn't count, the last claim
    // would begin the week anew and leave 2 instead of 3.
    starts ? world.Restart(TimeSpan(), World::NoInternet, day) : world.LeaveFor(TimeSpan(), World::Phone, day);
    if (starts) game.ReturnToMap();
    game.Run(40);
    world.Restart(TimeSpan(), World::Site, day);
    game.ReturnToMap();
    WaitForCalendar(game);
    Claim(game);
    EXPECT_EQ(NextDay(), 3);
  }
}

TEST(CalendarTest, WaitsForLevelTen) {
  Player game;
  game.LetGreet("calendar");
  game.OpenMap(9);
  EXPECT_FALSE(Greets(game));
}

TEST(CalendarTest, ItsButtonGivesNoSecondGiftInADay) {
  Player game;
  game.LetGreet("calendar");
  game.OpenMap(12);
  WaitForCalendar(game);
  GameObject* holder = GameObject::Create("Calendar Button");
  holder->Add<Button>();
  const Ref<DailyLoginRewardsBtn> button = holder->Add<DailyLoginRewardsBtn>();
  button->popup = Scenes::FindFirst<DailyLoginRewardsPopUp>();
  game.Tap(claim);
  // Comes while the first claim is still under way, so the popup is asked to open again before it
  // has closed.
  button->OnClick();
  Claim(game);
  EXPECT_EQ(NextDay(), 2);

  const std::string owned = Player::Belongings();
  // Now the claim is over and a fresh popup is opened. It can be claimed and closed, but neither
  // the day nor the belongings may change.
  button->popup = OpenPopup<DailyLoginRewardsPopUp>(PopUpAssetLoader::GetPopUp2(Calendar::POPUP_NAME),
                                                    Scenes::FindFirst<Calendar>()->gameObject);
  button->OnClick();
  WaitForCalendar(game);
  Claim(game);
  EXPECT_EQ(NextDay(), 2);
  EXPECT_EQ(Player::Belongings(), owned);
}

TEST(CalendarTest, ALevelThatBeginsDuringTheClaimLeavesNoCalendarBehind) {
  Player game;
  game.WaitForTitle();
  // Comes before ComeOnDay, or the gift would have been ready for 51 hours instead of one.
  game.MoveDate(TimeSpan::FromHours(50));
  LevelPlayerPrefs::SetMaxUnlockedLevel(12);
  ComeOnDay(game, 7);
  game.GoToMap();
  WaitForCalendar(game);
  game.Tap(claim);
  // Leaves right after the tap, without the wait in Claim, so the popup is interrupted while it
  // pays.
  game.ComeBackFrom(3);
  game.Run(10);
  EXPECT_FALSE(game.Find(claim));
  EXPECT_TRUE(OwedGifts::All().empty());
}

TEST(CalendarTest, ATesterSkipsTheDayWithoutItsGift) {
  Tester game;
  game.BecomeTester();
  EnhancedDebugTool::Instance()->ForceClosePopups = true;
  game.LetGreet("calendar");
  game.OpenMap(12);
  game.TapWhenShown("DailyLoginRewardPopUpNew/Skip");
  EXPECT_TRUE(OwedGifts::All().empty());
  game.RunUntil([&] { return !game.Find(claim); });
  // Skipping uses up today's gift but isn't a claim, so the week stays at its first day.
  EXPECT_EQ(NextDay(), 1);
  EXPECT_FALSE(Calendar::IsRewardReady());
}

Flow ClaimOf(const char* name, int day, const char* gain) {
  return {.name = name,
          .prepare = [day](Player& game) { ComeOnDay(game, day); },
          .open = WaitForCalendar,
          .play =
              [day](Player& game) {
                Claim(game);
                // The week wraps: after day 5 comes 6, after day 7 comes 7 % 7 + 1 = 1.
                EXPECT_EQ(NextDay(), day % 7 + 1);
              },
          .gain = gain,
          .record = [] { return std::to_string(NextDay()); }};
}

// The seventh day covers both the wrap of the week and a gift of several parts, which an
// interruption could split.
INTERRUPT(Calendar, ClaimOf("FifthDay", 5, "coins +200"),
          ClaimOf("SeventhDay", 7, "Bomb +1, Magic +1, endless lives +60"));

}  // namespace
