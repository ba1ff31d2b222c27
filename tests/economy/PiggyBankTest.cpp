/*
 * Takes the gold piggy bank through its life: the free first bank, paid ones, the hour after
 * filling, the pause after closing, and recovery from its saved text. The tests act on the single
 * bank instance and mostly read it back as one text of coins and limit. Meanwhile the Driver moves
 * the clock and restarts the game, which shows what survives in Preferences. A fresh game starts
 * with the free bank, so tests about paid banks replace it first.
 */
#include <gtest/gtest.h>

#include <limits>

#include "Driver.h"
#include "config/LevelPlayerPrefs.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/piggy/GoldPiggyBankModel.h"
#include "engine/culture/DeviceClock.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"

namespace {

class PiggyBankTest : public testing::Test {
 protected:
  void SetUp() override {
    // Remaining minutes are compared for equality further down, so the clock is held before
    // anything reads the time.
    DeviceClock::HoldStill(true);
    QivUnbiasedTime::Instance();
    LevelPlayerPrefs::SetUnlock(13);
  }
  static Ref<GoldPiggyBankManager> Bank() { return GoldPiggyBankManager::Instance(); }
  static Shared<GoldPiggyBankModel> Saved() {
    return QivJsonConvert::Deserialize<Shared<GoldPiggyBankModel>>(
        Preferences::GetText(GoldPiggyBankManager::PIGGY_BANK_MODEL_KEY));
  }
  static std::string Holds() {
    return std::to_string(Bank()->CollectedCoin()) + "/" + std::to_string(Bank()->MaxCoinToCollect());
  }
  // Replaces the current bank by an empty paid one with room for 4000, then fills it. Coins above
  // the limit don't raise the sum: 5000 gives 4000/4000.
  void StartPaidBank(int coins) {
    Bank()->CreateNewPiggyBank(0, 4000, false);
    Bank()->AddCoins(coins);
  }

  Driver game{{.content = "tests/engine/data"}};
};

TEST_F(PiggyBankTest, TheFirstBankIsFreeAndOneWinFillsIt) {
  EXPECT_EQ(Holds(), "460/500");
  EXPECT_FALSE(Bank()->CanBreakPiggy());
  EXPECT_FALSE(Bank()->TutorialAvailable());
  // One star is worth 40 coins, and 460 + 40 is exactly the limit of 500.
  Bank()->SetCoinsToBeAdded(1, true);
  Bank()->AddCoinsBaseOnStar();
  EXPECT_EQ(Holds(), "500/500");
  EXPECT_TRUE(Bank()->CanBreakPiggy());
  EXPECT_TRUE(Bank()->TutorialAvailable());
  EXPECT_FALSE(Bank()->IsClosingTimerStart());  // it waits for the player as long as it takes
  game.Restart();
  EXPECT_EQ(Holds(), "500/500");
  Bank()->SetFullHighlight(true);
  EXPECT_FALSE(Bank()->TutorialAvailable());
}

TEST_F(PiggyBankTest, StarsDecideWhatALevelBrings) {
  const int cases[][2] = {{0, 40}, {1, 40}, {2, 60}, {3, 120}, {4, 120}};
  for (const auto& [stars, gems] : cases) {
    Bank()->SetCoinsToBeAdded(stars, true);
    EXPECT_EQ(Bank()->GetCoinsAdded(), gems) << stars;
  }
  // With false the number is taken as coins, not as stars, so 300 stays 300.
  Bank()->SetCoinsToBeAdded(300, false);
  EXPECT_EQ(Bank()->GetCoinsAdded(), 300);
}

TEST_F(PiggyBankTest, HalfFullItCanBeBroken) {
  StartPaidBank(1999);
  EXPECT_FALSE(Bank()->CanBreakPiggy());
  Bank()->AddCoins(1);
  EXPECT_TRUE(Bank()->CanBreakPiggy());
}

TEST_F(PiggyBankTest, TheHourOfAFullBankEndsWithADayWithoutOne) {
  StartPaidBank(5000);
  EXPECT_EQ(Holds(), "4000/4000");
  EXPECT_EQ(Bank()->GetRemainingAvailability().TotalMinutes(), 60);
  game.MoveDate(TimeSpan::FromMinutes(61));
  EXPECT_TRUE(Bank()->IsExpired());
  EXPECT_FALSE(Bank()->IsFinalOfferSaw());
  // An expired bank stays as it is while its final offer has not been seen; here CloseBank ends
  // it.
  Bank()->Check();
  EXPECT_EQ(Holds(), "4000/4000");  // the last offer is still to come

  Bank()->CloseBank();
  EXPECT_FALSE(GoldPiggyBankManager::IsUnlocked());
  EXPECT_FALSE(Bank()->IsPiggyBankFull());
  EXPECT_FALSE(Bank()->CanBreakPiggy());
  // Coins that arrive while no bank is open are lost: the next one starts at 0/4000, not at
  // 100/4000.
  Bank()->AddCoins(100);
  game.Restart();
  QivUnbiasedTime::Instance();
  game.RunUntil(&QivUnbiasedTime::IsDateConfirmed);
  // The pause lasts a day: after 23.9 hours the bank is still locked, and 0.2 more make 24.1 and
  // open a new one.
  game.MoveDate(TimeSpan::FromHours(23.9));
  Bank()->Check();
  EXPECT_FALSE(GoldPiggyBankManager::IsUnlocked());
  game.MoveDate(TimeSpan::FromHours(0.2));
  Bank()->Check();
  EXPECT_TRUE(GoldPiggyBankManager::IsUnlocked());
  EXPECT_EQ(Holds(), "0/4000");
  EXPECT_FALSE(Bank()->IsFreePiggyBank());
}

TEST_F(PiggyBankTest, WhoGoesOnCollectingGetsAnotherHour) {
  StartPaidBank(4000);
  // A full bank counts further coins apart from its 4000. Only another 4000 of them renew the
  // hour, so 3999 let it run down to 10 minutes and one more coin sets it back to 60.
  Bank()->AddCoins(3999);
  game.MoveDate(TimeSpan::FromMinutes(50));
  Bank()->Check();
  EXPECT_EQ(Bank()->GetRemainingAvailability().TotalMinutes(), 10);
  Bank()->AddCoins(1);
  Bank()->Check();
  EXPECT_EQ(Bank()->GetRemainingAvailability().TotalMinutes(), 60);
  EXPECT_EQ(Holds(), "4000/4000");
  // A sum that overflowed would turn negative, so the saved count has to stay above zero.
  Bank()->AddCoins(std::numeric_limits<int32_t>::max());
  EXPECT_GT(Saved()->ExtraCoinsCount, 0);
}

TEST_F(PiggyBankTest, WhatCannotBeReadIsReplacedByAPaidBank) {
  Bank();
  Preferences::SetText(GoldPiggyBankManager::PIGGY_BANK_MODEL_KEY, "{\"Coins\":");
  game.Restart();
  EXPECT_EQ(Holds(), "0/4000");
  EXPECT_FALSE(Bank()->IsFreePiggyBank());
}

TEST_F(PiggyBankTest, GiftsForThePiggyGoIntoIt) {
  StartPaidBank(0);
  const auto gift = MakeShared<GiftReward>(GiftType::PIGGY_GEMS, 70, ReasonLabel::QuestGift);
  GiftManager::Instance()->AwardGiftImmediately(gift);
  EXPECT_EQ(Holds(), "70/4000");
  EXPECT_EQ(Saved()->Coins, 70);
  EXPECT_EQ(*ItemManager::Gems, 0);
}

TEST_F(PiggyBankTest, AnOldBankIsMultipliedWithTheGems) {
  // Both numbers grow twentyfold, 40 to 800 and 100 to 2000, and the second start must not
  // multiply them again.
  Preferences::SetText(GoldPiggyBankManager::PIGGY_BANK_MODEL_KEY, R"({"Coins":40,"MaxCoin":100})");
  ItemManager::Instance();
  EXPECT_EQ(Holds(), "800/2000");
  game.Restart();
  ItemManager::Instance();
  EXPECT_EQ(Holds(), "800/2000");
}

}  // namespace
