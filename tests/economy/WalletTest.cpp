/*
 * Checks the player's wallet: gems, lives, spins and extra bubbles, with their caps, their timers
 * and their storage. The tests change amounts through the ItemManager instance and read them from
 * its static counters. Restarts show what was stored, and a moved clock shows how lives come back.
 * Amounts near the largest 32-bit number make sure that sums stop at the limit and don't wrap
 * around.
 */
#include <gtest/gtest.h>

#include <limits>

#include "Driver.h"
#include "config/AppConfig.h"
#include "core/time/QivEventManager.h"
#include "economy/ItemManager.h"
#include "engine/culture/DeviceClock.h"
#include "engine/storage/Preferences.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"

namespace {

constexpr int most = std::numeric_limits<int32_t>::max();

class WalletTest : public testing::Test {
 protected:
  // Timers are compared to the exact second, which needs a clock that moves only when a test moves
  // it.
  void SetUp() override { DeviceClock::HoldStill(true); }
  static Ref<ItemManager> Wallet() { return ItemManager::Instance(); }
  static double LifeTimerLeft() {
    return QivEventManager::Instance()->GetTimeRemaining(ItemManager::EVENT_LIFE_TIMER).TotalSeconds();
  }

  static int InfiniteMinutes() { return RoundToInt(Wallet()->GetInfiniteTimeRemaining().TotalMinutes()); }

  Driver game{{.content = "tests/engine/data"}};
};

TEST_F(WalletTest, NewPlayersBeginWithAllLivesAndNothingElse) {
  Wallet();
  EXPECT_EQ(*ItemManager::Gems, 0);
  EXPECT_EQ(*ItemManager::Spins, 0);
  EXPECT_EQ(*ItemManager::Lifes, 5);
  for (const char* key : {"Gems", "Lifes", "Spins"}) EXPECT_TRUE(Preferences::Has(key)) << key;
}

TEST_F(WalletTest, OldGemsAreMultipliedOnce) {
  // Old gems are multiplied by 20, so 37 become 740. Half of the largest number would overflow and
  // ends at the limit.
  const int cases[][2] = {{37, 740}, {0, 0}, {most / 2, most}};
  for (const auto& [before, after] : cases) {
    SCOPED_TRACE(before);
    Preferences::SetInt("Gems", before);
    Preferences::SetInt("Lifes", 3);
    Preferences::SetInt("Spins", 0);
    // Removes the mark of a finished multiplication, so each case starts like an old save. The
    // second restart keeps the mark and must change nothing.
    Preferences::Delete("IsUserCoinMultiplied");
    game.Restart();
    Wallet();
    EXPECT_EQ(*ItemManager::Gems, after);
    game.Restart();
    Wallet();
    EXPECT_EQ(*ItemManager::Gems, after);
    EXPECT_EQ(*ItemManager::Lifes, 3);
  }
}

TEST_F(WalletTest, GemsAreStoredAndToldWithEachChange) {
  Wallet();
  List<int> told, spent;
  // The listener reads the stored value and not the counter, so it proves that gems are saved
  // before the change is told.
  ItemManager::GemsChanged->Add([&] { told.push_back(Preferences::GetInt("Gems")); });
  ItemManager::GemsSpend->Add([&](int gems) { spent.push_back(gems); });
  Wallet()->AddGems(100, ReasonLabel::Purchased);
  Wallet()->AddGems(0, ReasonLabel::Purchased);
  EXPECT_FALSE(Wallet()->TrySpendGems(101, ReasonLabel::LifeBuy));
  EXPECT_TRUE(Wallet()->TrySpendGems(0, ReasonLabel::LifeBuy));
  EXPECT_TRUE(Wallet()->TrySpendGems(100, ReasonLabel::LifeBuy));
  // Only two of the five calls changed anything. Adding or spending 0 and a refused purchase tell
  // nobody, although spending 0 counts as a success.
  EXPECT_EQ(told, (List<int>{100, 0}));
  EXPECT_EQ(spent, List<int>{100});

  Wallet()->AddGems(most - 5, ReasonLabel::Testing);
  Wallet()->AddGems(10, ReasonLabel::Testing);
  EXPECT_EQ(*ItemManager::Gems, most);
  game.Restart();
  Wallet();
  EXPECT_EQ(*ItemManager::Gems, most);
}

// The earnings add up from row to row. Each gift gives one per full 20 gems and drops the rest: 19
// gives 0, 45 gives 2, and 20 makes it 3. Were the rests kept, 19 + 45 = 64 would already give 3.
TEST_F(WalletTest, EarningsCountByLevelUnlessBought) {
  const struct {
    ReasonLabel reason;
    int gems, earned;
  } cases[] = {{ReasonLabel::Purchased, 40, 0},     {ReasonLabel::Testing, 40, 0},
               {ReasonLabel::Unknown, 40, 0},       {ReasonLabel::SpinWheelGift, 19, 0},
               {ReasonLabel::SpinWheelGift, 45, 2}, {ReasonLabel::QuestGift, 20, 3}};
  for (const auto& [reason, gems, earned] : cases) {
    Wallet()->AddGems(gems, reason);
    EXPECT_EQ(Wallet()->GetEarningByLevel(1), earned) << EnumName(reason) << gems;
  }
}

TEST_F(WalletTest, LivesStayWithinTheCap) {
  Wallet()->SpendLife(1);
  EXPECT_EQ(*ItemManager::Lifes, 4);
  // One life takes 960 seconds to come back.
  EXPECT_EQ(LifeTimerLeft(), 960);
  game.MoveDate(TimeSpan::FromSeconds(100));
  EXPECT_EQ(Wallet()->GetTimeToFullLife().TotalSeconds(), 860);
  Wallet()->SpendLife(1);  // the timer runs on
  // The life under way needs 860 seconds more, and the second one a full 960 after it.
  EXPECT_EQ(Wallet()->GetTimeToFullLife().TotalSeconds(), 860 + 960);
  // Four lives can't be paid from three, so none is taken.
  Wallet()->SpendLife(4);
  EXPECT_EQ(*ItemManager::Lifes, 3);
  Wallet()->AddLife(most, true, false);
  EXPECT_EQ(*ItemManager::Lifes, 5);
  EXPECT_EQ(Wallet()->GetTimeToFullLife().TotalSeconds(), 0);

  // Each value is set twice, as a repeated call must not move the cap any further than 6 or 5.
  for (const bool toAdd : {true, true, false, false}) {
    Wallet()->FirebaseCapOfLife(toAdd);
    EXPECT_EQ(ItemManager::CapOfLife(), toAdd ? 6 : 5);
    if (toAdd) Wallet()->FullLife();
  }
  // The order of these checks matters. The wallet still holds more than the lowered cap, and
  // GetLife is what brings it down to 5.
  EXPECT_FALSE(Wallet()->IsLifeFull());
  EXPECT_EQ(Wallet()->GetLife(), 5);
  EXPECT_TRUE(Wallet()->IsLifeFull());
}

TEST_F(WalletTest, InfiniteLifeAddsUpToHundredHours) {
  Wallet()->SpendLife(2);
  Wallet()->SetInfinite(60);
  Wallet()->SetInfinite(60);
  EXPECT_EQ(InfiniteMinutes(), 120);
  Wallet()->SpendLife(1);
  // The two lives spent at first are back, and spending during infinite life costs nothing.
  EXPECT_EQ(*ItemManager::Lifes, 5);
  Wallet()->SetInfinite(10000);
  game.Restart();
  // 10000 minutes are cut to 100 hours, which are 6000 minutes.
  EXPECT_EQ(InfiniteMinutes(), 6000);
  // This one counts in seconds, unlike SetInfinite, and takes the whole 100 hours away.
  Wallet()->ResetTimeRemainingForInfiniteLife(100 * 3600);
  EXPECT_FALSE(Wallet()->HasInfiniteLife());
  game.MoveDate(TimeSpan::FromHours(5));
  Wallet()->SetInfinite(30);
  EXPECT_EQ(InfiniteMinutes(), 30);
}

TEST_F(WalletTest, NobodyHoldsTwoSpins) {
  Wallet()->AddSpin(1, false);
  Wallet()->AddSpin(1, false);
  EXPECT_EQ(*ItemManager::Spins, 1);
  // Spins are refused when too few are held, whereas the extra bubbles below simply drop to zero.
  Wallet()->SpendSpin(2);
  EXPECT_EQ(*ItemManager::Spins, 1);
  Wallet()->SpendSpin(1);
  EXPECT_EQ(*ItemManager::Spins, 0);

  Wallet()->AddPlusTenBubbles(2);
  Wallet()->SpendPlusTenBubbles(1);
  game.Restart();
  Wallet();
  EXPECT_EQ(*ItemManager::PLUS_TEN_BUBBLES, 1);
  Wallet()->SpendPlusTenBubbles(5);
  EXPECT_EQ(*ItemManager::PLUS_TEN_BUBBLES, 0);
}

}  // namespace
