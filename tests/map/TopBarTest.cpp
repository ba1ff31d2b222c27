/*
 * Checks what frames the map: the star counter, the top bar during gifts, the bars that slide
 * away, and the timed bonuses. Each test runs its own game with an open map, triggers the change
 * directly on the component, and reads the result from text, position or picture. Some checks hang
 * on a hook that runs after each step, so they cover the whole movement and not just its end.
 * Hooks are set only after the map has settled, as arrival itself moves things.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "config/LevelPlayerPrefs.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/world/Scenes.h"
#include "map/hud/HideMapUIOnScroll.h"
#include "map/hud/TopBar.h"
#include "map/hud/TotalStarButton.h"
#include "map/world/BonusFillUI.h"
#include "map/world/LevelSelectController.h"
#include "map/world/TimelyEventsManager.h"
#include "rewards/GiftUI.h"
#include "ui/panels/TweenMe.h"

namespace {

using Bonus = TimelyEventsManager::BonusEvents;

TEST(TopBarTest, TheStarGoalGrowsWithEachBlockOfLevels) {
  // Every block of 20 levels adds 60 to the goal: level 20 still has 60, and 21 begins the next
  // block with 120.
  const std::pair<int, int> cases[] = {{1, 60}, {20, 60}, {21, 120}, {40, 120}, {41, 180}};
  for (const auto& [level, goal] : cases) EXPECT_EQ(TotalStarButton::GetStarCountForRegion(level), goal) << level;

  PlayedMap game;
  game.OpenMap(21);
  game.Run(1);
  const auto shown = [&] { return game.Get<RichText>("Stars/Number")->text; };
  EXPECT_EQ(shown(), "<color=#FACF00FF>0</color>/120");
  LevelPlayerPrefs::SetTotalStars(3);
  game.Run(1);
  game.Get<TotalStarButton>("Counters/Stars")->StartStarCounterUpdate();
  game.Run(0.1);
  // Compares text, not numbers. With 3 stars shown, the goal has to sort before "7", as 60 or 120
  // do. The full goal is checked once the counting has ended.
  EXPECT_LT(shown(), "<color=#FACF00FF>3</color>/7");
  game.Run(2.1);
  EXPECT_EQ(shown(), "<color=#FACF00FF>3</color>/120");
}

TEST(TopBarTest, StaysUpUntilTheLastGiftHasArrived) {
  PlayedMap game;
  game.OpenMap(8);
  game.Run(1);
  const auto bar = game.Get<TopBar>("Top Bar/Counters");
  bar->ShowGift(nullptr);
  bar->ShowGift(nullptr);
  // Two gifts were announced, so the first reset must leave the bar raised, and its counter cannot
  // be tapped. Only the second one brings it back.
  bar->Reset();
  EXPECT_TRUE(bar->MyCanvas()->overrideSorting);
  EXPECT_FALSE(game.CanTap("Counters/Stars"));
  bar->Reset();
  EXPECT_FALSE(bar->MyCanvas()->overrideSorting);
  EXPECT_TRUE(game.CanTap("Counters/Stars"));
}

TEST(MapBarsTest, TurnRoundWhereTheyStandWhenThePlayerScrollsOnOrAPrizeComes) {
  PlayedMap game;
  game.OpenMap(8);
  game.Run(1);
  const auto bars = Scenes::FindFirst<HideMapUIOnScroll>();
  std::map<TweenMe*, Vector2> before;
  game.afterEachStep = [&] {
    for (const Ref<TweenMe>& bar : bars->HUDs) {
      const GameObject& object = *bar->gameObject;
      // Reads the position of the step before and stores the new one in the same go. A move of
      // more than a tenth of the bar's own size within one step counts as a jump.
      const Vector2 at = object.AnchoredPosition(), from = std::exchange(before[bar.Get()], at);
      EXPECT_LT((at - from).Length(), object.Size().Length() / 10) << object.Name();
    }
  };
  // Filled before the first step runs, since a missing entry would be created with a default
  // position and look like a jump.
  for (const Ref<TweenMe>& bar : bars->HUDs) before[bar.Get()] = bar->gameObject->AnchoredPosition();
  for (int swipe = 0; swipe < 3; swipe++) {
    bars->HideHUD();
    game.Run(0.2);  // the map stands still, so they are on their way back
  }
  // A prize reaches the bars while they are still moving from the last swipe, and here too they
  // have to turn without a jump.
  GiftUI::Instance()->OnGiftingAction.Raise(true);
  game.Run(0.5);
}

TEST(MapBarsTest, TheHeartStaysInSightWhileALevelsDialogComesAndGoes) {
  PlayedMap game({.width = 360, .height = 640});
  game.OpenMap(8);
  game.Run(1);
  game.afterEachStep = [] {
    // The single pixel lies on the heart only at the screen size chosen above, so the two belong
    // together. More red than green means that the heart is not covered.
    const std::unique_ptr<Texture> spot(Screen::Capture({11, 612, 1, 1}));  // of the heart
    const std::vector<uint8_t> pixel = spot->Pixels();
    EXPECT_GT(pixel[0], pixel[1]);
  };
  LevelSelectController::ShowPlayDialog(8);
  game.Run(1);
  game.PressBack();
  game.Run(1);
}

TEST(TimedBonusTest, IsReadyAgainAfterAWhileEvenWhenTheGameWasClosed) {
  PlayedMap game;
  game.OpenMap(8);
  EXPECT_TRUE(TimelyEventsManager::CheckVisibility(Bonus::Life));
  TimelyEventsManager::ResetTime(Bonus::Life);
  // The time of the reset has to outlive the restart, so the bonus is still unavailable
  // afterwards.
  game.Restart();
  game.WaitForTitle();
  EXPECT_FALSE(TimelyEventsManager::CheckVisibility(Bonus::Life));

  auto* sign = GameObject::Create("Bonus")->Add<BonusFillUI>();
  sign->image = sign->gameObject->Add<Image>();
  sign->text = GameObject::Create("Text")->Add<Text>();
  sign->bonusEvent = Bonus::Life;
  sign->SetEnabled(true);
  // The date is moved instead of letting the game run. 500 seconds fill the sign to about half and
  // another 500 complete it, when it must be exactly full and say that it is ready.
  game.MoveDate(TimeSpan::FromSeconds(500));
  game.Step(2);
  EXPECT_NEAR(sign->image->fillAmount, 0.5f, 0.05f);
  game.MoveDate(TimeSpan::FromSeconds(500));
  game.Step(2);
  EXPECT_EQ(sign->image->fillAmount, 1);
  EXPECT_EQ(sign->text->text, "Ready");
}

}  // namespace
