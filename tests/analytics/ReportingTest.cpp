/*
 * Checks the events and user properties that reach the event collector, and when they may go
 * there. Until the service suite is ready, hits are dropped; afterwards each method of
 * QivFirebaseAnalytics builds an event from its own values, mostly followed by a shared set about
 * level, session and revenue. Tests of single events use a fixture that waits for readiness and
 * forgets what the start sent. Others watch the start itself, a device without the suite, and
 * goals that are remembered over a restart.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "analytics/LocalAnalytics.h"
#include "analytics/QivFireAnalyticsManager.h"
#include "analytics/QivFireInitializer.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "core/QivFire.h"
#include "economy/BoostType.h"
#include "engine/app/Platform.h"
#include "engine/base/Log.h"
#include "engine/world/Time.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "monetization/ads/AdPlacement.h"
#include "monetization/store/BillingManager.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "services/analytics/LocalEventCollector.h"
#include "services/config/LocalServiceSuite.h"

namespace {

using Analytics = QivFirebaseAnalytics;

Shared<LocalEventCollector> Collector() { return Service<EventCollector>::As<LocalEventCollector>(); }

// The last event without what all events have in common.
std::string LastEvent() {
  // Needs at least one recorded event, since the last of an empty list does not exist.
  const ServiceCall call = Collector()->Calls("LogEvent").back();
  std::string text = call.arguments[0].AsText();
  for (const auto& [name, value] : call.arguments[1].Entries()) {
    // The shared values begin with LevelName, so the text ends there. Events without them are
    // shown whole.
    if (name == "LevelName") break;
    text += " " + name + "=" + (value.IsText() ? value.AsText() : value.ToText());
  }
  return text;
}

// Readiness comes first and the signal about two seconds later, after which the initializer is
// gone. The listener therefore has to be added as soon as the initializer exists.
TEST(ReportingTest, TheStartOpensTheWayForReportsAndSaysWhoPlays) {
  Driver game;
  double raisedAt = 0;
  game.RunUntil([] { return QivFireInitializer::HasInstance(); });
  QivFireInitializer::Instance()->onQivFireInitialized.Add([&] { raisedAt = Time::Real(); });
  int early = 0;
  // More than 30 steps pass before the suite is ready. A hit goes out in each, and none has
  // reached the collector when the loop ends.
  while (!QivFire::IsReady()) {
    Analytics::SendButtonHit("Early", "Menu");
    early++;
    game.Step();
  }
  const double readyAt = Time::Real();
  EXPECT_GT(early, 30);
  EXPECT_TRUE(Collector()->Calls("LogEvent").empty());
  game.Run(3);
  EXPECT_NEAR(raisedAt - readyAt, 2, 0.1);
  EXPECT_FALSE(QivFireInitializer::HasInstance());

  // Fixed so that the full event below can be compared letter by letter.
  Platform::Profile().buildTime = "2026-12-26T00:00:00";
  Analytics::SendButtonHit("Play", "Menu");
  EXPECT_EQ(Collector()->Calls("LogEvent").back().ToText(),
            R"(LogEvent("Button",{"Name":"Play","Category":"Menu","LevelName":"0001","SceneName":"Menu",)"
            R"("DayCount":"00001","SessionCount":"00000","GameType":"Normal","LiveEvent":"",)"
            R"("QivBuildTime":"2026-12-26T00:00:00","QivAppVersion":"1.0.0","QivPlatform":"A","AdRevenue":0.0,)"
            R"("IapRevenue":0.0,"TotalRevenue":0.0,"currency":"USD"}))");
  // Sent bare, without the shared values.
  Analytics::LogFirstTimeMainMenuHit();
  EXPECT_EQ(Collector()->Calls("LogEvent").back().ToText(), R"(LogEvent("MainMenuFirstTime",{}))");
}

// With requests answered at once, the whole start becomes one text, so a doubled, missing or
// reordered report shows up as a difference.
TEST(ReportingTest, AFirstStartReportsEachThingOnce) {
  Driver game({.prepare = &StandIn::AnswerAtOnce});
  game.Run(10);
  std::string told;
  for (const ServiceCall& call : Collector()->Calls()) {
    told += call.name == "SetCollection" ? call.ToText() : call.arguments[0].AsText();
    // Properties with "_id" in their name are listed without their values, so the expected text
    // does not depend on them.
    if (call.name == "SetUserProperty" && call.arguments[0].AsText().find("_id") == std::string::npos) {
      told += "=" + call.arguments[1].AsText();
    }
    told += " ";
  }
  EXPECT_EQ(told,
            "screen_view NotificatonPermission GOAL_MENU_LOADED MainMenuFirstTime MenuLoadingTime SetCollection(true) "
            "adv_id device_id fire_auth_id game_language=English "
            "screen_resolution=720x1280 aspect_ratio=1.78 ");
}

// The callback that waits for readiness does not run within ten seconds and nothing is sent; the
// log line is the sole sign of the reason.
TEST(ReportingTest, ASuiteThatTheDeviceCannotRunStaysSilent) {
  Driver game(
      {.prepare = [] { Service<ServiceSuite>::As<LocalServiceSuite>()->status = ServiceSuite::Status::Missing; }});
  bool ran = false;
  game.RunUntil([] { return QivFireInitializer::HasInstance(); });
  QivFireAnalyticsManager::Instance()->OnceFirebaseReady([&] { ran = true; });
  game.Run(10);
  EXPECT_FALSE(QivFire::IsReady());
  EXPECT_FALSE(ran);
  EXPECT_NE(game.ReadLog().find("Could not resolve all dependencies: Missing"), std::string::npos);
  EXPECT_TRUE(Collector()->Calls().empty());
}

class ReadyTest : public testing::Test {
 protected:
  ReadyTest() {
    game.RunUntil(&QivFire::IsReady);
    // Lets the initializer's signal, two seconds after readiness, pass before the calls are
    // forgotten; otherwise late reports of the start would mix with those of the test.
    game.Run(3);
    Collector()->ForgetCalls();
  }
  Driver game;
};

TEST_F(ReadyTest, NamesAndTextsAreCutToWhatTheServiceTakes) {
  const std::string longName(45, 'n');
  // Reading empties the log, so the check below sees new lines alone.
  game.ReadLog();
  // A name of 45 characters is cut to 40 with a warning that quotes it in full; exactly 40 pass
  // unchanged.
  EXPECT_EQ(Analytics::newParameter(longName, int64_t{1}).name, longName.substr(0, 40));
  EXPECT_NE(game.ReadLog().find("Invalid parameter name length: 45 for : " + longName), std::string::npos);
  EXPECT_EQ(Analytics::newParameter(longName.substr(0, 40), 1.0).name.size(), 40u);
  std::string accents;
  // The accented letter takes two bytes in UTF-8, so 99 of them are 198 bytes. They pass whole and
  // the hundredth is cut: the limit counts characters, and none is split. Cutting a value, unlike
  // a name, logs nothing.
  for (int i = 0; i < 99; i++) accents += "é";
  EXPECT_EQ(std::get<std::string>(Analytics::newParameter("a", accents).value), accents);
  EXPECT_EQ(std::get<std::string>(Analytics::newParameter("a", accents + "é").value), accents);
  EXPECT_EQ(game.ReadLog(), "");
}

// Rows show which values are left out and which stay. An empty ad category is kept, while the
// tourney's zero ranks and the ended event's -1 vanish. A challenge at 2 of 3 counts as lost.
TEST_F(ReadyTest, EventsCarryTheirValuesInOrder) {
  AdPlacement placement("Lantern", "LanternUI");
  placement.ViewCount = 3;
  // The source of a purchase is cut to 99 characters, but the feedback of a player goes out with
  // all 150.
  const std::string long150(150, 'x');
  const std::string cut(99, 'x');
  // Each sender is a function, so nothing is sent before the loop calls it and LastEvent sees the
  // event of its own row.
  const std::pair<std::function<void()>, std::string> cases[] = {
      {[&] { Analytics::SendAdPaidHit("Video", "Applovin", placement, 0.25, "Precise", "EUR"); },
       "ad_paid UIName=LanternUI Placement=Lantern Category= ViewCount=3 Source=Applovin Type=Video "
       "Name=-Lantern-LanternUI Result=Precise currency=EUR value=0.25"},
      {[&] { Analytics::SendRewardedAdCancelledHit("Video", "Admob", placement); },
       "ad_cancelled ad_platform=Admob UIName=LanternUI Placement=Lantern Category= ViewCount=3 Source=Admob "
       "Type=Video Name=-Lantern-LanternUI"},
      {[&] { Analytics::SendInAppPaidHit("t", "p", "n", long150, 0.5, "USD"); },
       "iap_paid transaction_id=t item_id=p Name=n Source=" + cut + " value=0.5 currency=USD"},
      {[&] { Analytics::SendRoyaltyPassFeedback(long150); }, "RoyaltyPass Name=feedback Result=" + long150},
      {[&] { Analytics::SendBoostAddedHit(BoostType::Fireball, "LocalGift", 2, 0); },
       "earn_virtual_currency virtual_currency_name=Boost_Fireball Name=Boost_Fireball Source=LocalGift Coins=0 "
       "value=2"},
      {[&] { Analytics::SendLevelMonitorHit(7, 1207, 30, 5000, "Win", 3, 61.5, 0); },
       "level_up level=7 ReportingLevel=0007 ActualLevel=1207 Name=0007 Result=Win Balls=30 Score=5000 Stars=3 "
       "Time=61.5 value=0.0 LevelSet=Normal"},
      {[&] { Analytics::SendTourneyResult("t1", 12, 0, 0, 15); },
       "tourney_result tourney_id=t1 stars=12 global_rank=15"},
      {[&] { Analytics::SendEventEndHit("CupidIsland", 10, -1, 0, {}, 0.5, "", "Tile", "", 0); },
       "Event_End Name=CupidIsland EventType=Tile PlayTime=10 TaskDone=0 CompletionRate=0.5 Retry=0"},
      {[&] { Analytics::SendContinueEvent("Purchase", 900, true, 12, 3); },
       "Continue_VerClose Category=Purchase Type=CloseContinue Coins=900 BoardBalls=12 BoardRows=3"},
      {[&] { Analytics::SetRateUIClickHit("RateOne", "Lose"); },
       "ABTest Category=RateUI Name=RateOne Type=None Result=Lose"},
      {[&] {
         Analytics::SendPushNotificationRewardCollected({{GiftType::BOMB, 3}, {GiftType::GEMS, 50}});
       },
       "push_reward_accepted Rewards=BOMB X3, GEMS X50"},
      {[&] { Analytics::SendPushRewardNotificationChallengeEvent("Race", 2, 3); },
       "PushRewardedNotification PushNotificationChallengeName=Race PushNotificationChallengeCompleted=2 "
       "PushNotificationTarget=3 PushNotificationChallengeStatus=lose"},
      {[&] { Analytics::SendPopupHit("NoInternet", "Shown"); }, "NoInternet Name=Shown"},
  };
  for (const auto& [send, expected] : cases) {
    send();
    EXPECT_EQ(LastEvent(), expected);
  }
}

TEST_F(ReadyTest, ABoughtBoostNamesThePlaceOfThePurchase) {
  // Asked for its effect too: it notes the place of the purchase, which the boost event then takes
  // as its Category. The gift in the table above has none.
  ASSERT_TRUE(BillingManager::Instance()->IsReadyToPurchase(BillingManager::Ids::MINI_BUNDLE, "Map.Shop"));
  Analytics::SendBoostAddedHit(BoostType::Bomb, EnumName(ReasonLabel::Purchased), 1, 0);
  EXPECT_EQ(LastEvent(),
            "earn_virtual_currency virtual_currency_name=Boost_Bomb Name=Boost_Bomb Source=Purchased Coins=0 value=1 "
            "Category=Map.Shop");
}

// A banner writes a log line in place of an event; a video is sent as an event.
TEST_F(ReadyTest, ALoadingBannerLeavesOnlyATrail) {
  game.ReadLog();
  Analytics::SendAdLoading("Banner");
  EXPECT_TRUE(Collector()->Calls("LogEvent").empty());
  EXPECT_NE(game.ReadLog().find("]:+ Banner : SendAdLoading"), std::string::npos);
  Analytics::SendAdLoading("Video");
  EXPECT_EQ(LastEvent(), "ad_loading Type=Video");
}

// The one recorded call is the switch itself, so neither the hit nor the property got through. A
// step follows each switch before the next hit. Hits made while it was off are not sent later.
TEST_F(ReadyTest, NothingIsSentWhileCollectionIsOff) {
  Analytics::SetAutoCollection(false);
  game.Step();
  Analytics::SendButtonHit("Play", "Menu");
  Analytics::SetUserProperty("fb_id", "1");
  EXPECT_EQ(Collector()->Calls().size(), 1u);
  Analytics::SetAutoCollection(true);
  game.Step();
  Analytics::SendButtonHit("Play", "Menu");
  EXPECT_EQ(Collector()->Calls("LogEvent").size(), 1u);
}

// The goal's name gets the prefix GOAL_, and a value is added if one was given. The repeated goal
// is dropped, so three requests make two events.
TEST_F(ReadyTest, AGoalIsSentOnceInALifetime) {
  const auto manager = QivFireAnalyticsManager::Instance();
  manager->SendUniqueGoal("FIRST_TEST");
  manager->SendUniqueGoal("FIRST_TEST");
  manager->SendUniqueGoal("COMPLETE_LEVEL_0010", 1.5);
  EXPECT_EQ(Collector()->Calls("LogEvent").size(), 2u);
  EXPECT_EQ(LastEvent(), "GOAL_COMPLETE_LEVEL_0010 value=1.5");
  game.Restart();
  game.RunUntil(&QivFire::IsReady);
  QivFireAnalyticsManager::Instance()->SendUniqueGoal("FIRST_TEST");
  // The new start may send events of its own, so the goal is looked for by name instead of
  // counting.
  for (const ServiceCall& call : Collector()->Calls("LogEvent")) {
    EXPECT_NE(call.arguments[0].AsText(), "GOAL_FIRST_TEST");
  }
}

// Outside the game scene the highest unlocked level counts, here 120, although 12 is the current
// one. Inside it the current level counts, except for level 1, which gives 120 again.
TEST_F(ReadyTest, EventsTellThePlayedLevelOrTheHighestOne) {
  LevelPlayerPrefs::SetMaxUnlockedLevel(120);
  GlobalData::SetCurrentLevel(12);
  EXPECT_EQ(Analytics::GetLevel(), 120);
  // Set before the scene is forced to load, so the map does not have to scroll first.
  MapFlow::AutoScrollFinished = true;
  MapGameSceneTransitioner::Instance()->ForceLoadGameScene();
  game.RunUntil(&Constants::Levels::IsGame);
  EXPECT_EQ(Analytics::GetLevel(), 12);
  GlobalData::SetCurrentLevel(1);
  EXPECT_EQ(Analytics::GetLevel(), 120);
}

// Resuming sends the event at once, with no step in between, and without the shared values.
TEST_F(ReadyTest, TheAppOpensAgainAfterAPause) {
  game.Pause();
  game.Resume();
  EXPECT_EQ(Collector()->Calls("LogEvent").back().ToText(), R"(LogEvent("app_open",{}))");
}

}  // namespace
