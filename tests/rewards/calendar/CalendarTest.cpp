#include <gtest/gtest.h>

#include "Interruptions.h"
#include "core/helpers/QivExtensions.h"
#include "core/time/QivUnbiasedTime.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/OwedGifts.h"
#include "rewards/calendar/DailyLoginReward.h"

namespace {

using Calendar = DailyLoginReward;

const std::string claim = "DailyLoginRewardPopUpNew/Claim";

int NextDay() { return Preferences::GetInt(Calendar::PP_KEY_CURRENT_DAY_OF_WEEK, 1); }

void ComeOnDay(Player& game, int day) {
  game.LetGreet("calendar");
  Preferences::SetInt(Calendar::PP_KEY_CURRENT_DAY_OF_WEEK, day);
  Preferences::SetInt(Calendar::PP_KEY_REWARD_COLLECT_DATE, QivExtensions::GetDayCount(QivUnbiasedTime::UtcNow()) - 1);
}

void WaitForCalendar(Player& game) {
  game.RunUntil([&] { return game.CanTap(claim); });
  game.Run(1);
}

void Claim(Player& game) {
  game.Tap(claim);
  game.RunUntil([&] { return !game.Find(claim); });
}

bool Greets(Player& game) {
  game.ComeBackFrom(3);
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  game.Run(1);
  return game.CanTap(claim);
}

TEST(CalendarTest, ADayOpensAfterItsTimeAndAMissedOneBeginsTheWeekAnew) {
  Player game;
  game.LetGreet("calendar");
  game.OpenMap(12);
  WaitForCalendar(game);
  EXPECT_TRUE(game.Find("DailyLoginRewardPopUpNew/Panel/Hand")->IsActive());
  game.Tap(claim);
  Claim(game);  // a second tap gives nothing more
  EXPECT_EQ(NextDay(), 2);
  EXPECT_TRUE(OwedGifts::All().empty());
  EXPECT_FALSE(ShowAdPopup::IsPopUpOpen);

  game.MoveDate(TimeSpan::FromHours(23));
  EXPECT_FALSE(Greets(game));
  game.Restart();
  game.ReturnToMap();
  game.CloseGreetings();
  game.MoveDate(TimeSpan::FromHours(1));
  ASSERT_TRUE(Greets(game));
  EXPECT_FALSE(game.Find("DailyLoginRewardPopUpNew/Panel/Hand")->IsActive());
  EXPECT_FALSE(game.Find("Day 1/Tile")->IsActive());
  Claim(game);
  EXPECT_EQ(NextDay(), 3);

  game.MoveDate(TimeSpan::FromHours(48));
  ASSERT_TRUE(Greets(game));
  Claim(game);
  EXPECT_EQ(NextDay(), 2);
}

TEST(CalendarTest, WaitsForLevelTen) {
  Player game;
  game.LetGreet("calendar");
  game.OpenMap(9);
  EXPECT_FALSE(Greets(game));
}

Flow ClaimOf(const char* name, int day, const char* gain) {
  return {.name = name,
          .prepare = [day](Player& game) { ComeOnDay(game, day); },
          .open = WaitForCalendar,
          .play =
              [day](Player& game) {
                Claim(game);
                EXPECT_EQ(NextDay(), day % 7 + 1);
              },
          .gain = gain,
          .record = [] { return std::to_string(NextDay()); }};
}

INTERRUPT(Calendar, ClaimOf("FifthDay", 5, "coins +200"),
          ClaimOf("SeventhDay", 7, "Bomb +1, Magic +1, endless lives +60"));

}  // namespace
