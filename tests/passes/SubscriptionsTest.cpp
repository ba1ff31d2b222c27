/*
 * Plays the royalty pass and the weekly pass through the real popups of a simulated game and
 * checks gems, costume, shop, ads and notifications at each stage. The helpers hand over to one
 * another: Subscribe leaves the chest popup open, from where a test goes on with OpenChest or
 * closes it, and LetRoyaltyLapse then moves the date past the end of the pass. The store's
 * behaviour is set through TheStore() and remote settings through SetRemotely, mostly in a prepare
 * step, so that they hold while the game starts. The INTERRUPT list at the end reuses the same
 * helpers and describes the resulting state as short strings.
 */
#include "PlayedLevel.h"
#include "PlayedOffers.h"
#include "analytics/LocalAnalytics.h"
#include "config/LevelPlayerPrefs.h"
#include "config/QivFireConfig.h"
#include "config/QivFireConfigManager.h"
#include "config/UnlockManager.h"
#include "economy/costumes/CostumePackManager.h"
#include "engine/ui/InputField.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/offers/SaleManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "passes/subscriptions/SubscriptionManager.h"
#include "play/gameplay/GameplayController.h"
#include "services/ads/LocalAds.h"
#include "services/config/LocalRemoteConfig.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "services/web/LocalWebServers.h"

namespace {

// Puts the JSON text on the local web server under the remote config path, where it takes effect
// at the next fetch. Tests that need it from the start call this in prepare; a game that already
// runs has to fetch again.
void SetRemotely(const std::string& settings) {
  Service<WebServers>::As<LocalWebServers>()->server.Serve(std::string("/data") + LocalRemoteConfig::PATH,
                                                           LocalReply{.body = settings});
}

Ref<RoyaltyPassManager> Royalty() { return RoyaltyPassManager::Instance(); }
auto Weekly() { return Subscriptions::SubscriptionManager::Instance(); }
bool HasRoyalCostume() {
  return CostumePackManager::Instance()->GetDuvessaCostumeData(CostumePackManager::ROYALTY_SKIN);
}

// Expects the buy popup to be open already, and returns when the gifts of the purchase are over,
// so a gem count read afterwards is stable.
void BuyRoyalty(Player& game) {
  TapAndWait(game, "RoyaltyPassBuyPopup/Panel/Buy");
  WaitForGifts(game);
}

// Needs the info popup open with a chest that is due, as Subscribe leaves it.
void OpenChest(Player& game) {
  game.Tap("RoyaltyPassInfoPopup/Panel/Collect");
  WaitForGifts(game);
}

// One that doesn't renew; its first chest stays shut.
void Subscribe(Player& game) {
  WaitForArrival(game);
  // Set before the purchase, so that the pass bought below really ends once the date has moved far
  // enough.
  TheStore().settings.renews = false;
  TapAndWait(game, "Left/Royalty");
  BuyRoyalty(game);
}

// The chest popup may still be open from Subscribe, so it is closed if it can be. The jump of 31
// days ends the one-week trial as well as the paid pass that follows a renewal, provided that
// renewing was switched off.
void LetRoyaltyLapse(Player& game) {
  if (game.CanTap("RoyaltyPassInfoPopup/Panel/Close")) TapAndWait(game, "RoyaltyPassInfoPopup/Panel/Close");
  game.MoveDate(TimeSpan::FromDays(31));
  ArriveAgain(game);
}

TEST(RoyaltyPassTest, ItIsOfferedFromLevelSixAndAgainAtEachFifthAd) {
  Player game;
  game.LetGreet("royalty");
  game.OpenMap(5);
  WaitForArrival(game);
  EXPECT_FALSE(Shows(game, "Left/Royalty"));
  // Coming back from level 5 makes level 6 the next one, which is where the offer begins; opening
  // the map at 5 just before showed no button.
  game.ComeBackFrom(5);
  WaitForArrival(game);
  EXPECT_EQ(TextOf(game, "RoyaltyPassBuyPopup/Panel/Buy/Label"), "Try 1 week for free");
  TapAndWait(game, "RoyaltyPassBuyPopup/Panel/Terms");
  EXPECT_NE(TextOf(game, "Terms/Content/Text").find("Google Play Help</link>"), std::string::npos);
  TapAndWait(game, "RoyaltyPassTOS/Panel/Close");
  TapAndWait(game, "RoyaltyPassBuyPopup/Panel/Close");
  EXPECT_EQ(Reported("Trial rejected"), 1);
  // The pairs run in order against the same manager, so the order matters: 10 is a multiple of
  // five and gives the offer once, the second 10 finds it used up, and 7 and 12 are no multiples.
  // A count of 0 gives no offer either.
  for (const auto& [ads, isOffered] : {std::pair{0, false}, {7, false}, {10, true}, {10, false}, {12, false}}) {
    AdvManager::Instance()->AdShownCounter = ads;
    EXPECT_EQ(Royalty()->CanShowBuyPopUp(), isOffered) << ads;
  }
}

TEST(RoyaltyPassTest, AHolderGetsCostumeSaleAndAChestEachDayUntilItLapses) {
  Player game;
  game.OpenMap(7);
  WaitForArrival(game);
  TheStore().settings.renews = false;
  TapAndWait(game, "Tabs/Shop");
  TapAndWait(game, "Content/Royalty Pass");
  BuyRoyalty(game);
  // Counted after the purchase's own gifts and before the chest, so the difference below is the
  // chest alone.
  const int gems = ItemManager::Gems;
  OpenChest(game);
  // The chest holds one of two amounts, so both 400 and 900 are right.
  EXPECT_TRUE(ItemManager::Gems - gems == 400 || ItemManager::Gems - gems == 900);
  EXPECT_TRUE(HasRoyalCostume());
  EXPECT_EQ(Reported("Trial daily rewards collected"), 1);
  game.Run(6);
  TapAndWait(game, "CostumeSelectionPopUp/Panel/Close");

  const int before = ItemManager::Gems;
  TapAndWait(game, "Content/Royal Small");
  WaitForGifts(game);
  // Gaining more than the plain product's Gold shows that the holder's bonus was added. The sale
  // is good for one purchase: right after it the sale is off and the ordinary pack is back in the
  // shop.
  EXPECT_GT(ItemManager::Gems - before, BillingManager::GetRewardNumber(ProductIds::GOLD_S, true)->Gold);
  EXPECT_FALSE(SaleManager::IsIAPSaleOn());
  EXPECT_TRUE(Shows(game, "Content/Small"));
  EXPECT_FALSE(Shows(game, "Content/Royalty Pass"));

  // A restart on the same day must neither refill the opened chest nor count the subscription
  // twice; one day later the chest is due again.
  game.Restart();
  game.WaitForTitle();
  game.GoToMap();
  WaitForArrival(game);
  TapAndWait(game, "Left/Royalty");
  EXPECT_FALSE(game.CanTap("RoyaltyPassInfoPopup/Panel/Collect"));
  EXPECT_EQ(RoyaltyPassManager::SubCount, 1);
  TapAndWait(game, "RoyaltyPassInfoPopup/Panel/Close");
  game.MoveDate(TimeSpan::FromDays(1));
  ArriveAgain(game);
  EXPECT_TRUE(game.CanTap("RoyaltyPassInfoPopup/Panel/Collect"));

  LetRoyaltyLapse(game);
  EXPECT_FALSE(HasRoyalCostume());
  EXPECT_FALSE(Royalty()->HasData());
  EXPECT_TRUE(Shows(game, "RoyaltyPassRenewalPopup"));
  // The popup has just been shown for this lapse, so it must not be offered a second time.
  EXPECT_FALSE(Royalty()->CanShowExpiryPopUp());
}

TEST(RoyaltyPassTest, TheShopPromisesTheSaleExactlyWhileItRuns) {
  Player game;
  game.OpenMap(12);
  Subscribe(game);
  // The chest is never opened in this test, so its popup can greet on each arrival and has to be
  // closed before the shop tab can be reached.
  const auto openShop = [&] {
    game.OpenMap(12);
    WaitForArrival(game);
    if (game.CanTap("RoyaltyPassInfoPopup/Panel/Close")) TapAndWait(game, "RoyaltyPassInfoPopup/Panel/Close");
    TapAndWait(game, "Tabs/Shop");
  };
  // The sale has not been used yet and must survive a killed game.
  game.KillAndRestart();
  openShop();
  const int gems = ItemManager::Gems;
  TapAndWait(game, "Content/Royal Small");
  WaitForGifts(game);
  EXPECT_GE(ItemManager::Gems - gems, 2200);

  // This time the sale has been used, and the kill must not bring it back.
  game.KillAndRestart();
  openShop();
  EXPECT_FALSE(Shows(game, "Royalty Sale"));
  EXPECT_NE(SaleManager::GetIAPSale(), 10);

  // The store gives the pass back to a device that has forgotten all about it.
  Preferences::SetText("royaltypass.Perks", "null");
  // The flag is reset by hand along with the stored record, and both are saved at once because a
  // kill follows.
  RoyaltyPassManager::IsShopOfferClaimed = false;
  Preferences::Save();
  game.KillAndRestart();
  openShop();
  EXPECT_TRUE(Royalty()->HasData());
  EXPECT_FALSE(Shows(game, "Royalty Sale"));
}

TEST(RoyaltyPassTest, AHoldersNextPhoneGivesHisCostumeToo) {
  Player game;
  game.OpenMap(12);
  Subscribe(game);
  // Forgets the record and the costume flag while the store keeps the subscription, which is how a
  // new phone finds things.
  Preferences::Delete("royaltypass.Perks");
  RoyaltyPassManager::IsCostumeDue = false;
  game.Restart();
  game.OpenMap(12);
  // Waits for the chest itself, because the pass comes back with the store's answer and not from
  // local data.
  game.RunUntil([&] { return game.CanTap("RoyaltyPassInfoPopup/Panel/Collect"); });
  OpenChest(game);
  EXPECT_TRUE(HasRoyalCostume());
}

TEST(RoyaltyPassTest, ASaleForAllGoesOnWhenAHolderBuysCoins) {
  Player game;
  game.OpenMap(12);
  Subscribe(game);
  TapAndWait(game, "RoyaltyPassInfoPopup/Panel/Close");
  // Uses up the holder's own sale, so that the discount seen below can come from the general sale
  // alone.
  Royalty()->OnGemsPurchased();
  SaleManager::Instance()->ActivateTestSale();
  TapAndWait(game, "Tabs/Shop");
  game.RunUntil([&] { return Shows(game, "Content/Small/Discount"); });
  TapAndWait(game, "Content/Small");
  WaitForGifts(game);
  EXPECT_TRUE(Shows(game, "Content/Small/Discount"));
}

TEST(RoyaltyPassTest, AHolderStaysOneWhileTheStoreIsAway) {
  bool isAway = false;
  // The lambda holds a reference, so the value of isAway at the moment of a start decides whether
  // that start finds the store answering.
  Player game({.prepare = [&] { TheStore().HoldRequests(isAway); }});
  game.OpenMap(12);
  Subscribe(game);
  OpenChest(game);
  isAway = true;
  // 25 hours make the next daily chest due, yet stay well within the trial week.
  game.MoveDate(TimeSpan::FromHours(25));
  game.Restart();
  game.WaitForTitle();
  game.GoToMap();
  game.Run(4);
  TapAndWait(game, "Left/Royalty");
  EXPECT_FALSE(Shows(game, "RoyaltyPassBuyPopup"));
  // Until the store has confirmed the pass, the button already reads Collect but can't be tapped;
  // the held answers released below unlock it.
  EXPECT_EQ(TextOf(game, "RoyaltyPassInfoPopup/Panel/Collect/Wait"), "Collect");
  EXPECT_FALSE(game.CanTap("RoyaltyPassInfoPopup/Panel/Collect"));
  TheStore().HoldRequests(false);
  // Complete answers held requests one by one and returns false when none is left.
  while (TheStore().Complete()) {
  }
  game.Run(2);
  EXPECT_TRUE(game.CanTap("RoyaltyPassInfoPopup/Panel/Collect"));
  // Clears the earlier purchase from the log, so that the check below sees just what this tap
  // causes: a holder must not be charged again.
  TheStore().ForgetCalls();
  Royalty()->ShowSubscriptionBuyPopUp();  // it may be open since before the store's answer
  TapAndWait(game, "RoyaltyPassBuyPopup/Panel/Buy");
  EXPECT_TRUE(TheStore().Calls("Purchase").empty());
}

TEST(RoyaltyPassTest, AHolderKeepsItWhenTheMakersMoveItsLevelUp) {
  // Read again by prepare at the restart, so the new unlock level reaches the game then and not
  // before.
  std::string settings = "{}";
  Player game({.prepare = [&] { SetRemotely(settings); }});
  game.OpenMap(12);
  Subscribe(game);
  OpenChest(game);
  settings = R"({"subscription_pass_weekly_unlock_level": 20})";
  game.MoveDate(TimeSpan::FromHours(25));
  game.Restart();
  game.GoToMap();
  // Without this wait the checks could run against the old unlock level and prove nothing. The
  // player is at 12, below the new 20.
  game.RunUntil([] { return QivFireConfig::SUBSCRIPTION_PASS_WEEKLY_UNLOCKLEVEL() == 20; });
  WaitForArrival(game);
  EXPECT_TRUE(RoyaltyPassManager::IsRoyal());
  OpenChest(game);
  EXPECT_FALSE(Royalty()->IsFreeRewardDue());

  LetRoyaltyLapse(game);
  // Closing the renewal popup leads to the feedback form, which has to be closed too before the
  // map's button is free. That button must still be there, although level 12 would no longer
  // unlock the pass.
  TapAndWait(game, "RoyaltyPassRenewalPopup/Panel/Close");
  TapAndWait(game, "RoyaltyPassFeedback/Panel/Close");
  TapAndWait(game, "Left/Royalty");  // he has thought it over
  BuyRoyalty(game);
  EXPECT_TRUE(RoyaltyPassManager::IsRoyal());
}

TEST(RoyaltyPassTest, ACancelledPassPromisesNoGiftAfterItsEnd) {
  Player game;
  game.OpenMap(12);
  Subscribe(game);
  // Marks today's chest as collected, takes the game through a pause and a resume, and then looks
  // for a planned reward notification that hasn't been shown yet.
  const auto isNextPromised = [&] {
    Royalty()->FreeRewardsCollected();
    game.Run(10);
    game.Pause();
    game.Resume();
    const auto& planned = Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications();
    return std::ranges::any_of(planned, [](const auto& one) { return !one.shown && one.title == "Royalty Rewards"; });
  };
  EXPECT_TRUE(isNextPromised());
  // Leaves one hour of the pass. The next daily chest would come after its end, so no reminder may
  // be planned for it.
  game.MoveDate(BillingManager::GetRemainingTimeForSubscription(ProductIds::ROYALTY_PASS) - TimeSpan::FromHours(1));
  EXPECT_FALSE(isNextPromised());
}

TEST(RoyaltyPassTest, WhoNeverHeldItHearsOfNoLapse) {
  Player game;
  game.OpenMap(12);
  Subscribe(game);
  // Moved far past the end first, so that the subscription the store remembers is an expired one
  // when the local record goes.
  game.MoveDate(TimeSpan::FromDays(40));
  Preferences::Delete("royaltypass.Perks");  // the store knows of an old subscription, this installation doesn't
  Preferences::Save();
  game.KillAndRestart();
  game.WaitForTitle();
  game.GoToMap();
  WaitForArrival(game);
  EXPECT_FALSE(Shows(game, "RoyaltyPassRenewalPopup"));
}

TEST(RoyaltyPassTest, EverySecondRenewalHasABonusAndWhoDeclinesIsAskedWhy) {
  Player game;
  game.OpenMap(12);
  Subscribe(game);
  // Spends the sale of the first purchase, so that the one found after the renewal must have come
  // with the renewal.
  Royalty()->OnGemsPurchased();
  LetRoyaltyLapse(game);
  const int gems = ItemManager::Gems;
  TapAndWait(game, "RoyaltyPassRenewalPopup/Panel/Renew");
  // The trial has been used, so the button shows the price instead of the free week.
  EXPECT_EQ(TextOf(game, "RoyaltyPassBuyPopup/Panel/Buy/Label"), "$9.99");
  BuyRoyalty(game);
  // Renewing after the first lapse brings the bonus gems; after the second lapse, further down,
  // the button reads plain Renew.
  EXPECT_EQ(ItemManager::Gems - gems, 2400);
  game.Restart();
  game.OpenMap(12);
  WaitForArrival(game);
  EXPECT_EQ(SaleManager::GetIAPSale(), 10) << "it comes with each purchase";

  LetRoyaltyLapse(game);
  EXPECT_EQ(TextOf(game, "Renew/Label"), "Renew");
  TapAndWait(game, "RoyaltyPassRenewalPopup/Panel/Close");
  // Opens the box for his own words. Sending it empty leaves no reason chosen, so Submit has to
  // answer with the error.
  TapAndWait(game, "Panel/Reason 4");
  TapAndWait(game, "Own Words/Card/Send");
  TapAndWait(game, "Own Words/Card/Close");
  TapAndWait(game, "Panel/Submit");
  EXPECT_TRUE(Shows(game, "Panel/Error"));
  TapAndWait(game, "Panel/Reason 1");
  TapAndWait(game, "Panel/Reason 3");
  TapAndWait(game, "Panel/Submit");
  EXPECT_EQ(Reported("\"feedback\""), 1);
  // Reasons are reported by index from zero, so the buttons 1 and 3 become "0,2".
  EXPECT_EQ(Reported("\"0,2\""), 1);

  // The first call after a submitted form opens nothing and the next one does, so he isn't asked
  // every time.
  Royalty()->ShowfeedbackPopup();
  EXPECT_FALSE(game.Find("RoyaltyPassFeedback"));
  Royalty()->ShowfeedbackPopup();
  TapAndWait(game, "Panel/Reason 4");
  game.Get<InputField>("Box/Field")->SetText("Too few chests");
  TapAndWait(game, "Own Words/Card/Send");
  EXPECT_EQ(Reported("Too few chests"), 1);
}

TEST(RoyaltyPassTest, BoughtInALostLevelItGoesOnAtOnceAndIsGrantedOnTheMap) {
  PlayedLevel game(22, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(22); }});
  // Taps the button, waits until the launcher can shoot again, and tells whether the continue
  // screen has gone.
  const auto goesOnBy = [&](const std::string& path) {
    game.Tap(path);
    game.WaitForShot();
    return !Shows(game, "ContinueUI[Off]");
  };
  game.Lose();
  // The royalty offer and the combo pack share a place: the pack stays hidden while the pass is on
  // offer and appears once he holds it, as the end of this test checks.
  EXPECT_FALSE(Shows(game, "ContinueUI[Off]/Panel/Combo Pack"));
  EXPECT_TRUE(goesOnBy("Panel/Royalty/Subscribe"));
  const auto shots = game.Get<RichText>("Launcher/Shots/Count")->text;
  // The number promised on the button must equal the shots the launcher then has.
  EXPECT_EQ(game.Get<RichText>("Royalty/Subscribe/Shots")->text, "+" + shots);
  // The purchase is paid but not yet granted; that waits for the map, so play isn't interrupted by
  // gifts.
  EXPECT_FALSE(Royalty()->HasData());

  SetRemotely(R"({"subscription_pass_weekly_unlock_level": 50})");  // too late for him
  QivFireConfigManager::Instance()->FetchDataAsync();
  game.RunUntil([] { return QivFireConfig::SUBSCRIPTION_PASS_WEEKLY_UNLOCKLEVEL() == 50; });
  MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
  game.SeeGreetings();
  // He bought before the unlock level rose to 50, so the grant must still arrive on the map.
  game.RunUntil([&] { return game.CanTap("RoyaltyPassInfoPopup/Panel/Collect"); });
  game.Run(0.5);
  game.Tap("RoyaltyPassInfoPopup/Panel/Close");
  game.Run(1);
  UnlockManager::Instance()->SetLevelUpStatus(true);  // or its lesson would follow the loss
  MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
  game.WaitForShot();
  game.Lose();
  game.Tap("ContinueUI[Off]/Panel/Close");
  game.Run(1.5);
  EXPECT_TRUE(goesOnBy("Perks/Royalty/Free"));
  game.Lose();
  EXPECT_FALSE(Shows(game, "ContinueUI[Off]/Panel/Royalty"));
  EXPECT_TRUE(Shows(game, "ContinueUI[Off]/Panel/Combo Pack"));
}

// Switches the test flag off, which makes the map offer the weekly pass instead of the royalty
// pass.
void OfferTheWeeklyPass() { SetRemotely(R"({"royaltypass_abtest": false})"); }

TEST(WeeklyPassTest, ItGivesGemsEachDayKeepsAdsAwayAndItsLapseIsToldOnceTheStoreSaysSo) {
  bool isStoreThere = true;
  Player game({.prepare = [&] {
    OfferTheWeeklyPass();
    TheStore().settings.renews = false;
    TheStore().settings.isReachable = isStoreThere;
  }});
  // Until the fetched flag has arrived the royalty pass would be offered, so the map may not open
  // earlier.
  game.RunUntil([] { return Player::IsReady() && !QivFireConfig::ROYALTYPASS_ABTEST(); });
  game.OpenMap(12);
  WaitForArrival(game);
  EXPECT_FALSE(Shows(game, "Left/Royalty"));
  const int gems = ItemManager::Gems;
  TapAndWait(game, "SubscriptionPassBuyPopup/Panel/Buy");
  TapAndWait(game, "SubscriptionPassCongratsPopup/Panel/Collect");
  WaitForGifts(game);
  EXPECT_TRUE(AdvManager::HasUserPurchasedSubscription());
  TapAndWait(game, "Tabs/Shop");
  TapAndWait(game, "Weekly Pass/Member");
  EXPECT_FALSE(game.CanTap("SubscriptionPassInfoPopup/Panel/Collect"));
  EXPECT_EQ(TextOf(game, "SubscriptionPassInfoPopup/Panel/Text"), "Come back Tomorrow to collect!");
  // The info popup stays open across midnight, and its button has to become ready without being
  // reopened.
  game.MoveDate(TimeSpan::FromDays(1));
  game.Run(1);
  TapAndWait(game, "SubscriptionPassInfoPopup/Panel/Collect");
  WaitForGifts(game);
  // Two daily gifts of 300 each: one from the congratulations popup and one from the next day.
  EXPECT_EQ(ItemManager::Gems - gems, 600);
  TheStore().ForgetCalls();
  Weekly()->ShowSubscriptionBuyPopUp();  // it may be open since before the store's answer
  TapAndWait(game, "SubscriptionPassBuyPopup/Panel/Buy");
  EXPECT_TRUE(TheStore().Calls("Purchase").empty());

  const auto startAgain = [&] {
    game.Restart();
    game.WaitForTitle();
    game.GoToMap();
    game.Run(3);
  };
  game.MoveDate(TimeSpan::FromDays(8));
  // The pass is over by date, but with the store out of reach the game must keep it. It is taken
  // away at the next start that can ask the store.
  isStoreThere = false;
  startAgain();
  EXPECT_TRUE(Weekly()->HasData());
  isStoreThere = true;
  startAgain();
  EXPECT_FALSE(Weekly()->HasData());
  TapAndWait(game, "SubscriptionPassRenewalPopup/Panel/Renew");
  EXPECT_EQ(TextOf(game, "SubscriptionPassBuyPopup/Panel/Buy/Label"), "$9.99");
  EXPECT_FALSE(Weekly()->CanShowExpiryPopUp());
}

TEST(WeeklyPassTest, AHolderIsWelcomedOnceTheStoreIsThereAndIsNeverOfferedTheRoyaltyPass) {
  bool isStoreThere = true;
  Player game({.prepare = [&] { TheStore().settings.isReachable = isStoreThere; }});
  game.LetGreet("royalty");
  game.WaitForTitle();
  // A purchase made in code doesn't wait for a popup, so the connection has to stand first.
  game.RunUntil(BillingManager::IsBillingConnected);
  BillingManager::Instance()->PurchaseGoldenSubscription("Test");
  game.Run(1);
  isStoreThere = false;
  game.Restart();
  game.OpenMap(12);
  // Waits until the greetings have got as far as this popup, so the start without a store has had
  // its chance to welcome him.
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  isStoreThere = true;
  game.Restart();
  game.OpenMap(12);
  TapAndWait(game, "SubscriptionPassCongratsPopup/Panel/Collect");
  WaitForGifts(game);
  ArriveAgain(game);
  EXPECT_TRUE(game.CanTap("Left/Weekly"));
  EXPECT_FALSE(Shows(game, "Left/Royalty"));
  EXPECT_FALSE(game.Find("RoyaltyPassBuyPopup"));
  game.MoveDate(TimeSpan::FromDays(1));
  ArriveAgain(game);
  EXPECT_FALSE(Shows(game, "SubscriptionPassCongratsPopup")) << "once is enough";
}

TEST(WeeklyPassTest, AHoldersNextPhoneGivesHisGemsToo) {
  Player game({.prepare = OfferTheWeeklyPass});
  game.OpenMap(12);
  WaitForArrival(game);
  BillingManager::Instance()->PurchaseGoldenSubscription("Test");
  game.Run(2);
  Preferences::Delete("SubscriptionManager.Perks");
  game.Restart();
  game.OpenMap(12);
  TapAndWait(game, "SubscriptionPassInfoPopup/Panel/Collect");
}

// Also on a device where he has never paid.
TEST(WeeklyPassTest, AHolderSeesNoAdBetweenScreensUntilItLapses) {
  Player game;
  game.OpenMap(64);
  WaitForArrival(game);
  TheStore().settings.renews = false;
  BillingManager::Instance()->PurchaseGoldenSubscription("Test");
  TapAndWait(game, "SubscriptionPassCongratsPopup/Panel/Collect");
  WaitForGifts(game);
  LocalAnalytics::Instance()->LocalData()->TierValue = 0;
  const auto ads = AdvManager::Instance();
  // Makes sure that ads are possible at all; otherwise the zero below would say nothing about the
  // pass.
  ASSERT_TRUE(ads->CanShowAds());
  // Tries two ads, each with both kinds loaded, and returns the calls since the game began. The
  // total isn't reset, and 2 after the lapse is right because the first round added 0.
  const auto shownOfTwo = [&] {
    for (int i = 0; i < 2; i++) {  // the second may be a video in its place
      game.RunUntil([&] { return ads->HasInterstitial() && ads->HasRewardedVideo(); });
      ads->ShowInterstitial(AdPlacement("Map"), 0, {});
      game.Run(10);
    }
    return Service<Ads>::As<LocalAds>()->Calls("Show").size();
  };
  EXPECT_EQ(shownOfTwo(), 0u);
  game.MoveDate(TimeSpan::FromDays(8));
  EXPECT_EQ(shownOfTwo(), 2u);
}

// A holder in his first subscription with the costume and an opened chest reads "1 held costume
// collected"; what he lacks is left out.
std::string RoyaltyRecord() {
  return std::to_string(RoyaltyPassManager::SubCount) + (Royalty()->HasData() ? " held" : "") +
         (HasRoyalCostume() ? " costume" : "") + (Royalty()->GetDailyRemainingTime() > TimeSpan() ? " collected" : "");
}

// In each entry, open brings the game to the point just before play, and record sums up the state
// that counts. The chest entry relies on Subscribe leaving its popup open.
INTERRUPT(Subscriptions,
          {.name = "RoyaltyPurchase",
           .open =
               [](Player& game) {
                 WaitForArrival(game);
                 TapAndWait(game, "Left/Royalty");
               },
           .play = BuyRoyalty,
           .record = RoyaltyRecord},
          {.name = "RoyaltyChest", .open = Subscribe, .play = OpenChest, .record = RoyaltyRecord},
          {.name = "RoyaltyRenewal",
           .open =
               [](Player& game) {
                 Subscribe(game);
                 LetRoyaltyLapse(game);
                 TapAndWait(game, "RoyaltyPassRenewalPopup/Panel/Renew");
               },
           .play = BuyRoyalty,
           .record = RoyaltyRecord,
           .killsOnly = true},
          {.name = "WeeklyPurchase",
           .open =
               [](Player& game) {
                 WaitForArrival(game);
                 Weekly()->ShowSubscriptionBuyPopUp();
               },
           .play = [](Player& game) { TapAndWait(game, "SubscriptionPassBuyPopup/Panel/Buy"); },
           .record = [] { return Weekly()->HasData() ? "held" : ""; },
           .killsOnly = true},
          {.name = "WeeklyGift",
           .open =
               [](Player& game) {
                 WaitForArrival(game);
                 // Buying belongs to open here, so that play covers nothing but collecting the
                 // gift.
                 Weekly()->ShowSubscriptionBuyPopUp();
                 TapAndWait(game, "SubscriptionPassBuyPopup/Panel/Buy");
               },
           .play =
               [](Player& game) {
                 game.Tap("SubscriptionPassCongratsPopup/Panel/Collect");
                 WaitForGifts(game);
               },
           .gain = "coins +300",
           .record = [] { return Weekly()->GetDailyRemainingTime() > TimeSpan() ? "collected" : ""; }});

}  // namespace
