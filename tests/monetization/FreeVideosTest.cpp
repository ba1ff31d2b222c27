/*
 * Follows the videos that a player can choose to watch for a reward: a boost before a level, gems
 * on the map, a chest after a win, gems after a loss and a full lantern. Each test first makes
 * sure that the offer can be tapped, then watches and waits for the reward itself. The rewards
 * arrive some time after the tap, so the tests run the game until the count changes or a fixed
 * time has passed.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "PlayedMap.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "engine/records/EnumNames.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/world/LevelSelectController.h"
#include "monetization/ads/AdvManager.h"
#include "play/GameSceneController.h"
#include "play/hud/LanternHandler.h"
#include "play/hud/PowerUIUpdater.h"
#include "play/menus/PreLevelPopUp.h"
#include "rewards/OwedGifts.h"
#include "services/Services.h"
#include "services/ads/LocalAds.h"

namespace {

void WaitForVideo(Driver& game) {
  // Asking also starts the load, so repeating the question is enough to get a video.
  game.RunUntil([] { return AdvManager::Instance()->HasRewardedVideo(); });
}

class FreeBoostTest : public testing::Test {
 protected:
  // The button of the form that the dialog has now.
  std::string Open(int level) {
    LevelSelectController::ShowPlayDialog(level);
    game.RunUntil([&] { return game.CanTap("Panel/Play"); });
    game.Run(1);
    // The forms count from 0 and the buttons from 1, so form 0 has "Panel/Free Boost 1".
    const auto form = static_cast<int>(LevelSelectController::Instance()->preLevelPopup->activeUIType);
    return "Panel/Free Boost " + std::to_string(form + 1);
  }

  PlayedMap game;
};

TEST_F(FreeBoostTest, AVideoBringsABoostIntoTheLauncher) {
  game.OpenMap(30);
  BoostManager::Instance()->AddFreeAwardedBoost(BoostType::Bomb);  // won before, for a level that has yet to begin
  const int bombs = BoostManager::Instance()->GetBoostCount(BoostType::Bomb);
  WaitForVideo(game);
  game.Tap(Open(30));
  game.Run(1);
  game.Tap("RewardedVideoPreRoll/Panel/Watch");
  // The boost of the video is added to the one won before and does not replace it.
  game.RunUntil([&] { return BoostManager::Instance()->GetBoostCount(BoostType::Bomb) == bombs + 1; });
  game.RunUntil([] { return GameplayController::Instance()->HasLoadedBoostBall(); }, 60);
  game.Run(2);
  // Once the ball is in the launcher the free boost is used up, and the next level must not get it
  // again.
  EXPECT_EQ(BoostManager::Instance()->freePreLevelBooster, BoostType::None);
}

TEST_F(FreeBoostTest, GemsTakeThePlaceOfBoostsThatAreLocked) {
  game.OpenMap(30);
  WaitForVideo(game);
  for (const BoostType boost : {BoostType::Bomb, BoostType::Magic, BoostType::Fireball, BoostType::Snake}) {
    // No boost is left that the player could use, so the video pays 3 to 5 gems and the level
    // starts all the same.
    UnlockManager::Instance()->boostUnlockMap.Set(boost, 1000);
  }
  const int gems = ItemManager::Gems;
  game.Tap(Open(30));
  game.Run(1);
  game.Tap("RewardedVideoPreRoll/Panel/Watch");
  game.RunUntil([&] { return ItemManager::Gems >= gems + 3; });
  EXPECT_LE(*ItemManager::Gems, gems + 5);
  game.RunUntil([] { return MapGameSceneTransitioner::Instance()->IsGameModeOn(); });
}

TEST_F(FreeBoostTest, BeginnersGetNone) {
  game.OpenMap(11);
  WaitForVideo(game);
  // A video is ready, so only the level can be what keeps the button away.
  EXPECT_FALSE(game.CanTap(Open(11)));
}

TEST_F(FreeBoostTest, TheMapPaysGemsForAVideo) {
  game.OpenMap(30);
  WaitForVideo(game);
  game.RunUntil([&] { return game.CanTap("Right/Free Gems"); });
  const int gems = ItemManager::Gems;
  game.Tap("Right/Free Gems");
  game.Run(1);
  game.Tap("RewardedVideoPreRoll/Panel/Watch");
  // The amount is drawn between 60 and 100, so only its bounds are checked.
  game.RunUntil([&] { return ItemManager::Gems >= gems + 60; });
  EXPECT_LE(*ItemManager::Gems, gems + 100);
  EXPECT_TRUE(game.CanTap("Right/Free Gems"));
}

class VideoAfterLevelTest : public testing::Test {
 protected:
  PlayedLevel game{22, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(30); }}};
};

TEST_F(VideoAfterLevelTest, AWonLevelHasAChest) {
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Chest"); });
  game.Run(1);
  const int gems = ItemManager::Gems;
  game.Tap("WinMenu/Panel/Chest");
  game.RunUntil([&] { return game.CanTap("WinMenu/Chest Screen"); });
  game.Run(1);
  game.Tap("WinMenu/Chest Screen");
  game.Run(5);
  EXPECT_GE(*ItemManager::Gems, gems + 60);
  // The chest can be opened once per win, and the way to the next level stays free.
  EXPECT_FALSE(game.Find("Panel/Chest")->IsActive());
  EXPECT_TRUE(game.CanTap("WinMenu/Panel/Next"));
}

TEST_F(VideoAfterLevelTest, ALostLevelPaysForVideos) {
  GameSceneController::Instance()->TrySpawnLoseMenu();
  GameSceneController::Instance()->ShowLoseMenu(true);
  game.Run(1);
  const int gems = ItemManager::Gems;
  game.Tap("LoseMenu[Off]/Panel/Free Gems");
  game.RunUntil([&] { return ItemManager::Gems >= gems + 60; });
  game.RunUntil([&] { return game.CanTap("LoseMenu[Off]/Panel/Free Gems"); });  // for the next one
  // Affects only loads from here on. The video already loaded still plays, but no other replaces
  // it, so the button goes.
  Service<Ads>::As<LocalAds>()->loadError = AdError{3, "No fill", {}};
  game.Tap("LoseMenu[Off]/Panel/Free Gems");
  game.Run(8);
  EXPECT_FALSE(game.CanTap("LoseMenu[Off]/Panel/Free Gems")) << "there is no other";
}

TEST(LanternVideoTest, AHalfFullLanternCanBeFilledInItsBoostsDialog) {
  PlayedLevel game{22, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(30); }}};
  const auto lanterns = LanternHandler::Instance();
  const auto boosts = BoostManager::Instance();
  // Starts from no boosts at all, so that the count of 1 at the end can only come from the video.
  boosts->boostPurchased.Clear();
  lanterns->SetPowerIndex();
  const Ref<PowerUIUpdater> lantern = lanterns->CurrentActivePower();
  const std::string boost = EnumName(lantern->boostType);
  game.Tap("Bar/" + boost);
  game.Run(1);
  // The lantern is not full enough yet, so its dialog offers no video.
  EXPECT_FALSE(game.CanTap("Panel/Lantern"));
  game.PressBack();
  game.Run(1);

  const auto watch = [&] {
    // Sets the fill directly to 0.6, which is enough for the offer without playing for it.
    lantern->_finalValue = 0.6f;
    game.Run(2);
    game.Tap("Bar/" + boost);
    game.Run(1);
    game.Tap("Panel/Lantern");
  };
  watch();
  // Whoever stays in the level gets the full lantern in place of the boost.
  game.RunUntil([&] { return lantern->isPowerupEarned; });
  EXPECT_TRUE(OwedGifts::All().empty());  // or the boost would come, too
  game.Run(1);
  EXPECT_TRUE(game.CanShoot());

  // Who has left by then gets the boost itself.
  lantern->SetDefaults();
  // The reset lantern is made the active one again, so that the second round works on the same
  // boost.
  lanterns->currentActivatedPowerIndex = lanterns->GetPowerUpIndex(lantern->boostType);
  game.RunUntil([] { return AdvManager::Instance()->HasRewardedVideo(); });
  watch();
  // Leaves right after the tap, before the video has paid, so there is no lantern left to fill.
  GameSceneController::Instance()->GoToHomeScene();
  game.RunUntil([&] { return boosts->GetBoostCount(lantern->boostType) == 1; });
}

}  // namespace
