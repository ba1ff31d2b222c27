/*
 * These tests check the offers a player meets inside level 22: extra shots before the first shot,
 * a free boost for a video, and more shots for gems or a video when few are left. The first two
 * start a game, wait until a rewarded video is ready and enter the level; the third starts in the
 * level and sets the shot counter itself. Results are judged mainly by which buttons can be tapped
 * and by the shot count, with pauses between for shots and buttons to arrive.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "monetization/ads/AdvManager.h"
#include "play/GameSceneController.h"
#include "play/launcher/PrelevelBallReward.h"
#include "play/menus/SpecialFruitsUiShow.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"

namespace {

// A player who has come far enough for videos, in a level that explains nothing.
class OffersInLevelTest : public testing::Test {
 protected:
  // The wait for a video comes before the level is entered, so that offers paid with a video have
  // one to show from the start.
  static void Enter(Driver& game) {
    LevelPlayerPrefs::SetMaxUnlockedLevel(22);
    game.RunUntil([] { return AdvManager::HasInstance() && AdvManager::Instance()->HasRewardedVideo(); });
    PlayedLevel::Enter(game, 22);
  }
  // With those that are in the launcher already.
  static int Shots() { return GameplayController::Instance()->RealRemaingBubble(); }
};

TEST_F(OffersInLevelTest, MoreShotsCanBeHadBeforeTheFirst) {
  Driver game;
  Enter(game);
  game.RunUntil([&] { return !game.Find("Goal/Offer")->Children().empty(); });
  const std::string card = game.Find("Goal/Offer")->Child(0)->Name();
  game.RunUntil([&] { return game.CanTap(card); });
  game.Run(0.5);
  // The promised number is read from the card's reward before the tap, so the test holds for
  // whatever amount of at least three is offered.
  const int offered =
      GameSceneController::Instance()->inGameTutorial->gameObject->GetBelow<PrelevelBallReward>()->moves;
  const int before = Shots();
  EXPECT_GE(offered, 3);
  game.Tap(card);
  game.Run(6);
  EXPECT_EQ(Shots(), before + offered);
}

TEST_F(OffersInLevelTest, ABoostCanBeHadForAVideoWhileTheLevelIsYoung) {
  Driver game;
  Enter(game);
  game.RunUntil([&] { return game.CanTap("Right/Free Boost"); });
  game.Run(2);
  const auto level = GameplayController::Instance();
  const int shots = level->remainBubbleShoot;
  // Five shots fewer still leave the boost on offer; the six taken off further down end it.
  level->remainBubbleShoot = shots - 5;
  game.Run(1);
  EXPECT_TRUE(game.CanTap("Right/Free Boost"));

  game.Tap("Right/Free Boost");
  game.Run(1);
  game.Tap("RewardedVideoPreRoll/Panel/Watch");
  game.RunUntil([&] { return level->HasLoadedBoostBall() && level->CanLoadBoostBubble(); });
  EXPECT_FALSE(game.Find("Right/Free Boost")->IsActive());

  // The boost just won has hidden the button, so it is brought back to show that the falling shot
  // count can hide it too.
  GameSceneController::Instance()->ShowFreeBoostButton();
  game.Run(2);
  EXPECT_TRUE(game.CanTap("Right/Free Boost"));
  level->remainBubbleShoot -= 6;
  game.Run(1);
  EXPECT_FALSE(game.Find("Right/Free Boost")->IsActive());
}

TEST_F(OffersInLevelTest, WhoRunsShortCanGetMoreForGemsOrAVideoOnceEach) {
  PlayedLevel game(22, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(22); }});
  GameplayController& level = game.Controller();
  // Sets the counter first and then makes a real shot, so the offers are judged as they are after
  // play.
  const auto shoot = [&](int left) {
    level.remainBubbleShoot = left;
    game.WaitForShot();
    game.TapAt({2.1f, 0.5f});
    game.Run(2);
  };
  shoot(7);
  EXPECT_FALSE(game.CanTap("Left/Add Ten"));
  shoot(5);
  EXPECT_TRUE(game.CanTap("Left/Add Three"));

  const int before = Shots();
  game.Tap("Left/Add Three");
  game.Run(4);
  EXPECT_EQ(Shots(), before + 3);

  const int gems = ItemManager::Gems;
  // Exactly 1200 gems are added and the balance ends where it began, so the ten shots cost 1200.
  ItemManager::Instance()->AddGems(1200, ReasonLabel::Testing);
  game.Tap("Left/Add Ten");
  game.Run(1);
  game.Tap("AddTenBubbles/Panel/Buy");
  game.Run(4);
  EXPECT_EQ(Shots(), before + 13);
  EXPECT_EQ(*ItemManager::Gems, gems);

  // The count is lower than when the offers appeared, so their absence comes from having been
  // used.
  shoot(3);
  EXPECT_FALSE(game.CanTap("Left/Add Ten"));
  EXPECT_FALSE(game.CanTap("Left/Add Three"));
}

}  // namespace
