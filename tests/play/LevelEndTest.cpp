/*
 * Plays levels to their end, won or lost, and checks what the player is paid, what he loses and
 * where he is led. A win is started by ReachGoal and ends in the win menu; a loss goes through the
 * offer to continue, then the perks, then the lose menu. Gems, lives, scores and unlocked levels
 * are kept outside the level, so the tests note them before the end and compare them afterwards.
 * The last tests reload a level and check that nothing from the old play gets into the new one.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/creatures/FruitsItem.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/ItemManager.h"
#include "engine/net/Reachability.h"
#include "engine/ui/Canvas.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/GameSceneController.h"
#include "play/menus/ContinueUI.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "ui/texts/QivText.h"

namespace {

class LevelEndTest : public testing::Test {
 protected:
  bool IsMap() { return MapGameSceneTransitioner::Instance()->IsMapModeOn(); }
  bool IsShown(const std::string& path) {
    const auto object = game.Find(path);
    return object && object->IsActiveInTree();
  }
  std::string TextOf(const std::string& path) { return game.Get<QivText>(path)->Get(); }

  void Win() {
    PlayedLevel::ReachGoal();
    // The menu must be ready for taps before the results are read, because shots that are left
    // still add to the score until then.
    game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); });
    game.Run(1);
  }

  // Members are built in this order. The level and the items are taken from the running game, so
  // it has to come first.
  PlayedLevel game{1};
  GameplayController& level = game.Controller();
  const Ref<ItemManager> items = ItemManager::Instance();
};

}  // namespace

TEST_F(LevelEndTest, AFirstWinPaysGivesThePinAndLeadsOn) {
  // Spending a life first leaves room for the one that the win gives back.
  items->SpendLife(1);
  const int gems = ItemManager::Gems, lives = items->GetLife(), score = level.currentScore;
  Win();
  EXPECT_EQ(*ItemManager::Gems, gems + 50);
  EXPECT_EQ(items->GetLife(), lives + 1);
  EXPECT_GT(level.currentScore, score + 31 * 10);  // each shot that was left has burst
  EXPECT_EQ(TextOf("WinMenu/Panel/Score"), std::to_string(level.currentScore));
  EXPECT_EQ(LevelPlayerPrefs::GetScore(1), level.currentScore);
  EXPECT_TRUE(LevelPlayerPrefs::GetFirstPinStatus(1));
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 2);

  game.Tap("WinMenu/Panel/Next");
  game.RunUntil([&] { return !IsShown("WinMenu") && game.CanShoot(); });
  EXPECT_EQ(GlobalData::GetCurrentLevel(), 2);
  MapGameSceneTransitioner::Instance()->GoToMapFromGameScene();
  game.Run(4);
  // Leaving level 2 without a shot must not cost a life.
  EXPECT_EQ(items->GetLife(), lives + 1);
}

TEST_F(LevelEndTest, AnOldLevelPaysNothingAndKeepsItsBestScore) {
  LevelPlayerPrefs::SetMaxUnlockedLevel(5);
  LevelPlayerPrefs::SetScore(1, 1000000);
  const int gems = ItemManager::Gems;
  Win();
  EXPECT_EQ(*ItemManager::Gems, gems);
  EXPECT_EQ(LevelPlayerPrefs::GetScore(1), 1000000);
  EXPECT_FALSE(LevelPlayerPrefs::GetFirstPinStatus(1));
  game.Tap("WinMenu/Panel/Next");
  game.RunUntil([&] { return IsMap(); });
}

TEST(WonLevelTest, NoWayOutLosesItFromTheLastHitOn) {
  constexpr const char* settings = "HUD/Settings";
  struct Case {
    const char* name;
    std::vector<const char*> before, after;  // the buttons on the way
    // Added to the life that the win gives back: beginning anew costs one, so -1 leaves the player
    // with as many as before.
    int lives = 0;                           // in the end
    bool isCounted = true;                   // the board may be empty before its last bees have gone
  } cases[] = {
      {"killed", {}, {}},
      {"left", {settings}, {"Setting/Panel/Exit"}},
      {"begun anew", {settings}, {"Setting/Panel/Buttons/Restart"}, -1},
      {"left before its bees are counted", {settings}, {"Setting/Panel/Exit"}, 0, false},
      {"left by a question that is older", {settings, "Setting/Panel/Exit"}, {"Panel/Buttons/First"}},
  };
  for (const Case& way : cases) {
    PlayedLevel game(33, 7, {.prepare = [] { LevelPlayerPrefs::SetUnlock(33); }});
    const auto tap = [&](const char* button) {
      game.Tap(button);
      game.Run(1);
    };
    ItemManager::Instance()->SpendLife(1);
    const int gems = ItemManager::Gems, lives = ItemManager::Lifes;
    std::ranges::for_each(way.before, tap);
    // Both ways settle the win, but AnnounceVictory does it without the goal having been counted
    // as reached.
    way.isCounted ? PlayedLevel::ReachGoal() : game.Controller().AnnounceVictory();
    game.Run(0.2);
    std::ranges::for_each(way.after, tap);
    if (!way.after.empty()) game.Run(8);
    // The map is expected just for the ways that leave by a single button and cost no life. The
    // killed game has no button, and beginning anew has -1.
    EXPECT_EQ(MapGameSceneTransitioner::Instance()->IsMapModeOn(), way.after.size() == 1 && way.lives == 0) << way.name;
    // Restarting the app shows that the pay was stored and not merely held in memory. It must also
    // have been paid just once.
    game.KillAndRestart();
    game.RunUntil([&] { return game.CanTap("Buttons/Play"); });
    EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 34) << way.name;
    EXPECT_EQ(*ItemManager::Gems, gems + 50) << way.name;
    EXPECT_EQ(*ItemManager::Lifes, lives + 1 + way.lives) << way.name;
  }
}

TEST_F(LevelEndTest, AShotThatLandsAfterTheGoalWasReachedDoesntKeepTheLevelFromBeingWon) {
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return level._bubbleBoard->getBubbleList()->empty(); });
  const Ref<Bubble> late = level._loadedBubble;
  level._loadedBubble = nullptr;
  // Puts the loaded fruit on the board that has just become empty. The goal was reached before, so
  // the level must be cleared although a bubble hangs there again.
  level._bubbleBoard->AddFlyingBubble(late);
  game.RunUntil([&] { return level.levelCleared; });
}

TEST_F(LevelEndTest, APlayerInAHurryGetsTheSamePayAtOnce) {
  level.remainBubbleShoot = 30;
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return level.remainBubbleShoot == 20; });
  // The counter shows 20, but one shot has left it without having paid yet, so 21 shots at 10
  // points or more are still due.
  const int shotsToPay = 20 + 1, score = level.currentScore;  // one is in the air
  level.SkipAnimations = true;
  game.Run(0.5);
  EXPECT_TRUE(IsShown("WinMenu"));
  EXPECT_GE(level.currentScore, score + shotsToPay * 10);
  const int final = level.currentScore;
  game.Run(4);
  // Nothing may be paid a second time by animations that would have run on after the skip.
  EXPECT_EQ(level.currentScore, final);
  EXPECT_EQ(LevelPlayerPrefs::GetScore(1), final);
}

TEST_F(LevelEndTest, ADoubledScoreEndsExactlyAtTwice) {
  level.currentScore = 1005;
  level.scoreMultiplier = 2;
  level.StartTask(level.StartScoreMultiplier());
  game.Run(1.97);
  // Twice 1005 is 2010. Shortly before the end 5 points are missing, and the last part must add
  // just these and not run past the total.
  EXPECT_EQ(level.currentScore, 2005);
  game.Run(0.3);
  EXPECT_EQ(level.currentScore, 2010);
}

TEST_F(LevelEndTest, GivingUpTakesTwoStepsAndARetryALife) {
  game.Lose();
  game.GiveUp();
  const int lives = items->GetLife();
  game.Tap("LoseMenu[Off]/Panel/Retry");
  game.RunUntil([&] { return game.CanShoot(); });
  EXPECT_EQ(items->GetLife(), lives - 1);
  EXPECT_FALSE(IsShown("LoseMenu[Off]"));
  // The retry keeps the memory of the lost attempt, so a later win wouldn't count as one at the
  // first try.
  EXPECT_FALSE(level.LevelClearedInFirstAttempt());

  game.Lose();
  game.GiveUp();
  game.Tap("LoseMenu[Off]/Panel/Close");
  game.RunUntil([&] { return IsMap(); });
}

TEST_F(LevelEndTest, WhoeverLetsTheCountdownRunOutIsToldWhatThatCosts) {
  game.Lose();
  game.Run(7);
  EXPECT_FALSE(IsShown("Perks"));
  game.Run(3);
  EXPECT_TRUE(IsShown("Perks/Costs/Heart"));
  EXPECT_TRUE(IsShown("Perks/Costs/Gold Pin"));
  EXPECT_FALSE(IsShown("LoseMenu[Off]"));
}

TEST_F(LevelEndTest, GemsBuyNineShots) {
  game.Lose();
  game.Tap("ContinueUI[Off]/Panel/Buy");
  game.Run(1);
  // The first tap on Buy finds too few gems and leads to the shop, while the level stays lost.
  // After 1600 gems are added the same tap leaves 100, so nine shots cost 1500.
  EXPECT_TRUE(level.gameEnded);  // without gems nothing is sold
  game.Tap("ShopUI/Center/Close");
  game.Run(1);
  items->AddGems(1600, ReasonLabel::Testing);
  game.Tap("ContinueUI[Off]/Panel/Buy");
  EXPECT_EQ(*ItemManager::Gems, 100);
  game.RunUntil([&] { return game.CanShoot() && level.RealRemaingBubble() == 9; });
  EXPECT_FALSE(IsShown("ContinueUI[Off]"));
  game.TapAt({2.1f, 0.5f});
  game.Run(1);
  EXPECT_EQ(level.RealRemaingBubble(), 8);
}

TEST_F(LevelEndTest, AShotThatComesBackInTimeSavesTheLevel) {
  game.ShootLastShots();
  game.Run(1);
  // The shot comes back after the last one was used but before the loss is declared. The level
  // must go on, with both side panels working again.
  level.IncreaseShootTrigger();
  game.Run(3);
  EXPECT_FALSE(level.gameEnded);
  EXPECT_TRUE(game.CanShoot());
  EXPECT_FALSE(IsShown("ContinueUI[Off]"));
  const auto scene = GameSceneController::Instance();
  EXPECT_TRUE(scene->leftSidePanelCG->interactable && scene->rightSidePanelCG->interactable);
}

TEST_F(LevelEndTest, TheLastMissLosesEvenWhenTheGameWasPausedThen) {
  game.ShootLastShots();
  level.gamePaused = true;
  game.Run(5);
  // The loss is held back for as long as the pause lasts and has to follow once it ends.
  EXPECT_FALSE(level.gameEnded);
  level.gamePaused = false;
  game.RunUntil([&] { return IsShown("ContinueUI[Off]"); });
  EXPECT_FALSE(level.levelCleared);
}

TEST_F(LevelEndTest, ANearlyClearedBoardHasNoCountdown) {
  List<Ref<Bubble>>& bubbles = level.BubbleBoard()->_bubbleList;
  // Walks over a reversed copy, because the loop removes from the real list. Dropping stops at 29
  // bubbles, and those that count for the goal are kept, so the board is nearly cleared but not
  // won.
  for (const auto& bubble : List<Ref<Bubble>>(bubbles.rbegin(), bubbles.rend())) {
    if (bubbles.Count() < 30 || bubble->special == BubbleSpecialIds::GOAL_ITEM) continue;
    bubble->DisconnectBubble(false);
    bubbles.Remove(bubble);
    level.AddBubbleToDropList(bubble);
  }
  game.Lose();
  EXPECT_EQ(TextOf("ContinueUI[Off]/Panel/Title"), "So Close !!");
  // Longer than the 10 seconds after which the usual offer gives way to the perks, so a countdown
  // would have ended by now.
  game.Run(12);
  EXPECT_TRUE(game.CanTap("ContinueUI[Off]/Panel/Buy"));
  EXPECT_TRUE(IsShown("So Close/Goals/Frooties"));
  EXPECT_EQ(game.Find("So Close/Goals")->LocalScale().x, 1);
}

TEST_F(LevelEndTest, WhoHasGivenUpIsSoldNoMoreShots) {
  game.Lose();
  game.Tap("ContinueUI[Off]/Panel/Close");
  game.RunUntil([&] { return game.CanTap("Perks/Close") && game.CanTap("Perks/Buy"); });
  game.Run(0.5);
  game.Tap("Perks/Close");
  // Checked right after the tap, without letting time run, so the button must be dead before the
  // panel has gone.
  EXPECT_FALSE(game.CanTap("Perks/Buy"));
}

TEST_F(LevelEndTest, TheHurryOfALossIsForgottenWhenTheLevelGoesOn) {
  game.Lose();
  level.SkipAnimations = true;  // two quick taps
  items->AddGems(1600, ReasonLabel::Testing);
  game.Tap("ContinueUI[Off]/Panel/Buy");
  // Skipping was meant for the loss. If it stayed on, the animations of the continued level would
  // be skipped too.
  EXPECT_FALSE(level.SkipAnimations);
}

TEST(OfflineOfferTest, BackClosesTheWarningAndNotTheOfferBehindIt) {
  PlayedLevel game(47, 7, {.prepare = [] {
                     LevelPlayerPrefs::SetMaxUnlockedLevel(47);
                     Reachability::Set(NetworkKind::None);
                   }});
  ContinueUI::ContinueShownCountRoyalty = 1;  // so that the offer shows the pack
  game.Lose();
  game.Tap("Combo Pack/Content");
  game.Run(10);  // the offer's countdown ends meanwhile
  // Back must close just the warning on top. The pack behind it can still be tapped, even though
  // the countdown would have ended while the warning was open.
  game.PressBack();
  game.Run(1.5);
  EXPECT_TRUE(game.CanTap("Combo Pack/Content"));
}

// What was freed flies on its bubble, which the new board takes.
TEST(RestartTest, NothingOfTheOldPlayReachesTheNewOne) {
  for (const int number : {5, 6, 7}) {
    PlayedLevel game(number);
    GameplayController& level = game.Controller();
    for (const auto& bubble : List<Ref<Bubble>>(level.BubbleBoard()->_bubbleList)) {
      if (bubble->ShowingPart->Get<FruitsItem>()) level.AddBubbleToKillList(bubble);
    }
    game.Run(0.3);
    game.ReadLog();
    const Ref<BubbleBoard> old = level.BubbleBoard();
    MapGameSceneTransitioner::Instance()->ReloadGame();
    // A Ref turns false when its object is destroyed, so this waits until the old board has gone
    // and a new one is there.
    game.RunUntil([&] { return !old && level.BubbleBoard(); });
    game.Run(3);
    EXPECT_EQ(level.currentSquirrel, 0) << number;
    for (const auto& bubble : level.BubbleBoard()->_bubbleList) EXPECT_TRUE(bubble->ShowingPart) << number;
  }
}

TEST(RestartTest, ShotsOnTheirWayStayInTheirPlay) {
  PlayedLevel game(33);
  GameplayController& level = game.Controller();
  level.AddMoreBall(9, true);
  // By now some of the nine shots are still on their way. Those must not be added to the new play,
  // whose count has to stay the same for two seconds.
  game.Run(2);
  const Ref<BubbleBoard> old = level.BubbleBoard();
  MapGameSceneTransitioner::Instance()->ReloadGame();
  game.RunUntil([&] { return !old && level.BubbleBoard(); });
  const int shots = level.remainBubbleShoot;
  game.Run(2);
  EXPECT_EQ(level.remainBubbleShoot, shots);
  game.WaitForShot();
  game.Lose();
}
