/*
 * Checks which sale is in force at a given moment, how sales are planned and stored, and when
 * seasonal packs and seasons begin and end. Most tests add or plan a sale, move the clock, often
 * restart the game, and then ask SaleManager for the percentage that counts. A restart may itself
 * draw a random sale, so the tests feed the random number before SaleManager is created. Dates are
 * set by hand where a season or a winter matters.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "economy/shop/DailySale.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/base/Random.h"
#include "engine/storage/Preferences.h"
#include "monetization/offers/SaleManager.h"
#include "monetization/store/BillingManager.h"

namespace {

using enum DailySale::Type;
using Sale = DailySale::SaleInfo;

class SalesTest : public testing::Test {
 protected:
  // The start lies a minute in the past, so the sale is already running when it is added.
  static DailySale::Sale Make(float value, DailySale::Type type, int hours) {
    return MakeShared<Sale>(value, type, DateTime::UtcNow().AddMinutes(-1), hours);
  }
  // No sale of the moment begins with it.
  void Restart() {
    // The order matters: the number is queued after the restart and before SaleManager is created,
    // whose start uses it. A 0.9 draws no sale, while the 0.2 used further down does.
    game.Restart();
    Random::Next({0.9});
    SaleManager::Instance();
  }

  Driver game{{.content = "tests/engine/data"}};
};

TEST_F(SalesTest, TheLargestRunningSaleCounts) {
  // A bonus multiplier is another type, so its 20 doesn't compete with the in-app bonuses of 10
  // and 15.9.
  DailySale::AddActive(Make(20, BONUS_MULTIPLIER, 5));
  DailySale::AddActive(Make(10, IN_APP_BONUS, 5));
  DailySale::AddActive(Make(15.9f, IN_APP_BONUS, 2));
  // A sale without value and one built without arguments are both refused, and AddActive reports
  // it by its result.
  EXPECT_FALSE(DailySale::AddActive(Make(0, IN_APP_BONUS, 5)));
  EXPECT_FALSE(DailySale::AddActive(MakeShared<Sale>()));
  // The fraction is cut off, not rounded: 15.9 counts as 15.
  EXPECT_EQ(SaleManager::GetIAPSale(), 15);
  // After three hours the sale of two hours is over, and the smaller one of five hours takes its
  // place.
  game.MoveDate(TimeSpan::FromHours(3));
  EXPECT_EQ(SaleManager::GetIAPSale(), 10);
  // The running 10 percent are included here: 10400 + 1040 = 11440. With true the plain amount
  // comes back.
  EXPECT_EQ(BillingManager::GetRewardNumber(BillingManager::Ids::GOLD_L, false)->Gold, 11440);
  EXPECT_EQ(BillingManager::GetRewardNumber(BillingManager::Ids::GOLD_L, true)->Gold, 10400);
  game.MoveDate(TimeSpan::FromHours(3));
  EXPECT_FALSE(SaleManager::GetIAPSaleInfo());
}

TEST_F(SalesTest, MessagesSayHowLongASaleIs) {
  // Hours are named up to 47, then whole days rounded down, so 71 hours still read as 2 days.
  const std::pair<int, std::string> cases[] = {{1, "1 hour"}, {47, "47 hours"}, {48, "2 days"}, {71, "2 days"}};
  for (const auto& [hours, length] : cases) {
    EXPECT_EQ(Make(1.5f, BONUS_MULTIPLIER, hours)->NotificationMessage(),
              "1.5x Bonus coins. " + length + " remaining.");
  }
}

TEST_F(SalesTest, PlannedSalesRunWhenTheGameBeginsInTime) {
  Restart();
  const auto planned = SaleManager::Instance()->GetFutureSales({1, 2});
  EXPECT_TRUE(planned[0]->sale == 5 || planned[0]->sale == 10) << planned[0]->sale;
  EXPECT_TRUE(planned[1]->sale == 7 || planned[1]->sale == 15) << planned[1]->sale;
  EXPECT_EQ((planned[1]->end - planned[1]->start).TotalHours(), 9);
  const auto first = static_cast<int>(planned[0]->sale);
  // Planned sales have to come back from storage, as each restart discards what is in memory.
  // Straight after planning none has begun yet.
  Restart();
  EXPECT_EQ(SaleManager::GetIAPSale(), 0);
  game.MoveDate(TimeSpan::FromMinutes(90));
  Restart();
  EXPECT_EQ(SaleManager::GetIAPSale(), first);
  SaleManager::Instance()->GetFutureSales({});  // a running one is kept
  Restart();
  EXPECT_EQ(SaleManager::GetIAPSale(), first);
  // By now 9.5 hours have passed since the planning, and no sale is left.
  game.MoveDate(TimeSpan::FromHours(8));
  Restart();
  EXPECT_EQ(SaleManager::GetIAPSale(), 0);

  // A stored list that breaks off must neither stop the start nor hinder a new sale.
  Preferences::SetText(SaleManager::PP_SALE_KEY, "[{\"sale\":");
  Restart();
  SaleManager::Instance()->CreateRoyaltyPassSale();
  // The sale of the pass has no end that the clock would reach: it still counts after 900 days.
  game.MoveDate(TimeSpan::FromDays(900));
  EXPECT_EQ(SaleManager::GetIAPSale(), 10);
}

TEST_F(SalesTest, AnAnnouncedSaleBeginsWhileTheGameRests) {
  Restart();
  const int planned = static_cast<int>(SaleManager::Instance()->GetFutureSales({1})[0]->sale);
  game.Pause();
  game.MoveDate(TimeSpan::FromMinutes(90));
  game.Resume();
  // No restart here: the resumed game has to notice by itself that the planned sale has begun.
  game.Step();
  EXPECT_EQ(SaleManager::GetIAPSale(), planned);
}

TEST_F(SalesTest, TheSaleOfAPassLeavesAllOthersAlone) {
  DailySale::AddActive(Make(15, IN_APP_BONUS, 5));
  // Creating it twice gives one sale of 10, not two, and a single clear removes it.
  for (int i = 0; i < 2; i++) SaleManager::Instance()->CreateRoyaltyPassSale();
  EXPECT_EQ(SaleManager::GetIAPSale(), 15);
  game.MoveDate(TimeSpan::FromHours(6));
  EXPECT_EQ(SaleManager::GetIAPSale(), 10);
  SaleManager::ClearRoyaltyPassSale();
  EXPECT_EQ(SaleManager::GetIAPSale(), 0);
}

TEST_F(SalesTest, TheChristmasPackIsSoldOnceEachWinter) {
  // Starts the game anew on the fifth of the month, so the answer comes from what was stored and
  // not from memory.
  const auto isSold = [&](int year, int month) {
    game.SetDate(DateTime(year, month, 5));
    Restart();
    game.Run(3);
    return SeasonalPackManager::IsPackPurchased(PackType::CHRISTMAS);
  };
  game.SetDate(DateTime(2024, 12, 5));
  Restart();
  Preferences::SetBool("ChristmasPurchased", true);  // as earlier versions marked it
  EXPECT_TRUE(isSold(2024, 12));
  // December and the January after it belong to one winter. The mark of December 2024 therefore
  // holds in January 2025 and has lapsed by December 2025.
  EXPECT_TRUE(isSold(2025, 1));
  EXPECT_FALSE(isSold(2025, 12));
  // The clock still stands in December 2025, so this purchase counts for the winter that ends in
  // January 2026.
  SeasonalPackManager::SetPackPurchased(PackType::CHRISTMAS);
  EXPECT_TRUE(isSold(2026, 1));
  EXPECT_FALSE(isSold(2026, 12));
}

TEST_F(SalesTest, WhoHasSeenASaleWaitsHalfADayForTheNext) {
  const auto begin = [&] {
    game.Restart();
    Random::Next({0.2});
    SaleManager::Instance();
    return SaleManager::IsIAPSaleOn();
  };
  EXPECT_TRUE(begin());
  SaleManager::SaleViewed();
  game.MoveDate(TimeSpan::FromHours(11));
  EXPECT_FALSE(begin());
  // Together 13 hours since the sale was viewed, which is past the wait of half a day.
  game.MoveDate(TimeSpan::FromHours(2));
  EXPECT_TRUE(begin());
}

TEST_F(SalesTest, SeasonsBeginAndEndByTheDay) {
  // The game starts at the first date and runs on to the second without a restart. Christmas ends
  // as January 2 begins for a game started on January 1, but as January 7 begins for one running
  // since December.
  const struct {
    DateTime start, now;
    std::string seasons;
    int christmasDays = 0;  // that its offer promises
  } cases[] = {
      {{2024, 11, 30, 23, 59, 58}, {2024, 11, 30, 23, 59, 58}, ""},
      {{2024, 12, 5}, {2024, 12, 5}, "Christmas", 27},
      {{2024, 12, 31}, {2024, 12, 31, 12, 0, 0}, "Christmas", 1},
      {{2024, 12, 5}, {2025, 1, 3}, "Christmas", 3},
      {{2024, 12, 5}, {2025, 1, 6, 23, 59, 58}, "Christmas"},  // it goes on in a game that runs across the year
      {{2024, 12, 5}, {2025, 1, 7, 0, 0, 1}, ""},
      {{2025, 1, 1, 12, 0, 0}, {2025, 1, 1, 12, 0, 0}, "Christmas"},
      {{2025, 1, 2, 0, 0, 1}, {2025, 1, 2, 0, 0, 1}, ""},
      {{2025, 2, 4, 0, 0, 1}, {2025, 2, 4, 0, 0, 1}, "Valentine"},
      {{2025, 2, 17, 0, 0, 1}, {2025, 2, 17, 0, 0, 1}, ""},
      {{2025, 10, 16, 0, 0, 1}, {2025, 11, 11, 23, 59, 58}, "Halloween"},
  };
  game.SetZone({});
  for (const auto& [start, now, seasons, christmasDays] : cases) {
    game.SetDate(start.WithKind(DateKind::Utc));
    game.Restart();
    SeasonalPackManager::Instance();
    game.SetDate(now.WithKind(DateKind::Utc));
    // The names are joined, so two seasons that overlap would fail the comparison as well.
    std::string live;
    if (SeasonalPackManager::IsChristmas()) live += "Christmas";
    if (SeasonalPackManager::IsValentine()) live += "Valentine";
    if (SeasonalPackManager::IsHalloween()) live += "Halloween";
    EXPECT_EQ(live, seasons) << now.ToText();
    if (live != "Christmas") continue;
    EXPECT_EQ(SeasonalPackManager::GetChristmasSaleTimeRemaining().Days(), christmasDays) << now.ToText();
  }
}

}  // namespace
