/*
 * Checks the cashback bank, which collects a share of the gems spent and pays it out when it is
 * bought. The fixture places a gold piggy bank with 2500 coins beside it, so the tests can tell
 * that a purchase empties the right one. Spending leaves the wallet as it was, and any gems in it
 * afterwards come from a broken bank. Time is passed with the game paused, as the offer ends after
 * days and may return once as an old deal.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "economy/ItemManager.h"
#include "economy/cashback/PiggyBankManager.h"
#include "economy/cashback/PiggyBankUI.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/ui/Slider.h"
#include "map/arrival/ShowAdPopup.h"
#include "monetization/store/BillingManager.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "services/Services.h"
#include "services/store/LocalStore.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

namespace {

Ref<PiggyBankManager> CashBack() { return PiggyBankManager::Instance(); }

class CashBackTest : public testing::Test {
 protected:
  CashBackTest() {
    game.WaitForTitle();
    // The gold bank is prepared before the map opens, and its 2500 coins serve as a counter check
    // in the purchase tests.
    GoldPiggyBankManager::Instance()->CreateNewPiggyBank(2500, 4000, false);
    game.OpenMap(17);
    game.RunUntil(BillingManager::IsBillingConnected);
    game.Run(2);
  }
  // Adds exactly what it spends, so the balance stays the same and only the cashback grows.
  static void Spend(int gems) {
    ItemManager::Instance()->AddGems(gems, ReasonLabel::Testing);
    ItemManager::Instance()->TrySpendGems(gems, ReasonLabel::Testing);
  }
  template <class T>
  static Ref<T> Make(const std::string& name) {
    return MakePopup(PopUpAssetLoader::GetPiggyBankPopUp(name), ShowAdPopup::Instance()->UIParent)->Get<T>();
  }
  static Ref<PiggyBankUI> Popup() { return Make<PiggyBankUI>("CashBackPopup"); }
  std::string Text(const std::string& path) const { return game.Get<QivText>(path)->Get(); }
  void PassThreeDays() {
    game.Pause();
    game.MoveDate(TimeSpan::FromHours(72));
    game.Resume();
    game.Run(3);
  }

  PlayedMap game;
};

TEST_F(CashBackTest, AFifthComesBackThenATenthUpToTheBrim) {
  // Spending before the bank has been unlocked earns nothing; the table below starts from zero.
  Spend(100);
  EXPECT_FALSE(CashBack()->IsModelActive());
  const auto button = Make<PiggyBankButton>("CashBackButton")->gameObject;
  EXPECT_FALSE(button->IsActive());
  Popup()->ShowPiggyUnlockPopUp();
  EXPECT_TRUE(button->IsActive());
  EXPECT_EQ(Text("CashBackPopup/Panel/Rate"), "Get 20% cashback of your coin spend");
  // Shares round up, so 1 gem gives 1. Then 1245 give 249, which makes 250. Up to 250 held a fifth
  // is paid, beyond it a tenth: 100 give 20, the next 100 only 10. At last 2150 give 215, and the
  // final 10 are cut at the limit of 500.
  for (const auto [spent, held] : {std::pair{1, 1}, {1245, 250}, {100, 270}, {100, 280}, {2150, 495}, {100, 500}}) {
    Spend(spent);
    EXPECT_EQ(CashBack()->GetCollectedCoins(), held) << spent;
  }
  const auto news = Make<PiggyNewCoinsAnim>("CashBackCoins");
  news->Show();
  EXPECT_EQ(Text("CashBackCoins/New") + Text("CashBackCoins/Sum"), "+500Full");
  CashBack()->ScheduleNotification();
  game.Run(3);
  EXPECT_FALSE(news->gameObject->IsActive());
  // The id stays at -1 until the notification has been scheduled, which may take some time.
  game.RunUntil([] { return Preferences::GetInt(PiggyBankManager::PIGGY_BANK_NOTIFICATION_ID_KEY, -1) != -1; }, 60);
  PassThreeDays();
  EXPECT_FALSE(button->IsActive());
}

TEST_F(CashBackTest, APurchaseBreaksOnlyTheBankThatSoldIt) {
  CashBack()->Initialize();
  // A fifth of 1500 is 300, the sum that the purchase has to pay.
  Spend(1500);
  Popup()->ShowFullPiggyPopUp();
  game.TapWhenShown("Full/Break");
  game.RunUntil([] { return ItemManager::Gems == 300; });
  EXPECT_EQ(CashBack()->GetCollectedCoins(), 0);
  EXPECT_EQ(GoldPiggyBankManager::Instance()->CollectedCoin(), 2500);
  game.Run(6);
  EXPECT_FALSE(game.Find("CashBackPopup"));

  Spend(1500);
  game.TapWhenShown("Left/Piggy Bank");
  game.TapWhenShown("PiggyBankPopup[Off]/Panel/Break/Unlocked");
  // The 300 gems of the first purchase and the 2500 of the gold bank make 2800, while the 300
  // newly collected stay in the cashback bank.
  game.RunUntil([] { return ItemManager::Gems == 2800; });
  EXPECT_EQ(CashBack()->GetCollectedCoins(), 300);
}

TEST_F(CashBackTest, APurchaseThatComesAtTheNextStartPaysWhatWasShown) {
  CashBack()->Initialize();
  Spend(1500);
  // The payment is accepted but delivered only after the restart, so the 300 must have been stored
  // with the purchase.
  Service<Store>::As<LocalStore>()->settings.payment = LocalStore::Payment::Deferred;
  Popup()->ShowFullPiggyPopUp();
  game.TapWhenShown("Full/Break");
  game.Run(1);
  game.Restart();
  game.WaitForTitle();
  game.RunUntil([] { return ItemManager::Gems == 300; });
  CashBack()->Initialize();
  EXPECT_EQ(CashBack()->GetCollectedCoins(), 0);
  EXPECT_EQ(GoldPiggyBankManager::Instance()->CollectedCoin(), 2500);
}

TEST_F(CashBackTest, OnlyABankWorthBreakingIsOfferedOnceMore) {
  CashBack()->Initialize();
  // A fifth of 1245 is 249, one short of the 250 that make a bank worth offering again.
  Spend(1245);
  Popup()->ShowPiggyDescriptionPopUp();
  EXPECT_FLOAT_EQ(game.Get<Slider>("Description/Bar")->Value(), 249 / 250.0f);
  PassThreeDays();
  EXPECT_FALSE(game.Find("CashBackPopup"));
  EXPECT_FALSE(CashBack()->CanPurchaseOldPiggyDeal);

  CashBack()->Initialize();
  Spend(1250);
  PassThreeDays();
  // The bank has run out, so this spending adds nothing and the old deal below still counts 250.
  Spend(100);
  EXPECT_TRUE(CashBack()->CanPurchaseOldPiggyDeal);
  Popup()->ShowOldPiggyDeal();
  // Showing the deal already uses it up, whether or not the player buys.
  EXPECT_FALSE(CashBack()->CanPurchaseOldPiggyDeal);
  game.Run(3);
  EXPECT_EQ(Text("CashBackPopup/Panel/Coins/Count"), "250");
  game.Tap("Old Deal/Not Now");
  // Refusing ends the deal at once. The coins count down to 0, and the late tap must neither buy
  // nor pay anything.
  game.Tap("Old Deal/Break");  // too late
  game.Run(1.2);
  EXPECT_EQ(Text("CashBackPopup/Panel/Coins/Count"), "0");
  game.Run(5);
  EXPECT_FALSE(game.Find("CashBackPopup"));
  EXPECT_EQ(*ItemManager::Gems, 0);
}

}  // namespace
