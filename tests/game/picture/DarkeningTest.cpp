/*
 * Plays through a prize and a loss and checks that the screen darkens and brightens step by step
 * and without a jump. Brightness is the mean of red, green and blue in a single captured pixel,
 * and Watch allows it to change by 15 from one step to the next.
 */
#include <gtest/gtest.h>

#include <functional>

#include "PlayedLevel.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "monetization/videos/GiftOverlay.h"

namespace {

// Of the meadow at the right edge.
int Brightness() {
  const std::unique_ptr<Texture> spot(Screen::Capture({357, 160, 1, 1}));
  const std::vector<uint8_t> pixel = spot->Pixels();
  return (pixel[0] + pixel[1] + pixel[2]) / 3;
}

// Until it is as dark, or as bright again, as it is to become.
void Watch(Driver& game, const std::function<bool(int)>& isDone) {
  for (int before = Brightness(), steps = 0; !isDone(before); steps++) {
    ASSERT_LT(steps, 200);
    game.Step();
    const int now = Brightness();
    EXPECT_NEAR(now, before, 15);
    before = now;
  }
}

TEST(DarkeningTest, ALossAndAPrizeDarkenTheScreenGraduallyAndLeaveItSo) {
  PlayedLevel game(20, 7, {.width = 360, .height = 640});
  const int day = Brightness();
  // With a day of 150, dark means below 75 and bright means above 145.
  const auto isDark = [&](int now) { return now < day / 2; };
  const auto isBright = [&](int now) { return now > day - 5; };
  GiftOverlay::Instance()->Show([] {});
  Watch(game, isDark);
  game.Run(2.5);
  Watch(game, isBright);

  game.ShootLastShots();
  game.Run(1.5);
  Watch(game, isDark);
  game.Tap("ContinueUI[Off]/Panel/Close");
  game.RunUntil([&] { return game.CanTap("Perks/Close"); });
  game.Tap("Perks/Close");
  // Closing the offer brings the light back before the loss darkens the screen for good, so both
  // are watched in this order.
  Watch(game, isBright);
  Watch(game, isDark);
}

}  // namespace
