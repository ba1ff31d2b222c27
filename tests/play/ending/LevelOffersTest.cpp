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

}  // namespace
