/*
 * Checks items that fly to a target, the objects that hide while gifts fly, and the layout of a
 * burst. The objects are built by hand and moved by stepping the driver, with callbacks counted to
 * see who is told of an arrival and how often. The two movers differ when hidden on the way: one
 * drops its callback, the other still calls it.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "engine/assets/Bundle.h"
#include "engine/ui/Canvas.h"
#include "map/hud/TopBar.h"
#include "rewards/GiftUI.h"
#include "rewards/HideOnGifting.h"
#include "rewards/MoveMe.h"
#include "rewards/MoveMeManipulated.h"
#include "ui/panels/TweenMe.h"

namespace {

class FlyingItemsTest : public testing::Test {
 protected:
  Driver game{{.content = "tests/engine/data"}};
};

TEST_F(FlyingItemsTest, OneThatIsHiddenOnTheWayNeverArrives) {
  const Ref<GameObject> item = GameObject::Create("Item");
  item->Add<CanvasGroup>();
  GameObject* target = GameObject::Create("Target");
  target->SetPosition({-2, 3, 0});
  auto* move = item->Add<MoveMe>();
  move->destination = target;
  move->containWings = false;
  move->travelTime = 0.5f;
  int arrived = 0;
  move->Show(3, [&] { arrived++; });
  // Up to the left it comes from beyond the target.
  float leftmost = 0;
  for (int i = 0; i < 72; i++) {
    game.Step();
    leftmost = std::min(leftmost, item->Position().x);
  }
  EXPECT_LT(leftmost, -2);
  // Hiding ends the flight for good: showing the item again does not resume it. The same item can
  // still be sent off anew with Show().
  item->SetActive(false);
  item->SetActive(true);
  game.Run(2);
  EXPECT_EQ(arrived, 0);
  move->Show(3, [&] { arrived++; });
  game.Run(2);
  EXPECT_EQ(arrived, 1);
  EXPECT_FALSE(item);
}

TEST_F(FlyingItemsTest, TheSimpleOneTellsOnceWhateverHappens) {
  for (const bool hidden : {false, true}) {
    for (const bool destroyed : {false, true}) {
      const Ref<GameObject> item = GameObject::Create("Life");
      auto* move = item->Add<MoveMeManipulated>();
      move->travelTime = 0.5f;
      move->destroyOnReach = destroyed;
      int told = 0;
      move->Show(Vector3(1, 1, 0), [&] { told++; });
      // 0.3 of the 0.5 seconds have gone, so the item is still on its way when it is hidden.
      game.Run(0.3);
      if (hidden) item->SetActive(false);
      game.Run(1);
      EXPECT_EQ(told, 1);
      EXPECT_EQ(static_cast<bool>(item), !destroyed);
      // An item that is kept must at least be switched off at the end.
      EXPECT_FALSE(item && item->IsActive());
    }
  }
}

TEST_F(FlyingItemsTest, WhatHidesWhileGiftsFlyComesBack) {
  GameObject* gifts = GameObject::Create("Gifts");
  // Kept inactive until layover is set, so that GiftUI never becomes active without it.
  gifts->SetActive(false);
  auto* animator = gifts->Add<GiftUI>();
  animator->layover = GameObject::Create("Layover");
  gifts->SetActive(true);
  GameObject* shown = GameObject::Create("Shown");
  shown->Add<HideOnGifting>();
  GameObject* hidden = GameObject::Create("Hidden");
  hidden->Add<HideOnGifting>();
  hidden->SetActive(false);

  animator->OnGiftingAction.Raise(true);
  game.Step(2);
  EXPECT_FALSE(shown->IsActive());
  animator->OnGiftingAction.Raise(true);  // another one while it is hidden
  game.Step(2);
  animator->OnGiftingAction.Raise(false);
  // More signals than changes: only what was visible before the first one comes back, and what was
  // already hidden stays hidden.
  animator->OnGiftingAction.Raise(false);
  game.Step(2);
  EXPECT_TRUE(shown->IsActive());
  EXPECT_FALSE(hidden->IsActive());
}

TEST_F(FlyingItemsTest, ABurstGathersInCentredRows) {
  // Places are 250 apart and rows are centred. Five make a row of three at -250, 0 and 250 and a
  // row of two at -125 and 125; nine make rows of 4, 4 and 1.
  const std::pair<int, std::string> cases[] = {
      {0, ""},
      {1, "0,0 "},
      {5, "-250,-125 0,-125 250,-125 -125,125 125,125 "},
      {9, "-375,-250 -125,-250 125,-250 375,-250 -375,0 -125,0 125,0 375,0 0,250 "},
  };
  for (const auto& [count, expected] : cases) {
    std::string places;
    for (const Vector3 place : GiftUI::GetHighLightPosition(count)) {
      places += std::to_string(RoundToInt(place.x)) + "," + std::to_string(RoundToInt(place.y)) + " ";
    }
    EXPECT_EQ(places, expected);
  }
}

}  // namespace
