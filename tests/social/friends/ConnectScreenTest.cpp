/*
 * Walks through the connect screen with taps and the back key, for logging in and for deleting the
 * account, and then looks at what became of the account.
 */
#include "../account/Connected.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"

namespace {

TEST(ConnectScreenTest, ImpatientTapsWhileTheAccountIsLinkedDoNotSignOut) {
  for (const std::string network : {"Facebook", "Google"}) {
    SCOPED_TRACE(network);
    Connected game;
    game.OpenConnect();
    const Ref<GameObject> button = game.Find("Screen/Panel/" + network);
    for (int step = 0; step < 30 && button; step++) {
      // Taps at the first chance in up to 30 steps, since a second tap that got through would sign
      // out again.
      game.CanTap(*button) ? game.Tap(*button) : game.Step();
    }
    game.Run(6);
    EXPECT_TRUE(Qivas::IsAuthConnected());
    EXPECT_TRUE(FacebookManager::Instance()->IsLoggedIn() || SocialLoginManager::Instance()->IsPlayGamesLoggedIn());
    // Google does not pass through this network, so its count stays 0.
    EXPECT_EQ(Service<SocialNetwork>::As<LocalSocialNetwork>()->Calls("LogIn").size(), network == "Facebook" ? 1u : 0u);
  }
}

TEST(ConnectScreenTest, WhoBacksOutOfTheDeletionKeepsAllAndIsAskedAnewNextTime) {
  Connected game({.prepare = [] { Platform::Profile().kind = PlatformKind::Ios; }});
  game.WaitForAccount();
  Connected::HasWon({{1, 900}});
  // In the second round a toggle still on from the first would be switched off by the tap.
  for (int round = 0; round < 2; round++) {
    game.OpenConnect();
    game.Tap("Screen/Panel/Delete");
    game.TapWhenShown("Account/Toggle");
    game.TapWhenShown("Purchases/Toggle");
    game.TapWhenShown("Panel/Agree");
    game.RunUntil([&] { return game.CanTap("Confirm/Panel/Buttons/Delete"); });
    for (int screen = 0; screen < 2; screen++) {
      game.Run(1);
      game.PressBack();
    }
    game.Run(1);
    ASSERT_TRUE(game.CanTap("Play"));
  }
  game.Restart();
  game.WaitForTitle();
  EXPECT_EQ(LevelPlayerPrefs::GetScore(1), 900);
}

}  // namespace
