/*
 * Drives the ad managers against a local ads service while the test moves the clock step by step,
 * so that waits of seconds or minutes can be checked exactly. A test loads an ad, asks the manager
 * to show it, and reads the outcome from the callbacks, from the calls the service has recorded
 * and from the manager's counters. When requests are held, the service answers only as the test
 * completes them by name, which puts "Open", "Show" and "Reward" at chosen moments. The remaining
 * tests cover countries, payers, player progress, ad blockers, revenue and consent.
 */
#include "monetization/ads/AdvManager.h"

#include <gtest/gtest.h>

#include "analytics/LocalAnalytics.h"
#include "backend/QivasAPIUserDeviceManager.h"
#include "config/ConfigDownloader.h"
#include "config/LevelPlayerPrefs.h"
#include "core/QivFire.h"
#include "core/device/QivIdentifiers.h"
#include "core/net/QivReachability.h"
#include "core/storage/QivSetting.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/world/Time.h"
#include "monetization/ads/AdvLocationManager.h"
#include "monetization/ads/InterstitialAds.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/ads/UMPManager.h"
#include "services/ads/LocalAdConsent.h"
#include "services/ads/LocalAds.h"

namespace {

// The managers without the game around them. The ads service has started and loads nothing by itself yet.
class AdvManagerTest : public testing::Test {
 protected:
  AdvManagerTest() {
    App::Start({.handDriven = true});
    LevelPlayerPrefs::SetMaxUnlockedLevel(60);
    LocalAnalytics::Instance()->LocalData();
    QivReachability::Instance();
    service = Service<Ads>::As<LocalAds>();
    ads = AdvManager::Instance();
    ads->InitAdmob();
    Run(0.2);
  }
  ~AdvManagerTest() override { App::Quit(); }

  static void Run(double seconds) {
    // The millisecond taken off keeps rounding in the summed steps from adding one step too many.
    for (const double end = Time::Real() + seconds - 0.001; Time::Real() < end;) App::Step();
  }
  void LoadVideo() {
    // The first question is asked for its side effect: it starts the load, which then gets 0.2
    // seconds to arrive. A failed ASSERT leaves only this helper, and the test that called it goes
    // on.
    ads->HasRewardedVideo();
    Run(0.2);
    ASSERT_TRUE(ads->HasRewardedVideo());
  }
  void LoadInterstitial() {
    ads->HasInterstitial();
    Run(0.2);
    ASSERT_TRUE(ads->HasInterstitial());
  }
  int Shown(const char* format) const {
    int count = 0;
    // Each comparison adds 0 or 1. The count goes back to the start of the app or to the last
    // ForgetCalls.
    for (const ServiceCall& call : service->Calls("Show")) count += call.arguments[0].AsText() == format;
    return count;
  }
  // Counts interstitials and videos together.
  int Loads() const { return static_cast<int>(service->Calls("Load").size()); }

  Shared<LocalAds> service;
  Ref<AdvManager> ads;
};

TEST_F(AdvManagerTest, AdaptersBelongToNetworks) {
  const std::pair<const char*, AdNetwork> cases[] = {
      {"", AdNetwork::Admob},
      {"com.applovin.admob.adapter", AdNetwork::Applovin},
      {"vantixads", AdNetwork::VantixAds},
      {"mintegral", AdNetwork::Mintegral},
  };
  for (const auto& [adapter, network] : cases) EXPECT_EQ(AdvManager::GetAdNetwork(adapter), network) << adapter;
  Log::Clear();
  // Adapter names have to match exactly. An unknown one falls back to Admob and leaves a line in
  // the log, which was cleared so that the last line can only come from here.
  EXPECT_EQ(AdvManager::GetAdNetwork("AppLovin"), AdNetwork::Admob);
  EXPECT_EQ(Log::Lines().back().text, "Unknown Adapter: AppLovin");
}

TEST_F(AdvManagerTest, CountriesHaveTwoLetters) {
  const std::pair<const char*, const char*> cases[] = {
      {"USA", "us"}, {"deu", "de"}, {"FR", "fr"}, {"", "default"}, {"unknown", "default"}, {"Atlantis", "default"},
  };
  // Three letters become two and capitals become small. An empty or unrecognised code ends as
  // "default", and so does a missing locale below.
  for (const auto& [code, country] : cases) {
    QivIdentifiers::Instance()->UserLocale = MakeShared<QivLocale>();
    QivIdentifiers::Instance()->UserLocale->CountryCode = code;
    EXPECT_EQ(AdvManager::GetCountryNameOfLength2(), country) << code;
  }
  QivIdentifiers::Instance()->UserLocale = nullptr;
  EXPECT_EQ(AdvManager::GetCountryNameOfLength2(), "default");
}

TEST_F(AdvManagerTest, AVideoIsSettledASecondAfterItWasClosed) {
  struct Case {
    const char* name;
    bool isWatched;
    double rewardAfter;  // seconds after the end; below 0 with the end
    const char* told;
  };
  // With -1 the reward comes together with the end. At 0.5 it still falls within the second of
  // grace and the prize is shown. At 1.5 the failure has been told already, so the prize is
  // claimed but show is not called.
  const Case cases[] = {{"watched", true, -1, "claim show"},
                        {"closed early", false, -1, "failure "},
                        {"told a little late", true, 0.5, "claim show"},
                        {"told too late", true, 1.5, "failure claim "}};  // the map gives it
  for (const Case& c : cases) {
    LoadVideo();
    service->HoldRequests();
    service->isWatchedToTheEnd = c.isWatched;
    service->rewardsLater = c.rewardAfter >= 0;
    std::string told;
    const auto claim = [&] {
      told += "claim ";
      return OwedGifts::Prize{MakeShared<GiftReward>(GiftType::GEMS, 60)};
    };
    const auto show = [&](const OwedGifts::Prize& prize) {
      told += "show";
      // Removing succeeds only if the claimed prize is still among the owed gifts when show is
      // called.
      EXPECT_TRUE(OwedGifts::Remove(*prize[0])) << c.name;
    };
    ads->ShowRewardedVideo(AdPlacement("Lantern"), claim, show, [&] { told += "failure "; });
    service->Complete("Open");
    // An open video may take its time: nothing is told and the request stays in progress until the
    // end arrives.
    Run(3);
    EXPECT_EQ(told, "") << c.name;
    EXPECT_TRUE(ads->isAdRequestInProgress);
    service->Complete("Show");
    // At most 0.95 seconds pass here, just short of the second, so a late reward must not have led
    // to a failure yet. For 1.5 the next wait adds 0.65, which makes 1.6 in all.
    Run(std::clamp(c.rewardAfter, 0.0, 0.85) + 0.1);
    EXPECT_EQ(told, c.isWatched && c.rewardAfter < 0 ? "claim " : "") << c.name;
    if (c.rewardAfter > 1) Run(c.rewardAfter - 0.85);
    service->Complete("Reward");
    Run(2);
    EXPECT_EQ(told, c.told) << c.name;
    EXPECT_FALSE(ads->isAdRequestInProgress);
    service->HoldRequests(false);
    // Answers whatever is still held, so that the next case starts with nothing pending.
    while (service->Complete()) {
    }
    Run(0.2);
  }
}

TEST_F(AdvManagerTest, AVideoThatOpensLateStillPays) {
  // The manager gives up on a video somewhere between 9.5 and 10.5 seconds without an opening. If
  // it opens after that, the failure has been told, but the prize still follows.
  for (const auto& [opensAfter, expected] : {std::pair{9.5, "prize "}, {10.5, "failure prize "}}) {
    LoadVideo();
    service->HoldRequests();
    std::string told;
    const auto show = [&](const OwedGifts::Prize&) { told += "prize "; };
    ads->ShowRewardedVideo(AdPlacement("Lantern"), {}, show, [&] { told += "failure "; });
    Run(opensAfter);
    service->Complete("Open");
    Run(9.5);
    // One step of 30 seconds must not count as a video that got lost.
    App::Step(30);  // back from a sleep while the video played
    service->Complete("Show");
    Run(12);
    EXPECT_EQ(told, expected);
    service->HoldRequests(false);
    while (service->Complete()) {
    }
    Run(0.2);
  }
}

TEST_F(AdvManagerTest, AnInterstitialThatIsLostKeepsNoOtherAdAway) {
  for (const bool opens : {false, true}) {
    SCOPED_TRACE(opens ? "its end is never told" : "it never opens");
    LoadInterstitial();
    service->HoldRequests();
    ads->ShowInterstitial(AdPlacement("Map"), 0, {});
    Run(0.1);
    EXPECT_TRUE(AdvManager::IsAdRunning());
    if (opens) service->Complete("Open");
    // An ad that has opened is given up within 11 seconds, one that never opened within 60.
    Run(opens ? 11 : 60);
    EXPECT_FALSE(AdvManager::IsAdRunning() || ads->IsAdShowing());
    service->Complete("Open");  // after all
    Run(0.1);
    EXPECT_FALSE(ads->IsAdShowing());
    service->HoldRequests(false);
    while (service->Complete()) {
    }
    // Loads a video after each round, to prove that the lost ad no longer blocks anything.
    LoadVideo();
  }
}

TEST_F(AdvManagerTest, TheLateEndOfOneAdLeavesThePatienceWithTheNext) {
  LoadInterstitial();
  LoadVideo();
  service->HoldRequests();
  ads->ShowRewardedVideo(AdPlacement("Lantern"));
  service->Complete("Open");
  Run(12);
  ads->ShowInterstitial(AdPlacement("Map"), 0, {});
  Run(0.1);
  // Without this the last expectation could pass although no interstitial had ever started.
  ASSERT_TRUE(AdvManager::IsAdRunning());
  service->Complete("Show");  // of the video
  // The end of the video must not cancel the wait for the interstitial, which is itself never
  // answered and has to be given up.
  Run(60);
  EXPECT_FALSE(AdvManager::IsAdRunning());
}

TEST_F(AdvManagerTest, WithoutAVideoTheFailureComesAtOnce) {
  std::string told;
  const auto ask = [&] {
    told.clear();
    ads->ShowRewardedVideo(AdPlacement("Lantern"), {}, {}, [&] { told += "failure"; });
  };
  // Nothing is loaded, so the failure is told within the call itself. The same call starts a load,
  // and the video it brings is used by the second ask.
  ask();
  EXPECT_EQ(told, "failure");
  Run(0.2);
  EXPECT_EQ(Loads(), 1);  // for the next time

  service->showError = AdError{3, "broken", {}};
  ask();
  // An error on showing comes from the service, so it is told some steps later and not within the
  // call.
  EXPECT_EQ(told, "");
  Run(0.2);
  EXPECT_EQ(told, "failure");
  EXPECT_FALSE(ads->isAdRequestInProgress);

  // With videos switched off in the settings the failure is immediate again.
  QivSetting::Instance()->userSetting->rewardedVideo = false;
  ask();
  EXPECT_EQ(told, "failure");
}

TEST_F(AdvManagerTest, AVideoThatIsAskedForKeepsAllOtherAdsAway) {
  LoadInterstitial();
  LoadVideo();
  service->HoldRequests();
  std::string told;
  const auto ask = [&] {
    ads->ShowRewardedVideo(
        AdPlacement("Lantern"), {}, [&](const OwedGifts::Prize&) { told += "paid "; }, [&] { told += "refused "; });
  };
  ask();
  // The first request is held and still pending, so the second is refused at once and leaves the
  // first untouched.
  ask();
  EXPECT_EQ(told, "refused ");
  ads->HasRewardedVideo();
  ads->ShowInterstitial(AdPlacement("Map"), 0, [&](bool isShown) { told += isShown ? "shown " : "no ad "; });
  Run(5);
  EXPECT_EQ(told, "refused no ad ");
  // These are the two loads from the start of the test. Asking for a video while one is pending
  // starts no third.
  EXPECT_EQ(Loads(), 2);
  service->HoldRequests(false);
  while (service->Complete()) {
  }
  // Longer than the second after which a closed video is settled.
  Run(1.5);
  EXPECT_EQ(told, "refused no ad paid ");
}

TEST_F(AdvManagerTest, ARewardMayStartTheNextVideo) {
  LoadVideo();
  int rewards = 0;
  const auto count = [&](const OwedGifts::Prize&) { rewards++; };
  const auto again = [&](const OwedGifts::Prize&) {
    rewards++;
    EXPECT_TRUE(ads->HasRewardedVideo());
    // This runs inside the callback of the first video. The first request has to be finished by
    // then, or this one would be refused.
    ads->ShowRewardedVideo(AdPlacement("Lantern"), {}, count);
  };
  ads->ShowRewardedVideo(AdPlacement("Lantern"), {}, again, {}, true);
  Run(4);
  EXPECT_EQ(rewards, 2);
  EXPECT_EQ(ads->RewardedVideoAdCounter, 2);
}

TEST_F(AdvManagerTest, EverySecondInterstitialMayBecomeAVideo) {
  struct Case {
    int level;
    int64_t spent;
    const char* shown;  // for each of three attempts
  };
  const Case cases[] = {{60, 0, "ad video ad "},
                        {50, 0, "ad ad ad "},
                        {60, 1, "video - video "}};  // the attempt before has paved the way
  // Long enough that the time since the start holds back none of the attempts.
  Run(301);                                          // since the start
  for (const Case& c : cases) {
    LevelPlayerPrefs::SetMaxUnlockedLevel(c.level);
    LocalAnalytics::Instance()->LocalData()->TierValue = c.spent;
    const int counted = ads->AdShownCounter;
    int asked = 0;
    std::string shown;
    for (int i = 0; i < 3; i++) {
      LoadInterstitial();
      LoadVideo();
      service->ForgetCalls();
      ads->ShowInterstitial(AdPlacement("Map"), 0, [&](bool answer) { asked += answer; });
      // The ad is not shown within the call but in a later step.
      EXPECT_TRUE(service->Calls("Show").empty());
      Run(3);
      shown += Shown("Interstitial") ? "ad " : Shown("RewardedVideo") ? "video " : "- ";
      // Moves the last video far into the past, so that it does not weigh on the next attempt.
      ads->lastRewardedShown = -1000;
    }
    EXPECT_EQ(shown, c.shown) << c.level << " " << c.spent;
    // The counter grows by one for each attempt that was answered with true, and by nothing for
    // the others.
    EXPECT_EQ(ads->AdShownCounter - counted, asked);
    EXPECT_LT(ads->GetLastAdShownDeltaSec(), 5);
  }
}

TEST_F(AdvManagerTest, AVideoThatStandsInIsFollowedByAnInterstitial) {
  Run(301);
  std::string shown;
  for (int i = 0; i < 3; i++) {
    // No interstitial is ever asked for here, so an "ad" in a later attempt means that the manager
    // has loaded one by itself.
    LoadVideo();
    service->ForgetCalls();
    ads->ShowInterstitial(AdPlacement("Map"), 0, {});
    Run(301);
    shown += Shown("Interstitial") ? "ad " : Shown("RewardedVideo") ? "video " : "- ";
  }
  EXPECT_TRUE(shown.starts_with("video ") && shown.find("ad") != std::string::npos) << shown;
}

TEST_F(AdvManagerTest, PayersAreSparedByWhatTheySpent) {
  struct Case {
    int64_t spent;
    float tier;
    float factor;
  };
  // Only one of the two sources is set in each case, and their scales differ: 1 spent locally
  // gives 0.2, while a backend tier of 1 gives 0.1. Locally 10 is enough for the full factor, but
  // the tier needs more than 40, where it is still 0.9.
  const Case cases[] = {{5, 0, 0.5f}, {0, 39.9f, 0.5f}, {0, 40, 0.9f}, {1, 0, 0.2f},
                        {0, 0.5f, 0}, {0, 1, 0.1f},     {10, 0, 1},    {0, 100, 1}};
  const auto backend = QivasAPIUserDeviceManager::Instance();
  // The type is taken from the pointer itself. Inside decltype nothing is evaluated, so the
  // pointer may still be null.
  backend->lastFetchPurchases = std::make_shared<std::decay_t<decltype(*backend->lastFetchPurchases)>>();
  for (const Case& c : cases) {
    LocalAnalytics::Instance()->LocalData()->TierValue = c.spent;
    backend->lastFetchPurchases->TierValue = c.tier;
    EXPECT_EQ(ads->GetPremimumFactor(), c.factor) << c.spent << " " << c.tier;
  }
}

TEST_F(AdvManagerTest, AdsBetweenScreensWaitForSeasonedPlayers) {
  const auto data = LocalAnalytics::Instance()->LocalData();
  const auto places = AdvLocationManager::Instance();
  const auto allows = [&](int level, double minutes, AdLocation location) {
    LevelPlayerPrefs::SetMaxUnlockedLevel(level);
    data->TotalPlayTimeMin = minutes;
    return places->CanShowAd(location);
  };
  EXPECT_FALSE(allows(200, 200, AdLocation::MAP_FORCE));  // the game has only just started
  Run(31);
  // Level 75 and 60 minutes are both needed on the map, and one less of either refuses the ad. The
  // spin wheel is content with 50 and 30.
  EXPECT_TRUE(allows(75, 60, AdLocation::MAP_FORCE));
  EXPECT_FALSE(allows(75, 59, AdLocation::MAP_FORCE));
  EXPECT_FALSE(allows(74, 60, AdLocation::MAP_FORCE));
  EXPECT_TRUE(allows(50, 30, AdLocation::SPIN_WHEEL));
  EXPECT_FALSE(allows(99, 90, AdLocation::MENU_SCREEN));

  // Called only to set the level and the minutes; the answer does not matter.
  allows(200, 200, AdLocation::MAP_FORCE);
  EXPECT_TRUE(places->ShowAd(AdLocation::MAP_FORCE, 0));
  // After 50 seconds the pause since the last ad is still on, after 101 it is over.
  Run(50);
  EXPECT_FALSE(places->ShowAd(AdLocation::MAP_FORCE, 0));
  Run(51);
  EXPECT_TRUE(places->ShowAd(AdLocation::MAP_FORCE, 0));
  // The pause has run out again, which leaves the white list as the only reason to refuse.
  Run(101);
  ConfigDownloader::Instance()->config()->whiteList.push_back(QivIdentifiers::Instance()->DeviceId());
  EXPECT_FALSE(places->ShowAd(AdLocation::MAP_FORCE, 0));
}

TEST_F(AdvManagerTest, AnAdBlockerStopsAllLoadingUntilTheGameComesBack) {
  service->loadError = AdError{0, "odd answer", {}};
  ads->HasRewardedVideo();
  Run(0.2);
  EXPECT_EQ(ads->RewardedLoadingError(), "[AdBlocker]odd answer");
  // The service would deliver again from here on, so it is the manager that holds back both
  // formats.
  service->loadError = std::nullopt;
  ads->HasRewardedVideo();
  ads->HasInterstitial();
  Run(20);
  EXPECT_EQ(Loads(), 1);

  App::Pause();
  App::Resume();
  // Coming back does not load at once: the single new load starts between 14 and 16 seconds later.
  Run(14);
  EXPECT_EQ(Loads(), 1);
  Run(2);
  EXPECT_EQ(Loads(), 2);
}

TEST_F(AdvManagerTest, WhatWasShownIsReplaced) {
  // Lets the game run on while the ad is up, so the waits below include the time it is shown.
  service->pausesGame = false;
  LoadInterstitial();
  LoadVideo();
  ads->ShowInterstitial(AdPlacement("Map"), 0);
  // The next interstitial arrives between 5 and 5.5 seconds after the request, the next video
  // between 2 and 2.5.
  Run(5);
  EXPECT_FALSE(InterstitialAds::IsAdReady());
  Run(0.5);
  EXPECT_TRUE(InterstitialAds::IsAdReady());

  ads->ShowRewardedVideo(AdPlacement("Lantern"));
  Run(2);
  EXPECT_FALSE(RewardedVideoAds::IsAdReady());
  Run(0.5);
  EXPECT_TRUE(RewardedVideoAds::IsAdReady());
}

TEST_F(AdvManagerTest, WhoAsksInEveryStepGetsAVideo) {
  for (int i = 0; i < 10; i++) {
    // Asking again while a load is under way must not start another one.
    ads->HasRewardedVideo();
    App::Step();
  }
  EXPECT_EQ(Loads(), 1);
}

TEST_F(AdvManagerTest, OnlyWhatIsKnownPreciselyIsReportedAsItIs) {
  struct Case {
    int64_t micros;
    AdPrecision precision;
    double revenue;
  };
  // Micros are millionths, so 5000000 is 5. A precise value passes unchanged, except that 0
  // becomes 0.00001. An estimate of 5 is reported as 1, and an unknown 0.00005 as 0.0001. The f
  // suffix matters, because a double literal would not equal a value that went through float.
  const Case cases[] = {{0, AdPrecision::Precise, 0.00001f},
                        {5000000, AdPrecision::Precise, 5},
                        {5000000, AdPrecision::Estimated, 1},
                        {50, AdPrecision::Unknown, 0.0001f}};
  double paid = 0;
  RewardedVideoAds::OnAdRevenuePaidEvent->Add([&](const std::string& network, double revenue, const std::string&) {
    EXPECT_EQ(network, "VantixAds");
    paid = revenue;
  });
  for (const Case& c : cases) {
    service->value = {c.micros, "USD", c.precision};
    LoadVideo();
    ads->ShowRewardedVideo(AdPlacement("Lantern"));
    Run(2);
    EXPECT_EQ(paid, c.revenue) << c.micros;
  }
}

TEST_F(AdvManagerTest, WhatAVideoPaysIsBooked) {
  LoadVideo();
  ads->ShowRewardedVideo(AdPlacement("Lantern"));
  Run(2);
  // The test sets no value, so the amount is the one that the local service reports by itself.
  EXPECT_NEAR(LocalAnalytics::Instance()->LocalData()->AdRevenue, 0.002, 1e-6);
}

TEST_F(AdvManagerTest, ConsentIsAskedForFourTimes) {
  const auto consent = Service<AdConsent>::As<LocalAdConsent>();
  consent->isRequired = true;
  consent->updateError = "no answer";
  Run(1);
  EXPECT_EQ(consent->Calls("Update").size(), 1u);
  Run(30);
  // A failed update is repeated, which makes four requests within 31 seconds. Until one succeeds,
  // even a direct question loads no ad.
  EXPECT_EQ(consent->Calls("Update").size(), 4u);
  ads->HasRewardedVideo();
  Run(1);
  EXPECT_EQ(Loads(), 0);

  consent->updateError = std::nullopt;
  // Coming back to the game asks for consent anew. The second return must not bring up the form
  // again.
  App::Pause();
  App::Resume();
  Run(0.4);
  EXPECT_TRUE(UMPManager::CanRequestAds());
  App::Pause();
  App::Resume();
  Run(0.2);
  EXPECT_EQ(consent->Calls("ShowFormIfRequired").size(), 1u);
}

}  // namespace
