#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "config/LevelPlayerPrefs.h"
#include "engine/app/App.h"
#include "monetization/AdvManager.h"
#include "monetization/BannerAds.h"
#include "monetization/GiftOverlay.h"
#include "rewards/GiftBox.h"
#include "services/LocalAds.h"

namespace {

// A level of a player who knows the game and has never paid.
class AdsInLevelTest : public testing::Test {
 protected:
  bool IsShown(const std::string& path) {
    const auto object = game.Find(path);
    return object && object->IsActiveInTree();
  }
  void Lose() {
    level.remainBubbleShoot = 0;
    for (int shot = 0; shot < 2; shot++) {
      game.WaitForShot();
      game.TapAt({2.1f, 0.5f});
    }
    game.RunUntil([&] { return game.CanTap("ContinueUI[Off]/Video"); });
    game.Run(0.5);
  }

  PlayedLevel game{22, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(22); }}};
  GameplayController& level = game.Controller();
  const Shared<LocalAds> ads = Service<Ads>::As<LocalAds>();
};

TEST_F(AdsInLevelTest, AVideoBringsMoreShots) {
  Lose();
  game.Tap("ContinueUI[Off]/Video");
  game.RunUntil([&] { return game.CanShoot(); });
  EXPECT_EQ(level.remainBubbleShoot + 2, 5);
  EXPECT_FALSE(IsShown("ContinueUI[Off]"));
  EXPECT_FALSE(IsShown("Setting/Popup"));
}

TEST_F(AdsInLevelTest, WhoClosesTheVideoGivesUp) {
  Lose();
  ads->isWatchedToTheEnd = false;
  game.Tap("ContinueUI[Off]/Video");
  game.RunUntil([&] { return game.CanTap("LoseMenu[Off]/Panel/Retry"); });
}

TEST_F(AdsInLevelTest, TheBannerHasRoomBelowTheLevelAndGoesWithIt) {
  game.Run(1);
  EXPECT_TRUE(BannerAds::IsAdReady());
  EXPECT_TRUE(game.CanTap("Overlay/Widgets/Box"));
  EXPECT_TRUE(game.CanTap("HUD/Settings"));
  EXPECT_TRUE(game.CanTap("Bar/Bomb"));

  game.Tap("HUD/Settings");
  game.Run(1);
  game.Tap("Setting/Panel/Exit");
  game.Run(1);
  game.Tap("Panel/Buttons/First");
  game.Run(1);
  EXPECT_FALSE(game.Find("Overlay/Widgets/Box"));
}

}  // namespace
