/*
 * Plays through the map as a whole: its worlds of 15 levels, the way into a level and back,
 * scrolling, the look of level buttons and gates, and the fit on different screens. The fixture
 * holds a running game and turns a level number into the path of its button in the current world.
 * Progress is set through the saved preferences and the shared map flow values, which the map
 * reads when a scene or a button is set up, so these are written first. After a change of scene
 * the curtain must have opened before objects are looked up again.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "engine/animation/SkeletonView.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/text/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/world/Scenes.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"
#include "map/SceneComponents.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/levels/GateItem.h"
#include "map/levels/SelectLevel.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapWorld.h"
#include "map/world/MapWorldManager.h"
#include "play/gameplay/GameplayController.h"
#include "ui/effects/ParticleAttractorLinear.h"
#include "ui/panels/FrostOverlay.h"
#include "ui/texts/QivText.h"

namespace {

using Levels = Constants::Levels;

class MapTest : public testing::Test {
 protected:
  // In the dialog before a level.
  void PressPlay() {
    // Being tappable is awaited first and half a second is added, so the dialog has come to rest
    // before it is pressed. The call returns only once the next scene is uncovered.
    game.RunUntil([this] { return game.CanTap("Panel/Play"); });
    game.Run(0.5);
    game.Tap("Panel/Play");
    game.WaitForCurtain();
  }
  static MapWorld& World() { return *MapWorldManager::Instance()->CurrentWorld(); }
  static std::string ButtonOf(int level) {
    // Buttons are numbered from 1 to 15 within each world: level 17 gives (17 - 1) % 15 + 1 = 2
    // and level 15 stays 15. The world comes from what is shown now, so the level must belong to
    // it.
    return "World_" + std::to_string(World().WorldId) + "/Content/Levels/" + std::to_string((level - 1) % 15 + 1);
  }
  float DistanceToIndicator(int level) {
    return (game.Find("Player/Indicator")->Position() - game.Find(ButtonOf(level))->Position()).Length();
  }

  static float Height() { return Camera::Main()->gameObject->Position().y; }
  void ScrollTo(float height) {
    LevelSelectController::Instance()->UpdateCamPosition(height);
    LevelSelectController::Instance()->MoveCam(height);
    // One step lets the scene take up the new camera height before anything is tapped or measured.
    game.Step();
  }

  PlayedMap game;
};

TEST_F(MapTest, NothingIsShotBehindWhatStopsTheGamesTouches) {
  game.OpenMap(8);
  GlobalData::Level = 7;
  MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
  game.WaitForCurtain();
  const Ref<GameplayController> level = GameplayController::Instance();
  GameObject* cover = GameObject::Create("Cover");
  cover->Add<DisableGameTouch>();
  // Gives the cover time to take effect. Once it is switched off, touches are allowed again at
  // once, without another step.
  game.Step(2);
  EXPECT_FALSE(level->IsGameTouchActive());
  cover->SetActive(false);
  EXPECT_TRUE(level->IsGameTouchActive());
}

TEST_F(MapTest, LeadsFromTheTitleToALevelAndBack) {
  game.OpenMap(8);
  EXPECT_TRUE(Levels::IsMap());
  EXPECT_LT(DistanceToIndicator(8), 0.01f);
  game.Tap(ButtonOf(7));
  PressPlay();
  EXPECT_TRUE(Levels::IsGame());
  EXPECT_EQ(GlobalData::GetCurrentLevel(), 7);
  // The level has to have started before it is left, so that the way back is tried from a running
  // game.
  game.RunUntil([] { return GameplayController::Instance()->gameStarted; });
  MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
  game.WaitForCurtain();
  EXPECT_TRUE(Levels::IsMap());
  EXPECT_TRUE(game.CanTap(ButtonOf(8)));
}

TEST_F(MapTest, AWorldThatIsForgottenStaysOnTheMap) {
  game.OpenMap(17);
  game.ReadLog();
  MapWorldManager::Instance()->UnloadScene(2);
  game.Run(0.2);
  // Level 17 belongs to world 2. The log must show that the world's scene was named again after
  // the unloading, and its button must be found once more.
  EXPECT_NE(game.ReadLog().find("Scene Name : MapWorld002"), std::string::npos);
  EXPECT_TRUE(MapWorldManager::Instance()->GetLevelButton(17));
}

TEST_F(MapTest, ItsSettingsLeadBackToTheTitle) {
  game.OpenMap(8);
  game.Tap("Guides/Settings");
  game.Run(1);
  game.Tap("Panel/Exit");
  game.WaitForCurtain();
  EXPECT_TRUE(Levels::IsMenu());
  EXPECT_TRUE(game.CanTap("Buttons/Play"));
}

TEST_F(MapTest, NewPlayersBeginInTheFirstLevel) {
  game.WaitForTitle();
  // A player without progress is taken from the title straight into a level, without stopping at
  // the map.
  game.Tap("Play");
  game.WaitForCurtain();
  EXPECT_TRUE(Levels::IsGame());
  game.Run(1);
  EXPECT_TRUE(GameplayController::Instance()->BubbleBoard());
}

TEST_F(MapTest, ShowsTheWorldOfEveryPlayer) {
  // Worlds hold 15 levels each. For 20000, (20000 - 1) / 15 is 1333, so the world is 1334 and its
  // first level 1333 * 15 + 1 = 19996. The pairs 15 and 16 stand on either side of a border, and
  // 75060 is the last level of its world.
  const struct {
    int reached, world, firstLevel;
    const char* name;
  } cases[] = {{1, 1, 1, "Meadow"},
               {15, 1, 1, "Meadow"},
               {16, 2, 16, "Orchard"},
               {20000, 1334, 19996, "Volcano"},
               {75060, 5004, 75046, "Blossoms"}};
  game.OpenMap(1);
  for (const auto& [reached, world, firstLevel, name] : cases) {
    LevelPlayerPrefs::SetMaxUnlockedLevel(reached);
    MapFlow::NewUnlockedLevel = -1;
    // The map scene is loaded afresh for each case, so the world is chosen anew from the saved
    // level.
    QivLoading::Instance()->LoadScene(Levels::MAP);
    game.WaitForCurtain();
    EXPECT_EQ(World().WorldId, world);
    EXPECT_EQ(World().minLevel, firstLevel);
    EXPECT_EQ(World().maxLevel, firstLevel + 14);
    // The world of the case before must be gone, or paths and lookups could find its buttons.
    EXPECT_EQ(Scenes::FindAll<MapWorld>().Count(), 1);
    EXPECT_TRUE(game.CanTap(ButtonOf(reached)));
    EXPECT_EQ(game.Get<RichText>(ButtonOf(firstLevel) + "/Number")->text, std::to_string(firstLevel));
  }
}

TEST_F(MapTest, TheIndicatorMovesToANewLevelBeforeItsDialogOpens) {
  game.OpenMap(8);
  game.Tap(ButtonOf(8));
  PressPlay();
  // The new level is saved and announced before the way back begins, since the arriving map works
  // from these values. The indicator still stands at 8 on arrival and moves later.
  LevelPlayerPrefs::SetUnlock(9);
  MapFlow::NewUnlockedLevel = 9;
  MapFlow::NeedUpdateMoveSquirrelIcon = true;
  MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
  game.WaitForCurtain();
  EXPECT_LT(DistanceToIndicator(8), 0.01f);
  // The dialog is asked for while the indicator is still at 8. It has to wait for the move, which
  // the check for level 9 before pressing play confirms.
  LevelSelectController::ShowPlayDialog(9);
  game.Run(2);
  EXPECT_TRUE(QivLoading::Instance()->IsSnowFlakeHidden());
  game.RunUntil([] { return *MapFlow::FinishedMoveSquirrelIcon; });
  EXPECT_LT(DistanceToIndicator(9), 0.01f);
  PressPlay();
  EXPECT_EQ(GlobalData::GetCurrentLevel(), 9);
  // An old level changes nothing about where the player stands.
  MapFlow::LastVisit = 3;
  MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
  game.WaitForCurtain();
  EXPECT_LT(DistanceToIndicator(9), 0.01f);
}

TEST_F(MapTest, PortalsLeadToTheNeighbouringWorlds) {
  game.OpenMap(40);
  EXPECT_EQ(World().WorldId, 3);
  // Level 40 puts the player in world 3. The portals lead down to 1, where there is no way further
  // back, and up again to 3, where nothing leads on because later levels are not reached yet.
  for (const int world : {2, 1}) {
    ScrollTo(MapFlow::MinCam);
    game.Tap("Portal/Back");
    game.WaitForCurtain();
    EXPECT_EQ(World().WorldId, world);
  }
  EXPECT_FALSE(game.Find("Portal/Back")->IsActive());
  for (const int world : {2, 3}) {
    ScrollTo(MapFlow::MaxCam);
    game.Tap("Portal/Open");
    game.WaitForCurtain();
    EXPECT_EQ(World().WorldId, world);
  }
  EXPECT_FALSE(game.Find("Portal/Open")->IsActive());
}

TEST_F(MapTest, OldLevelsLeadBackToTheirOwnWorld) {
  game.OpenMap(50);
  // From world 4, three steps back and one forward end in world 2. The clicks are raised directly,
  // so no scrolling to the portals is needed.
  for (const char* portal : {"Portal/Back", "Portal/Back", "Portal/Back", "Portal/Open"}) {
    game.Get<Button>(portal)->onClick.Raise();
    game.WaitForCurtain();
  }
  ASSERT_EQ(World().WorldId, 2);
  // The expected worlds are 2, 2, 4 and 3. Level 30 is the last of world 2 and 31 the first of
  // world 3, which tries both sides of a border.
  for (const int level : {17, 30, 49, 31}) {
    game.ComeBackFrom(level);
    EXPECT_EQ(World().WorldId, (level - 1) / 15 + 1);
  }
  game.Tap("Guides/Settings");
  game.TapWhenShown("Panel/Exit");
  game.TapWhenShown("Buttons/Play");
  game.WaitForCurtain();
  // Entering from the title shows the world of the newest level, 50, and not world 3, where the
  // player was last.
  EXPECT_EQ(World().WorldId, 4);
}

TEST_F(MapTest, WhoScrollsByALevelOrASignDoesNotMeanIt) {
  game.OpenMap(40);
  for (const std::string& path : {ButtonOf(40), std::string("Next Unlock/Bubble")}) {
    const Ref<GameObject> button = game.Find(path);
    // Brings the button to the height of the camera, so that the drag can begin on it.
    ScrollTo(button->Position().y);
    const Vector2 from = game.PlaceOf(*button);
    game.Drag(from, from + Vector2(0, 150));
    // The button has to follow the finger by the same 150 units, and letting go over it must not
    // count as a tap.
    EXPECT_NEAR(game.PlaceOf(*button).y, from.y + 150, 1) << path;
    game.Run(1);
    EXPECT_FALSE(FrostOverlay::IsAnyPopupOpen()) << path;
  }
}

TEST_F(MapTest, AFingerThatStopsTheMapEntersNoLevel) {
  game.OpenMap(8);
  const auto button = game.Find(ButtonOf(7));
  // A quick drag along the left of the screen, away from the buttons. Only five steps follow, so a
  // map set in motion is still gliding when the next touch comes.
  const auto swipe = [&](Vector2 way) {
    game.Drag(Vector2(60, 600), Vector2(60, 600) + way, 0.1);
    game.Step(5);
  };
  const auto touch = [&] {
    Touches::Press(Vector2(Camera::Main()->WorldToScreen(button->Position())));
    game.Step(3);
    Touches::Release();
    game.Run(1);
  };
  // A sideways swipe does not move the map, so the touch after it is an ordinary tap and opens the
  // dialog.
  swipe({500, 0});
  touch();
  EXPECT_TRUE(game.CanTap("Panel/Play")) << "the map stood still";
  game.PressBack();
  game.Run(1);

  // After an upward swipe the first touch only stops the map: the height stays within 0.3 and no
  // dialog opens. The second touch finds it at rest and counts as a tap.
  swipe({0, 200});
  const float before = Height();
  touch();
  EXPECT_NEAR(Height(), before, 0.3f);
  EXPECT_FALSE(game.CanTap("Panel/Play"));
  touch();
  EXPECT_TRUE(game.CanTap("Panel/Play"));
}

TEST_F(MapTest, StandsStillBehindTheOtherPages) {
  game.OpenMap(8);
  game.Run(1);
  const float before = Height();
  game.Tap("Tabs/Gifts");
  game.Run(1);
  game.Drag(Vector2(360, 500), Vector2(360, 800));
  // Compared exactly, as a drag over another page may not move the camera at all.
  EXPECT_EQ(Height(), before);
  game.Tap("Tabs/World");
  game.Run(0.5);
  game.Drag(Vector2(360, 500), Vector2(360, 800));
  EXPECT_NE(Height(), before);
}

TEST_F(MapTest, AFlingNeitherJumpsNorLeavesTheWorld) {
  game.OpenMap(5);
  for (const auto& [from, to] : {std::pair{1100.0f, 100.0f}, {100.0f, 1100.0f}}) {
    // Dragging down the screen, from 1100 to 100, sends the camera up to its upper limit; dragging
    // up sends it to the lower one.
    const float end = from > to ? MapFlow::MaxCam : MapFlow::MinCam;
    float nearest = 100;
    for (int i = 0; i < 12; i++) {
      game.Drag(Vector2(360, from), Vector2(360, to), 0.1);
      for (int step = 0; step < 30; step++) {
        const float before = Height();
        game.Step();
        ASSERT_LE(std::abs(Height() - before), 0.901f);
        // Keeps the smallest distance to the limit seen in any step, with the sign turned so that
        // a negative value means the camera went past it. Together the two checks below demand
        // that the limit is reached but not crossed.
        nearest = std::min(nearest, from > to ? end - Height() : Height() - end);
      }
    }
    EXPECT_GE(nearest, -0.001f);
    EXPECT_LT(nearest, 0.2f);
  }
}

TEST_F(MapTest, ButtonsShowWhatWasReached) {
  game.OpenMap(8);
  // Marks level 3 before its button is set up; this is what gives it the golden face below.
  LevelPlayerPrefs::SetFirstPinStatus(3, true);
  const auto check = [&](int level, const std::string& face, const std::string& effect, bool hasNumber) {
    auto& button = *game.Get<SelectLevel>("Levels/2");
    MapFlow::LastVisit = 8;
    // One button serves for all levels. Switching it off and on before setting the level makes it
    // start over, so nothing of the previous case remains.
    button.gameObject->SetActive(false);
    button.gameObject->SetActive(true);
    button.SetLevel(level);
    game.Step();
    const auto enemy = button.gameObject->GetBelow<SkeletonView>();
    // Runs the skeleton's name, its skin and its current animation together, as in "giantGiant1
    // Idle". Without an enemy the text is empty, which is what ordinary levels expect.
    const std::string shown = enemy ? enemy->data->name + enemy->Skin() + " " + enemy->Current() : "";
    if (!face.empty()) {
      EXPECT_EQ(button.bgroundSprite->sprite->name, face) << level;
    }
    EXPECT_EQ(shown, effect) << level;
    EXPECT_EQ(button.MapName->gameObject->IsActive(), hasNumber) << level;
  };
  check(1, "level-pink", "", true);
  check(2, "level-pink", "", false);
  check(3, "level-golden", "", false);
  check(8, "current-pink", "", true);
  check(9, "level-locked", "", false);
  const std::pair<int, std::string> bosses[] = {{15, "crone"},       {30, "crier"},  {45, "knight"},
                                                {60, "giantGiant1"}, {90, "doofus"}, {240, "giantGiant4"}};
  // Boss levels pass an empty face, so their background is not compared; only the enemy and the
  // missing number count.
  for (const auto& [level, enemy] : bosses) check(level, "", enemy + " Idle", false);
  // 300 lies beyond the last boss level in the list, 240, so each of them now counts as beaten.
  LevelPlayerPrefs::SetMaxUnlockedLevel(300);
  for (const auto& [level, enemy] : bosses) check(level, "", enemy + " Defeated", false);
}

TEST_F(MapTest, AGateOpensWhenTheLevelBehindItIsReached) {
  game.OpenMap(8);
  auto* gate = GameObject::Create("Gate")->Add<GateItem>();
  gate->SetMyIndex(1);
  EXPECT_EQ(gate->gameObject->ChildCount(), 0);  // only the first locked one has a wall
  gate->SetMyIndex(0);
  EXPECT_NE(gate->gameObject->GetBelow<WorldText>()->text.find("15"), std::string::npos);
  // Removes the wall of the locked state before the gate is set up again, this time with level 16
  // reached.
  gate->gameObject->Child(0)->DestroyNow();
  LevelPlayerPrefs::SetMaxUnlockedLevel(16);
  MapFlow::NewUnlockedLevel = 16;
  gate->SetMyIndex(0);
  // Puts the gate at the camera's x and y and 10 units further along z, so its opening takes place
  // in view.
  gate->gameObject->SetPosition(Camera::Main()->gameObject->Position() + Vector3{0, 0, 10});
  ShowAdPopup::Instance()->CallUnlockingFunction();
  EXPECT_FALSE(ShowAdPopup::Instance()->CanMoveLevelIndicator());
  game.RunUntil([&] { return gate->newRegionStars != nullptr; });
  // The stars exist only once the opening has got that far, hence the wait before. After another
  // 1.2 seconds the first particle should be close to the target in the map's theme.
  game.Run(1.2);
  const Vector2 star(gate->newRegionStars->ps->Particles().at(0).position);
  EXPECT_LT((star - Vector2(game.Find("Theme/Stars")->Position())).Length(), 0.3f);
  game.TapWhenShown("Skins/Panel/Close");  // which the new world brings
  // The indicator is held back from the start of the unlocking until the gate and the popup of the
  // new world are done with.
  game.RunUntil([] { return ShowAdPopup::Instance()->CanMoveLevelIndicator(); });
  EXPECT_FALSE(gate->gameObject->IsActive());
}

TEST(TallMapTest, StaysUnderTheFinger) {
  PlayedMap game({.height = 1680});
  game.OpenMap(8);
  const auto button = game.Find("World_1/Content/Levels/8");
  const auto height = [&] { return Camera::Main()->WorldToScreen(button->Position()).y; };
  const float before = height();
  // The drag is measured in screen units: 150 under the finger must give 150 at the button on a
  // taller screen too, so the scale may not be taken from the usual height.
  game.Drag(Vector2(60, 600), Vector2(60, 750));
  EXPECT_NEAR(height(), before + 150, 1);
}

TEST(TallMapTest, FillsScreensThatHaveBars) {
  std::optional<float> usual;
  for (const auto& [width, height] : {std::pair{720, 1280}, {720, 2000}, {1200, 1100}}) {
    PlayedMap game({.width = width, .height = height});
    game.OpenMap(8);
    const float place = Camera::Main()->WorldToViewport(game.Find("World_1/Content/Levels/8")->Position()).x;
    // The first screen has nothing to compare with and is held against itself. Each later one must
    // show the button at the same share of the picture's width as the one before.
    EXPECT_NEAR(place, usual.value_or(place), 0.001) << width << " x " << height;
    usual = place;
  }
}

}  // namespace
