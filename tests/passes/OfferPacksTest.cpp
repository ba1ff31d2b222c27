/*
 * Plays the adventure supplies, the royal packs and the three in one with a simulated player,
 * store and clock, and checks when each is offered, what it gives and when it goes. A test brings
 * an offer either by the game's own conditions, moving the date and telling wins, or straight away
 * through a flag or a call on its manager. Buying runs through the local store, whose way of
 * paying is set before the tap, and the gifts are awaited before amounts are compared. The flows
 * hand the same opening and buying steps to INTERRUPT, together with the expected gain and a
 * record to compare.
 */
#include "PlayedLevel.h"
#include "PlayedOffers.h"
#include "analytics/LocalAnalytics.h"
#include "config/LevelPlayerPrefs.h"
#include "core/loading/QivSceneManager.h"
#include "core/time/QivEventManager.h"
#include "engine/culture/Culture.h"
#include "engine/culture/DeviceClock.h"
#include "events/timed/LevelNews.h"
#include "monetization/offers/IAPProductAdButton.h"
#include "passes/InGameEventsNotifier.h"
#include "passes/offers/AdventureSuppliesManager.h"
#include "passes/offers/RoyalPackManager.h"
#include "passes/offers/WelcomePackHandler.h"
#include "play/gameplay/GameplayController.h"

namespace {

// Each call asks for the instance anew, so no test keeps a manager over a restart of the game.
Ref<AdventureSuppliesManager> Supplies() { return AdventureSuppliesManager::Instance(); }
Ref<RoyalPackManager> CityPacks() { return RoyalPackManager::Instance(); }
Ref<WelcomePackHandler> ThreeInOne() { return WelcomePackHandler::Instance(); }

// Only tells the news of a win; nothing is played. The news names 64 whatever level the test
// opened the map at, and the unlocked level is not touched here, so a test that depends on it sets
// it itself.
void WinNewestLevel() {
  for (const auto moment : {LevelNews::Cleared, LevelNews::NewestWon}) LevelNews{moment, 64, 3}.Tell();
}

// --- adventure supplies

void OfferSupplies(Player& game) {
  // The flag is needed only while the player arrives. It is cleared at once, so that what a test
  // checks afterwards does not lean on it.
  Supplies()->IsTestActive = true;
  ArriveAgain(game);
  Supplies()->IsTestActive = false;
}

// Needs the popup open already, as OfferSupplies leaves it.
void BuySupplies(Player& game) {
  game.Tap("AdventureSuppliesPopup/Panel/Buy");
  WaitForGifts(game);
}

// Absences of 17, 16, 14 and 16 days follow each other. The first brings the offer and the second
// does not; were 14 days a return, the third would bring it again. It comes with the last 16
// instead, so 14 days are too short to count.
TEST(AdventureSuppliesTest, EverySecondReturnBringsTheOfferAfterFiveMinutesAndAWin) {
  std::optional<DateTime> back;
  Player game({.prepare = [&] {
    // Empty at the first start, which leaves the clock alone. At a restart the new day must be set
    // before the game looks at the date.
    if (back) DeviceClock::Set(*back);
  }});
  game.OpenMap(64);
  for (const auto& [days, isOffered] : {std::pair{17, true}, {16, false}, {14, false}, {16, true}}) {
    back = DeviceClock::UtcNow().AddDays(days);
    game.Restart();
    game.WaitForTitle();
    WinNewestLevel();
    // Holds in the offered rounds too: the win alone is not enough until the five minutes have
    // passed.
    EXPECT_FALSE(Supplies()->CanShow());
    game.MoveDate(TimeSpan::FromMinutes(5));
    EXPECT_EQ(Supplies()->CanShow(), isOffered) << days;
    if (!isOffered) continue;
    // 0.01 of a day is a little over 14 minutes, enough to be past an end after three days. The
    // offer runs out unbought, which is reported once in the first round and once in the fourth,
    // so reports from before a restart do not add up.
    game.MoveDate(TimeSpan::FromDays(3.01));
    game.Run(1);
    EXPECT_EQ(Reported("Non Purchase Expired"), 1);
  }
}

// The pack pays in three parts: 1250 gems at once, 1000 on the second claim, which makes 2250, and
// 750 on the third, which makes 3000.
TEST(AdventureSuppliesTest, ThreeClaimsComeOnTheirDays) {
  Player game;
  game.OpenMap(64);
  OfferSupplies(game);
  // Read once the offer is open, so that the differences below hold only what the pack gives.
  const int gems = ItemManager::Gems;
  BuySupplies(game);
  EXPECT_EQ(ItemManager::Gems - gems, 1250);
  EXPECT_TRUE(Shows(game, "Panel/Wait"));
  game.MoveDate(TimeSpan::FromDays(5));  // long after the offer's own end
  game.Run(1);
  TapAndWait(game, "AdventureSuppliesPopup/Panel/Close");  // collects
  WaitForGifts(game);
  EXPECT_EQ(ItemManager::Gems - gems, 2250);
  TapAndWait(game, "AdventureSuppliesPopup/Panel/Close");
  // Once the pack is bought the button stays for the claims still to come, but without a
  // countdown, as the offer's end no longer matters.
  EXPECT_TRUE(game.CanTap("Right/Supplies"));
  EXPECT_FALSE(Shows(game, "Supplies/Time"));
  // The five days before brought one claim, not two. The third is collected after a further day
  // and another arrival.
  game.MoveDate(TimeSpan::FromDays(1));
  ArriveAgain(game);
  TapAndWait(game, "AdventureSuppliesPopup/Panel/Collect");
  WaitForGifts(game);
  game.Run(1);
  EXPECT_EQ(ItemManager::Gems - gems, 3000);
  // With the last claim nothing is left to wait for, so the popup closes by itself and the button
  // goes too.
  EXPECT_FALSE(Shows(game, "AdventureSuppliesPopup"));
  EXPECT_FALSE(Shows(game, "Right/Supplies"));
}

TEST(AdventureSuppliesTest, APaymentAfterTheOffersEndCounts) {
  Player game;
  game.OpenMap(64);
  OfferSupplies(game);
  const int gems = ItemManager::Gems;
  // Has to be set before the tap. The purchase then stays open until PayDeferred is called.
  TheStore().settings.payment = LocalStore::Payment::Deferred;
  TapAndWait(game, "AdventureSuppliesPopup/Panel/Buy");
  // Four days outlast the offer, so its popup is gone when the money comes. The first 1250 gems
  // must be given all the same, and the pack must be active for its later claims.
  game.MoveDate(TimeSpan::FromDays(4));
  game.Run(2);
  EXPECT_FALSE(Shows(game, "AdventureSuppliesPopup"));
  TheStore().PayDeferred();
  WaitForGifts(game);
  EXPECT_EQ(ItemManager::Gems - gems, 1250);
  EXPECT_TRUE(Supplies()->IsActive());
}

TEST(AdventureSuppliesTest, APaymentWhileThePopupClosesLeavesNoCrateOverTheNextOne) {
  Player game;
  game.OpenMap(64);
  OfferSupplies(game);
  TheStore().settings.payment = LocalStore::Payment::Deferred;
  TapAndWait(game, "AdventureSuppliesPopup/Panel/Buy");
  // A bare Tap, without the wait that TapAndWait adds, so that the payment falls into the time in
  // which the popup is closing.
  game.Tap("AdventureSuppliesPopup/Panel/Close");
  TheStore().PayDeferred();
  WaitForGifts(game);
  TapAndWait(game, "Right/Supplies");
  // CanTap and not Shows: a crate left lying over the popup would leave the button visible but out
  // of reach.
  EXPECT_TRUE(game.CanTap("AdventureSuppliesPopup/Panel/Close"));
}

// One pack is worth 1250 + 1000 + 750 = 3000 gems, so two make 6000. Both first parts come with
// the purchases, the 1750 left of the first pack with the next arrival, and the 1750 of the second
// over the two days in the loop.
TEST(AdventureSuppliesTest, WhoPaysTwiceGetsTwoWholePacks) {
  Player game;
  game.OpenMap(64);
  WaitForArrival(game);
  const int gems = ItemManager::Gems;
  for (int pack = 1; pack <= 2; pack++) {
    // Goes straight to the billing, past the popup, so the second purchase comes while the first
    // pack still has claims open.
    BillingManager::Instance()->Purchase(ProductIds::ADVENTURE_SUPPLIES, "Test");
    game.Run(5);
  }
  ArriveAgain(game);  // brings what was left of the first
  for (int day = 2; day <= 3; day++) {
    game.MoveDate(TimeSpan::FromDays(1));
    Supplies()->ClaimReward();
    WaitForGifts(game);
  }
  EXPECT_EQ(ItemManager::Gems - gems, 6000);
}

// --- royal packs

TEST(RoyalPackTest, ThePacksComeInTurnByWhatThePlayerHasSpent) {
  // The expected packs for the counts 1 to 4 stand in one string, each name with a space after it,
  // as the loop below builds it.
  struct Case {
    int level, tier;
    std::string packs;
  };
  Player game;
  game.WaitForTitle();
  // Four groups of three packs, chosen by level and tier. The rows stand close to the bounds:
  // level 40 against 41 at tier 11, and tier 10 against 11 at level 41.
  for (const Case& one : {Case{40, 0, "RioDeJaneiro HawaMahalPack GatewayofIndiaPack RioDeJaneiro "},
                          {40, 11, "LondonPack KolnCathedralPack AutobahnPack LondonPack "},
                          {41, 10, "LasVegasPack SanFranciscoPack BrazilMusicPack LasVegasPack "},
                          {41, 11, "LosAngelesPack KolnCathedralPack AutobahnPack LosAngelesPack "}}) {
    LevelPlayerPrefs::SetMaxUnlockedLevel(one.level);
    LocalAnalytics::Instance()->LocalData()->TierValue = one.tier;
    std::string packs;
    // Counts begin at 1, and the fourth shows the turn starting over: at level 40 and tier 0 count
    // 4 gives RioDeJaneiro, as count 1 did.
    for (int count = 1; count <= 4; count++) packs += RoyalPackManager::GetPackIDForCount(count) + " ";
    EXPECT_EQ(packs, one.packs);
  }
}

TEST(RoyalPackTest, APackShowsItselfOnceOutsideTheFestivalsAndLastsTwoDays) {
  Player game;
  game.LetGreet("royal pack");
  game.WaitForTitle();
  game.SetDate(DateTime(2024, 12, 22));
  game.OpenMap(33);
  WinNewestLevel();
  game.Run(300);
  // The level has been won and time has passed, so it is the date in December that holds the pack
  // back.
  EXPECT_FALSE(CityPacks()->TryTrigger());
  game.SetDate(DateTime(2025, 4, 7));
  game.SeeGreetings();  // a year has passed, which brings a crown
  ArriveAgain(game);
  // 4000 coins without a Fireball is the content of RioDeJaneiro, the first in turn for a low
  // level and no tier; its flow below expects the same.
  EXPECT_EQ(TextOf(game, "RoyalPackPopup/Panel/Coins/Count"), "4000");
  EXPECT_FALSE(Shows(game, "Gifts/Fireball"));
  TapAndWait(game, "RoyalPackPopup/Panel/Close");
  game.MoveDate(TimeSpan::FromHours(30));
  WinNewestLevel();
  // After 30 of its 48 hours the first pack still runs, and a win must not start the next one over
  // it.
  EXPECT_FALSE(CityPacks()->TryTrigger());

  // The map is made anew, as after the love tale.
  const auto oldMap = ShowAdPopup::Instance();
  MapGameSceneTransitioner::Instance()->GoToMapFromLovetaleScene();
  game.WaitForCurtain();
  // The reference turns false when its object is destroyed. This makes sure the old map is really
  // gone, else the rest would be played on it and show nothing about a new one.
  ASSERT_FALSE(oldMap);
  WaitForArrival(game);
  if (game.CanTap("Panel/Later")) TapAndWait(game, "Panel/Later");  // a request for a rating
  game.MoveDate(CityPacks()->GetRemainingTime() - TimeSpan::FromMinutes(10));
  TapAndWait(game, "Right/Royal Pack");
  EXPECT_TRUE(Shows(game, "RoyalPackPopup"));
  game.Pause();
  // Only ten minutes were left, so the pack ends while the game is paused with the popup open. On
  // return both the popup and the button have to go.
  game.MoveDate(TimeSpan::FromHours(3));
  game.Resume();
  game.Run(1);
  EXPECT_FALSE(Shows(game, "RoyalPackPopup"));
  EXPECT_FALSE(Shows(game, "Right/Royal Pack"));
  // With the first pack over the next may start at once, and it is the second of the same group.
  EXPECT_TRUE(CityPacks()->TryTrigger());
  EXPECT_EQ(CityPacks()->GetCurrentActivePackID(), "HawaMahalPack");
  game.Run(1);
}

TEST(OffersWithoutStoreTest, ATapOnBuySaysWhyNothingIsBought) {
  // Set before the game starts, so that it finds no store from the beginning.
  Player game({.prepare = [] { TheStore().settings.isReachable = false; }});
  game.OpenMap(64);
  // WaitForArrival cannot be used here: it also waits for the billing to connect, which does not
  // happen without a store.
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  Supplies()->IsTestActive = true;
  ASSERT_TRUE(Supplies()->CanShow());
  CityPacks()->ActivateNextPack();
  for (const char* offer : {"Right/Supplies", "Right/Royal Pack"}) {
    TapAndWait(game, offer);
    TapAndWait(game, "Panel/Buy");
    EXPECT_TRUE(game.CanTap("QivDialogUI/Panel/Close")) << offer;
    // Leaves the dialog and the offer under it, so that the next button on the map is free to tap.
    ASSERT_TRUE(game.BackOut());
  }
}

// --- three in one

void StartThreeInOne(Player& game) {
  // The event is started by a call instead of by the luck of an arrival. The popup is left open,
  // as the callers expect.
  WaitForArrival(game);
  ThreeInOne()->Start3In1OfferEvent();
  TapAndWait(game, "Right/Three In One");
}

TEST(ThreeInOneTest, ItComesAboveLevelFortyWhenNoOtherPackIsOnOffer) {
  Player game;
  game.LetGreet("three in one");
  game.OpenMap(40);
  WaitForArrival(game);
  // A reference, so an assignment changes what the button itself advertises.
  std::string& advertised = ThreeInOne()->IAPProductAdButton->productToShow;
  advertised = ProductIds::GOLD_S;
  // Here the level holds the event back, as 40 is not yet above forty. At 42 the welcome pack on
  // the button does.
  EXPECT_FALSE(ThreeInOne()->CanStart3In1Event());
  LevelPlayerPrefs::SetMaxUnlockedLevel(42);
  advertised = ProductIds::WELCOME_PACK;
  EXPECT_FALSE(ThreeInOne()->CanStart3In1Event());
  // One arrival may not bring the offer, so several are tried. The limit of 20 lets the test fail
  // instead of running on for ever.
  for (int arrivals = 0; arrivals < 20 && !Shows(game, "ThreeInOnePopup"); arrivals++) ArriveAgain(game);
  EXPECT_EQ(Reported("Triggered"), 1);
  EXPECT_FALSE(Shows(game, "Right/Offer"));

  // Another product leaves it open.
  BillingManager::Instance()->Purchase(ProductIds::GOLD_S, "Test");
  WaitForGifts(game);
  TapAndWait(game, "ThreeInOnePopup/Panel/Close");
  std::string showings;
  // The number counts wins, while the news names 64 each time. The offer comes back after 20, 40
  // and 60 wins but not after 80, so three times in all.
  for (int level = 1; level <= 80; level++) {
    WinNewestLevel();
    if (ThreeInOne()->CanResurface3In1Offer()) showings += std::to_string(level) + " ";
  }
  EXPECT_EQ(showings, "20 40 60 ");

  game.MoveDate(TimeSpan::FromHours(49));
  game.Restart();
  game.WaitForTitle();
  game.GoToMap();
  EXPECT_TRUE(Shows(game, "Right/Offer"));
  // 168 hours are a full week until the next one may come. The tolerance of 0.1 hours, six
  // minutes, covers the time played since the wait began.
  EXPECT_NEAR(QivEventManager::Instance()->GetTimeRemaining(WelcomePackHandler::EVENT_READY_KEY).TotalHours(), 168,
              0.1);
}

TEST(ThreeInOneTest, OnePackEndsItAndAStoreThatTakesItsTimeLocksNobodyIn) {
  Player game;
  game.OpenMap(43);
  StartThreeInOne(game);
  TheStore().settings.payment = LocalStore::Payment::Deferred;
  TapAndWait(game, "ThreeInOnePopup/Panel/Pack 1/Buy");
  // This tap needs a button that works while the payment is still open. The payment then arrives
  // with the popup closed, and still ends the event for all three packs.
  TapAndWait(game, "ThreeInOnePopup/Panel/Close");
  TheStore().PayDeferred();
  WaitForGifts(game);
  EXPECT_FALSE(Shows(game, "Right/Three In One"));
}

TEST(InGameEventsTest, WhoSubscribesTwiceIsCalledOnce) {
  Driver game;
  int stars = 0;
  // Kept in one Action and handed over each time, so that the notifier can know the subscriber
  // again.
  const Action<int> count = [&](int won) { stars += won; };
  InGameEventsNotifier::SubscribeToLevelWon(count);
  InGameEventsNotifier::SubscribeToLevelWon(count);
  InGameEventsNotifier::OnLevelWon(3);
  InGameEventsNotifier::UnsubscribeToLevelWon(count);
  // One unsubscribing is enough after two subscriptions. The total stays 3; it would be 6 if the
  // first win counted twice and 5 if this one still arrived.
  InGameEventsNotifier::OnLevelWon(2);
  EXPECT_EQ(stars, 3);
}

// --- interruptions

Flow ThreeInOneFlow(const std::string& name, const std::string& card, const std::string& gain) {
  return {.name = name,
          .level = 43,
          .open = StartThreeInOne,
          .play =
              [card](Player& game) {
                // The card is captured by value, as the lambda runs after ThreeInOneFlow has
                // returned and a reference would point to nothing.
                game.Tap("ThreeInOnePopup/Panel/" + card + "/Buy");
                WaitForGifts(game);
              },
          .gain = gain,
          .record = [] { return std::to_string(WelcomePackHandler::ThreeInOneOfferShownIndex); },
          .killsOnly = card != "All"};
}

std::string SuppliesRecord() { return std::to_string(Supplies()->CurrentData().NextDayIndex); }

// The whole set gives the sum of the three packs: 3000 + 5000 + 8000 = 16000 coins and 60 + 120 =
// 180 of endless lives. Change one pack and the line for all three has to follow.
INTERRUPT(OfferPacks, ThreeInOneFlow("FirstOfThree", "Pack 1", "Bomb +3, coins +3000"),
          ThreeInOneFlow("SecondOfThree", "Pack 2", "Magic +4, coins +5000, endless lives +60"),
          ThreeInOneFlow("ThirdOfThree", "Pack 3", "Arrow +5, Fireball +5, Splash +5, coins +8000, endless lives +120"),
          ThreeInOneFlow("AllThree", "All",
                         "Arrow +5, Bomb +3, Fireball +5, Magic +4, Splash +5, coins +16000, endless lives +180"),
          {.name = "Supplies",
           .open = OfferSupplies,
           .play = BuySupplies,
           .gain = "Arrow +1, Bomb +1, Magic +1, Splash +1, coins +1250, ten shots +10",
           .record = SuppliesRecord},
          {.name = "SecondDayOfSupplies",
           .open =
               [](Player& game) {
                 // Buying belongs to the opening here, so the expected gain holds the second day
                 // alone: 1000 coins, the step from 1250 to 2250 in the claims test.
                 OfferSupplies(game);
                 BuySupplies(game);
                 game.MoveDate(TimeSpan::FromDays(1));
                 game.Run(1);
               },
           .play =
               [](Player& game) {
                 game.Tap("AdventureSuppliesPopup/Panel/Collect");
                 WaitForGifts(game);
               },
           .gain = "Bomb +4, coins +1000, endless lives +30",
           .record = SuppliesRecord,
           .killsOnly = true});

Flow CityFlow(const std::string& pack, int coins, int boosts, int fireballs, int minutes) {
  // A pack without fireballs must not name them at all. RioDeJaneiro gives "Arrow +6, Bomb +6,
  // Magic +6, coins +4000, endless lives +30".
  const std::string fire = fireballs > 0 ? Format("Fireball +{0}, ", fireballs) : "";
  return {.name = pack,
          .open =
              [pack](Player& game) {
                WaitForArrival(game);
                CityPacks()->ActivateNextPack();
                // ActivateNextPack starts whichever pack is in turn. Its name is replaced before
                // the popup opens, so each pack can be tried without playing through those before
                // it.
                CityPacks()->saveData->CurrentActivePackID = pack;
                TapAndWait(game, "Right/Royal Pack");
              },
          .play =
              [](Player& game) {
                game.Tap("RoyalPackPopup/Panel/Buy");
                WaitForGifts(game);
                EXPECT_FALSE(Shows(game, "Right/Royal Pack")) << "it is sold once";
              },
          .gain = Format("Arrow +{0}, Bomb +{0}, {1}Magic +{0}, coins +{2}, endless lives +{3}", boosts, fire, coins,
                         minutes),
          .record = [] { return CityPacks()->GetCurrentActivePackID(); },
          .killsOnly = pack != ProductIds::ROYAL_PACK_A};
}

INTERRUPT(RoyalPacks, CityFlow("LasVegasPack", 4000, 6, 6, 30), CityFlow("RioDeJaneiro", 4000, 6, 0, 30),
          CityFlow("HawaMahalPack", 1250, 2, 2, 15), CityFlow("GatewayofIndiaPack", 1250, 2, 2, 15),
          CityFlow("SanFranciscoPack", 3000, 5, 5, 30), CityFlow("BrazilMusicPack", 3000, 5, 5, 30),
          CityFlow("LosAngelesPack", 12000, 12, 12, 30), CityFlow("LondonPack", 12000, 12, 0, 30),
          CityFlow("KolnCathedralPack", 8000, 8, 8, 30), CityFlow("AutobahnPack", 8000, 8, 8, 30));

}  // namespace
