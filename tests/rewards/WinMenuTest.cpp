/*
 * Checks the menu that follows a won level, first alone and then within the game. The first test
 * puts a copy of it on a canvas of its own, so that level, score and stars can be chosen without
 * playing. The second goes from the title over the map into a level, has the menu shown and leaves
 * by its button.
 */
#include "rewards/WinMenu.h"

#include <gtest/gtest.h>

#include "Driver.h"
#include "config/GlobalData.h"
#include "core/Constants.h"
#include "engine/assets/Bundle.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"
#include "play/GameSceneController.h"

TEST(WinMenuTest, ShowsLevelScoreAndEarnedStars) {
  Driver game;
  game.RunUntil([&] { return game.CanTap("Menu/Settings"); });
  // Has to be set before the menu is switched on: its number is read with no step of the game in
  // between.
  GlobalData::Level = 12;
  GameObject* canvas = GameObject::Create("Canvas");
  canvas->Add<Canvas>()->order = 50;
  GameObject* screen = GameObject::Copy(*Bundle::Open("rewards")->Get<GameObject>("WinMenu"), canvas);
  const Ref<WinMenu> menu = screen->Get<WinMenu>();
  screen->SetActive(true);
  EXPECT_EQ(game.Get<RichText>("Number/Level")->text, "12");  // from the first picture on
  menu->ShowScore(12340);
  menu->AnimateStars(0);
  game.Run(0.1);
  EXPECT_FALSE(menu->StarObjs[0]->IsActive());
  EXPECT_FALSE(menu->rays->IsActive());  // no light on a star that is missing
  // Follows a call with no stars, so it must also bring back what that one hid.
  menu->AnimateStars(2);
  game.Run(0.6);
  EXPECT_EQ(game.Get<RichText>("Panel/Score")->text, "12340");
  // One mark for each star. It is "*" only if the star is active, white, at full size and has its
  // particles on; a star caught halfway counts as "-".
  std::string shown;
  for (int i = 0; i < 3; i++) {
    const Ref<GameObject> star = menu->StarObjs[i];
    const bool isFull = star->Get<Image>()->color == Color::White() && star->LocalScale() == Vector3::One();
    shown += star->IsActive() && isFull && menu->StarPfxs[i]->IsActive() ? "*" : "-";
  }
  EXPECT_EQ(shown, "**-");
  EXPECT_TRUE(menu->rays->IsActive());
}

TEST(WinMenuTest, NextLeavesTheLevel) {
  Driver game;
  game.RunUntil([&] { return game.CanTap("Menu/Settings"); });
  QivLoading::Instance()->LoadScene(Constants::Levels::MAP);
  // Sets the flag anew at each look, so that the scrolling of the map doesn't hold up the test;
  // the value after the comma is the answer.
  game.RunUntil([] { return MapFlow::AutoScrollFinished = true, Constants::Levels::IsMap(); });
  game.RunUntil([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });
  GlobalData::Level = 7;
  MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
  game.RunUntil(&Constants::Levels::IsGame);
  game.Run(6);
  const auto level = GameSceneController::Instance();
  level->TrySpawnWinMenu();
  level->ShowWinMenu(true);
  game.Run(0.5);
  game.Tap("WinMenu/Panel/Next");
  game.RunUntil(&Constants::Levels::IsMap);
}
