/*
 * Plays a level against a local ad service and checks what a video, a banner or a gift brings when
 * it works, fails or comes too late. Requests can be held and completed step by step as "Open",
 * "Show", "Reward" and "Load", so a test decides what the player does in between. The rule behind
 * most tests is that a paid reward goes to the running level if it can still take it, and
 * otherwise to the next one. Waiting times are checked from both sides of their limit.
 */
#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "config/LevelPlayerPrefs.h"
#include "core/storage/QivSetting.h"
#include "economy/BoostType.h"
#include "economy/ItemManager.h"
#include "economy/shop/ShopUI.h"
#include "engine/ui/Image.h"
#include "engine/world/Scenes.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/BannerAds.h"
#include "monetization/videos/GiftOverlay.h"
#include "monetization/videos/RewardedVideoPreRoll.h"
#include "monetization/videos/VideoOffer.h"
#include "play/GameSceneController.h"
#include "rewards/GiftBox.h"
#include "rewards/GiftReward.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "services/ads/LocalAds.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

namespace {

// A level of a player who knows the game and has never paid.
class AdsInLevelTest : public testing::Test {
 protected:
  bool IsShown(const std::string& path) {
    const auto object = game.Find(path);
    return object && object->IsActiveInTree();
  }

  // One that is offered for the last shots is on its way from here on.
  void AskForThreeShots() {
    level.remainBubbleShoot = 5;
    game.WaitForShot();
    game.TapAt({2.1f, 0.5f});
    game.Run(2);
    // Requests must be held before the tap, or the video would go on by itself.
    ads->HoldRequests();
    game.Tap("Left/Add Three");
  }
  // Needs held requests. The steps in between let the game answer the opening before the showing
  // is completed.
  void PlayVideo() {
    ads->Complete("Open");
    game.Step(2);
    ads->Complete("Show");
    game.Step(2);
  }

  // Must stay the first member: the two below are taken from the running game, and members are
  // initialised in the order of their declaration.
  PlayedLevel game{22, 7, {.prepare = [] { LevelPlayerPrefs::SetMaxUnlockedLevel(22); }}};
  GameplayController& level = game.Controller();
  const Shared<LocalAds> ads = Service<Ads>::As<LocalAds>();
};

TEST_F(AdsInLevelTest, AVideoBringsMoreShots) {
  game.Lose();
  game.Tap("ContinueUI[Off]/Video");
  game.RunUntil([&] { return game.CanShoot(); });
  // The counter stands two below the shots the player really has, so 3 + 2 make the five that the
  // video brings.
  EXPECT_EQ(level.remainBubbleShoot + 2, 5);
  EXPECT_FALSE(IsShown("ContinueUI[Off]"));
  EXPECT_FALSE(IsShown("Setting/Popup"));
}

TEST_F(AdsInLevelTest, WhoClosesTheVideoGivesUp) {
  game.Lose();
  ads->isWatchedToTheEnd = false;
  game.Tap("ContinueUI[Off]/Video");
  game.RunUntil([&] { return game.CanTap("LoseMenu[Off]/Panel/Retry"); });
}

TEST_F(AdsInLevelTest, WhoBuysCoinsAfterAFailedVideoCanStillGoOn) {
  // Without gems the buy button leads to the shop instead of going on with the level.
  ItemManager::Gems = 0;
  game.Lose();
  ads->isWatchedToTheEnd = false;
  game.Tap("ContinueUI[Off]/Video");
  game.Run(1);
  // A second after the video has failed the offer is still open, and buying must stop the level
  // from being given up.
  game.Tap("ContinueUI[Off]/Panel/Buy");
  game.RunUntil([] { return bool(Scenes::FindFirst<ShopUI>()); });
  game.Run(5);
  ItemManager::Instance()->AddGems(5000, ReasonLabel::Testing);
  Scenes::FindFirst<ShopUI>()->Close();
  game.Run(1);
  game.Tap("ContinueUI[Off]/Panel/Buy");
  EXPECT_NO_THROW(game.RunUntil([&] { return game.CanShoot(); }));
}

TEST_F(AdsInLevelTest, ShotsThatWereBoughtWhileAVideoWasOnItsWayOutliveItsFailure) {
  ItemManager::Gems = 5000;
  game.Lose();
  ads->HoldRequests();
  game.Tap("ContinueUI[Off]/Video");
  game.Tap("ContinueUI[Off]/Panel/Buy");
  // The error is set before the opening is completed, so the video fails when it is to be shown,
  // after the player has already bought shots.
  ads->showError = AdError{3, "The ad is too old.", {}};
  ads->Complete("Open");
  game.RunUntil([&] { return game.CanShoot(); });
  // Leaves time for a late reaction to the failure, which must not end the level that goes on.
  game.Run(3);
  EXPECT_FALSE(level.gameEnded);
  EXPECT_TRUE(game.CanShoot());
}

TEST_F(AdsInLevelTest, AVideoThatNeverOpensLetsThePlayerGo) {
  game.Lose();
  ads->HoldRequests();
  game.Tap("ContinueUI[Off]/Video");
  // After eleven seconds the player is no longer held and can give up, though the request is still
  // open.
  game.Run(11);
  game.GiveUp();
  PlayVideo();                                                   // after all
  game.RunUntil([] { return ItemManager::PLUS_BUBBLES == 5; });  // for the next level
  EXPECT_TRUE(game.CanTap("LoseMenu[Off]/Panel/Retry"));
}

TEST_F(AdsInLevelTest, AVideoThatIsLostKeepsNoOtherAway) {
  // Loses a video in one of two ways. If it has opened and its end is never told, 12 seconds must
  // free the way for another; if it never opens, 62 seconds must.
  const auto lose = [&](bool opens, double seconds) {
    game.Lose();
    ads->HoldRequests();
    game.Tap("ContinueUI[Off]/Video");
    if (opens) ads->Complete("Open");
    game.Run(seconds);
    // New requests have to run again and one has to load before another video can start.
    ads->HoldRequests(false);
    ads->Complete("Load");
    game.RunUntil(&VideoOffer::CanStart);
  };
  lose(true, 12);  // its end is never told
  game.RunUntil([&] { return game.CanTap("LoseMenu[Off]/Panel/Retry"); });
  game.Tap("LoseMenu[Off]/Panel/Retry");
  game.RunUntil([&] { return game.CanShoot(); });
  lose(false, 62);
}

TEST_F(AdsInLevelTest, WhoLeavesBeforeTheVideoOpensGetsItsShotsInTheNextLevel) {
  AskForThreeShots();
  // Leaves the level through the settings and the question that follows, with the video still on
  // its way.
  for (const char* wayOut : {"HUD/Settings", "Setting/Panel/Exit", "Panel/Buttons/First"}) {
    game.Tap(wayOut);
    game.Run(1);
  }
  game.Run(5);
  PlayVideo();
  // No level is there to take the three shots, so they are kept for the next one.
  EXPECT_NO_THROW(game.RunUntil([] { return ItemManager::PLUS_BUBBLES == 3; }));
}

TEST_F(AdsInLevelTest, ShotsThatComeWhenTheLevelIsLostLetItGoOn) {
  AskForThreeShots();
  game.Lose();
  PlayVideo();
  game.RunUntil([&] { return game.CanShoot(); });
  game.Run(4);
  EXPECT_EQ(level.RealRemaingBubble(), 3);
  EXPECT_FALSE(IsShown("ContinueUI[Off]"));
  EXPECT_TRUE(game.CanShoot());
  // The shots went into this level, so they must not be owed as well and come twice.
  EXPECT_TRUE(OwedGifts::All().empty());
}

TEST_F(AdsInLevelTest, ShotsWhoseRewardIsToldLateSaveTheLevelOrComeWithTheNextTry) {
  game.Lose();
  // The reward is told apart from the end of the video, so the game first sees a video without
  // one.
  ads->rewardsLater = true;
  ads->HoldRequests();
  const auto watch = [&](double rewardAfter) {
    game.Tap("ContinueUI[Off]/Video");
    PlayVideo();
    game.Run(rewardAfter);
    ads->Complete("Reward");
    ads->Complete("Load");
  };
  // Told after three seconds, the reward still saves the level; after five the level is already
  // given up and the shots come with the next try.
  watch(3);
  game.RunUntil([&] { return game.CanShoot() && level.RealRemaingBubble() == 5; });
  game.Lose();
  watch(5);
  game.RunUntil([&] { return game.CanTap("LoseMenu[Off]/Panel/Retry"); });
  game.Run(0.5);
  game.Tap("LoseMenu[Off]/Panel/Retry");
  game.RunUntil([&] { return level.gameStarted && !level.gameEnded; });
  // Read as soon as the level runs, before the late gift arrives, so that the difference of five
  // is the gift alone.
  const int usual = level.RealRemaingBubble();
  game.Run(9);
  EXPECT_EQ(level.RealRemaingBubble(), usual + 5);
}

TEST_F(AdsInLevelTest, ShotsThatAVideoHasPaidOutliveTheGame) {
  AskForThreeShots();
  PlayVideo();
  // The kill comes right after the video, so the gift must have been saved by then.
  game.KillAndRestart();
  const auto owed = OwedGifts::All();  // the map gives it
  ASSERT_EQ(owed.size(), 1u);
  // The saved text names the gift, its amount and where it came from.
  EXPECT_EQ(owed[0]->ToText(), "[PLUS_THREE_BUBBLES:3:RewardedVideo]");
}

TEST_F(AdsInLevelTest, ABoostFollowsThePlayerIntoTheNextTry) {
  GameSceneController::Instance()->ShowFreeBoostButton();
  game.RunUntil([&] { return game.CanTap("Right/Free Boost"); });
  game.Run(1);
  game.Tap("Right/Free Boost");
  game.Run(1);
  // The request is held across the restart, so a video asked for in one try is completed in the
  // next.
  ads->HoldRequests();
  game.Tap("RewardedVideoPreRoll/Panel/Watch");
  game.Run(1);
  GameSceneController::Instance()->RestartGameUsingLife();
  game.Run(2);
  PlayVideo();
  EXPECT_NO_THROW(game.RunUntil([&] { return level.HasLoadedBoostBall(); }, 30));
}

TEST_F(AdsInLevelTest, WhoWaitsForAnAdThatNeverOpensIsToldSo) {
  AskForThreeShots();
  game.Run(1);
  EXPECT_FALSE(VideoOffer::CanStart());
  EXPECT_FALSE(QivToast::Instance()->IsVisible());
  // Six seconds after the tap the player still waits; the message comes within the next half
  // second.
  game.Run(5);
  EXPECT_FALSE(VideoOffer::CanStart());
  game.Run(0.5);
  EXPECT_EQ(QivToast::Instance()->textUI->Get(), "Ad is loading");
  game.ShootLastShots();
  EXPECT_NO_THROW(game.RunUntil([&] { return game.CanTap("ContinueUI[Off]/Panel/Buy"); }, 6));  // he waits no longer
}

TEST_F(AdsInLevelTest, TheBannerHasRoomBelowTheLevelAndGoesWithIt) {
  game.Run(1);
  EXPECT_TRUE(BannerAds::IsAdReady());
  // Banner, settings and boost bar must be tappable at once, so none of them may cover another.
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

TEST_F(AdsInLevelTest, AfterALookBehindTheBannerMusicAndVideosGoOn) {
  game.Run(1);
  game.Tap("Overlay/Widgets/Box/Box");
  game.Run(1);
  game.PressBack();
  game.Run(1);
  // An ad still counted as showing would keep others from starting after the page is closed.
  EXPECT_FALSE(AdvManager::Instance()->IsAdShowing());
}

// In a window the ads are there before the curtain.
TEST(BannerTest, GoesWithTheCurtainHoweverTheLevelIsLeft) {
  const auto prepare = [] {
    LevelPlayerPrefs::SetMaxUnlockedLevel(22);
    // Creates the ad manager before the level opens, which is the order this test is about.
    AdvManager::Instance();
  };
  PlayedLevel game(22, 7, {.prepare = prepare});
  game.Run(1);
  EXPECT_TRUE(BannerAds::IsAdReady());
  GameSceneController::Instance()->GoToHomeScene();
  game.Run(5);
  EXPECT_FALSE(BannerAds::IsAdReady());
}

TEST_F(AdsInLevelTest, AGiftBoxShowsWhatAVideoHasPaid) {
  const auto overlay = GiftOverlay::Instance();
  const auto picture = SpriteLoader::Instance()->GetBoostIconSprite(BoostType::Bomb);
  bool isOpenWhenTold = false;
  // Notes whether the box is still open at the moment of the call, which a check afterwards could
  // not tell.
  overlay->Show(picture, [&] { isOpenWhenTold = overlay->giftBoxParent->IsShow(); });
  game.Run(1.5);
  EXPECT_TRUE(overlay->giftBox->rewardObj->IsActiveInTree());
  EXPECT_EQ(overlay->giftBox->rewardImage->sprite, picture);
  EXPECT_FALSE(game.CanTap("HUD/Settings"));
  game.Run(1.4);
  // Not called after 2.9 seconds and called by 3.4; until then the overlay keeps the buttons below
  // from being tapped.
  EXPECT_FALSE(isOpenWhenTold);
  game.Run(0.5);
  EXPECT_TRUE(isOpenWhenTold);
  EXPECT_TRUE(game.CanTap("HUD/Settings"));
}

TEST_F(AdsInLevelTest, APreRollCanBeDoneWithout) {
  // A reference, so that the checks see the setting change; a copy would keep its first value.
  const auto& setting = *QivSetting::Instance()->userSetting;
  int videos = 0;
  Ref<RewardedVideoPreRoll> preRoll;
  const auto watch = [&](bool tapsNever) {
    RewardedVideoPreRoll::Prepare(preRoll, GameSceneController::Instance()->PopupsParent);
    preRoll->Show([&] { videos++; }, RewardedVideoGiftType::Ingame_Boost);
    game.Run(1);
    EXPECT_EQ(game.Get<QivText>("RewardedVideoPreRoll/Panel/Title")->Get(), "Free Booster");
    if (tapsNever) game.Tap("RewardedVideoPreRoll/Panel/Never/Toggle");
    game.Tap("RewardedVideoPreRoll/Panel/Watch");
    game.Run(1);
    EXPECT_FALSE(preRoll->gameObject->IsActive());
  };
  watch(false);
  // Watching alone leaves the pre-roll switched on; ticking "Never" switches it off for later,
  // while the video of that time still plays.
  EXPECT_TRUE(setting.rewardedPreRoll_ingameBooost);
  watch(true);
  EXPECT_FALSE(setting.rewardedPreRoll_ingameBooost);
  EXPECT_EQ(videos, 2);
}

}  // namespace
