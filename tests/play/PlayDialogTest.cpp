/*
 * Drives the dialog that opens before a level through a running game and checks what it shows,
 * costs and refuses. The fixture brings the game from its start to the map, and the tests then
 * open the dialog for a level and read its parts through Dialog(). Lives, boosts and scores are
 * set through the game's own managers, so what the dialog shows and spends can be compared with
 * known numbers.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "engine/ui/Image.h"
#include "engine/world/Scenes.h"
#include "events/crownrush/CrownPrizes.h"
#include "map/QivLoading.h"
#include "map/world/LevelSelectController.h"
#include "map/world/MapSpriteLoader.h"
#include "play/gameplay/GameplayController.h"
#include "play/menus/PreLevelPopUp.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "ui/progress/ProgressBar_Controller.h"
#include "ui/texts/QivText.h"

namespace {

using GameModeBanner = MapSpriteLoader::GameModeBanner;
using Levels = Constants::Levels;

class PlayDialogTest : public testing::Test {
 protected:
  // The highest unlocked level is set before Play is tapped, so the map opens with it. The curtain
  // comes last, so that no test starts while it still covers the map.
  void SetUp() override {
    game.RunUntil([this] { return game.CanTap("Play") && !Scenes::FindObject("Loader"); });
    game.MoveDate(TimeSpan::FromHours(50));
    LevelPlayerPrefs::SetMaxUnlockedLevel(100);
    game.SeeGreetings();
    game.Tap("Play");
    WaitForCurtain();
  }
  // Waits for the snowflake to show and then for it to hide. The second wait alone would return at
  // once if the curtain had not begun yet, since the flake is hidden then too.
  void WaitForCurtain() {
    game.RunUntil([] { return !QivLoading::Instance()->IsSnowFlakeHidden(); });
    game.RunUntil([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });
  }
  void Open(int level) {
    LevelSelectController::ShowPlayDialog(level);
    game.RunUntil([this] { return game.CanTap("Panel/Play"); });
    game.Run(0.5);
  }
  void Close() {
    game.PressBack();
    game.Run(1);
  }
  // Can also be used after Close: the tests call the closed dialog and look at its object.
  PreLevelPopUp& Dialog() const { return *LevelSelectController::Instance()->preLevelPopup; }

  Driver game;
};

// As a video's boost does that arrives late.
TEST_F(PlayDialogTest, OnceClosedItStartsNoLevelAndOpensAsUsual) {
  Open(7);
  Close();
  // Read before the late call, so that a life spent by it would show in the last check.
  const int lives = ItemManager::Lifes;
  Dialog().PlayGame();
  Open(7);
  // Leaves a level that was started by mistake the time to load and to leave the map.
  game.Run(5);
  EXPECT_TRUE(Levels::IsMap());
  EXPECT_EQ(*ItemManager::Lifes, lives);
}

TEST_F(PlayDialogTest, WhoeverPlaysAtOnceIsTaughtNoBoost) {
  LevelPlayerPrefs::SetMaxUnlockedLevel(55);
  LevelSelectController::ShowPlayDialog(55);
  // Waits only until the button is active, not until it can be tapped as Open does, so PlayGame
  // comes at an earlier moment.
  game.RunUntil([this] {
    const Ref<GameObject> play = game.Find("Panel/Play");
    return play && play->IsActiveInTree();
  });
  Dialog().PlayGame();
  game.Run(1);
  EXPECT_FALSE(game.CanTap("TutorialOverlay/Normal/Duplicate"));
}

TEST_F(PlayDialogTest, TellsWhatIsToBeDoneAndWhatWasReached) {
  // Gives level 7 alone a score, so the other rows expect 0 and a dark third star.
  LevelPlayerPrefs::SetScore(7, 1000000);
  const struct {
    int level;
    const char* number;
    const char* score;
    // A pointer to a member, because the sprites are known only once the loader exists; the check
    // below applies it to the loader's banners.
    Ref<Sprite> GameModeBanner::*banner;
  } cases[] = {
      {7, "07", "1000000", &GameModeBanner::FeedBaker},
      {15, "15", "0", &GameModeBanner::MinionLevel},
      {45, "45", "0", &GameModeBanner::MiniBossLevel},
      {90, "90", "0", &GameModeBanner::BossLevel},
  };
  for (const auto& expected : cases) {
    Open(expected.level);
    EXPECT_EQ(Dialog().levelTxt->Get(), expected.number);
    EXPECT_EQ(Dialog().highscoreTxt->Get(), expected.score);
    EXPECT_EQ(Dialog().highestStars[2]->IsActive(), expected.level == 7);
    EXPECT_EQ(Dialog().goal->sprite, MapSpriteLoader::Instance()->gameModeBanner.*expected.banner) << expected.level;
    Close();
    EXPECT_FALSE(Dialog().gameObject->IsActive());
  }
}

TEST_F(PlayDialogTest, PlayingCostsALifeAndTakesTheChosenBoostsAlong) {
  // A single arrow, so that a count of 0 at the end proves it was used up.
  BoostManager::Instance()->AddBoost(BoostType::Arrow, 1, false, ReasonLabel::Testing, false, 0);
  const int lives = ItemManager::Lifes;
  Open(30);
  game.Tap("Boosts/Arrow");
  game.Run(0.5);
  game.Tap("Panel/Play");
  game.Run(0.6);
  EXPECT_FALSE(game.CanTap("Panel/Close"));
  WaitForCurtain();
  EXPECT_TRUE(Levels::IsGame());
  EXPECT_EQ(GlobalData::GetCurrentLevel(), 30);
  EXPECT_EQ(*ItemManager::Lifes, lives - 1);
  // The boost is looked for only when the level takes touches, not as soon as its scene is there.
  game.RunUntil([] { return GameplayController::Instance()->IsGameTouchable(); });
  EXPECT_TRUE(GameplayController::Instance()->IsUsingAimBooster);
  EXPECT_EQ(BoostManager::Instance()->GetBoostCount(BoostType::Arrow), 0);
}

TEST_F(PlayDialogTest, WithoutLivesTheLifeShopOpens) {
  // Spends exactly as many lives as there are, which leaves none for the tap on Play.
  ItemManager::Instance()->SpendLife(ItemManager::Lifes);
  Open(30);
  game.Tap("Panel/Play");
  game.Run(1.5);
  EXPECT_TRUE(Levels::IsMap());
  EXPECT_TRUE(game.Find("BuyLifeUI")->IsActiveInTree());
  EXPECT_FALSE(Dialog().playButtonLayover->IsActive());

  ItemManager::Instance()->AddGems(5000, ReasonLabel::Testing);
  game.Tap("BuyLifeUI/Buy");
  game.Run(1.5);
  EXPECT_TRUE(game.Find("Top Bar/Counters/Lives")->IsActiveInTree());  // the hearts fly there
}

TEST_F(PlayDialogTest, CrownsLightTheirPrizes) {
  const struct {
    // The number of lit prizes is crown + 1, so -1 lights none and 2 lights three. The fill does
    // not follow it evenly: crown 0 lights one prize with an empty bar, crown 1 fills two thirds.
    int crown, lit;
    float fill;
  } cases[] = {{-1, 0, 0}, {0, 1, 0}, {1, 2, 2 / 3.0f}, {2, 3, 1}};
  for (const auto& expected : cases) {
    Dialog().SetCrown(expected.crown);
    const auto& icons = Dialog().crownPrizes->PowerupIndicator;
    // An icon without a material counts as lit.
    EXPECT_EQ(std::count_if(icons.begin(), icons.end(), [](const auto& icon) { return !icon->material; }),
              expected.lit);
    EXPECT_FLOAT_EQ(Dialog().crownPrizes->crownFill->CurValue(), expected.fill);
    EXPECT_EQ(Dialog().CrownDisable->IsActive(), expected.crown < 0);
  }
}

}  // namespace
