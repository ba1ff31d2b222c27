/*
 * Plays levels through PlayedLevel to check how boosts reach the launcher, wait behind one
 * another, return to the player's stock and take effect when a level begins. A boost comes from
 * the bar, from the controller's load calls or from LevelStarted; then game time runs, and the
 * loaded ball is compared with the count that BoostManager keeps. Stock, pre-level choices and the
 * unlocked level sit in shared managers, so they have to be set before the step that reads them.
 * LevelStarted reports through a callback, which the tests await before they look at the result.
 * Highlighted cages, the camera's peek and a freed hamster are checked along the way.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "board/bubbles/BubbleIds.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/creatures/HamsterManager.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/levelup/LevelUpMonitor.h"
#include "engine/animation/SkeletonView.h"
#include "engine/picture/Camera.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"

namespace {

class BoostsInLevelTest : public testing::Test {
 protected:
  // The game member is built before SetUp runs, so the level already stands when level 7 becomes
  // the newest unlocked one. Raising BoostChanged by hand afterwards lets its listeners catch up
  // with that.
  void SetUp() override {
    LevelPlayerPrefs::SetMaxUnlockedLevel(7);
    BoostManager::BoostChanged->Raise();
  }
  static int Owned(BoostType boost) { return BoostManager::Instance()->GetBoostCount(boost); }

  PlayedLevel game{7};
};

TEST_F(BoostsInLevelTest, ANewBoostComesWithAFreePackAndIsUsedAtOnce) {
  game.Tap("Bar/Bomb");
  game.Run(1);
  // The overlay holds back touches until it is answered, so the tap on its button has to come
  // before anything else.
  EXPECT_FALSE(game.Controller().IsGameTouchable());
  game.Tap("TutorialOverlay/Large/Duplicate");
  game.Run(2);
  EXPECT_EQ(*ItemManager::Gems, 0);
  // One Bomb stays in the stock although another is already loaded, and the gems are still at 0.
  EXPECT_EQ(Owned(BoostType::Bomb), 1);
  EXPECT_TRUE(game.Controller().HasLoadedBoostBall(BubbleIds::BOMB));
  EXPECT_TRUE(game.CanShoot());

  game.Tap("Bar/Bomb");  // one is enough
  game.Run(1);
  EXPECT_EQ(Owned(BoostType::Bomb), 1);

  const auto hanging = [&] { return game.Controller().BubbleBoard()->getBubbleList()->Count(); };
  const int before = hanging();
  game.TapAt({0, 1});
  game.Run(3);
  // The Bomb must clear at least four bubbles, more than a plain match of three: with 40 hanging
  // before, 36 passes and 37 fails.
  EXPECT_LT(hanging(), before - 3);
  EXPECT_FALSE(game.Controller().HasLoadedBoostBall());
}

TEST_F(BoostsInLevelTest, WhatComesWhileAnotherOneIsOnItsWayWaitsInTheStock) {
  game.Tap("Bar/Bomb");
  game.Run(1);
  // Both combos are reached while the overlay is still open. The sum of the two stocks has to stay
  // at 1 until the overlay is answered, and then reach 3. Bomb and Magic are added up, so the test
  // doesn't depend on which of them a combo gives.
  for (const int hits : {25, 50}) game.Controller().SetComboCount(hits, 0);
  EXPECT_EQ(Owned(BoostType::Bomb) + Owned(BoostType::Magic), 1);
  game.Tap("TutorialOverlay/Large/Duplicate");
  game.Run(2);
  EXPECT_EQ(Owned(BoostType::Bomb) + Owned(BoostType::Magic), 3);
}

TEST_F(BoostsInLevelTest, NobodyShootsBeforeTheHamsterHasFetchedASecondOne) {
  GameplayController& level = game.Controller();
  level.LoadBoostBubble(BoostType::Bomb, 1.1f);
  // A second boost may be loaded before shooting is allowed again, and this wait ends in that gap.
  // If CanShoot came true too early, the next wait would end with the Bomb still loaded and the
  // last check would fail.
  game.RunUntil([&] { return level.CanLoadBoostBubble(); });  // while the hamster leaves
  level.LoadBoostBubble(BoostType::Magic, 1.1f);
  game.RunUntil([&] { return game.CanShoot(); });
  EXPECT_TRUE(level.HasLoadedBoostBall(BubbleIds::MAGIC));
}

TEST_F(BoostsInLevelTest, WhoShootsAtOnceSeesTheNextFruitRollUp) {
  GameplayController& level = game.Controller();
  level.LoadBoostBubble(BoostType::Bomb, 1.1f);
  level.SetIsGameTouchActive(true);  // as the board does when it has come to rest
  game.RunUntil([&] { return game.CanShoot(); });
  game.Run(0.3);
  game.TapAt({0, 1});
  game.RunUntil([&] { return !level.isBoosterLoaded; });  // the hamster has gone
  // The launcher stands at x = 0, so a fruit left of -0.2 is still rolling towards it. Had the
  // fruit been put in place at once, x would be about 0.
  EXPECT_LT(level._loadedBubble->gameObject->Position().x, -0.2f);
}

TEST_F(BoostsInLevelTest, WhatALanternGivesWaitsOnWhileThePlayersOwnReturnToHisStock) {
  game.Controller().LoadBoostBubble(BoostType::Magic, 1.1f);
  // The Bomb goes in over the Magic, then the Fireball over the Bomb. The Bomb is the player's own
  // and returns to his stock, while the Magic was loaded as a gift: it isn't added to the stock
  // but waits, and is loaded again once the Fireball has been shot.
  for (const BoostType own : {BoostType::Bomb, BoostType::Fireball}) {
    game.WaitForShot();
    game.Controller().LoadOwnBoostBubble(own, 1.1f);
  }
  EXPECT_EQ(Owned(BoostType::Magic), 0);
  EXPECT_EQ(Owned(BoostType::Bomb), 1);
  game.WaitForShot();
  game.TapAt({0, 1});
  game.WaitForShot();
  EXPECT_TRUE(game.Controller().HasLoadedBoostBall(BubbleIds::MAGIC));
}

TEST_F(BoostsInLevelTest, WhereBoostsHaveNoEndThePlayerKeepsHisOwn) {
  game.Controller().LoadOwnBoostBubble(BoostType::Magic, 1.1f);
  game.WaitForShot();
  LevelUpMonitor::GiveHelp();
  // The Magic was loaded as the player's own, and after GiveHelp it has to be counted in his stock
  // again.
  EXPECT_EQ(Owned(BoostType::Magic), 1);
  BoostManager::Instance()->AddFreeAwardedBoost(BoostType::Bomb);
  // The callback writes to this local by reference, so the wait for it has to end before the test
  // returns.
  bool begun = false;
  BoostManager::Instance()->LevelStarted(0.25f, true, [&] { begun = true; });
  game.RunUntil([&] { return begun; }, 5);
  EXPECT_EQ(Owned(BoostType::Bomb), 1);
}

TEST_F(BoostsInLevelTest, AFreeOneForTheNextLevelOutlastsWhatIsLoadedInThisOne) {
  BoostManager::Instance()->AddFreeAwardedBoost(BoostType::Bomb);  // its video has ended late
  game.Controller().LoadBoostBubble(BoostType::Magic, 1.1f);
  game.WaitForShot();
  // The free boost for the next level has a place of its own, which loading the Magic must neither
  // empty nor overwrite. The second half loads one more Magic right before the start, and the Bomb
  // must still arrive in the stock.
  EXPECT_EQ(BoostManager::freePreLevelBooster, BoostType::Bomb);

  game.Controller().LoadBoostBubble(BoostType::Magic, 1.1f);
  bool begun = false;
  BoostManager::Instance()->LevelStarted(0.25f, true, [&] { begun = true; });
  game.RunUntil([&] { return begun; }, 5);
  EXPECT_EQ(Owned(BoostType::Bomb), 1);
}

TEST(LessonOfReboundTest, LeavesABoostAsItIs) {
  PlayedLevel game(5);
  game.Controller().LoadBoostBubble(BoostType::Bomb, 1);
  game.WaitForShot();
  // The swap moves the Bomb to the waiting place, so the tap below shoots the plain fruit. The
  // Bomb must then move up as the next ball and still be a Bomb.
  game.Controller().SwapCannonBubbles();
  game.WaitForShot();
  game.TapAt({0, 1});
  game.WaitForShot();
  EXPECT_TRUE(game.Controller().HasLoadedBoostBall(BubbleIds::BOMB));
}

TEST_F(BoostsInLevelTest, ATapBetweenTwoShotsIsNoError) {
  game.TapAt({0, 1});
  // For a moment after a shot nothing is loaded. The run stops in that gap, so the tap on the bar
  // falls right into it.
  game.RunUntil([&] { return !game.Controller().HasLoadedBubble(); }, 1);
  game.Tap("Bar/Bomb");
  EXPECT_EQ(game.ReadLog().find("Game is not active"), std::string::npos);
}

TEST_F(BoostsInLevelTest, ChosenBoostsAreGivenOneAfterTheOther) {
  const auto boosts = BoostManager::Instance();
  boosts->TogglePreLevelBoost(BoostType::DoubleScore);
  boosts->AddBoost(BoostType::Infinite_Arrow, 60, false, ReasonLabel::Testing, false, 0);
  bool begun = false;
  boosts->LevelStarted(0.25f, true, [&] { begun = true; });
  // The arrow is at work by now while the score still counts once and touches are held back, which
  // shows that the boosts come in turn. The multiplier of 2 is expected only when the callback has
  // come.
  game.Run(1);
  EXPECT_TRUE(game.Controller().IsUsingAimBooster);
  EXPECT_EQ(game.Controller().scoreMultiplier, 1);
  EXPECT_FALSE(game.Controller().IsGameTouchActive());
  game.RunUntil([&] { return begun; }, 5);
  EXPECT_EQ(game.Controller().scoreMultiplier, 2);
  EXPECT_FALSE(boosts->IsAnyPreLevelBoostActivated());
}

TEST_F(BoostsInLevelTest, ShotsAndBubblesAreThereWhenTheLevelBegins) {
  const auto boosts = BoostManager::Instance();
  for (const BoostType boost : {BoostType::PlusBalls, BoostType::ThunderBubble, BoostType::ThreeBubbles}) {
    boosts->TogglePreLevelBoost(boost);
  }
  // Read before LevelStarted, because the extra shots are added while the level is starting.
  const int shots = game.Controller().remainBubbleShoot;
  bool begun = false;
  boosts->LevelStarted(0.25f, true, [&] { begun = true; });
  game.RunUntil([&] { return begun; }, 15);
  EXPECT_EQ(game.Controller().remainBubbleShoot, shots + 8);
  game.Run(1);
  const auto& bubbles = *game.Controller().BubbleBoard()->getBubbleList();
  EXPECT_EQ(std::count_if(bubbles.begin(), bubbles.end(), [](const auto& b) { return b->ID == BubbleIds::THUNDER; }),
            1);
}

// What PaintFruits has done: the tapped fruit, the ID it had before, and the number of the bucket,
// which counts from 1 as the fruit IDs do.
struct Painted {
  Ref<Bubble> fruit;
  int color, paint;
};

// Returns with the tray open and the level not yet begun. The callback is only passed on, so a
// caller who wants the level to begin has to choose a bucket and wait for it himself.
Ref<GameObject> BeginWithSplash(PlayedLevel& game, const Action<>& begun = {}) {
  BoostManager::Instance()->TogglePreLevelBoost(BoostType::Splash);
  BoostManager::Instance()->LevelStarted(0.25f, true, begun);
  const Ref<GameObject> tray = game.Find("Boosts/Paint Tray");
  game.RunUntil([&] { return tray->IsActiveInTree(); }, 5);
  game.Run(2.5);
  return tray;
}

// Taps a fruit of the lowest rows and then the first bucket that is offered.
Painted PaintFruits(PlayedLevel& game) {
  // The callback outlives the call that receives it, so this flag has to stay in scope until the
  // last wait below.
  bool begun = false;
  const Ref<GameObject> tray = BeginWithSplash(game, [&] { begun = true; });
  const auto& bubbles = *game.Controller().BubbleBoard()->getBubbleList();
  // Searching from the back finds a fruit of the lowest rows. IDs up to 6 are the plain colors,
  // and the board must hold at least one of them.
  const Ref<Bubble> fruit =
      *std::find_if(bubbles.rbegin(), bubbles.rend(), [](const auto& bubble) { return bubble->ID <= 6; });
  // Kept now, because painting changes the ID of this same fruit.
  const int color = fruit->ID;
  game.TapAt(Vector2(fruit->gameObject->Position()));
  game.Run(0.5);
  const auto buckets = tray->Find("Board/Buckets")->Children();
  const auto bucket = std::find_if(buckets.begin(), buckets.end(), [](const auto& b) { return b->IsActive(); });
  game.Tap("Buckets/" + (*bucket)->Name());
  game.RunUntil([&] { return begun; }, 15);
  // The bucket's index among its siblings becomes a color ID: the third child has index 2 and
  // gives 3. Hidden buckets count as well, so the numbers don't shift when one isn't offered.
  return {fruit, color, static_cast<int>(bucket - buckets.begin()) + 1};
}

TEST_F(BoostsInLevelTest, FruitsTakeTheColorOfABucket) {
  const auto& goals = game.Controller()._bubbleBoard->colorCount;
  // A copy, since goals refers to the live counts that painting changes. With 7 of color 2 and 5
  // of color 4, painting 2 as 4 must remove the entry for 2 and leave 12 for 4.
  const Dictionary<int, int> before = goals;
  const Painted painted = PaintFruits(game);
  EXPECT_NE(painted.paint, painted.color);
  EXPECT_EQ(painted.fruit->ID, painted.paint);
  EXPECT_FALSE(goals.Contains(painted.color));  // the cupcakes of that colour, too
  EXPECT_EQ(goals.Get(painted.paint), before.Get(painted.paint) + before.Get(painted.color));
}

TEST(PaintedBirdsTest, OnlyCagesOfTheChosenColorStayLit) {
  PlayedLevel game(12);
  for (const auto& bubble : game.Controller().BubbleBoard()->_bubbleList) {
    if (bubble->special != BubbleSpecialIds::GOAL_ITEM) continue;
    const auto isLit = [&](int chosen) {
      bubble->Set_Highlight(chosen);
      return bubble->gameObject->GetBelow<SkeletonView>()->color == Color::White();
    };
    EXPECT_TRUE(isLit(bubble->ID));
    // The remainder picks another color and stays within 1 to 6: 3 gives 4, and 6 wraps round to
    // 1. A choice of 0 means that no color is chosen, so the cage is lit again.
    EXPECT_FALSE(isLit(bubble->ID % 6 + 1));
    EXPECT_TRUE(isLit(0));
  }
}

TEST(PaintedBirdsTest, ABigCageIsDimmedWithAllElse) {
  PlayedLevel game(62);
  const auto& bubbles = game.Controller().BubbleBoard()->_bubbleList;
  const auto isBigCage = [](const Ref<Bubble>& bubble) { return bubble->ID == BubbleIds::BIG_BIRD_BUBBLE_PARENT; };
  const Ref<Bubble> cage = *std::ranges::find_if(bubbles, isBigCage);
  const auto hamster = cage->gameObject->GetBelow<SkeletonView>();
  // The big cage has an ID of its own instead of a color, so choosing color 1 has to dim it, and 0
  // has to restore it.
  cage->Set_Highlight(1);
  EXPECT_NE(hamster->color, Color::White());
  cage->Set_Highlight(0);
  EXPECT_EQ(hamster->color, Color::White());
}

TEST(SplashLessonTest, ComesWithTheLevelInWhichSplashIsNew) {
  PlayedLevel game(55);
  const Painted painted = PaintFruits(game);
  EXPECT_FALSE(game.Find("Paint Tray/Help")->IsActive());  // the lesson says it all
  EXPECT_EQ(painted.fruit->ID, painted.paint);
}

TEST(TallPhoneTest, FruitsThatThePaintDoesNotReachAreNoChoice) {
  PlayedLevel game(60, 7, {.width = 540, .height = 1260});
  // No callback is needed, because the test never chooses a bucket and looks at the tray while it
  // is open.
  const Ref<GameObject> tray = BeginWithSplash(game);
  BubbleBoard& board = *game.Controller().BubbleBoard();
  for (const auto& bubble : *board.getBubbleList()) {
    if (bubble->positionY == board.MinYSplash() + 1) game.TapAt(Vector2(bubble->gameObject->Position()));
  }
  const auto buckets = tray->Find("Board/Buckets")->Children();
  EXPECT_EQ(std::count_if(buckets.begin(), buckets.end(), [](const auto& b) { return b->IsActive(); }), 5);
}

TEST_F(BoostsInLevelTest, AHamsterBringsEachBoostAndThePlayerShootsOn) {
  GameplayController& level = game.Controller();
  for (const BoostType boost : {BoostType::Bomb, BoostType::Magic, BoostType::Fireball, BoostType::Snake}) {
    level.LoadBoostBubble(boost, 1.1f);
    EXPECT_FALSE(level.CanLoadBoostBubble());
    level.SetIsGameTouchActive(true);  // as the board does when it has come to rest
    game.Run(1);
    // The ball hangs below the hamster in the scene tree while it is carried, and touches stay off
    // even though the line above switched them on.
    EXPECT_TRUE(level._loadedBubble->gameObject->IsBelow(*Scenes::FindFirst<HamsterManager>()->gameObject));
    EXPECT_FALSE(level.IsGameTouchable());
    game.Run(1);
    EXPECT_TRUE(level.HasLoadedBoostBall(BubbleIds::GetBoostBubbleId(boost)));
    EXPECT_FALSE(level.isBoosterLoaded);
    game.WaitForShot();
  }
  // One displaced boost can wait behind the loaded one, and older ones go to the stock. After the
  // four rounds the Snake is loaded, the Fireball waits, and Bomb and Magic are back in the stock.
  // Two shots then use up the Snake and the Fireball.
  for (const BoostType displaced : {BoostType::Bomb, BoostType::Magic}) EXPECT_EQ(Owned(displaced), 1);
  game.TapAt({0, 1});
  game.WaitForShot();
  EXPECT_TRUE(level.HasLoadedBoostBall(BubbleIds::FIREBALL));  // the one before waits
  game.TapAt({0, 1});
  game.WaitForShot();
  EXPECT_FALSE(level.HasLoadedBoostBall());
}

TEST(PeekTest, ShowsTheTopOfAHighBoardAndComesBack) {
  PlayedLevel game(12);
  GameplayController& level = game.Controller();
  const float height = Camera::Main()->gameObject->Position().y;
  level.AwardPeekUp();
  game.Run(3);
  EXPECT_GT(Camera::Main()->gameObject->Position().y, height + 1);
  EXPECT_FALSE(level.IsGameTouchable());
  game.Run(3.3);
  EXPECT_FLOAT_EQ(Camera::Main()->gameObject->Position().y, 0);
  EXPECT_TRUE(game.CanShoot());
}

TEST(CagedHamsterTest, FliesOffAndCounts) {
  PlayedLevel game(7);
  // The reporter's counter is compared with its earlier value, so the test doesn't rely on its
  // starting at 0. It must not rise while the hamster is still flying.
  const int landed = GameplayAnimReporter::Instance()->birdLanded;
  GameObject::Copy(*game.Controller().GetObj("hamsterCageBubbleDeath", true), Vector3{0, 1, 0}, {});
  game.Run(0.3);
  EXPECT_EQ(GameplayAnimReporter::Instance()->birdLanded, landed);
  game.Run(4);
  EXPECT_EQ(GameplayAnimReporter::Instance()->birdLanded, landed + 1);
}

}  // namespace
