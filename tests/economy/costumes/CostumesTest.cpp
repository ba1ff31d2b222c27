/*
 * Plays the wardrobe and the costume pack: the lesson, prices, videos, perks, the royal gift, the
 * cloud, and what a pack may draw. Costumes are numbered from 0 to 29, the heroine's first and the
 * prince's from 15 on. The tests give costumes directly, tap through the screens, and compare the
 * numbers owned as one text. Which costume a pack brings depends on how many are owned, so many
 * tests choose that count first. Restarts and late payments show that nothing is lost or given
 * twice.
 */
#include <gtest/gtest.h>

#include <set>

#include "Interruptions.h"
#include "PlayedLevel.h"
#include "characters/cast/CharacterItem.h"
#include "characters/cast/LevelCharacterManager.h"
#include "characters/themes/BubbleThemeManager.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/Extensions.h"
#include "core/storage/QivJsonConvert.h"
#include "core/time/QivUnbiasedTime.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/costumes/CostumePackUI.h"
#include "engine/animation/SkeletonView.h"
#include "engine/base/Random.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "monetization/store/BillingManager.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "services/Services.h"
#include "services/ads/LocalAds.h"
#include "services/store/LocalStore.h"
#include "ui/lookups/SpineLoader.h"
#include "ui/texts/QivText.h"

namespace {

constexpr auto heroine = CharacterTheme::PlrCharacter_1, prince = CharacterTheme::PlrCharacter_2;

Ref<CostumePackManager> Wardrobe() { return CostumePackManager::Instance(); }
int Count(BoostType boost) { return BoostManager::Instance()->GetBoostCount(boost); }

// Splits the common number into figure and place: 20 is the prince's place 5, and 4 the heroine's
// place 4.
void Own(std::initializer_list<int> indices) {
  for (const int index : indices) Wardrobe()->AddCostumeData(index % 15, index < 15 ? heroine : prince);
}

// Lists the numbers in ascending order with a space between them, whatever the order in which they
// came. Nothing owned gives an empty text.
std::string Owned() {
  std::string owned;
  for (int index = 0; index < 30; index++) {
    if (Wardrobe()->C_Data.Owns(Costume::FromIndex(index))) owned += (owned.empty() ? "" : " ") + std::to_string(index);
  }
  return owned;
}

void WaitForCard(PlayedMap& game, const std::string& screen) {
  // The blocker has to appear before its end can be awaited. Without the first wait the second
  // would be met at once, before the card has even begun.
  game.RunUntil([&] { return game.Find(screen + "/Blocker")->IsActive(); });
  game.RunUntil([&] { return !game.Find(screen + "/Blocker")->IsActive(); });
  game.Run(1);
}

void OpenPack(PlayedMap& game) {
  game.RunUntil(BillingManager::IsBillingConnected);
  game.TapWhenShown("Tabs/Shop");
  game.Run(1);
  // The pack may lie outside the visible part of the shop, so the list is dragged at most five
  // times until it can be tapped.
  for (int i = 0; i < 5 && !game.CanTap("Content/Costume Pack"); i++) {
    game.Drag(Vector2(360, 400), Vector2(360, 650), 1);
    game.Run(1);
  }
  game.Tap("Content/Costume Pack");
  game.Run(1);
}

class CostumesTest : public testing::Test {
 protected:
  CostumesTest() { game.WaitForTitle(); }
  void OpenWardrobe(int level) {
    game.OpenMap(level);
    Tap("Errands/Profile");
  }
  void Tap(const std::string& path) {
    game.TapWhenShown(path);
    // Gives the screen time to settle, as many tests read texts right after a tap.
    game.Run(0.6);
  }
  bool Shows(const std::string& path) const {
    // An object that was found may still be hidden by a parent, so the whole tree above it counts.
    const auto object = game.Find(path);
    return object && object->IsActiveInTree();
  }
  std::string Text(const std::string& path) const { return game.Get<QivText>(path)->Get(); }

  Player game;
};

// --- the wardrobe

TEST_F(CostumesTest, TheLessonGivesACostumeThatIsWornInTheNextLevel) {
  game.LetGreet("costumes");
  game.OpenMap(19);
  game.Run(2);
  EXPECT_FALSE(Shows("Profile/Lesson"));
  // Counted before the lesson, since only the difference shows what the perk paid.
  const int magic = Count(BoostType::Magic);
  game.ComeBackFrom(19);
  Tap("Profile/Lesson/Duplicate");
  for (int step = 1; step <= 9; step++) {
    // Waits until the step can really be tapped, so that the back button is pressed while the step
    // is on screen.
    game.RunUntil([&] { return game.CanTap("Lesson/" + std::to_string(step) + "/Go"); });
    game.PressBack();  // doesn't end it
    Tap("Lesson/" + std::to_string(step) + "/Go");
  }
  EXPECT_EQ(Owned(), "4");
  EXPECT_EQ(Count(BoostType::Magic) - magic, 1);
  EXPECT_EQ(Text("Progress/Bar/Label"), "0/20");
  // The other popups of the map wait until the wardrobe is closed.
  EXPECT_FALSE(ShowAdPopup::Instance()->popupShowed);
  Tap("CostumeSelectionPopUp/Panel/Close");
  EXPECT_TRUE(ShowAdPopup::Instance()->popupShowed);

  game.PlayUntil(Player::IsLevelRunning, 60);
  // Costume 4 wears the skin Dress-05, as skins count from one.
  EXPECT_EQ(LevelCharacterManager::Instance()
                ->selectedCharacter->gameObject->GetBelow<SkeletonView>(Search::InactiveToo)
                ->Skin(),
            "Dress-05");
}

TEST(CostumeLesson, EndsWhenACostumeComesFromElsewhereMeanwhile) {
  // Once another costume arrives during the third step, and once the very one that the lesson
  // gives. That one must not be counted twice, and costume 4 is worn at the end in both cases.
  for (const auto& [brought, owned] : {std::pair{16, "4 16"}, {4, "4"}}) {
    Player game;
    game.LetGreet("costumes");
    game.OpenMap(22);
    game.TapWhenShown("Profile/Lesson/Duplicate");
    for (int step = 1; step <= 9; step++) {
      if (step == 3) Own({brought});
      game.TapWhenShown("Lesson/" + std::to_string(step) + "/Go");
    }
    game.TapWhenShown("CostumeSelectionPopUp/Panel/Close");
    EXPECT_EQ(Owned(), owned);
    EXPECT_EQ(Costume::Worn().Index(), 4);
  }
}

TEST_F(CostumesTest, WhoFindsTheWardrobeFirstIsNotSentThereAgain) {
  game.LetGreet("costumes");
  game.OpenMap(21);
  // Taps the wardrobe before the lesson has pointed to it; the steps then run inside it, and the
  // pointer must not follow later.
  game.RunUntil([&] { return game.CanTap("Errands/Profile"); });
  ASSERT_FALSE(Shows("Profile/Lesson"));
  game.Tap("Errands/Profile");
  for (int step = 1; step <= 9; step++) Tap("Lesson/" + std::to_string(step) + "/Go");
  Tap("CostumeSelectionPopUp/Panel/Close");
  EXPECT_TRUE(ShowAdPopup::Instance()->popupShowed);
  EXPECT_FALSE(Shows("Profile/Lesson"));
}

TEST_F(CostumesTest, WhatIsForSaleFollowsFromLevelGemsAndPack) {
  Own({10});
  ItemManager::Instance()->AddGems(2500, ReasonLabel::Testing);
  OpenWardrobe(50);
  EXPECT_FALSE(Shows("Cells/8"));
  Tap("Cells/10");
  Tap("CostumeSelectionPopUp/Panel/Prince");  // his costs nothing, but is not for sale
  EXPECT_FALSE(Shows("Cells/10"));
  EXPECT_EQ(Text("Plain Offer/Buy/Label"), "1000");
  // The costume on offer becomes owned while its price is still shown. The tap on the old price
  // must not take the 1000 gems.
  Own({15});  // from his other phone, while he looks at the price
  Tap("Plain Offer/Buy");
  EXPECT_EQ(*ItemManager::Gems, 2500);

  // Below its level a costume offers neither a purchase nor a video, only the level it needs.
  Tap("Cells/9");
  EXPECT_EQ(Text("Details/Unlock"), "Unlocks at level 70");
  EXPECT_FALSE(game.CanTap("Details/Offer/Buy"));
  EXPECT_FALSE(Shows("Details/Offer/Video"));
  // This one costs 3000 and the wallet holds 2500. The button can still be tapped, but it leads to
  // the shop and leaves gems and costumes as they were.
  Tap("Cells/5");
  EXPECT_TRUE(Shows("Details/Offer/Buy/Too Dear"));
  Tap("Details/Offer/Buy");
  game.Run(1);
  EXPECT_FALSE(Shows("CostumeSelectionPopUp"));
  EXPECT_FALSE(PaginationTabController::Instance()->IsMapOpen());
  EXPECT_EQ(Owned(), "10 15");
  EXPECT_EQ(*ItemManager::Gems, 2500);
}

// The footer is locked until then, so the shop comes to the player.
TEST_F(CostumesTest, WhoCannotPayFindsTheShopAlsoBeforeTheArrivalIsOver) {
  OpenWardrobe(50);
  PaginationTabController::Instance()->TapAllowed = false;
  Tap("Cells/5");
  Tap("Details/Offer/Buy");
  // With the footer locked the shop page can't be opened, so the shop has to appear as a popup
  // with its own close button.
  game.RunUntil([&] { return game.CanTap("ShopUI/Center/Close"); });
}

TEST_F(CostumesTest, VideosUnlockACostumeWithAWaitBetweenThem) {
  OpenWardrobe(33);
  Tap("Cells/1");
  // A video that is broken off doesn't count, so the label stays at 0/2.
  Service<Ads>::As<LocalAds>()->isWatchedToTheEnd = false;
  Tap("Plain Offer/Video");
  game.Run(3);
  EXPECT_EQ(Text("Plain Offer/Video/Label"), "0/2");
  Service<Ads>::As<LocalAds>()->isWatchedToTheEnd = true;
  // Lets the wait between two videos pass before the next attempt.
  game.Run(20);
  Tap("Plain Offer/Video");
  game.RunUntil([&] { return Text("Plain Offer/Video/Label") == "1/2"; });
  EXPECT_FALSE(game.CanTap("Plain Offer/Video"));
  game.Run(20);
  Tap("Plain Offer/Video");
  WaitForCard(game, "CostumeSelectionPopUp");
  // Two full videos unlock costume 1, and the count is stored under the figure and the cell.
  EXPECT_EQ(Owned(), "0 1");
  EXPECT_EQ(Preferences::GetInt("PlrCharacter_1AdCount_Cell_1"), 2);
  Tap("Details/Equip");
  EXPECT_EQ(Costume::Worn().Index(), 1);
}

TEST_F(CostumesTest, TheWaitForVideosGrowsUntilALevelEnds) {
  // Each call starts a new wait and returns its length, so the calls in the loop themselves make
  // it grow.
  const auto wait = [] {
    Wardrobe()->SetAdCoolDown();
    return std::lround(Wardrobe()->GetAdTimeRemaining().TotalSeconds());
  };
  // The wait rises to 30 seconds and stays there, which is why 30 stands twice.
  for (const int seconds : {2, 5, 10, 15, 20, 25, 30, 30}) EXPECT_EQ(wait(), seconds);
  PlayedLevel::Enter(game, 3);
  game.Run(8);
  PlayedLevel::ReachGoal();
  game.RunUntil([] { return LevelPlayerPrefs::GetScore(3) > 0; }, 90);
  // The finished level resets the row, so the next wait is 2 seconds again and not 30.
  EXPECT_EQ(wait(), 2);
}

TEST_F(CostumesTest, ThePerkPaysOnceAtItsLevelTarget) {
  // Costume 20 is the prince's place 5 and hence his Skin06, which is put on next.
  Own({20});
  const auto themes = BubbleThemeManager::Instance();
  themes->SetCharacterSkin(prince, CharacterSkin::Skin06);
  // One level short of the target of 20; the level completed below reaches it.
  themes->TesterAddGrind(19);
  OpenWardrobe(50);
  const int bombs = Count(BoostType::Bomb);
  EXPECT_EQ(Text("Progress/Bar/Label"), "19/20");
  themes->OnNewLevelCompleted();
  // The first opening pays the bomb and sets the bar back. The second must find nothing left to
  // pay, so the difference stays at 1.
  for (int opening = 0; opening < 2; opening++) {
    Tap("CostumeSelectionPopUp/Panel/Close");
    Tap("Errands/Profile");
    game.Run(5);
    EXPECT_EQ(Text("Progress/Bar/Label"), "0/20");
    EXPECT_EQ(Count(BoostType::Bomb) - bombs, 1);
  }
}

TEST_F(CostumesTest, AChangeOfCostumeTakesTheTimedPerkBackAndALockedBoostPaysNothing) {
  Own({9, 7});
  BubbleThemeManager::Instance()->SetCharacterSkin(heroine, CharacterSkin::Skin10);
  OpenWardrobe(80);
  const auto minutesLeft = [] {
    return BoostManager::Instance()->GetTimeRemainingForInfiniteBoost(BoostType::Infinite_Arrow).TotalMinutes();
  };
  // The second call comes within the wait of 24 hours and must not add another 30 minutes.
  for (int i = 0; i < 2; i++) Wardrobe()->GiveReward(game.Find("Details"));
  game.Run(6);
  EXPECT_NEAR(minutesLeft(), 30, 0.5);
  EXPECT_NEAR(Wardrobe()->GetCoolDownTimeForCostume(9, heroine).TotalHours(), 24, 0.1);
  Tap("Cells/7");
  Tap("CostumeWarningPopUp/Panel/Continue");
  EXPECT_EQ(Costume::Worn().Index(), 7);
  // The timed boost belongs to the costume that earned it and ends when another is put on.
  EXPECT_LT(minutesLeft(), 0.2);
  EXPECT_EQ(Text("CostumeSelectionPopUp/Panel/Toast/Text"), "at level 100 to activate the perk.");
  // The boost of costume 7 is still locked at level 80, so its perk isn't paid and no wait is
  // started. The remaining time is then below zero.
  EXPECT_LT(Wardrobe()->GetCoolDownTimeForCostume(7, heroine), TimeSpan());
}

TEST_F(CostumesTest, TheRoyalCostumeGoesWithItsPassUnlessItWasBought) {
  game.OpenMap(33);
  game.Run(2);
  Wardrobe()->GiveRoyaltyPassGift();
  WaitForCard(game, "CostumeSelectionPopUp");
  EXPECT_EQ(Costume::Worn().Index(), 3);
  Wardrobe()->ClearRoyaltyPassGift();
  // Costume 3 was only lent by the pass and goes with it.
  EXPECT_EQ(Owned(), "0");
  // Now it is owned before the gift comes, so the end of the pass must leave it.
  Own({3});
  Wardrobe()->GiveRoyaltyPassGift();
  Wardrobe()->ClearRoyaltyPassGift();
  EXPECT_EQ(Owned(), "0 3");
}

TEST_F(CostumesTest, EveryCostumeHasClothesOfItsOwn) {
  // A set keeps equal pictures once, so two costumes that share a body would leave fewer than 30.
  std::set<const Sprite*> clothes;
  for (int index = 0; index < 30; index++) {
    const Costume costume = Costume::FromIndex(index);
    const auto figure = SpineLoader::Instance()->GetSkeletonData(costume.character);
    clothes.insert(figure->PictureOf(*figure->FindPiece(Extensions::GetSkinName(costume.Skin()), "body")));
  }
  // Costumes without a picture would all meet in one null entry; it is removed so that it can't
  // pass for clothes.
  clothes.erase(nullptr);
  EXPECT_EQ(clothes.size(), 30u);
}

TEST_F(CostumesTest, TheCloudAddsCostumesAndGivesItsPerkTimesToAFreshDevice) {
  EXPECT_FALSE(CostumePackServerObject::OfPlayer().C_Duvessa);
  Own({2});
  // An empty answer from the server must not take away costume 2, which is owned on the device.
  Wardrobe()->DataRetrievedFromServer({});
  // Lies at second 30 of the minute before: at 12:05:20 it gives 12:04:30.
  const DateTime now = QivUnbiasedTime::UtcNow(), paid = now.AddSeconds(-now.Second() - 30);
  // The lists of costumes are shorter than 15 on purpose; places that are missing count as not
  // owned and don't remove anything.
  CostumePackServerObject cloud{List<bool>{true}, List<bool>{false, true}, List<DateTime>(15, paid),
                                List<DateTime>(15, paid)};
  Wardrobe()->DataRetrievedFromServer(
      QivJsonConvert::Deserialize<CostumePackServerObject>(QivJsonConvert::Serialize(cloud)));
  // The first answer has already filled the perk times, so this later one must not replace them.
  // If it did, the heroine's wait would be about 28 hours and not 48.
  cloud.Perk_Duvessa = List<DateTime>(15, paid.AddHours(-20));
  Wardrobe()->DataRetrievedFromServer(cloud);
  game.Step();
  // The game is killed after a single step, so whatever came from the cloud must be stored by
  // then.
  game.KillAndRestart();
  game.WaitForTitle();
  EXPECT_EQ(Owned(), "0 2 16");
  EXPECT_NEAR(Wardrobe()->GetCoolDownTimeForCostume(14, heroine).TotalHours(), 48, 0.1);
  EXPECT_NEAR(Wardrobe()->GetCoolDownTimeForCostume(14, prince).TotalHours(), 24, 0.1);
}

// --- the pack

TEST_F(CostumesTest, ThePackPicksByTheCountOwned) {
  // At these counts the draw is fixed as long as the costume is not yet owned.
  for (const auto [count, index] : {std::pair{1, 0}, {4, 10}, {12, 13}, {20, 14}}) {
    EXPECT_EQ(Wardrobe()->GetCostumeIndex(count), index) << count;
  }
  // A fixed seed makes the draws repeatable, and the tolerances below allow for chance.
  Random::Seed(3);
  std::map<int, int> rare;
  std::set<int> premium;
  // At a count of 5 a plain costume is drawn. Twelve remain, as the 0, 1, 15 and 16 of the first
  // pack are left out, and the heroine's 2 comes four times as often as the prince's 22.
  for (int i = 0; i < 8600; i++) rare[Wardrobe()->GetCostumeIndex(5)]++;
  // At 8 and 27 a premium one is drawn, from places 8 to 14 of either figure. Of these 14 the
  // three with fixed counts, 10, 13 and 14, are left out, which leaves 11.
  for (int i = 0; i < 300; i++) premium.insert(Wardrobe()->GetCostumeIndex(i % 2 ? 8 : 27));
  EXPECT_EQ(rare.size(), 12u);
  EXPECT_NEAR(rare[2], 1200, 120);
  EXPECT_NEAR(rare[22], 300, 70);
  EXPECT_EQ(premium, (std::set{8, 9, 11, 12, 23, 24, 25, 26, 27, 28, 29}));

  // When the fixed costume of a count is already owned, the draw falls back on the other premium
  // ones.
  Own({10, 13, 14});
  for (const int count : {4, 12, 20}) {
    std::set<int> drawn;
    for (int i = 0; i < 100; i++) drawn.insert(Wardrobe()->GetCostumeIndex(count));
    EXPECT_TRUE(std::ranges::includes(premium, drawn)) << "a full bar promises one, at " << count;
  }

  Wardrobe()->UnlockAllCostume();
  // With a single costume missing it must come at every count, even where a premium one would be
  // due.
  Wardrobe()->LockDuvessaCostume(1);
  for (const int count : {2, 4, 12, 20, 29}) {
    EXPECT_EQ(Wardrobe()->GetCostumeIndex(count), 1) << "a pack always brings a new one";
  }
  // The bar fills in quarters after each full one: 5 owned show a quarter, 7 three quarters and 8
  // a full bar. At 27 it is full too.
  for (const auto [owned, share] : {std::pair{2, 0.0f}, {4, 1}, {5, 0.25f}, {7, 0.75f}, {8, 1}, {27, 1}}) {
    EXPECT_EQ(CostumePackUI::Progress(owned), share) << owned;
  }
}

TEST_F(CostumesTest, TheFirstPackIsFreeAndTheNextIsBought) {
  game.LetGreet("costumes");
  game.OpenMap(19);
  game.Run(2);
  // Set directly, so the pack can be opened without playing the levels in between.
  LevelPlayerPrefs::SetMaxUnlockedLevel(20);
  Wardrobe()->OpenCostumeStoreProfile({});
  Tap("CostumeInfoPopUp/Panel/Okay");
  EXPECT_EQ(Text("CostumeUI/Panel/Buy/Label"), "Free");
  EXPECT_FALSE(Shows("CostumeUI/Panel/Chance")) << "it holds no premium costume";
  game.TapWhenShown("CostumeUI/Panel/Buy");
  WaitForCard(game, "CostumeUI");
  // The free pack brings four costumes at once but no gems, unlike the bought one further down.
  EXPECT_EQ(Owned(), "0 1 15 16");
  EXPECT_TRUE(Shows("CostumeUI/Panel/Chance"));
  EXPECT_EQ(*ItemManager::Gems, 0);

  // A cancelled payment must leave the pack as it was, so the next attempt brings the costume due
  // at four owned.
  Service<Store>::As<LocalStore>()->settings.payment = LocalStore::Payment::Cancelled;
  Tap("CostumeUI/Panel/Buy");
  game.Run(1);
  game.PressBack();  // the store's apology
  Service<Store>::As<LocalStore>()->settings.payment = LocalStore::Payment::Paid;
  game.Run(6);
  game.TapWhenShown("CostumeUI/Panel/Buy");
  WaitForCard(game, "CostumeUI");
  EXPECT_EQ(Owned(), "0 1 10 15 16");
  EXPECT_EQ(*ItemManager::Gems, 2000);
  // Five costumes are owned now, one past the full bar at four.
  EXPECT_EQ(Text("CostumeUI/Panel/Bar/Label"), "25%");
  EXPECT_FALSE(Shows("CostumeUI/Panel/Chance")) << "nor does the next one";
}

TEST_F(CostumesTest, TheLastCostumeClosesThePackForGood) {
  Wardrobe()->UnlockAllCostume();
  // Only the heroine's place 12 is missing, so the pack has exactly one costume left to give.
  Wardrobe()->LockDuvessaCostume(12);
  game.OpenMap(33);
  OpenPack(game);
  game.Tap("CostumeUI/Panel/Buy");
  WaitForCard(game, "CostumeUI");
  EXPECT_TRUE(Wardrobe()->OwnsAll());
  EXPECT_FALSE(Shows("CostumeUI"));
  // With nothing left to sell, the pack's screen closes and its entry leaves the shop.
  EXPECT_FALSE(Shows("Content/Costume Pack"));
}

TEST_F(CostumesTest, TheFullBarMeansAPremiumCostume) {
  game.OpenMap(33);
  // Writes straight into the wardrobe's lists, also to take costumes away, so each case starts
  // from its own set whatever the last one left.
  const auto ownAllBut = [](std::initializer_list<int> missing) {
    for (int index = 0; index < 30; index++) {
      const Costume costume = Costume::FromIndex(index);
      const bool isOwned = std::ranges::count(missing, index) == 0;
      (costume.IsHeroines() ? Wardrobe()->C_Data.C_Duvessa : Wardrobe()->C_Data.C_Prince)[costume.skin] = isOwned;
    }
  };
  const struct {
    const char* name;
    std::initializer_list<int> missing;
    bool isPromised;
  } cases[] = {{"all premium ones are owned", {2, 3}, false},
               {"one that comes at a fixed count is left", {2, 3, 13}, true},
               {"all plain ones are owned", {8, 9, 11, 12, 23, 24, 25}, true}};
  // The cases own 28, 27 and 23 costumes. In the first the bar would be full, but no premium one
  // is left to promise. In the last only premium ones are left, so one is certain at any count.
  for (const auto& [name, missing, isPromised] : cases) {
    ownAllBut(missing);
    OpenPack(game);
    EXPECT_EQ(Shows("CostumeUI/Panel/Chance"), isPromised) << name;
    int premium = 0;
    for (int i = 0; i < 20; i++) {
      // Twenty draws have to agree with the promise on screen: all premium or none. Premium starts
      // at place 8 of either figure.
      premium += Costume::FromIndex(Wardrobe()->GetCostumeIndex(Wardrobe()->GetPurchaseCount())).skin >= 8;
    }
    EXPECT_EQ(premium, isPromised ? 20 : 0) << name;
    game.PressBack();
    game.Run(1);
  }
}

TEST_F(CostumesTest, ThePackSaysWhatEarnsAPerk) {
  Own({0});
  game.OpenMap(33);
  OpenPack(game);
  game.Tap(*game.Find("CostumeUI/Panel/Rare/List/Content")->Child(0));
  game.Run(0.5);
  EXPECT_EQ(Text("CostumeUI/Panel/Toast/Text"), "Complete levels to get the perk");
}

// Describes two purchases as steps: what the player has, how the screen is reached, and the tap
// that buys. Owned serves as the record, so the state is compared as a text of costume numbers.
// The first purchase costs 3000, which is all that was prepared.
INTERRUPT(Costume,
          {.name = "BoughtForGems",
           .level = 50,
           .prepare = [](Player&) { ItemManager::Instance()->AddGems(3000, ReasonLabel::Testing); },
           .open =
               [](Player& game) {
                 game.CloseGreetings();
                 game.TapWhenShown("Errands/Profile");
                 game.TapWhenShown("Cells/5");
                 game.Run(1);
               },
           .play =
               [](Player& game) {
                 game.Tap("Details/Offer/Buy");
                 WaitForCard(game, "CostumeSelectionPopUp");
               },
           .gain = "Bomb +1, coins -3000",
           .record = Owned},
          {.name = "Pack",
           .level = 33,
           .prepare =
               [](Player&) {
                 // These are the four of the free pack, so the next one is paid for.
                 Own({0, 1, 15, 16});
               },
           .open =
               [](Player& game) {
                 game.CloseGreetings();
                 OpenPack(game);
               },
           .play =
               [](Player& game) {
                 game.Tap("CostumeUI/Panel/Buy");
                 WaitForCard(game, "CostumeUI");
               },
           .record = Owned});

TEST_F(CostumesTest, APackThatIsDeliveredOnTheTitleGrantsAll) {
  // Buys a pack that is paid late, adds another costume in the meantime, and restarts so that
  // delivery happens on the title. The 2000 gems of the pack mark the moment when it has arrived.
  const auto buyAndGetLater = [&](int costumeOfMeanwhile) {
    const int gems = ItemManager::Gems;
    OpenPack(game);
    Service<Store>::As<LocalStore>()->settings.payment = LocalStore::Payment::Deferred;
    Tap("CostumeUI/Panel/Buy");
    Own({costumeOfMeanwhile});
    game.Restart();
    game.WaitForTitle();
    game.RunUntil([&] { return ItemManager::Gems == gems + 2000; });
  };
  Own({0, 1, 15, 16});
  game.OpenMap(33);
  const int boosts = Count(BoostType::Bomb) + Count(BoostType::Magic);
  // At the purchase four costumes were owned, which promises number 10. The fifth that comes
  // meanwhile would lead to a plain draw if the count were taken at delivery.
  buyAndGetLater(4);  // the pack's premium costume was promised before
  EXPECT_EQ(Owned(), "0 1 4 10 15 16");
  // The sum of both boosts is compared, and it must have grown by two in all.
  EXPECT_EQ(Count(BoostType::Bomb) + Count(BoostType::Magic) - boosts, 2);

  Own({2});
  game.GoToMap();
  // Seven costumes are owned at the purchase and eight at delivery. Eight mean a full bar, so the
  // pack brings a second premium costume beside number 10.
  buyAndGetLater(3);  // fills the bar
  int premium = 0;
  for (int index = 0; index < 30; index++) {
    const Costume costume = Costume::FromIndex(index);
    premium += costume.skin >= 8 && Wardrobe()->C_Data.Owns(costume);
  }
  EXPECT_EQ(premium, 2);
}

}  // namespace
