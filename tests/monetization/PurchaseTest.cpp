/*
 * These tests follow a purchase from the request to the store through the award to its record in
 * storage, analytics and attribution. The fixture starts a game, creates the managers and waits
 * for billing to connect; a test then chooses how the store pays, buys, and compares gems, boosts,
 * lives or reports. Many break the game off or restart it in between, and must call Connect again
 * before they look at the result. Derived fixtures change the store or the platform before the
 * game starts.
 */
#include <gtest/gtest.h>
#include <openssl/evp.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

#include "Driver.h"
#include "analytics/LocalAnalytics.h"
#include "config/AppConfig.h"
#include "core/net/QivReachability.h"
#include "economy/BoostManager.h"
#include "economy/BoostType.h"
#include "economy/ItemManager.h"
#include "engine/app/Platform.h"
#include "engine/base/Crypto.h"
#include "engine/storage/Preferences.h"
#include "engine/world/Time.h"
#include "monetization/offers/SaleManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/QivBillingSettings.h"
#include "monetization/store/QivPurchaseEventArgs.h"
#include "services/analytics/LocalWebAnalytics.h"
#include "services/attribution/LocalAttribution.h"
#include "services/store/LocalStore.h"
#include "services/web/LocalWebServers.h"

namespace {

using Ids = BillingManager::Ids;
using Payment = LocalStore::Payment;

constexpr int interfaceScene = 1;

// Preparation is handed to the constructor because connecting already happens there; a derived
// class that changed the store in its own constructor body would come too late. Without an
// argument nothing is prepared.
class PurchaseTest : public testing::Test {
 protected:
  PurchaseTest() : PurchaseTest([] {}) {}
  explicit PurchaseTest(std::function<void()> prepare)
      : game({.firstScene = interfaceScene, .prepare = std::move(prepare)}) {
    Connect();
  }
  // Has to be called after each restart, as it creates the managers and lets billing connect.
  // Items, boosts and analytics come before billing, so that they exist when the store delivers an
  // open purchase. The wait ends on a failed connection as well, because that also fills the
  // status.
  void Connect() {
    StandIn::AnswerAtOnce();
    LocalAnalytics::Instance();
    ItemManager::Instance();
    BoostManager::Instance();
    Billing();
    game.RunUntil([] { return !Billing()->LastConnectionStatus.empty(); });
    game.Run(0.1);  // what was left over is delivered
  }
  // Moves the game by just three steps, enough for an immediate answer, so that tests which count
  // the seconds of a purchase keep their timing.
  void Buy(const std::string& productId) {
    Billing()->Purchase(productId, "Test");
    game.Step(3);
  }
  static Ref<BillingManager> Billing() { return BillingManager::Instance(); }
  static Shared<LocalStore> Shop() { return Service<Store>::As<LocalStore>(); }
  static int Gems() { return ItemManager::Gems; }
  static int Held(BoostType boost) { return BoostManager::Instance()->GetBoostCount(boost); }
  // Counts the reports whose text contains the part. It is a plain text search, so the quotation
  // marks in the patterns matter: without the closing one, "Purchase_1" would also match
  // "Purchase_10".
  static int Hits(const std::string& part) {
    const auto calls = Service<WebAnalytics>::As<LocalWebAnalytics>()->Calls("Send");
    return static_cast<int>(
        std::ranges::count_if(calls, [&](const auto& call) { return call.ToText().find(part) != std::string::npos; }));
  }

  Driver game;
};

TEST_F(PurchaseTest, ProductsGiveWhatTheyPromise) {
  // A combo pack has no fixed boost. It gives the one remembered for it, here three snakes for the
  // first pack and two bombs for the second.
  AppConfig::RememberComboPackBoost(Ids::COMBO_PACK_1, BoostType::Snake);
  AppConfig::RememberComboPackBoost(Ids::COMBO_PACK_2, BoostType::Bomb);
  // Whatever a case does not name is zero or false and is checked too, so a product that gives too
  // much fails as well as one that gives too little.
  const struct {
    const char* product;
    int gems = 0, bombs = 0, magic = 0, fireballs = 0, snakes = 0, arrows = 0, lifeCap = 0, infiniteMinutes = 0;
    bool fillsLives = false;
  } cases[] = {
      {.product = Ids::GOLD_S, .gems = 2000},
      {.product = Ids::GOLD_M, .gems = 5000, .fillsLives = true},
      {.product = Ids::GOLD_XXL, .gems = 56000, .fillsLives = true},
      {.product = Ids::LEVEL_FAILED_PACK, .gems = 1000, .magic = 1, .fireballs = 1, .snakes = 1, .fillsLives = true},
      {.product = Ids::MINI_BUNDLE,
       .gems = 2000,
       .bombs = 1,
       .magic = 1,
       .fireballs = 1,
       .snakes = 1,
       .fillsLives = true},
      {.product = Ids::COMBO_PACK_1, .gems = 500, .snakes = 3, .fillsLives = true},
      {.product = Ids::COMBO_PACK_2, .gems = 700, .bombs = 2, .fillsLives = true},
      {.product = Ids::STARTER_PACK, .gems = 5000, .bombs = 3, .magic = 3, .infiniteMinutes = 180, .fillsLives = true},
      {.product = Ids::ROYAL_PACK_F,
       .gems = 12000,
       .bombs = 12,
       .magic = 12,
       .arrows = 12,
       .infiniteMinutes = 30,
       .fillsLives = true},
      {.product = Ids::CHRISTMAS_PACK,
       .bombs = 10,
       .magic = 10,
       .lifeCap = 3,
       .infiniteMinutes = 1500,
       .fillsLives = true},
  };
  for (const auto& expected : cases) {
    SCOPED_TRACE(expected.product);
    // Clears the endless lives of the case before. Otherwise the 180 minutes of the starter pack
    // would still count when the royal pack is expected to show 30.
    ItemManager::Instance()->ResetTimeRemainingForInfiniteLife(1'000'000);
    // Lives must be missing before the purchase, or a full count afterwards would say nothing
    // about the product.
    ItemManager::Instance()->SpendLife(3);
    const int gems = Gems(), bombs = Held(BoostType::Bomb), magic = Held(BoostType::Magic),
              fireballs = Held(BoostType::Fireball), snakes = Held(BoostType::Snake), arrows = Held(BoostType::Arrow),
              cap = ItemManager::CapOfLife();
    Buy(expected.product);
    EXPECT_EQ(Gems() - gems, expected.gems);
    EXPECT_EQ(Held(BoostType::Bomb) - bombs, expected.bombs);
    EXPECT_EQ(Held(BoostType::Magic) - magic, expected.magic);
    EXPECT_EQ(Held(BoostType::Fireball) - fireballs, expected.fireballs);
    EXPECT_EQ(Held(BoostType::Snake) - snakes, expected.snakes);
    EXPECT_EQ(Held(BoostType::Arrow) - arrows, expected.arrows);
    EXPECT_EQ(ItemManager::CapOfLife() - cap, expected.lifeCap);
    EXPECT_EQ(ItemManager::Instance()->IsLifeFull(), expected.fillsLives);
    const double infinite = ItemManager::Instance()->GetInfiniteTimeRemaining().TotalMinutes();
    // The time left may be negative when nothing runs, so it is cut off at zero. Rounding absorbs
    // the moments since the purchase: a little under 180 minutes counts as 180.
    EXPECT_EQ(RoundToInt(std::max(infinite, 0.0)), expected.infiniteMinutes);
    EXPECT_FALSE(Billing()->IsProcessing);
  }
}

TEST_F(PurchaseTest, TheCatalogueAndTheStoreKnowEveryProduct) {
  const auto products = QivBillingSettings::Instance()->inAppProducts;
  EXPECT_EQ(products.Count(), 50);
  for (const InAppProduct& product : products) {
    EXPECT_FALSE(BillingManager::GetPrice(product.productId).empty()) << product.productId;
    // Looks the product up by its store name and must come back to the same id, so two products
    // with the same androidSKU would fail here.
    EXPECT_EQ(QivBillingSettings::Instance()->GetProductIdBySKU(product.androidSKU), product.productId);
  }
  EXPECT_EQ(BillingManager::GetPrice(Ids::GOLD_S), "$1.99");
  // Takes out what was logged so far, so that the message found below comes from the unknown
  // product.
  game.ReadLog();
  EXPECT_EQ(BillingManager::GetPrice("Gemsmall"), "");
  EXPECT_NE(game.ReadLog().find("Product not found : Gemsmall"), std::string::npos);
}

// The store delivers until the game has said that it is done.
TEST_F(PurchaseTest, WhatWasPaidIsAwardedOnceWhereverTheGameBreaksOff) {
  // Throws from the success event, which comes before the gems are granted; that is why the
  // balance has not changed after the first purchase. The store delivers again after the restart,
  // and then the award goes through.
  const auto breakOff = [](const std::string&) { throw std::runtime_error("the battery is empty"); };
  const int gems = Gems();
  BillingManager::OnPurchasedSuccess->Add(breakOff);
  Buy(Ids::GOLD_S);
  EXPECT_EQ(Gems(), gems);
  game.KillAndRestart();
  Connect();
  EXPECT_EQ(Gems(), gems + 2000);
  EXPECT_EQ(Billing()->PastTransactions.Awarded().Count(), 1);

  Buy(Ids::GOLD_S);
  game.KillAndRestart();  // nothing waits for a pause to be stored
  Connect();
  EXPECT_EQ(Gems(), gems + 4000);
  EXPECT_EQ(Billing()->PastTransactions.Awarded().Count(), 2);
  // Two purchases of tier 2 make 4 dollars. The one that broke off is counted once, like its gems.
  EXPECT_EQ(LocalAnalytics::Instance()->GetDollarsInAppPurchase(), 4);
}

TEST_F(PurchaseTest, AnErrorAfterTheGrantDoesNotMakeItCountTwice) {
  // This event comes after the gems are granted, so the error strikes when the award is already
  // made. After the restart neither the gems nor the dollars may double.
  BillingManager::ProductAwarded->Add([](const std::string&) { throw std::runtime_error("a screen is gone"); });
  Buy(Ids::GOLD_S);
  game.KillAndRestart();
  Connect();
  EXPECT_EQ(Gems(), 2000);
  EXPECT_EQ(LocalAnalytics::Instance()->GetDollarsInAppPurchase(), 2);
}

TEST_F(PurchaseTest, ADeliveryOfWhatWasAwardedChangesNothing) {
  List<std::string> awarded;
  BillingManager::ProductAwarded->Add([&](const std::string& product) { awarded.push_back(product); });
  Buy(Ids::WEEKLY_PASS);
  Buy(Ids::GOLD_S);
  game.ReadLog();
  // Makes the store deliver both purchases again. No further award is announced, the log names the
  // repeat, and the record still holds two transactions.
  Billing()->RestorePurchases();
  game.Run(0.2);
  EXPECT_EQ(awarded, (List<std::string>{Ids::WEEKLY_PASS, Ids::GOLD_S}));
  EXPECT_NE(game.ReadLog().find("Item already awarded: QivPurchaseEventArgs"), std::string::npos);
  const std::string stored = Preferences::GetText("BillingManager.PastTransaction");
  EXPECT_EQ(Billing()->PastTransactions.Transactions.Count(), 2);
  // The transaction ids differ from run to run, so only the beginning and the end of the stored
  // text are compared. They fix the format that later starts of the game have to read, and show
  // that the newest purchase stands last.
  EXPECT_TRUE(stored.starts_with(R"({"Transactions":[{"TransactionId":"LOCAL-)")) << stored;
  EXPECT_TRUE(stored.ends_with(R"(","ProductId":"gem_small","PurchaseStatus":2}]})")) << stored;
}

// No gems come while the payment is out, and a second request for the same product does not reach
// the store. The first half pays while the game runs, the second across a restart, where the award
// follows once billing has connected.
TEST_F(PurchaseTest, ADeferredPurchaseIsAwardedWhenItIsPaid) {
  const int gems = Gems();
  Shop()->settings.payment = Payment::Deferred;
  Buy(Ids::GOLD_S);
  Buy(Ids::GOLD_S);  // refused: the answer is still out
  EXPECT_EQ(Shop()->Calls("Purchase").size(), 1u);
  EXPECT_EQ(Gems(), gems);
  Shop()->PayDeferred();
  game.Step(2);
  EXPECT_EQ(Gems(), gems + 2000);

  Shop()->settings.payment = Payment::Deferred;
  Buy(Ids::GOLD_S);
  game.Restart();  // meanwhile somebody pays
  Connect();
  EXPECT_EQ(Gems(), gems + 4000);
}

TEST_F(PurchaseTest, APassWhosePaymentIsUnderWayIsNotSoldAgain) {
  // Tries to buy all three passes and returns how many requests reached the store. Six seconds
  // between them outlast the five for which one purchase blocks the next, so a missing request
  // means that the pass itself was held back.
  const auto buyAll = [&] {
    Shop()->ForgetCalls();
    Billing()->Purchase(Ids::TUNDREL_PASS, "Test");
    game.Run(6);  // so long the next purchase waits for the answer
    Billing()->PurchaseGoldenSubscription("Test");
    game.Run(6);
    Billing()->PurchaseRoyaltySubscription("Test");
    game.Run(6);
    return Shop()->Calls("Purchase").size();
  };
  Shop()->settings.payment = Payment::Deferred;
  EXPECT_EQ(buyAll(), 3u);
  EXPECT_EQ(buyAll(), 0u);
  const auto startAgain = [&] {
    game.Restart();
    // Set before connecting, because a restart without it lets the waiting payments through, as
    // the test above shows.
    Shop()->settings.payment = Payment::Deferred;  // still
    Connect();
  };
  startAgain();
  EXPECT_EQ(buyAll(), 0u);
  // Once the payments are refused the passes are no longer under way, and after a new start all
  // three can be asked for again.
  Shop()->RefuseDeferred();
  startAgain();
  EXPECT_EQ(buyAll(), 3u);
}

// The gold shown during the sale is what the buyer is owed. The payment comes through after 72
// hours and a killed game, so the bonus has to outlive both the sale and the process.
TEST_F(PurchaseTest, APaymentThatComesAfterItsSaleBringsTheBonus) {
  const auto onOffer = [] { return BillingManager::GetRewardNumber(Ids::GOLD_XXL, false)->Gold; };
  const int gems = Gems();
  SaleManager::Instance()->ActivateTestSale();
  const int shown = onOffer();
  Shop()->settings.payment = Payment::Deferred;
  Buy(Ids::GOLD_XXL);
  game.MoveDate(TimeSpan::FromHours(72));
  game.KillAndRestart();
  Connect();
  // Makes sure that the sale is really over; otherwise the plain amount and the promised one would
  // be equal and the next line would prove nothing.
  ASSERT_LT(onOffer(), shown);
  EXPECT_EQ(Gems(), gems + shown);
}

// Each failure raises the event, clears the purchase source and is reported as cancelled, whatever
// the outcome was. One tap on the close button must be enough, so the three have not stacked up
// dialogs.
TEST_F(PurchaseTest, ThreeFailuresShowOneDialog) {
  int failed = 0;
  BillingManager::OnPurchasedFailed->Add([&] { failed++; });
  const int gems = Gems();
  for (const Payment outcome : {Payment::Cancelled, Payment::Declined, Payment::Unavailable}) {
    Shop()->settings.payment = outcome;
    Buy(Ids::GOLD_S);
    EXPECT_EQ(Billing()->PurchaseSource(), "");
  }
  EXPECT_EQ(failed, 3);
  EXPECT_EQ(Gems(), gems);
  EXPECT_EQ(Hits(R"("action":"gem_small","label":"Cancelled")"), 3);
  game.RunUntil([&] { return game.CanTap("Panel/Close"); });
  game.Tap("Panel/Close");
  game.Run(1);
  EXPECT_FALSE(game.CanTap("Panel/Close"));
  // The store is still set to the last outcome, Unavailable, so this purchase fails too and shows
  // the dialog again.
  Buy(Ids::GOLD_S);
  game.RunUntil([&] { return game.CanTap("Panel/Close"); });
}

TEST_F(PurchaseTest, OnePurchaseAtATimeForFiveSeconds) {
  Shop()->HoldRequests();
  // With the game's time standing still, the five-second limit can only run out if it is measured
  // in real time.
  Time::SetScale(0);  // as dialogs do
  const int gems = Gems();
  Buy(Ids::GOLD_S);
  // At 4.8 seconds the second purchase is still refused; 0.3 seconds later the limit has passed
  // and it goes through.
  game.Run(4.8);
  Buy(Ids::GOLD_M);
  EXPECT_TRUE(Billing()->IsProcessing);
  EXPECT_EQ(Shop()->OpenRequests("Purchase"), 1);
  game.Run(0.3);
  EXPECT_FALSE(Billing()->IsProcessing);
  Buy(Ids::GOLD_M);
  EXPECT_EQ(Shop()->OpenRequests("Purchase"), 2);
  Shop()->Complete();
  Shop()->Complete();
  game.Step(2);
  // Both answers count, 2000 and 5000 gems, although the game had stopped waiting for the first.
  EXPECT_EQ(Gems(), gems + 7000);
}

TEST_F(PurchaseTest, SubscriptionsEndByTheTrueDate) {
  EXPECT_TRUE(BillingManager::IsNotSubscribedTo(Ids::WEEKLY_PASS));
  EXPECT_FALSE(BillingManager::IsSubscribedTo(Ids::WEEKLY_PASS));
  Shop()->settings.renews = false;
  Billing()->PurchaseGoldenSubscription("Test");
  game.Step(3);
  EXPECT_TRUE(BillingManager::IsSubscribedTo(Ids::WEEKLY_PASS));
  EXPECT_FALSE(BillingManager::IsNotSubscribedTo(Ids::WEEKLY_PASS));
  EXPECT_EQ(RoundToInt(BillingManager::GetRemainingTimeForSubscription(Ids::WEEKLY_PASS).TotalHours()), 7 * 24);

  game.MoveDate(TimeSpan::FromDays(8));
  // The device's date is now eight days on, but the web servers answer eight days behind it, which
  // is the day of the purchase. By their time the seven days are not over, so the pass still
  // holds.
  Service<WebServers>::As<LocalWebServers>()->SetAhead(TimeSpan::FromDays(-8));
  EXPECT_TRUE(BillingManager::IsSubscribedTo(Ids::WEEKLY_PASS));
  game.Restart();
  Connect();
  EXPECT_FALSE(BillingManager::IsSubscribedTo(Ids::WEEKLY_PASS));
  EXPECT_TRUE(BillingManager::IsSubscriptionExpired(Ids::WEEKLY_PASS));
}

// The first purchase is followed by five more, six in all. The numbered category reaches
// Purchase_5 and the sixth purchase gets none, while sales and attribution reports go on for all
// six. The event for a first purchase is sent once, with the product that was bought first.
TEST_F(PurchaseTest, PurchasesAreReported) {
  Buy(Ids::GOLD_L);
  EXPECT_EQ(Hits(R"("category":"Purchase","action":"GemLarge","label":"Start")"), 1);
  EXPECT_EQ(Hits(R"("category":"Purchase_1","action":"GemLarge","label":"Level_0001","value":10)"), 1);
  EXPECT_EQ(Hits(R"("affiliation":"Android")"), 1);
  EXPECT_EQ(Hits(R"("itemName":"Box of Coins")"), 1);
  for (int i = 0; i < 5; i++) Buy(Ids::GOLD_S);
  EXPECT_EQ(Hits(R"("category":"Purchase_5")"), 1);
  EXPECT_EQ(Hits(R"("category":"Purchase_6")"), 0);
  EXPECT_EQ(Hits(R"("affiliation":"Android")"), 6);
  const auto campaigns = Service<Attribution>::As<LocalAttribution>();
  EXPECT_EQ(campaigns->Calls("ReportPurchase").size(), 6u);
  ASSERT_EQ(campaigns->Calls("ReportEvent").size(), 1u);
  EXPECT_EQ(campaigns->Calls("ReportEvent").back().ToText(),
            R"(ReportEvent("first_purchase",{"product":"GemLarge","tier":10,"source":"Test"}))");
}

// Signs as the store does.
class Signer {
 public:
  // Gives the public key as DER in Base64, the form in which Google Play hands it out. With a null
  // pointer i2d_PUBKEY allocates the buffer itself, so the bytes are copied before it is freed
  // with OPENSSL_free.
  std::string PublicKey() const {
    unsigned char* der = nullptr;
    const int size = i2d_PUBKEY(key.get(), &der);
    const std::string bytes(reinterpret_cast<char*>(der), static_cast<size_t>(size));
    OPENSSL_free(der);
    return Crypto::Base64(bytes);
  }
  std::string Sign(const std::string& text) const {
    const std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    // SHA-1 with RSA is the scheme of Google Play's purchase signatures. No context is passed for
    // the padding, so OpenSSL uses its default for RSA, PKCS #1 v1.5.
    EVP_DigestSignInit(context.get(), nullptr, EVP_sha1(), nullptr, key.get());
    // Goes in as the room available and comes back as the length used. A 2048-bit key gives 256
    // bytes, and the rest has to be cut off before encoding, or the trailing zeros would become
    // part of the signature.
    size_t size = 512;
    std::string signature(size, '\0');
    EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(signature.data()), &size,
                   reinterpret_cast<const unsigned char*>(text.data()), text.size());
    signature.resize(size);
    return Crypto::Base64(signature);
  }

 private:
  // Each signer makes its own key pair, so what the forger signs does not fit the store's public
  // key.
  std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key{EVP_RSA_gen(2048), EVP_PKEY_free};
};

// Once a public key is set, a purchase made before any signer is installed and one signed with the
// wrong key both bring nothing. The five seconds before each further purchase let the refused one
// run out, so that the next is not turned away for being too early. Only the last, signed with the
// matching key, brings its 2000 gems.
TEST_F(PurchaseTest, WithAKeyOnlySignedPurchasesCount) {
  const Signer store, forger;
  const int gems = Gems();
  QivBillingSettings::Instance()->googlePublicKey = store.PublicKey();
  Buy(Ids::GOLD_S);
  Shop()->sign = [&](const std::string& text) { return forger.Sign(text); };
  game.Run(5);
  Buy(Ids::GOLD_S);
  EXPECT_EQ(Gems(), gems);
  Shop()->sign = [&](const std::string& text) { return store.Sign(text); };
  game.Run(5);
  Buy(Ids::GOLD_S);
  EXPECT_EQ(Gems(), gems + 2000);
}

class ClosedStoreTest : public PurchaseTest {
 protected:
  // The store is closed before the game starts, so the first attempt to connect already fails.
  ClosedStoreTest() : PurchaseTest([] { Shop()->settings.isReachable = false; }) {}
};

TEST_F(ClosedStoreTest, TheGameConnectsAgainWhenTheInternetIsBack) {
  EXPECT_EQ(Billing()->LastConnectionStatus, "BillingManager: Failure Billing connection ");
  // A purchase without a connection must not leave billing waiting, or the one made after
  // reconnecting could be blocked.
  Buy(Ids::GOLD_S);
  EXPECT_FALSE(Billing()->IsProcessing);
  EXPECT_EQ(BillingManager::GetPrice(Ids::GOLD_S), "");
  int loaded = 0;
  BillingManager::BillingLoaded->Add([&] { loaded++; });
  Shop()->settings.isReachable = true;
  QivReachability::InternetAvailable->Raise();
  game.Run(2.2);
  EXPECT_EQ(loaded, 1);
  // Billing is connected by now, so a second notice that the internet is back must not load it
  // again.
  QivReachability::InternetAvailable->Raise();
  game.Run(2.2);
  EXPECT_EQ(loaded, 1);
  Buy(Ids::GOLD_S);
  EXPECT_GE(Gems(), 2000);
}

class AmazonTest : public PurchaseTest {
 protected:
  AmazonTest() : PurchaseTest([] { Platform::Profile().amazonStore = true; }) {}
};

TEST_F(AmazonTest, SubscriptionsAreSoldByTheirTerms) {
  List<std::string> awarded;
  BillingManager::ProductAwarded->Add([&](const std::string& product) { awarded.push_back(product); });
  Billing()->PurchaseRoyaltySubscription("Test");
  game.Step(3);
  // The store is asked for the name with the term, while the award, the subscription and the price
  // go by the pass's own id. The two have to be matched when the store answers.
  EXPECT_EQ(Shop()->Calls("Purchase").back().ToText(), R"(Purchase("royalty_pass_term"))");
  EXPECT_EQ(awarded, List<std::string>{Ids::ROYALTY_PASS});
  EXPECT_TRUE(BillingManager::IsSubscribedTo(Ids::ROYALTY_PASS));
  EXPECT_EQ(BillingManager::GetPriceForSubscription(Ids::ROYALTY_PASS), "$9.99");
  EXPECT_EQ(Hits(R"("affiliation":"Amazon")"), 1);
}

// Needs no running game, as it reads fixed tables. The numbers agree with the gems awarded above:
// tier 2 gives 2000, and tier 50 with its 12% bonus gives 50000 + 6000 = 56000. An unknown product
// has neither tier nor bonus.
TEST(ProductContentsTest, BonusesAndTiersFollowTheTables) {
  const struct {
    const char* product;
    int tier, bonus;
  } cases[] = {{Ids::GOLD_S, 2, 0},      {Ids::GOLD_M, 5, 0},       {Ids::GOLD_L, 10, 4},
               {Ids::GOLD_XL, 20, 6},    {Ids::GOLD_XXL, 50, 12},   {Ids::LEVELUP_1, 1, 0},
               {Ids::PRO_BUNDLE, 18, 0}, {Ids::CUPID_ISLAND, 0, 0}, {"gemsmall", 0, 0}};
  for (const auto& [product, tier, bonus] : cases) {
    EXPECT_EQ(BillingManager::GetTier(product), tier) << product;
    EXPECT_EQ(BillingManager::GetDiscountPercentage(product, true), bonus) << product;
  }
  EXPECT_EQ(BillingManager::GetMaximumPiggyCoinToBreak(), 500);
}

}  // namespace
