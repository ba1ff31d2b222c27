/*
 * Checks that popups, toasts and gifts do not cover what the player needs to see or tap. Widgets
 * are found by path, and their corners are projected through the camera of their canvas into
 * screen pixels, where RowsOf makes them comparable. The wheel is tested by order instead: it may
 * come only after the preview is closed.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "Player.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Scenes.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/GiftReward.h"
#include "rewards/GiftUI.h"
#include "rewards/MoveMe.h"
#include "rewards/ReasonLabel.h"
#include "rewards/popups/GenericChestReward.h"
#include "rewards/wheel/SpinWheelUI.h"
#include "ui/panels/QivToast.h"

namespace {

TEST(ClearViewTest, TheWheelWaitsForThePreviewOfABoss) {
  Player game;
  game.SkipTo(44);
  game.LetGreet("wheel");
  game.SeeGreetings();
  game.Tap("Buttons/Play");
  game.RunUntil([&] { return game.CanTap("Next Unlock/Bubble"); });
  game.Tap("Next Unlock/Bubble");
  game.Run(3);
  EXPECT_FALSE(Scenes::FindFirst<SpinWheelUI>());
  game.Tap("UnlockUI/Panel/Okay");
  game.Run(3);
  EXPECT_TRUE(game.CanTap("Board/Spin")) << game.Situation();
}

// The lowest and the highest pixel of a widget.
std::pair<float, float> RowsOf(const GameObject& widget) {
  Vector3 corners[4];
  widget.WorldCorners(corners);
  const Camera* camera = Canvas::Of(widget)->ShownBy();
  // Corner 0 lies at the bottom and corner 1 above it, and rows count upwards. The first value is
  // therefore the lower one, as long as the widget is not turned.
  return {camera->WorldToScreen(corners[0]).y, camera->WorldToScreen(corners[1]).y};
}

void ExpectToastOff(const Driver& game, std::initializer_list<const char*> paths) {
  ASSERT_TRUE(QivToast::Instance()->IsVisible());
  const auto [bottom, top] = RowsOf(*game.Find("QivToast/Strip"));
  for (const char* path : paths) {
    const auto [from, to] = RowsOf(*game.Find(path));
    // Touching edges are allowed: a strip from row 100 to 140 is clear of a widget from 140 to
    // 200, but not of one that begins at 139. Columns are not compared, so a widget beside the
    // strip at the same height counts as covered.
    EXPECT_TRUE(top <= from || bottom >= to) << path;
  }
}

TEST(ClearViewTest, AToastLeavesTheTabsFreeAndMakesWayForATallPopup) {
  Player game;
  game.OpenMap(30);
  game.Run(4);
  QivToast::Instance()->Show("Added 600 Coins", 10);
  game.Run(1);
  ExpectToastOff(game, {"Tabs/World", "Guides/Play", "Top Bar/Counters/Gems"});
  game.Tap("Guides/Play");
  game.Run(1.5);
  ExpectToastOff(game, {"Play Dialog/Popup/Panel/Ribbon", "Play Dialog/Popup/Panel/Play"});
}

TEST(ClearViewTest, AToastLeavesTheBoostsFreeAndMakesWayForTheWinMenu) {
  PlayedLevel game(3);
  // Shown for far longer than on the map, because the toast must still be visible when the win
  // menu comes, or ExpectToastOff fails at its first check.
  QivToast::Instance()->Show("Added 600 Coins", 60);
  game.Run(1);
  ExpectToastOff(game, {"HUD/Bar", "Header/Safe/Panel"});
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); });
  game.Run(1);
  ExpectToastOff(game, {"WinMenu/Panel"});
}

TEST(ClearViewTest, WhatAChestHoldsStandsApartBelowItsTitle) {
  for (const int height : {960, 1680}) {
    SCOPED_TRACE(height);
    Player game({.width = 720, .height = height});
    game.OpenMap(35);
    game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
    List<Shared<GiftReward>> gifts;
    for (int i = 0; i < 8; i++) gifts.push_back(MakeShared<GiftReward>(GiftType::BOMB, 2, ReasonLabel::Testing));
    GenericChestReward::Open(gifts, {}, "YOU WIN", "Congratulations", false);
    game.Run(3.4);
    const auto items = GiftUI::Instance()->gameObject->GetAllBelow<MoveMe>();
    ASSERT_EQ(items.size(), 8u);
    const float title = RowsOf(*game.Find("GenericChestReward/Message")).first;
    const float boosts = RowsOf(*game.Find("Gifts/Safe/Boosts")).second;
    EXPECT_GT(boosts, RowsOf(*game.Find("Tabs/World/Icon")).second);  // no tab looks out above them
    for (const auto& item : items) {
      const GameObject& icon = *item->gameObject->Find("Icon");
      const auto [bottom, top] = RowsOf(icon);
      EXPECT_GT(top - bottom, 120);
      EXPECT_LT(top, title);
      EXPECT_GT(bottom, boosts);
      Vector3 corners[4];
      icon.WorldCorners(corners);
      for (const auto& other : items) {
        const float apart = (other->gameObject->Position() - item->gameObject->Position()).Length();
        // Compares the distance between two centres with the width of an icon, taken from its
        // opposite corners 0 and 2, so that neighbours in a row cannot overlap.
        if (other != item) EXPECT_GT(apart, corners[2].x - corners[0].x);
      }
    }
  }
}

}  // namespace
