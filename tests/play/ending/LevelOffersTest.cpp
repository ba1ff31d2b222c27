#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "config/LevelPlayerPrefs.h"
#include "economy/BoostManager.h"
#include "economy/boosts/BoostDialogUI.h"
#include "rewards/GiftReward.h"
#include "ui/popups/PopupCanvas.h"

namespace {

TEST(LevelOffersTest, AWinClosesTheShopAndReturnsTheBoostThatWasNotShot) {
  PlayedLevel game(33, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(33); }});
  const auto bombs = [] { return BoostManager::Instance()->GetBoostCount(BoostType::Bomb); };
  BoostManager::Instance()->AddBoost(BoostType::Bomb, 1, false, ReasonLabel::Testing, false, 0);
  game.Tap("Bar/Bomb");
  EXPECT_EQ(bombs(), 0);
  game.WaitForShot();
  BoostDialogUI::Instance()->BoostButtonPressed(BoostType::Magic, nullptr);
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP);
  game.Run(1);
  EXPECT_TRUE(game.CanTap("ShopUI/Center/Close"));
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); }, 60);
  EXPECT_EQ(bombs(), 1);
}

TEST(LevelOffersTest, AWinReturnsNoBoostThatWasShotWhenAFreeOneWaitsInTheSameBubble) {
  PlayedLevel game(22, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(33); }});
  GameplayController& level = game.Controller();
  level.remainBubbleShoot = 60;
  BoostManager::Instance()->AddBoost(BoostType::Bomb, 1, false, ReasonLabel::Testing, false, 0);
  game.Tap("Bar/Bomb");
  game.WaitForShot();
  const Ref<Bubble> bomb = level._loadedBubble;
  do {
    game.Run(0.4);
    game.TapAt({2, 2});
    game.Run(0.6);
    game.WaitForShot();
  } while (level._loadedBubble != bomb && level.remainBubbleShoot > 0);
  ASSERT_EQ(level._loadedBubble, bomb);
  level.LoadBoostBubble(BoostType::Bomb, 1);
  game.WaitForShot();
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); }, 60);
  EXPECT_EQ(BoostManager::Instance()->GetBoostCount(BoostType::Bomb), 0);
}

}  // namespace
