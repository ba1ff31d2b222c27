/*
 * Switches a running level from tapping to aiming through its settings menu and checks that the
 * stored setting, the marks and the launcher's arrow all follow.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "core/storage/QivSetting.h"

TEST(AimSettingTest, ThePlayerChoosesHowToAim) {
  PlayedLevel game(1);
  const auto isShown = [&](const std::string& path) { return game.Find(path)->IsActiveInTree(); };
  game.Tap("Boosts/Panel/HUD/Settings");
  game.Run(1);
  game.Tap("Buttons/Aim");
  game.Run(1);
  EXPECT_TRUE(isShown("Tap/Mark"));

  game.Tap("Aim-Selection[Off]/Aim");
  EXPECT_FALSE(QivSetting::Instance()->userSetting->tapToShoot);
  EXPECT_FALSE(isShown("Tap/Mark"));
  EXPECT_TRUE(isShown("Aim-Selection[Off]/Aim/Mark"));
  EXPECT_FALSE(isShown("Buttons/Aim/Tap"));
  EXPECT_TRUE(isShown("Launcher/Arrow"));

  game.Tap("Aim-Selection[Off]/Close");
  game.Run(1);
  EXPECT_FALSE(isShown("Aim-Selection[Off]"));
  // No bubble in flight means that none of the menu taps went through to the board as a shot.
  EXPECT_TRUE(game.Controller()._flyingBubbles.empty());
}
