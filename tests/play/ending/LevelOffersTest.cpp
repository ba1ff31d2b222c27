/*
 * Checks what a win gives back: boosts that were bought but not shot return to the stock, those
 * that were shot do not. Both tests load bombs, reach the goal and compare the stock once the win
 * dialog can be tapped.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/BoostManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "popups/PopupCanvas.h"
#include "rewards/ReasonLabel.h"

namespace {

TEST(LevelOffersTest, AWinClosesTheShopAndReturnsTheBoostsThatWereNotShot) {
  PlayedLevel game(33, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(33); }});
  const auto bombs = [] { return BoostManager::Instance()->GetBoostCount(BoostType::Bomb); };
  BoostManager::Instance()->AddBoost(BoostType::Bomb, 2, false, ReasonLabel::Testing, false, 0);
  for (int i = 0; i < 2; i++) {  // each put aside for later
    game.Tap("Bar/Bomb");
    game.WaitForShot();
    game.Controller().SwapCannonBubbles();
    game.WaitForShot();
  }
  // Both bombs have left the stock, though neither has been shot.
  EXPECT_EQ(bombs(), 0);
  // A boost dialog and the shop are both open when the goal is reached, and the win has to get
  // past them.
  BoostDialogUI::Instance()->BoostButtonPressed(BoostType::Magic, nullptr);
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP);
  game.Run(1);
  EXPECT_TRUE(game.CanTap("ShopUI/Center/Close"));
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); }, 60);
  EXPECT_EQ(bombs(), 2);
}

TEST(LevelOffersTest, AWinReturnsNoBoostThatWasShotWhenAFreeOneWaitsInTheSameBubble) {
  PlayedLevel game(22, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(33); }});
  GameplayController& level = game.Controller();
  BoostManager::Instance()->AddBoost(BoostType::Bomb, 1, false, ReasonLabel::Testing, false, 0);
  game.Tap("Bar/Bomb");
  game.WaitForShot();
  // Kept to recognise this very object when the pool hands it out again.
  const Ref<Bubble> bomb = level._loadedBubble;
  const auto shoot = [&] {
    game.Run(0.4);
    game.TapAt({0, 2});
    game.Run(0.6);
    game.WaitForShot();
  };
  shoot();
  // Inactive means that the shot bomb is back in the pool.
  game.RunUntil([&] { return !bomb->gameObject->IsActive(); });
  // The launcher takes what came back last.
  const auto pool = BubblePoolHandler::Instance();
  List<Ref<Bubble>> idle;
  // Empties the pool, counting beforehand because taking a bubble changes the count. The bomb is
  // then returned after all others, so it is the next to be taken.
  for (int left = pool->IdleCount(); left > 0; left--) idle.push_back(pool->GetBubbleFromPool());
  ASSERT_TRUE(idle.Remove(bomb));
  for (const auto& other : idle) other->DestroyBubble();
  bomb->DestroyBubble();
  // The first shot brings the bomb into the launcher, the second makes it the loaded bubble.
  shoot();
  shoot();
  ASSERT_EQ(level._loadedBubble, bomb);
  // Turns the same object into a bomb again without taking one from the stock. Returning it would
  // wrongly raise the count to 1.
  level.LoadBoostBubble(BoostType::Bomb, 1);
  game.WaitForShot();
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); }, 60);
  EXPECT_EQ(BoostManager::Instance()->GetBoostCount(BoostType::Bomb), 0);
}

}  // namespace
