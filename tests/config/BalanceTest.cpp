/*
 * Pins down the numbers by which AppConfig balances the game: aiming and bird speed by level,
 * contents of products, login gifts and loyalty crowns. Most tests walk through a table of cases
 * and ask AppConfig for each row. Some answers depend on state that has to be set beforehand, such
 * as the remembered boost, the highest level or the device's date. The fixture starts and quits
 * the app around each test, and the log serves as evidence where a lookup reports an error.
 */
#include <gtest/gtest.h>

#include "analytics/LocalAnalytics.h"
#include "config/AppConfig.h"
#include "config/LevelPlayerPrefs.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/app/App.h"
#include "engine/culture/DeviceClock.h"
#include "monetization/store/Currency.h"
#include "rewards/ReasonLabel.h"

namespace {

class BalanceTest : public testing::Test {
 protected:
  // The log is cleared after the start, so that a test which expects it to be empty sees only its
  // own lines. Being driven by hand, the app moves on when a test calls App::Step.
  void SetUp() override {
    App::Start({.handDriven = true});
    Log::Clear();
  }
  void TearDown() override { App::Quit(); }
};

// Writes a space after every quantity, the last one included, so the expected texts end with one.
std::string Told(const AppConfig::GiftList& list) {
  std::string text;
  for (const auto& gift : list.Gifts) text += EnumName(gift->type) + " " + std::to_string(gift->quantity) + " ";
  return text;
}

TEST_F(BalanceTest, AimingLineAndBirdFollowTheLevel) {
  const struct {
    int level, line, extender;
    float bird;
  } cases[] = {{4, 30, 8, 1},       {5, 30, 14, 1},      {6, 30, 8, 1},       {49, 30, 8, 1},  {50, 30, 8, 1.25f},
               {249, 30, 8, 1.25f}, {250, 30, 6, 1.75f}, {499, 30, 6, 1.75f}, {500, 28, 6, 2}, {999, 28, 6, 2},
               {1000, 25, 5, 2},    {1999, 25, 5, 2},    {2000, 23, 4, 2}};
  for (const auto& [level, line, extender, bird] : cases) {
    SCOPED_TRACE(level);
    EXPECT_EQ(AppConfig::GetArrowLength(level), line);
    EXPECT_EQ(AppConfig::GetArrowExtenderLength(level), extender);
    EXPECT_EQ(AppConfig::GetBirdSpeed(level), bird);
  }
}

TEST_F(BalanceTest, ProductsHaveTheirContents) {
  const struct {
    const char* product;
    Currency contents;
  } cases[] = {
      {"GemExtraExtraLarge", {.Gold = 56000}},
      {"WelcomePack", {.Bomb = 5, .Colorful = 5, .Hearts = 2, .InfiniteLifeHours = 5}},
      {"LevelFailedPack", {.Gold = 1000, .Colorful = 1, .Fireball = 1, .Snake = 1}},
      {"LondonPack", {.Gold = 12000, .Bomb = 12, .Colorful = 12, .Snake = 12, .InfiniteLifeHours = 30}},
      {"LevelUp1", {}},
  };
  for (const auto& [product, contents] : cases) {
    EXPECT_EQ(*AppConfig::GetOrigRewardNumber(product), contents) << product;
  }
  // A known product may be empty, as "LevelUp1" is, and equals what an unknown one returns. Only
  // the log tells them apart, so it must be silent up to here.
  EXPECT_TRUE(Log::Lines().empty());
  for (const char* unknown : {"gemsmall", ""}) {
    EXPECT_EQ(*AppConfig::GetOrigRewardNumber(unknown), Currency());
    EXPECT_EQ(Log::Lines().back().text, std::string("Unknown product id: ") + unknown);
  }
}

TEST_F(BalanceTest, AComboPackHoldsTheBoostItWasOfferedForAndAlwaysItsGems) {
  // Before a boost is remembered for the pack, it still holds its gems, but an error is logged.
  EXPECT_EQ(*AppConfig::GetOrigRewardNumber("ComboPack1"), Currency{.Gold = 500});
  EXPECT_EQ(Log::Lines().back().kind, LogKind::Error);
  AppConfig::RememberComboPackBoost("ComboPack1", BoostType::Bomb);
  AppConfig::RememberComboPackBoost("ComboPack2", BoostType::Magic);
  // The extra parentheses keep the comma between the two fields from splitting the macro's
  // arguments.
  EXPECT_EQ(*AppConfig::GetOrigRewardNumber("ComboPack1"), (Currency{.Gold = 500, .Bomb = 3}));
  EXPECT_EQ(*AppConfig::GetOrigRewardNumber("ComboPack2"), (Currency{.Gold = 700, .Colorful = 2}));
  EXPECT_FALSE(AppConfig::GetComboPackReward(BoostType::PeekUp, true));
}

TEST_F(BalanceTest, TheLoginCalendarFollowsTheHighestLevel) {
  const struct {
    int highest, category;
    const char* lastDay;
  } cases[] = {
      {20, 2, "INFINITE_LIFE 60 BOMB 1 COLORFUL 1 "}, {29, 1, "INFINITE_LIFE 120 BOMB 2 "},
      {30, 1, "INFINITE_LIFE 30 GEMS 20 "},           {55, 0, "COLORFUL 2 BOMB 1 ARROW 1 "},
      {248, 7, "GEMS 45 ARROW 1 SPLASH 1 "},          {348, 2, "GEMS 50 THUNDER_BUBBLE 1 "},
      {349, 2, "INFINITE_LIFE 30 GEMS 50 SPLASH 2 "},
  };
  for (const auto& [highest, category, lastDay] : cases) {
    // The level has to be set before the gifts are asked for, because the category alone doesn't
    // decide them: category 2 ends differently at 348 and at 349.
    LevelPlayerPrefs::SetMaxUnlockedLevel(highest);
    const auto week = AppConfig::GetDailyLoginGifts(category);
    ASSERT_EQ(week.Count(), 7);
    EXPECT_EQ(Told(week[6]), lastDay) << highest;
    EXPECT_EQ(week[0].Gifts[0]->reason, ReasonLabel::NonStopLoginBonus);
  }
}

TEST_F(BalanceTest, LoyaltyCrownsComeWithTheYearsAndTheirGiftsOnce) {
  QivUnbiasedTime::Instance();
  EXPECT_EQ(AppConfig::GetCrownType(), CrownType::NONE);
  // No crown is given while the date is unconfirmed. The loop steps the app until it is confirmed,
  // but gives up after 60 steps.
  for (int step = 0; step < 60 && !QivUnbiasedTime::IsDateConfirmed(); step++) App::Step();
  const auto installed = LocalAnalytics::Instance()->LocalData()->InstallationDate;
  const struct {
    int age;
    CrownType crown;
    int years;
  } cases[] = {{99, CrownType::NONE, 0},    {100, CrownType::BRONZE, 0}, {199, CrownType::BRONZE, 0},
               {200, CrownType::SILVER, 0}, {364, CrownType::SILVER, 0}, {365, CrownType::GOLD, 1},
               {730, CrownType::GOLD, 2}};
  for (const auto& [age, crown, years] : cases) {
    // The extra minute puts the clock just past the full day, so that an age of 100 has really
    // been reached. Years are whole ones: 364 days give 0 and 730 give 2.
    DeviceClock::Set(installed.AddDays(age).AddMinutes(1));
    EXPECT_EQ(AppConfig::GetCrownType(), crown) << age;
    EXPECT_EQ(*AppConfig::years, years) << age;
  }

  // A taken crown covers the lower ones but not the higher: silver includes bronze and leaves gold
  // open.
  AppConfig::SaveData(CrownType::SILVER);
  EXPECT_TRUE(AppConfig::CheckRewardTaken(CrownType::SILVER));
  EXPECT_TRUE(AppConfig::CheckRewardTaken(CrownType::BRONZE));
  EXPECT_FALSE(AppConfig::CheckRewardTaken(CrownType::GOLD));
  AppConfig::SaveData(CrownType::GOLD);
  EXPECT_TRUE(AppConfig::CheckRewardTaken(CrownType::GOLD));
  AppConfig::UpdateVeteranRecordData({.isGoldRewardTaken = 1});
  EXPECT_TRUE(AppConfig::CheckRewardTaken(CrownType::GOLD));
  EXPECT_TRUE(AppConfig::CheckRewardTaken(CrownType::SILVER));
  DeviceClock::Set(installed.AddDays(1100));
  // Called for its effect on the years, not for the crown. After 1100 days three full years have
  // passed while gold is recorded as taken for one, so the next gift is open; index 2 below holds
  // the third year's.
  AppConfig::GetCrownType();
  EXPECT_FALSE(AppConfig::CheckRewardTaken(CrownType::GOLD));
  EXPECT_EQ(Told(AppConfig::SetAnniversaryGifts()[2]),
            "GEMS 2000 INFINITE_LIFE 1440 BOMB 1 SNAKE 1 FIREBALL 1 COLORFUL 1 ");
}

}  // namespace
