/*
 * Opens popups and calls handlers straight from code, then checks what they give: shots, a boost,
 * gems or just a button that can be tapped. Tests with a video wait until one is ready, start it
 * and then wait for its reward to show in the game's state. Two tests stand apart: one watches an
 * animation over the map, the other runs a shell script and reads back the file it wrote.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "PlayedLevel.h"
#include "PlayedMap.h"
#include "core/Constants.h"
#include "core/device/RunTerminal.h"
#include "core/loading/QivAssetBundleManager.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/boosts/AddBubbles.h"
#include "economy/piggy/GoldPiggyBankDoubleUp.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/world/LevelSelectController.h"
#include "monetization/ads/AdvManager.h"
#include "play/GameSceneController.h"
#include "play/menus/ContinueUI.h"
#include "play/menus/PreLevelPopUp.h"
#include "popups/InternetWarningPopup.h"
#include "services/Services.h"
#include "services/ads/LocalAds.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

// Screens and ways that lie ready, though no button of the game leads to them.
namespace {

// Needed before each video, also before a second one in the same test, as the first wait says
// nothing about the next video.
void WaitForVideo(Driver& game) {
  game.RunUntil([] { return AdvManager::Instance()->HasRewardedVideo(); });
}

TEST(SpareScreensTest, TwoVideosBringThreeShotsEach) {
  PlayedLevel game(22);
  GameplayController& level = game.Controller();
  WaitForVideo(game);
  const int shots = level.remainBubbleShoot;
  OpenPopup<AddThreeBubblesPopUp>(PopUpAssetLoader::GetPopUp("AddThreeBubbles"),
                                  GameSceneController::Instance()->PopupsParent);
  game.Run(1);
  game.Tap("AddThreeBubbles/Panel/Watch");
  // Asks for exactly three more, so no shot may be fired between reading the count and this wait.
  game.RunUntil([&] { return level.remainBubbleShoot == shots + 3; });
  game.Run(3);

  game.Lose();
  WaitForVideo(game);
  GameSceneController::Instance()->ContinueUI->OnVideoAdBubblesClicked();
  game.RunUntil([&] { return game.CanShoot(); });
}

TEST(SpareScreensTest, ThePlayDialogsOwnVideoBeginsTheLevelWithABoost) {
  PlayedMap game;
  game.OpenMap(30);
  WaitForVideo(game);
  LevelSelectController::ShowPlayDialog(30);
  game.Run(2);
  LevelSelectController::Instance()->preLevelPopup->RewardedBoost();
  game.RunUntil([] { return BoostManager::Instance()->freePreLevelBooster != BoostType::None; });
  // The boost is first set and then taken up by the level. Without the wait before it, this one
  // would be met at once, as the value starts out as None.
  game.RunUntil([] { return BoostManager::Instance()->freePreLevelBooster == BoostType::None; }, 60);
  EXPECT_TRUE(Constants::Levels::IsGame());
  EXPECT_EQ(game.ReadLog().find("unknown boost"), std::string::npos);
}

TEST(SpareScreensTest, ThePlainInternetWarningOpens) {
  PlayedMap game;
  game.OpenMap(12);
  const auto warning =
      MakePopup(PopUpAssetLoader::GetPopUp("InternetWarningPopup[Off]"), ShowAdPopup::Instance()->UIParent);
  // The popup is built from the prefab first and gets its behaviour only here, so Add has to come
  // before Show.
  warning->Add<NoInternetPopUp>()->Show();
  game.RunUntil([&] { return game.CanTap("InternetWarningPopup[Off]/Panel/Okay"); }, 2);
}

TEST(SpareScreensTest, ABrokenBankPaysHalfAsMuchAgainForAWholeVideo) {
  PlayedMap game;
  game.OpenMap(30);
  const int gems = ItemManager::Gems;
  const auto prefab = QivAssetBundleManager::Instance()->GetPiggyBankPopUp("PiggyBankDoubleUp");
  MakePopup(prefab, ShowAdPopup::Instance()->UIParent)->Get<GoldPiggyBankDoubleUp>()->Show(2001);
  // The video is broken off in the first round and watched to the end in the second. The check at
  // the top of the second round shows that the broken one paid nothing, and the tap after it that
  // Claim still works.
  for (const bool isWatched : {false, true}) {
    EXPECT_EQ(*ItemManager::Gems, gems);
    WaitForVideo(game);
    Service<Ads>::As<LocalAds>()->isWatchedToTheEnd = isWatched;
    game.TapWhenShown("PiggyBankDoubleUp/Panel/Claim");
    game.Run(10);
  }
  // Half of 2001 is 1000 with the rest dropped, and 2001 + 1000 = 3001.
  EXPECT_EQ(*ItemManager::Gems, gems + 3001);
  EXPECT_FALSE(game.Find("PiggyBankDoubleUp"));
}

TEST(SpareScreensTest, TheWheelRollsOverTheMapAndIsGone) {
  PlayedMap game;
  game.OpenMap(30);
  // The second round starts from what the first one left behind, so the effect has to be ready to
  // run again.
  for (int time = 0; time < 2; time++) {
    ShowAdPopup::Instance()->ShowSpinWheelTansitionAnimation();
    game.Run(0.7);
    EXPECT_GT(game.Find("SpinWheelTransition-Effect/Wheel")->LocalScale().x, 3);
    game.Run(1);
    // The effect is switched off but still found, so it is hidden and not destroyed.
    EXPECT_FALSE(game.Find("SpinWheelTransition-Effect")->IsActive());
  }
}

TEST(SpareScreensTest, AScriptGetsItsArgumentsAsTheyAre) {
  const TestFolder folder;
  const std::string script = folder.Path() + "/keep.sh", kept = folder.Path() + "/two words";
  // The temporary stream is closed at the end of this statement, so the script is complete on disk
  // before it runs.
  std::ofstream(script) << "printf %s \"$2\" > \"$1\"";
  // The path holds a space and the second argument a dollar sign and a semicolon. A shell reading
  // them again would split the path, put in the home folder and end the command at the semicolon.
  RunTerminal::RunShell(script + " \"" + kept + "\" $HOME;");
  std::string text;
  std::ifstream(kept) >> text;
  EXPECT_EQ(text, "$HOME;");
}

}  // namespace
