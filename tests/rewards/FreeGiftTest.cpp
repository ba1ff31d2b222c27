/*
 * Plays the free gift on the map's gift page: choosing a box, doubling the prize with a video,
 * waiting twelve hours or skipping the wait with a video, and unlocking by level. PlayGiftManager
 * holds the state of the wait, while the page, the wait dialog and the boxes show it. The helpers
 * bring the game to a known page and wait on what can be tapped, and tests move the date instead
 * of waiting for hours. Local ad and notification services record what would have been shown or
 * sent.
 */
#include <gtest/gtest.h>

#include "PlayedMap.h"
#include "analytics/LocalAnalytics.h"
#include "engine/text/Text.h"
#include "map/MapFlow.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/footer/PaginationTabController.h"
#include "monetization/ads/AdvLocationManager.h"
#include "monetization/ads/AdvManager.h"
#include "rewards/GiftUI.h"
#include "rewards/PlayGiftManager.h"
#include "services/Services.h"
#include "services/ads/LocalAds.h"
#include "services/notifications/LocalNotificationCenter.h"
#include "social/Communicator.h"

namespace {

class FreeGiftTest : public testing::Test {
 protected:
  // The tabs are tapped only once popupShowed is set, so that the arrival on the map doesn't get
  // in the way.
  void OpenGiftPage(int level) {
    game.OpenMap(level);
    game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
    AdvManager::Instance()->HasRewardedVideo();  // loads one
    game.Tap("Tabs/Gifts");
    game.Run(3);
  }
  // The page looks at the gift again when it opens.
  void OpenWaitDialog() {
    // Needs a gift that is still waiting. If one were ready, the tap would open the boxes and the
    // Watch button would not come.
    game.Tap("Tabs/World");
    game.Run(1);
    game.Tap("Tabs/Gifts");
    game.Run(1);
    game.Tap("Gifts/Free Gift");
    game.RunUntil([&] { return game.CanTap("Buttons/Watch"); });
  }
  std::string Timer() { return game.Get<RichText>("Gifts/Free Gift/Go/Label")->text; }
  bool CanChoose() const { return game.CanTap("Boxes/Right/Tap"); }
  void Choose() {
    game.RunUntil([&] { return CanChoose(); });
    game.Tap("Boxes/Right/Tap");
    game.Run(0.1);
    EXPECT_FALSE(game.CanTap("Boxes/Left/Tap"));
    // Awarding starts some time after the tap, so its start is awaited first. Waiting for the end
    // alone would return at once, before anything was given.
    game.RunUntil([] { return !GiftUI::Instance()->IsNotAwardingGift(); });
    game.RunUntil([] { return GiftUI::Instance()->IsNotAwardingGift(); });
  }
  // The popup is switched off when it closes and not destroyed, so it can be found at any time on
  // this page.
  bool IsClosed() const { return !game.Find("Free Gift/Popup")->IsActive(); }

  PlayedMap game;
};

TEST_F(FreeGiftTest, IsChosenDoubledOnceAndComesAgainAfterTwelveHours) {
  OpenGiftPage(12);
  EXPECT_EQ(Timer(), "Ready");
  game.Tap("Gifts/Free Gift");
  Choose();
  // The gift is used up by choosing a box, while the popup is still open and before any doubling.
  EXPECT_FALSE(PlayGiftManager::Instance()->IsAvailable());
  game.RunUntil([&] { return game.CanTap("Panel/Double Up"); });
  game.Tap("Panel/Double Up");
  game.Run(0.5);
  Choose();
  game.RunUntil([&] {
    // Checked on each round until the popup closes, so the offer to double may not come back even
    // for a moment.
    EXPECT_FALSE(game.CanTap("Panel/Double Up"));
    return IsClosed();
  });
  game.Run(1);
  // Only the start is compared, as the seconds depend on how long the popup took. "11:59:" means
  // that less than a minute of the twelve hours has gone.
  EXPECT_EQ(Timer().substr(0, 6), "11:59:");
  game.MoveDate(TimeSpan::FromHours(12));
  game.Run(2);
  EXPECT_EQ(Timer(), "Ready");
}

// Both may need the same video.
TEST_F(FreeGiftTest, AnAdFollowsOnlyWhenItWasNotDoubled) {
  for (const bool isDoubled : {false, true}) {
    SCOPED_TRACE(isDoubled);
    OpenGiftPage(50);
    // Play time and the first delay are put behind the player, so that neither is the reason when
    // no ad appears.
    LocalAnalytics::Instance()->LocalData()->TotalPlayTimeMin = 60;
    game.Run(AdvLocationManager::Instance()->FIRST_AD_DELAY);
    const auto adsShown = [] { return Service<Ads>::As<LocalAds>()->Calls("Show").size(); };
    game.Tap("Gifts/Free Gift");
    Choose();
    game.RunUntil([&] { return game.CanTap("Panel/Double Up"); });
    EXPECT_EQ(adsShown(), 0u);
    if (isDoubled) {
      game.Tap("Panel/Double Up");
      game.Run(0.5);
      Choose();
    }
    game.RunUntil([&] { return IsClosed(); });
    game.Run(0.1);  // nobody has opened anything else by then
    // One in both cases, for different reasons: without doubling it is the ad after closing, with
    // doubling it is the video that paid for it, and no other follows.
    EXPECT_EQ(adsShown(), 1u);
    game.Run(2);
    EXPECT_EQ(adsShown(), 1u);
    if (isDoubled) {
      game.MoveDate(TimeSpan::FromHours(12));
      game.RunUntil([&] { return Timer() == "Ready"; });
      game.Tap("Gifts/Free Gift");
      Choose();
      game.RunUntil([&] { return IsClosed(); });
      game.Run(0.1);
      EXPECT_EQ(adsShown(), 2u) << "the next gift is another one";
    }
    // Gives the second pass a fresh start. It expects a count of 0 ads again before the gift is
    // doubled.
    game.Restart();
  }
}

TEST_F(FreeGiftTest, WhoOnlyLooksInIsStillCalledBackForIt) {
  game.OpenMap(12);
  // Reset() starts a new wait instead of making a gift ready, so there is something to call the
  // player back for. The gift page is never opened here.
  PlayGiftManager::Instance()->Reset();
  game.Restart();
  game.Run(45);
  const auto planned = Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications();
  EXPECT_TRUE(
      std::ranges::any_of(planned, [](const auto& one) { return one.title == Communicator::GetFreeGiftTitle(); }));
}

TEST_F(FreeGiftTest, TheWaitIsSkippedWithAVideoOnceForEachGift) {
  OpenGiftPage(12);
  PlayGiftManager::Instance()->Reset();
  OpenWaitDialog();
  EXPECT_NE(game.Get<RichText>("QivFreeGiftDialog/Panel/Wait")->text.find("11:59:"), std::string::npos);
  game.Run(0.5);
  game.Tap("Buttons/Watch");
  Choose();
  game.RunUntil([&] { return IsClosed(); });
  game.Run(1);
  game.Tap("Gifts/Free Gift");  // now comes the whole wait
  game.Run(1);
  // The video has been used for this gift, so the tap opens neither the wait dialog nor the boxes.
  EXPECT_FALSE(game.CanTap("Buttons/Watch") || game.CanTap("QivFreeGiftDialog/Panel/Okay") || CanChoose());
  game.MoveDate(TimeSpan::FromHours(12));
  game.Tap("Tabs/World");
  game.Run(1);
  game.Tap("Tabs/Gifts");
  game.Run(1);
  game.Tap("Gifts/Free Gift");
  Choose();
}

// Neither turning the page nor closing the boxes makes the next wait skippable, too.
TEST_F(FreeGiftTest, OneVideoSkipsOneWait) {
  OpenGiftPage(12);
  game.Tap("Gifts/Free Gift");
  Choose();
  game.RunUntil([&] { return IsClosed(); });
  game.Run(1);
  game.TapWhenShown("Gifts/Free Gift");
  game.RunUntil([&] { return game.CanTap("Buttons/Watch"); });
  game.Run(0.5);
  game.Tap("Buttons/Watch");
  game.RunUntil([&] { return CanChoose(); });
  game.Run(0.5);
  // The video has opened the boxes but none is chosen. The gift stays open, and after turning the
  // page a tap brings the boxes back without a second video.
  game.Tap("Free Gift/Popup/Panel/Close");
  game.RunUntil([&] { return IsClosed(); });
  game.Tap("Tabs/World");
  game.Run(1.5);
  game.Tap("Tabs/Gifts");
  game.Run(1.5);
  game.Tap("Gifts/Free Gift");
  Choose();
  game.RunUntil([&] { return IsClosed(); });
  game.Run(1);
  game.Tap("Gifts/Free Gift");
  game.Run(1);
  EXPECT_FALSE(game.CanTap("Buttons/Watch"));
}

TEST_F(FreeGiftTest, AWaitThatRunsOutOpensTheBoxesOnceAndCountsAsWhole) {
  for (const bool isVideoRunning : {false, true}) {
    OpenGiftPage(12);
    PlayGiftManager::Instance()->Reset();
    // Leaves 8 seconds of the wait, enough to open the dialog and see it run out while open.
    game.MoveDate(TimeSpan::FromHours(12) - TimeSpan::FromSeconds(8));
    OpenWaitDialog();
    game.Run(0.5);
    if (isVideoRunning) {
      // Keeps the video from ending, so that the wait runs out while it is still going on.
      Service<Ads>::As<LocalAds>()->HoldRequests();
      game.Tap("Buttons/Watch");
    }
    game.RunUntil([&] { return CanChoose(); });
    EXPECT_FALSE(game.CanTap("QivFreeGiftDialog/Panel/Okay"));
    if (isVideoRunning) {
      Service<Ads>::As<LocalAds>()->HoldRequests(false);
      // Lets each held request finish. The late end of the video must not open the boxes a second
      // time or use up the skip of the next wait.
      while (Service<Ads>::As<LocalAds>()->Complete()) {
      }
      game.Run(2);
    }
    Choose();
    game.RunUntil([&] { return IsClosed(); });
    game.Run(2);
    EXPECT_TRUE(IsClosed());
    EXPECT_TRUE(PlayGiftManager::Instance()->IsWaitSkippable());
    game.Restart();
  }
}

TEST_F(FreeGiftTest, IsShownToThePlayerWhoHasJustUnlockedIt) {
  game.OpenMap(8);
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  // The gift unlocks at level 9, so coming back from level 8 is the moment at which it becomes
  // available.
  game.ComeBackFrom(8);
  game.RunUntil([&] { return game.CanTap("TutorialOverlay/Normal/Duplicate"); });
  // The lesson comes first: the dialog for the next level must not open on top of it.
  EXPECT_FALSE(*MapFlow::NeedShowPlayDialog);
  game.Run(0.5);
  game.Tap("TutorialOverlay/Normal/Duplicate");
  Choose();
}

TEST_F(FreeGiftTest, ItsLessonGoesOnWhenItsPageHasSlidAway) {
  game.OpenMap(8);
  game.RunUntil([] { return ShowAdPopup::Instance()->popupShowed; });
  game.ComeBackFrom(8);
  game.RunUntil([&] { return game.CanTap("TutorialOverlay/Normal/Duplicate"); });
  PaginationTabController::Instance()->GoToPage(TABS::MAP);
  game.Run(1);
  ASSERT_FALSE(game.CanTap("TutorialOverlay/Normal/Duplicate"));
  // The copy of the gift that the lesson points at is gone, so a tap at a plain screen position
  // has to carry the lesson on to the boxes.
  game.Tap(Vector2(360, 640));
  Choose();
}

TEST_F(FreeGiftTest, LocksUntilItsLevel) {
  // Level 5 is below both limits, 9 for the gift and 13 for the wheel, so taps on them open
  // nothing.
  OpenGiftPage(5);
  game.Tap("Gifts/Free Gift");
  game.Tap("Gifts/Wheel");
  game.Run(1);
  EXPECT_TRUE(IsClosed());
  EXPECT_FALSE(game.Find("QivFreeGiftDialog"));
  EXPECT_FALSE(game.Find("SpinWheelUI"));
  EXPECT_EQ(game.Get<RichText>("Gifts/Free Gift/Text")->text, "Unlocks at level 9");
  EXPECT_EQ(game.Get<RichText>("Gifts/Wheel/Text")->text, "Unlocks at level 13");
}

}  // namespace
