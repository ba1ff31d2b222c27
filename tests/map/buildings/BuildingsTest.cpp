/*
 * Plays the map through taps and simulated time and checks how stars turn into buildings and what
 * a building pays. A typical test writes level scores first and opens the map afterwards, then
 * waits for states of BuildingManager or for objects on screen. The numbers rest on two sizes: a
 * building takes 12 stars, and a world has 15 levels with three buildings, so world 2 begins at
 * level 16 and needs 36 stars. Rewards are checked as differences or ranges, and restarts show
 * what has been saved. The last part hands the same building steps to INTERRUPT as flows.
 */
#include <gtest/gtest.h>

#include <set>

#include "Interruptions.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/loading/QivAssetBundleManager.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/input/Touches.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "map/MapFlow.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/buildings/BuildingManager.h"
#include "map/buildings/BuildingScreens.h"
#include "map/levels/SelectLevel.h"
#include "map/world/MapWorld.h"
#include "map/world/MapWorldManager.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

namespace {

// Three stars a level from the first one on, and the rest in the last.
void WinStars(int firstLevel, int stars) {
  // With 11 stars from level 1 on, levels 1 to 3 get three each and level 4 gets two; the count
  // then falls to -1 and ends the loop. With 0 stars no score is written.
  for (int level = firstLevel; stars > 0; level++, stars -= 3) {
    LevelPlayerPrefs::SetScore(level, LevelPlayerPrefs::GetScoreForStar(level, std::min(stars, 3)));
  }
}

// Both waits are needed: building may start some time after the tap, and a lone wait for "not
// building" would then be over before it began.
void WaitUntilBuilt(PlayedMap& game) {
  game.RunUntil([] { return BuildingManager::Instance()->IsBuilding(); });
  game.RunUntil([] { return !BuildingManager::Instance()->IsBuilding(); }, 60);
}

class BuildingsTest : public testing::Test {
 protected:
  // The scores and the bank must be in place before the map opens, as the tests expect the map to
  // count them on arrival. The new bank lets a test read CollectedCoin as what was earned since.
  void OpenMap(int reached, int firstLevel, int stars) {
    game.WaitForTitle();
    WinStars(firstLevel, stars);
    GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);
    game.OpenMap(reached);
  }
  bool Shows(const std::string& path) const { return game.Find(path)->IsActiveInTree(); }
  std::string Text(const std::string& path) const { return game.Get<QivText>(path)->Get(); }
  static int World() { return MapWorldManager::Instance()->CurrentWorld()->WorldId; }
  // The two kinds are added up, so a test need not know which of them a chest has brought.
  static int Boosts() {
    return BoostManager::Instance()->GetBoostCount(BoostType::Bomb) +
           BoostManager::Instance()->GetBoostCount(BoostType::Magic);
  }

  PlayedMap game;
};

// Follows 11 stars and then three more through arrival, lesson, building and restart. Twelve of
// the 14 fill the first building and two go on to the second.
TEST_F(BuildingsTest, NewStarsFlyUpToTwelveAndTheLessonRaisesTheFirstBuilding) {
  OpenMap(5, 1, 11);
  game.Run(2);
  EXPECT_EQ(Text("Buildings/1/Site/Stars/Count"), "11/12");
  EXPECT_FALSE(BuildingManager::Instance()->TutorialAvailable());
  EXPECT_FALSE(Preferences::Has("CONSTRUCTED_BUILDING_DATA1"));

  WinStars(5, 3);
  // Tells the map that three of the 14 stars are new. The sign therefore still reads 11/12 on
  // arrival and moves on once the stars have flown.
  GlobalData::PreviousLevelNewStarCopy = 3;
  game.ComeBackFrom(5);
  EXPECT_EQ(Text("Buildings/1/Site/Stars/Count"), "11/12");
  game.RunUntil([&] { return game.Find("Star Effect") != nullptr; });
  // A star sets out from the button of the level that won it, so both must be at the same height.
  EXPECT_NEAR(game.Find("Star Effect")->Position().y,
              MapWorldManager::Instance()->GetLevelButton(5)->gameObject->Position().y, 0.01f);
  game.ComeBackFrom(5);  // who plays on meanwhile has seen them
  game.Run(4);
  EXPECT_FALSE(game.Find("Star Effect"));
  game.RunUntil([&] { return Shows("Buildings/1/Ready"); });
  EXPECT_EQ(Text("Buildings/1/Site/Stars/Count"), "12/12");
  EXPECT_EQ(Text("Buildings/2/Site/Stars/Count"), "2/12");
  EXPECT_EQ(Text("Errands/Task/Badge/Count"), "1");

  // Taken before the lesson, so that the same number serves again after the restart, where a
  // second payment would show.
  const int gems = ItemManager::Gems;
  game.TapWhenShown("TutorialOverlay/Normal/Duplicate");
  game.Run(1.5);
  game.PressBack();  // the lesson stays
  game.TapWhenShown("BuildTaskPopup[Off]/Panel/Build");
  game.Run(2);
  // The rest of the arrival has to wait for the lesson; popupShowed turns true some time after the
  // building stands.
  EXPECT_FALSE(ShowAdPopup::Instance()->popupShowed);
  WaitUntilBuilt(game);
  EXPECT_EQ(ItemManager::Gems - gems, 150);
  EXPECT_FALSE(Shows("Errands/Task/Badge"));
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  // The record has one entry for each of the world's three buildings. Their buildingNumber is 0
  // throughout, so it is the place in the list that says which one is built.
  EXPECT_EQ(
      Preferences::GetText("CONSTRUCTED_BUILDING_DATA1"),
      R"({"1":[{"buildingNumber":0,"isBuildingConstructed":true},{"buildingNumber":0,"isBuildingConstructed":false},)"
      R"({"buildingNumber":0,"isBuildingConstructed":false}]})");

  game.Restart();
  game.GoToMap();
  game.Run(3);
  // The building comes back from the saved record: it stands, offers no second building and has
  // paid nothing more.
  EXPECT_TRUE(Shows("Buildings/1/Parts/1"));
  EXPECT_FALSE(Shows("Buildings/1/Ready"));
  EXPECT_FALSE(Shows("Buildings/2/Parts/1"));
  EXPECT_EQ(ItemManager::Gems - gems, 150);
}

// Thirteen stars make one building ready, so the lesson is due in both halves: first the player is
// already on the way into a level, then the skins are open and the lesson comes after they are
// closed.
TEST_F(BuildingsTest, TheLessonWaitsForWhatAQuickPlayerHasOpened) {
  OpenMap(11, 1, 13);
  game.RunUntil([&] { return game.CanTap("Guides/Play"); });
  game.Tap("Guides/Play");
  game.Run(2);
  game.TapWhenShown("Play Dialog/Popup/Panel/Play");
  game.RunUntil(Player::IsLevelRunning);
  // The level is running by now, and a lesson still waiting on the map must not lie over it.
  EXPECT_FALSE(game.CanTap("TutorialOverlay/Normal/Duplicate"));

  game.Restart();
  game.GoToMap();
  game.Get<QivButtonInteractable>("Errands/Theme")->FireClick();  // it still slides in
  game.Run(2);
  game.TapWhenShown("Skins/Panel/Close");
  game.TapWhenShown("TutorialOverlay/Normal/Duplicate");
  game.TapWhenShown("BuildTaskPopup[Off]/Panel/Build");
  WaitUntilBuilt(game);
}

TEST_F(BuildingsTest, TheLessonFindsItsButtonWhenTheBarsHaveSlidAway) {
  OpenMap(11, 1, 13);
  // The finger stays down for six seconds, so the lesson comes due while the bars are out of
  // sight. It must bring its button back before it can light it.
  Touches::Press({360, 640});
  game.Run(6);
  Touches::Release();
  game.RunUntil([&] { return game.CanTap("TutorialOverlay/Normal/Duplicate"); });
  // The light is measured a second later, when nothing moves any more.
  game.Run(1);
  const Vector3 fromLight = game.Find("Errands/Task")->Position() - game.Find("TutorialOverlay/Normal")->Position();
  EXPECT_LT(fromLight.Length(), 0.01f);  // so that all of the button is lit
  game.TapWhenShown("TutorialOverlay/Normal/Duplicate");
  game.TapWhenShown("BuildTaskPopup[Off]/Panel/Build");
}

TEST_F(BuildingsTest, ABuildingsOwnButtonPaysOnceAndThePopupTellsTheRest) {
  // Thirty stars from level 16 on are split 12, 12 and 6, so two buildings of world 2 are ready
  // and the third is half paid.
  OpenMap(25, 16, 30);
  game.Run(2);
  // The manager counts buildings from 0: 2 is the third one here, while the object path
  // "Buildings/2" below is the second.
  BuildingManager::Instance()->MarkBuildingComplete(2);  // lacks stars
  EXPECT_FALSE(BuildingManager::Instance()->IsBuilding());
  game.TapWhenShown("Buildings/2/Ready/Sign/Build");
  // Asks for the building that is already going up, and once more after it stands. Neither call
  // may start or pay it again.
  BuildingManager::Instance()->MarkBuildingComplete(1);
  WaitUntilBuilt(game);
  BuildingManager::Instance()->MarkBuildingComplete(1);
  game.Run(12);
  const int paid = GoldPiggyBankManager::Instance()->CollectedCoin();
  // One building pays 100 to 180 coins in steps of 20. Two payments would come to 200 at least, so
  // the upper bound also proves that it was paid once.
  EXPECT_TRUE(paid >= 100 && paid <= 180 && paid % 20 == 0) << paid;

  game.TapWhenShown("Errands/Task");
  game.Run(1);
  EXPECT_EQ(Text("Panel/Area/Label"), "2/3");
  // The second building was raised before the first, so row 1 is full but still to be built while
  // row 2 is done.
  EXPECT_EQ(Text("Panel/Row 1/Bar/Label"), "12/12");
  EXPECT_TRUE(Shows("Panel/Row 2/Done"));
  EXPECT_EQ(Text("Panel/Row 3/Bar/Label"), "6/12");
  // 6 of 12 stars fill half of the bar.
  EXPECT_EQ(game.Get<Slider>("Panel/Row 3/Bar")->Value(), 0.5f);
  game.Tap("BuildTaskPopup[Off]/Panel/Build");
  WaitUntilBuilt(game);
  game.TapWhenShown("Errands/Task");
  // The third building lacks six stars, so nothing is left to build and the popup offers play
  // instead. That queues level 25, the one the map was opened at.
  game.TapWhenShown("BuildTaskPopup[Off]/Panel/Play");
  game.RunUntil([&] { return game.CanTap("Play Dialog/Popup/Panel/Play"); });
  EXPECT_EQ(*MapFlow::QueuedLevel, 25);
}

// Leaving a world by either button first builds what is ready. The worlds follow one another, so
// each round starts where the one before has led.
TEST_F(BuildingsTest, ThePortalAndPlayBuildWhatIsPendingAndGoOn) {
  const struct {
    // 45 and 36 stars are enough for three buildings, and the third brings boosts. 25 stars fill
    // two and leave one star over, so no boost comes.
    int world, stars, boosts;
    const char* way;
  } cases[] = {{1, 45, 2, "Portal/Open"}, {2, 36, 1, "Guides/Play"}, {3, 25, 0, "Portal/Open"}};
  OpenMap(15, 1, 0);
  for (const auto& [world, stars, boosts, way] : cases) {
    game.Run(3);
    const int last = world * 15, before = Boosts();
    // World 2 ends at level 30, so its stars are won from 30 - 14 = 16 on.
    WinStars(last - 14, stars);
    game.ComeBackFrom(last);
    ASSERT_EQ(World(), world);
    game.Get<Button>(way)->onClick.Raise();
    // The way out must leave nothing pending behind; the checks on the next world come after that.
    game.RunUntil([] { return !BuildingManager::Instance()->IsSomeBuildingPendingtoBuild(); });
    game.Run(5);
    game.WaitForCurtain();
    EXPECT_EQ(World(), world + 1);
    EXPECT_EQ(Boosts() - before, boosts) << world;
  }
}

TEST_F(BuildingsTest, AnEarlierWorldIsFoundBuiltAndPaysNothing) {
  // 27 stars fill two buildings of world 1 and leave 3 for the third, while level 17 puts the
  // player in world 2.
  OpenMap(17, 1, 27);
  game.Run(2);
  const std::string before = Player::Belongings();
  game.Get<Button>("Portal/Back")->onClick.Raise();
  game.WaitForCurtain();
  game.Run(5);
  EXPECT_EQ(World(), 1);
  EXPECT_TRUE(Shows("Buildings/2/Parts/1"));
  EXPECT_EQ(Text("Buildings/3/Site/Stars/Count"), "3/12");
  // Compares the player's whole belongings as text, so a payment of whatever kind would be
  // noticed.
  EXPECT_EQ(Player::Belongings(), before);
}

// Here the player reaches world 3 while the three buildings of world 2 are still unbuilt, and the
// restart must not lose that.
TEST_F(BuildingsTest, AWorldThatWasLeftUnbuiltPaysOnTheWayBack) {
  OpenMap(30, 16, 36);
  game.ComeBackFrom(30);
  game.Restart();
  game.GoToMap();
  ASSERT_EQ(World(), 3);
  // The first trip finds them pending and the second finds them done.
  for (const bool isPending : {true, false}) {
    game.Get<Button>("Portal/Back")->onClick.Raise();
    game.WaitForCurtain();
    EXPECT_EQ(BuildingManager::Instance()->IsSomeBuildingPendingtoBuild(), isPending);
    game.Get<Button>("Portal/Open")->onClick.Raise();
    game.WaitForCurtain();
    ASSERT_EQ(World(), 3);
    // Three buildings pay 3 x 100 to 3 x 180 coins. The same range holds after the second trip, as
    // another payment would bring the sum to 600 at least.
    EXPECT_GE(GoldPiggyBankManager::Instance()->CollectedCoin(), 300);
    EXPECT_LE(GoldPiggyBankManager::Instance()->CollectedCoin(), 540);
  }
}

TEST_F(BuildingsTest, NoTwoBuildingsOfTheFifteenWorldsLookAlike) {
  OpenMap(3, 1, 0);
  std::set<std::string> looks;
  for (int world = 1; world <= 15; world++) {
    MapWorldManager::Instance()->GetWorldAsync(world, {});
    game.RunUntil([&] { return World() == world; });
    game.Step();
    for (const char* building : {"1", "2", "3"}) {
      std::string look;
      // Hidden parts are included, because nothing has been built here and the parts of an unbuilt
      // building do not show.
      for (const auto& part :
           game.Find(std::string("Buildings/") + building + "/Parts")->GetAllBelow<Image>(Search::InactiveToo)) {
        // The weights keep plain colours apart that share a sprite: full red adds 1, full green 2
        // and full blue 4.
        look += part->sprite->name + std::to_string(part->color.r + 2 * part->color.g + 4 * part->color.b);
      }
      looks.insert(look);
    }
  }
  // 15 worlds with three buildings each make 45; the set drops duplicates, so a repeated look
  // would lower the count.
  EXPECT_EQ(looks.size(), 45u);
}

TEST_F(BuildingsTest, TheCompactRowsShowWhatIsBuilt) {
  // 15 stars are 12 for the first row and 3 for the second. The third has none yet, and its card
  // stays hidden.
  OpenMap(22, 16, 15);
  const auto rows = OpenPopup(QivAssetBundleManager::Instance()->Get<GameObject>("Progress", "buildings"),
                              ShowAdPopup::Instance()->UIParent);
  EXPECT_EQ(rows->Find("Row 2/Bar/Label")->Get<QivText>()->Get(), "3/12");
  EXPECT_TRUE(rows->Find("Row 2/Card")->IsActive());
  EXPECT_FALSE(rows->Find("Row 3/Card")->IsActive());
}

TEST_F(BuildingsTest, TheThirdBuildingBringsAChestWithBoosts) {
  OpenMap(28, 16, 36);
  game.Run(2);
  const int before = Boosts();
  BuildingManager::Instance()->BuildAtOnce();
  game.RunUntil([&] { return game.Find("RewardScreen") && Shows("RewardScreen/Opening"); }, 60);
  // The boost is not yet counted while the chest is opening; it is there once building is over.
  EXPECT_EQ(Boosts(), before);
  game.RunUntil([] { return !BuildingManager::Instance()->IsBuilding(); });
  EXPECT_EQ(Boosts(), before + 1);
  EXPECT_FALSE(Shows("RewardScreen"));
}

TEST_F(BuildingsTest, TheNewSkinWaitsForWhoBuildsAtOnce) {
  // Lets the greeting for a new skin come, which would otherwise compete with the tap on the task
  // button below.
  game.LetGreet("skin");
  OpenMap(30, 16, 36);
  game.ComeBackFrom(30);
  game.TapWhenShown("Errands/Task");
  game.Run(0.3);
  game.TapWhenShown("BuildTaskPopup[Off]/Panel/Build");
  WaitUntilBuilt(game);
  // The skin is due as well, but it must not cover the building; it comes up when the last one
  // stands.
  EXPECT_FALSE(Shows("ThemeUI/Skins"));
  game.RunUntil([&] { return game.CanTap("Skins/Panel/Wear"); });
}

// Without a piggy bank the reward comes as coins.
Flow BuildingAll(const std::string& name, int stars, bool hasBank, const std::string& gain) {
  // Captures by value, since the returned flow keeps these functions after the parameters are
  // gone.
  const auto prepare = [=](Player&) {
    WinStars(16, stars);
    GoldPiggyBankManager::Instance()->CreateNewPiggyBank(0, 4000, false);
    // A bank is made in both cases and then closed in one, so the state does not depend on what
    // was there before.
    if (!hasBank) GoldPiggyBankManager::Instance()->CloseBank();
  };
  const auto open = [](Player& game) {
    game.CloseGreetings();
    game.TapWhenShown("Errands/Task");
    game.Run(1);
  };
  const auto play = [](Player& game) {
    game.Tap("BuildTaskPopup[Off]/Panel/Build");
    WaitUntilBuilt(game);
  };
  // The saved text of world 2 serves as the record of what has been built.
  const auto record = [] { return Preferences::GetText("CONSTRUCTED_BUILDING_DATA2"); };
  return {name, 28, prepare, open, play, gain, record, !hasBank};
}

// 24 stars fill two buildings, which pay 300 coins together when there is no bank; 36 stars fill
// the whole world.
INTERRUPT(Buildings, BuildingAll("TwoForCoins", 24, false, "coins +300"), BuildingAll("AllForTheBank", 36, true, ""));

}  // namespace
