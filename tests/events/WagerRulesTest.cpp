/*
 * Checks the rules of the weekend wager without opening its screens: when an event may begin, what
 * the stake is, how hard the drawn levels are and how an old saved stake is converted. The tests
 * set the date, the highest unlocked level and the saved earnings, then ask the one shared
 * manager. Its static flags carry over from draw to draw, so the order of steps within a test
 * matters.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "engine/storage/Preferences.h"
#include "events/wager/WagerEventManager.h"

namespace {

using Wager = WagerEventManager;

class WagerRulesTest : public testing::Test {
 protected:
  WagerRulesTest() { LevelPlayerPrefs::SetMaxUnlockedLevel(40); }

  static Ref<Wager> Event() { return Wager::Instance(); }
  static void Earn(int level, int coins) {
    Preferences::SetInt("ItemManager.EarningByLevel_" + std::to_string(level), coins);
  }
  // Of each pool the levels that are in no easier one.
  static bool IsMedium(int level) { return List<int>{172, 223, 242, 317, 441, 278, 373, 565, 606}.Contains(level); }
  static bool IsVeryHard(int level, bool isBeginner = true) {
    if (!isBeginner && List<int>{1531, 1468, 1286, 1282}.Contains(level)) return true;
    return List<int>{726, 447, 583, 613, 876, 1102, 815, 1330, 1388, 1418}.Contains(level);
  }
  // m for a medium level, h for a hard one, v for a very hard one.
  static std::string Draw(int levels) {
    Event()->EventData = MakeShared<WagerEventData>(levels, 2, 300);
    Event()->SetWagerLevels(true);
    std::string kinds;
    for (const int level : Event()->WagerLevels) {
      // Whatever is in neither list counts as h, so a level outside the pools would pass for a
      // hard one. From level 401 on, four more levels count as very hard.
      kinds += IsMedium(level) ? 'm' : IsVeryHard(level, LevelPlayerPrefs::GetMaxUnlockedLevel() < 401) ? 'v' : 'h';
    }
    return kinds;
  }

  Driver game{{.content = "tests/engine/data"}};
};

TEST_F(WagerRulesTest, AnEventBeginsOnASaturdayOrBeforeSundayEvening) {
  const struct {
    int day, hour, minute;
    bool begins;
  } cases[] = {{2, 23, 59, false}, {3, 0, 0, true},   {3, 23, 59, true},
               {4, 20, 59, true},  {4, 21, 0, false}, {5, 0, 0, false}};
  for (const auto& [day, hour, minute, begins] : cases) {
    game.SetDate(DateTime(2026, 10, day, hour, minute, 0));
    EXPECT_EQ(Event()->CanStartEvent(), begins) << day << ". " << hour << ":" << minute;
  }
  // An event that begins at noon on Sunday still spans the whole weekend, from Saturday 0:00 to
  // Sunday 23:59:59.
  game.SetDate(DateTime(2026, 10, 4, 12, 0, 0));
  const WagerEventData onSunday(5, 2, 300);
  EXPECT_EQ(onSunday.StartTime, DateTime(2026, 10, 3));
  EXPECT_EQ(onSunday.EndTime, DateTime(2026, 10, 4, 23, 59, 59));
  LevelPlayerPrefs::SetMaxUnlockedLevel(39);
  EXPECT_FALSE(Event()->CanStartEvent());
}

TEST_F(WagerRulesTest, TheStakeFollowsWhatTheNewest20LevelsHaveBrought) {
  Earn(20, 5000);  // too long ago
  const int cases[][2] = {{25, 300}, {501, 5000}, {2000, 10000}};
  for (const auto& [earned, stake] : cases) {
    // With level 40 as the newest, levels 21 to 40 count. Earnings of 25 are set as 15 and 10 at
    // the two ends of that range, so missing one end or adding level 20 would change the sum.
    Earn(21, earned - 10);
    Earn(40, 10);
    EXPECT_EQ(Event()->EntryCost(), stake) << earned;
  }
}

TEST_F(WagerRulesTest, TheLevelsGetHarderWithThePlayer) {
  game.SetDate(DateTime(2026, 10, 3, 12, 0, 0));
  EXPECT_EQ(Draw(5), "mmmhh");
  Wager::IsWagerFirstTime = false;
  EXPECT_EQ(Draw(5), "mhhhv");
  EXPECT_EQ(Draw(8), "mhhhvvvv");
  Wager::WagerStreak = 3;
  EXPECT_EQ(Draw(8), "hhhvvvvv");
  LevelPlayerPrefs::SetMaxUnlockedLevel(401);
  EXPECT_EQ(Draw(8), "hhhvvvvv");
}

TEST_F(WagerRulesTest, AnOldStakeIsWorthItsNewGems) {
  game.SetDate(DateTime(2026, 10, 3, 12, 0, 0));
  Event()->EventData = MakeShared<WagerEventData>(5, 2, 15);
  Event()->SaveData();
  // Without this mark the restart converts the saved stake: 15 * 20 = 300.
  Preferences::Delete("IsUserCoinMultiplied");
  game.Restart();
  ItemManager::Instance();
  EXPECT_EQ(Event()->EventData->EntryCost, 300);
}

}  // namespace
