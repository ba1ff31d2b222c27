/*
 * Feeds finished levels, ad income and purchases to GoalManager and checks both what it tells the
 * outside services and what it books in the local record. Outgoing events are read from the local
 * attribution and social services, sums from LocalAnalytics. Goals already reached are remembered
 * over a restart, which is what keeps a milestone from being told twice.
 */
#include "analytics/GoalManager.h"

#include <gtest/gtest.h>

#include "Driver.h"
#include "analytics/LocalAnalytics.h"
#include "analytics/QivFireAnalyticsManager.h"
#include "config/ConfigDownloader.h"
#include "monetization/ads/AdPlacement.h"
#include "services/Services.h"
#include "services/analytics/LocalSocialEvents.h"
#include "services/attribution/LocalAttribution.h"

namespace {

class GoalsTest : public testing::Test {
 protected:
  // What the outside world was told since the last time, without the money of the attribution service.
  static std::string Told() {
    // Attribution events come first and social ones after them, whatever their order in time.
    // Forgetting the calls at the end makes the next result start from nothing.
    std::string told;
    const auto attribution = Service<Attribution>::As<LocalAttribution>();
    const auto social = Service<SocialEvents>::As<LocalSocialEvents>();
    for (const ServiceCall& call : attribution->Calls("ReportEvent")) told += call.arguments[0].AsText() + " ";
    for (const ServiceCall& call : social->Calls("LogEvent")) told += call.arguments[0].AsText() + " ";
    attribution->ForgetCalls();
    social->ForgetCalls();
    return told;
  }
  static const List<std::string>& Achieved() { return QivFireAnalyticsManager::Instance()->alreadyAchieved; }

  Driver game;  // nothing of it runs but what a test calls
};

// Each completion tells level_up, but a milestone such as 25 adds its own event, and just the
// first time. Starting level 10 is remembered as a goal, starting level 11 is not.
TEST_F(GoalsTest, CampaignsHearOfTheLevelsThatCountOnce) {
  // Looks the manager up at each use, because the calls lie on both sides of a restart.
  const auto goals = [] { return GoalManager::Instance(); };
  goals()->LevelCompleted(7);
  EXPECT_EQ(Service<Attribution>::As<LocalAttribution>()->Calls("ReportEvent").back().ToText(),
            R"(ReportEvent("level_up",{"levelName":"0007","level":7}))");
  // Throws away what level 7 told.
  Told();
  goals()->LevelCompleted(25);
  EXPECT_EQ(Told(), "level_up COMPLETE_LEVEL_0025 fb_mobile_complete_registration ");
  goals()->LevelCompleted(200);
  EXPECT_EQ(Told(), "level_up COMPLETE_LEVEL_0200 ");
  goals()->LevelStarted(10);
  goals()->LevelStarted(11);
  EXPECT_EQ(Achieved(), (List<std::string>{"COMPLETE_LEVEL_0025", "COMPLETE_LEVEL_0200", "START_LEVEL_0010"}));

  game.Restart();
  goals()->LevelCompleted(25);
  EXPECT_EQ(Told(), "level_up ");
}

// Ads add up to 0.5 + 0.25 = 0.75, yet AdCount rises by one for the two formats. Purchases give 2
// + 4 = 6, of which the one passed with false is missing from the sum without subscriptions. Two
// purchases tell first_purchase once.
TEST_F(GoalsTest, AdsAndPurchasesAreBookedButNotThoseOfTesters) {
  const auto book = [] {
    const auto goals = GoalManager::Instance();
    goals->AdPaid(GoalManager::AdFormat::Banner, "Admob", AdPlacement("Game"), 0.5, "Precise", "USD");
    goals->AdPaid(GoalManager::AdFormat::Video, "Admob", AdPlacement("Map"), 0.25, "Precise", "USD");
    goals->IapPaid("t", "GemSmall", "Gems", "Shop", 2, 1, true);
    goals->IapPaid("t", "RoyaltyPass", "Pass", "", 4, 1, false);
  };
  book();
  const auto record = LocalAnalytics::Instance()->LocalData();
  EXPECT_EQ(record->AdRevenue, 0.75);
  EXPECT_EQ(GoalManager::AdCount(), 1);
  EXPECT_EQ(record->IapRevenue, 6);
  EXPECT_EQ(record->IapRevenueWithoutSubscription, 2);
  EXPECT_EQ(Told(), "first_purchase ");

  // From here the same bookings change no sum and tell nothing, though a tester's level_up still
  // goes out.
  ConfigDownloader::Instance()->config()->IsTester = true;
  book();
  EXPECT_EQ(record->IapRevenue, 6);
  EXPECT_EQ(record->AdRevenue, 0.75);
  GoalManager::Instance()->LevelCompleted(50);
  EXPECT_EQ(Told(), "level_up ");
}

}  // namespace
