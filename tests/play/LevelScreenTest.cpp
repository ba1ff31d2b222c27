/*
 * Plays level 3 and checks what surrounds the shooting: score bar, goal counters, dialogs, lives,
 * pausing, praise, extra shots and the room a banner needs. The tests tap widgets by their paths
 * or call the controllers directly, then run the game until animations and dialogs have settled.
 * Tests outside the fixture start a game of their own, because they need another level or another
 * screen size.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "board/bubbles/BubbleIds.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/QivUILib.h"
#include "economy/ItemManager.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/app/Platform.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/GameSceneController.h"
#include "play/effects/BubblePfxSpawner.h"
#include "play/effects/TextEffects.h"
#include "play/gameplay/GameplayScoreBoard.h"
#include "play/hud/LevelControls.h"
#include "play/menus/SpecialFruitsUiShow.h"
#include "popups/PopupCanvas.h"
#include "ui/texts/QivText.h"

namespace {

class LevelScreenTest : public testing::Test {
 protected:
  // The path has to exist, since the result of Find is used unchecked. Hidden objects are found as
  // well, so false means that the object is there but can't be seen.
  bool IsShown(const std::string& path) { return game.Find(path)->IsActiveInTree(); }
  bool IsMap() { return MapGameSceneTransitioner::Instance()->IsMapModeOn(); }
  std::string TextOf(const std::string& path) { return game.Get<QivText>(path)->Get(); }
  void OpenSettings() {
    game.Tap("Boosts/Panel/HUD/Settings");
    // The menu needs a moment before its buttons can be tapped.
    game.Run(1);
  }

  PlayedLevel game{3};
  GameplayController& level = game.Controller();
  // The scene's instance comes into being with the level, so this reference has to follow game in
  // the order of members.
  GameSceneController& scene = *GameSceneController::Instance();
};

}  // namespace

TEST_F(LevelScreenTest, StarsLightAboveTheirScore) {
  level.starTargets = {1000, 2000, 4000};
  level.currentScore = 0;
  const auto board = game.Get<GameplayScoreBoard>("Header/Safe/Panel/Score");
  // The flags are placed from the star targets, so the board has to be set up again after these
  // were changed.
  board->Initialize();
  const auto& flags = board->StarTargetFlags;
  const auto shines = [&](size_t star) { return flags[star]->Get<Image>()->sprite == board->fillStar; };
  // The bar is 479.6 wide and ends at the last target, so the first flag stands at 1000 / 4000 of
  // it, which is 119.9.
  EXPECT_NEAR(flags[0]->AnchoredPosition().x, 119.9f, 0.01f);
  EXPECT_NEAR(flags[2]->AnchoredPosition().x, 479.6f, 0.01f);

  level.currentScore = 1000;
  game.Run(0.1);
  // A flag lights only above its target: exactly 1000 leaves it dark, although GetStar already
  // counts a star that is exactly reached.
  EXPECT_FALSE(shines(0));
  level.currentScore = 2001;
  game.Run(0.1);
  EXPECT_TRUE(shines(0) && shines(1));
  EXPECT_FALSE(shines(2));
  EXPECT_EQ(TextOf("Header/Safe/Panel/Score/Number"), "2001");
  // 2001 / 4000 of 479.6 is about 239.9. A score beyond the last target, such as the 9000 below,
  // fills the bar and goes no further.
  EXPECT_NEAR(game.Find("Score/Bar/Fill/Shine")->Width(), 240, 1);
  level.currentScore = 9000;
  game.Run(0.1);
  EXPECT_FLOAT_EQ(game.Find("Score/Bar/Fill/Shine")->Width(), 479.6f);
}

TEST_F(LevelScreenTest, ARestartForTheWitchCostsNoLife) {
  const int lives = ItemManager::Instance()->GetLife();
  // The points are a marker: once they are back at 0, the new play has begun.
  level.currentScore = 500;
  scene.RestartLevelForBabyWitch();
  game.RunUntil([&] { return level.currentScore == 0; });
  game.WaitForShot();
  EXPECT_EQ(ItemManager::Instance()->GetLife(), lives);
}

TEST_F(LevelScreenTest, GoalsAreCountedByColor) {
  const auto goals = scene.topBgShow;
  auto& tally = level._bubbleBoard->colorCount;
  const auto& counters = goals->rescue.Count;
  ASSERT_EQ(tally.Get(4), 2);
  // Colours are counted from 1 and counters from 0, so colour 4 is shown by counter 3.
  EXPECT_EQ(counters[3]->Get(), "2");
  EXPECT_TRUE(counters[3]->gameObject->IsActiveInTree());
  EXPECT_FALSE(goals->rescue.Images[0]->IsActive());

  for (const auto& bubble : level.BubbleBoard()->_bubbleList) {
    if (bubble->special != BubbleSpecialIds::GOAL_ITEM) continue;
    level.AddBubbleToKillList(bubble);
    // One goal item is enough to take the counter from 2 to 1. Stopping here also keeps the loop
    // from going on over a list that the removal may have changed.
    break;
  }
  game.Run(1);
  EXPECT_EQ(counters[3]->Get(), "1");
  // A tally below zero must be shown as 0 and never as a negative number.
  tally.Set(4, -1);
  goals->setFruitColorCount(4);
  EXPECT_EQ(counters[3]->Get(), "0");
}

TEST_F(LevelScreenTest, LeavingAsksAndSaysYesByItself) {
  OpenSettings();
  game.Tap("Setting/Panel/Exit");
  game.Run(1);
  // The second button declines, so the level goes on.
  game.Tap("Panel/Buttons/Second");
  game.Run(1);
  EXPECT_FALSE(IsMap());
  scene.QuitAndGoHome();
  // This time nobody answers. The question is still open after 7 seconds and has answered itself
  // with yes by the 13th.
  game.Run(7);
  EXPECT_FALSE(IsMap());
  game.Run(6);
  EXPECT_TRUE(IsMap());
}

TEST_F(LevelScreenTest, ARestartCostsALife) {
  const auto items = ItemManager::Instance();
  const int lives = items->GetLife();
  scene.RestartGameUsingLife();
  game.Run(4);
  EXPECT_EQ(items->GetLife(), lives - 1);
  EXPECT_EQ(GameplayController::LevelPlayedTimes->Get(3), 2);

  // With no life left the restart must not happen, which shows in the number of plays staying at
  // 2.
  items->SpendLife(items->GetLife());
  scene.RestartGameUsingLife();
  game.Run(4);
  EXPECT_EQ(GameplayController::LevelPlayedTimes->Get(3), 2);
}

TEST_F(LevelScreenTest, LivesComeBackWhileThePlayerWaitsForThem) {
  ItemManager::Instance()->FullLife();
  // The five spent lives leave none, so the one found at the end has come back during the wait.
  // Sixteen minutes are enough for one life but not for two.
  ItemManager::Instance()->SpendLife(5);
  PopupCanvas::Instance()->ShowBuyLifeUI({});
  game.MoveDate(TimeSpan::FromMinutes(16));
  game.Run(1.1);
  EXPECT_EQ(*ItemManager::Lifes, 1);
}

TEST_F(LevelScreenTest, NothingIsAskedWhereNothingIsLost) {
  // With endless lives a player loses nothing by leaving or restarting. Both callbacks then have
  // to run within the calls themselves, as no time passes before they are counted.
  ItemManager::Instance()->SetInfinite(60);
  LevelPlayerPrefs::CheckAndSetFirstPinData();
  int answers = 0;
  scene.ShowQuitDialog([&] { answers++; });
  scene.ShowRestartDialog([&] { answers++; });
  EXPECT_EQ(answers, 2);
}

TEST_F(LevelScreenTest, TheFirstLevelsLeadOnAndOthersToTheMap) {
  // Only the number is changed, the level on the screen stays. From 2 the way leads straight into
  // level 3, and from 3 to the map, where level 4 is queued.
  GlobalData::Level = 2;
  LevelPlayerPrefs::SetMaxUnlockedLevel(3);
  scene.NextLevel();
  game.Run(4);
  EXPECT_FALSE(IsMap());
  EXPECT_EQ(GlobalData::GetCurrentLevel(), 3);
  scene.NextLevel();
  game.Run(4);
  EXPECT_TRUE(IsMap());
  EXPECT_EQ(*MapFlow::QueuedLevel, 4);
}

TEST_F(LevelScreenTest, WhoeverPutsTheGameAwayFindsItPaused) {
  game.Pause();
  game.Resume();
  game.Run(1);
  EXPECT_TRUE(level.gamePaused);
  EXPECT_TRUE(IsShown("Setting"));
}

TEST_F(LevelScreenTest, AWinWaitsForTheSettingsAndCannotBeGivenUpAfterwards) {
  game.Run(1);
  // Opens the settings, which hold back the announced victory until they are closed. After the end
  // the same key must not open them again.
  game.PressBack();
  level.AnnounceVictory();
  game.Run(2);
  EXPECT_FALSE(level.gameEnded);
  game.Tap("Setting/Panel/Close");
  game.Run(1);
  EXPECT_TRUE(level.gameEnded);
  game.PressBack();
  EXPECT_FALSE(level.gamePaused);
}

TEST_F(LevelScreenTest, APressedBackKeyPausesOnlyWhatCanBePaused) {
  level.canPause = false;
  game.PressBack();
  EXPECT_FALSE(level.gamePaused);
  level.canPause = true;
  game.Run(1);
  game.PressBack();
  EXPECT_TRUE(level.gamePaused);
}

TEST_F(LevelScreenTest, PraiseIsRare) {
  const auto isPraised = [&] {
    // Each try reports a combo worth praising and looks half a second later whether the words are
    // there.
    level.SetComboCount(2, 11);
    game.Run(0.5);
    return IsShown("Words/Combo");
  };
  // The second figure decides: 10 is too low for praise and 11 is enough.
  level.SetComboCount(2, 10);
  EXPECT_FALSE(IsShown("Words/Combo"));
  EXPECT_TRUE(isPraised());
  EXPECT_EQ(TextOf("Words/Combo/Count"), "11");
  // The next try comes 4.5 seconds after the first praise and is passed over, though its combo is
  // as good. The one after it comes at 17 seconds and is praised again.
  game.Run(4);
  EXPECT_FALSE(isPraised());
  game.Run(12);
  EXPECT_TRUE(isPraised());
}

TEST_F(LevelScreenTest, ExtraShotsFlyInOneByOne) {
  const int shots = level.remainBubbleShoot;
  // Set by hand to show that the last arriving shot lifts the pause.
  level.gamePaused = true;
  level.AddMoreBall(5, true);
  // At this moment between one and four of the five shots have been added, so they can't have come
  // all at once.
  game.Run(2.2);
  EXPECT_GT(level.remainBubbleShoot, shots);
  EXPECT_LT(level.remainBubbleShoot, shots + 5);
  game.Run(3);
  EXPECT_EQ(level.remainBubbleShoot, shots + 5);
  EXPECT_FALSE(level.gamePaused);
}

TEST_F(LevelScreenTest, ExtraShotsNeitherResumeAPausedLevelNorReachTheNextPlay) {
  const int shots = level.RealRemaingBubble();
  level.AddMoreBall(5, true);
  game.Run(1);
  // The pause now belongs to the player, so the arriving shots may be counted but must not lift
  // it.
  OpenSettings();
  game.Run(6);
  EXPECT_TRUE(level.gamePaused);
  EXPECT_EQ(level.RealRemaingBubble(), shots + 5);

  level.AddMoreBall(5, true);
  // The reload comes while the five shots are still on their way. If they reached the new play, it
  // would begin with 9 more than the first one and not with 4.
  MapGameSceneTransitioner::Instance()->ReloadGame();
  game.Run(12);
  EXPECT_EQ(level.RealRemaingBubble(), shots + 4);  // those of a second try
}

TEST_F(LevelScreenTest, BurstsAreLentAndComeBack) {
  const auto bursts = BubblePfxSpawner::Instance();
  const auto shown = [&] {
    const auto& pool = bursts->bubbleBurstParticleList;
    return std::count_if(pool.begin(), pool.end(), [](const auto& burst) { return burst->IsActive(); });
  };
  // Seven colours take turns. Five of the 40 bursts add nothing to the 35 that can be seen at
  // once.
  for (int i = 0; i < 40; i++) bursts->SpawnColoredParticleEffect(i % 7, {});
  EXPECT_EQ(shown(), 35);
  game.Run(2);
  EXPECT_EQ(shown(), 0);
  for (int i = 0; i < 3; i++) bursts->ShowMeteorBubbleDestory({});
  EXPECT_EQ(bursts->meteorBurstParticleList.Count(), 3);
}

TEST_F(LevelScreenTest, ABannerLiftsTheLowerWidgets) {
  const auto button = game.Find("Boosts/Panel/HUD/Settings");
  const float before = button->Position().y;
  const auto hud = game.Get<InGameBottomHUD>("Boosts/Panel/HUD");
  hud->ShiftHUDForBannerAd(true);
  EXPECT_GT(button->Position().y, before);
  const Rect place = QivUILib::GetScreenRect(*button);
  // The y of a screen rect is its upper edge and grows upwards, so this point lies 8 above the
  // button. The tap still has to open the settings, which the wait below confirms, and must not
  // shoot.
  game.Tap(Vector2(place.x + place.width / 2, place.y + 8));  // who misses it a little doesn't shoot
  EXPECT_TRUE(level._flyingBubbles.empty());
  game.RunUntil([&] { return game.CanTap("Panel/Close"); });
  hud->ShiftHUDForBannerAd(false);
  EXPECT_EQ(button->Position().y, before);
}

TEST(BannerTest, LeavesTheLauncherTheShotsLeftTheBoostsThePaintsAndTheHintOfALessonInSight) {
  constexpr float heightOfBanner = 100;
  for (const int height : {1280, 1440, 1560, 1600}) {
    PlayedLevel game(3, 7, {.height = height});
    const Rect shots = QivUILib::GetScreenRect(*game.Find("Launcher/Shots/Count"));
    const Ref<GameObject> leaves = game.Find("Launcher/Stand");
    for (const auto phone : {PlatformKind::Android, PlatformKind::Ios}) {
      // Set before the widgets are shifted, so that each shift is made for the phone in question.
      Platform::Profile().kind = phone;
      for (const bool hasBanner : {false, true}) {
        game.Get<InGameBottomHUD>("Boosts/Panel/HUD")->ShiftHUDForBannerAd(hasBanner);
        game.Controller().MarkPreLvlBoostActive(BoostType::Splash, true);
        game.Run(1);
        // The lower edge of the sprite's bounds, taken through world space onto the screen, where
        // it can be compared with the widgets' rects.
        const Vector2 tip{0, leaves->Get<SpriteRenderer>()->Bounds().y};
        const float lowestLeaf = PlayedLevel::OnScreen(Vector2(leaves->WorldPoint(tip))).y;
        for (const std::string widget : {"Panel/HUD/Bar", "Panel/HUD/Hint", "Paint Tray/Board"}) {
          const Rect place = QivUILib::GetScreenRect(*game.Find("Boosts/" + widget));
          const std::string where = widget + " at " + std::to_string(height) + (hasBanner ? " above a banner" : "");
          // Upper edge less height gives the lower edge. A widget 70 high with its top at 180 ends
          // at 110 and so clears a banner of 100.
          EXPECT_GE(place.y - place.height, hasBanner ? heightOfBanner : 0) << where;
          const bool isBeside = place.x > shots.x + shots.width * 0.75f;  // where two digits end
          // A widget may stand to the right of the digits or below them. One of the two is enough.
          EXPECT_TRUE(isBeside || place.y < shots.y - shots.height * 0.8f) << where << " covers the shots";
          const bool isForShooting = widget != "Paint Tray/Board";
          // The paint tray is excused from this rule and may reach up over the launcher, unlike
          // the bar and the hint.
          EXPECT_TRUE(place.y < lowestLeaf || !isForShooting) << where << " covers the launcher";
        }
      }
    }
  }
}

TEST_F(LevelScreenTest, ShotsCanBeAimedThroughTheHeader) {
  // This place lies behind the header, which must let the touch through to the board.
  game.TapAt({0.5f, 3.7f});
  EXPECT_EQ(level._flyingBubbles.Count(), 1);
}

TEST_F(LevelScreenTest, AHighBoardShowsThroughTheHeaderWhileThePlayerAims) {
  const auto header = scene.topHeaderCG;
  // Lifts the board until it reaches behind the header. Only while the finger is down does the
  // header fade to 0.2.
  level._bubbleBoard->gameObject->SetPosition({0, 4, 0});
  game.Press({0.5f, 1});
  game.Run(0.5);
  EXPECT_FLOAT_EQ(header->alpha, 0.2f);
  game.Release();
  game.Run(0.3);
  EXPECT_EQ(header->alpha, 1);
}

TEST(GoalBannerTest, LevelsWithRottenFruitsShowWhoSpoiledThem) {
  PlayedLevel game(15);
  const auto& banner = *GameSceneController::Instance()->inGameTutorial;
  EXPECT_TRUE(banner.minion1Skeleton->IsActive());
  EXPECT_FALSE(banner.bossSkeleton->IsActive());
  EXPECT_TRUE(banner.rotten.Bg->IsActive());
}

TEST(GoalBannerTest, HidesNeitherFullBoardNorLauncher) {
  for (const auto& [width, height] : {std::pair{960, 1280}, {720, 1280}, {540, 1260}}) {
    // The driver is made first and the level entered afterwards, so that the screen's size can be
    // chosen and the banner caught as soon as it appears.
    Driver game({.width = width, .height = height});
    PlayedLevel::Enter(game, 5);
    const auto banner = GameSceneController::Instance()->inGameTutorial->gameObject;
    game.RunUntil([&] { return banner->IsActive(); });
    // Being active isn't enough, as the banner may still be moving to its place.
    game.Run(1);
    Vector3 corners[4];
    banner->WorldCorners(corners);
    for (const auto& bubble : GameplayController::Instance()->BubbleBoard()->_bubbleList) {
      // Corner 1 gives the banner's upper edge and corner 0 its lower one. Even a point 0.25 below
      // a bubble's centre has to lie above the banner.
      ASSERT_GT(bubble->gameObject->Position().y - 0.25f, corners[1].y) << width;
    }
    const auto launcher = game.Get<SpriteRenderer>("Launcher/Canon");
    EXPECT_LT(launcher->gameObject->Position().y + launcher->Bounds().Top(), corners[0].y) << width;
  }
}

TEST(TensionTest, LevelsWithAnEnemyGlowWhenItGetsClose) {
  PlayedLevel game(15);
  GameSceneController& scene = *GameSceneController::Instance();
  scene.SpawnTensionObject();
  // Made but kept dark, until the controller switches it on.
  EXPECT_FALSE(scene.tensionGameObject->IsActive());
  game.Controller().TensionObjectSetActive(true);
  EXPECT_TRUE(scene.tensionGameObject->IsActiveInTree());
}
