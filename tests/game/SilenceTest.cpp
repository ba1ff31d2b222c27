#include <gtest/gtest.h>

#include "Player.h"
#include "backend/Qivas.h"
#include "core/device/QivIdentifiers.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/store/BillingManager.h"
#include "services/StandIn.h"
#include "services/notifications/LocalNotificationCenter.h"

namespace {

// All answers come soon, but one is lost, or comes when nobody waits for it any more.
class OneLostAnswer : public ServicePace {
 public:
  explicit OneLostAnswer(std::string lost) : lost(std::move(lost)) {}
  double SecondsFor(const std::string& service, const std::string& request) override {
    return service + "." + request == lost && !std::exchange(isLost, true) ? 70 : 0.1;
  }
  void BeforeAnswer(const std::string&, const std::string&) override {}
  bool isLost = false;

 private:
  const std::string lost;
};

TEST(SilenceTest, NoServiceStaysClosedForOneLostAnswer) {
  for (const char* lost :
       {"Store.Initialize", "Ads.Start", "Ads.Load", "Authentication.SignInAnonymously", "ServiceSuite.CheckAndFix"}) {
    const auto pace = std::make_shared<OneLostAnswer>(lost);
    Player game({.prepare = [&] { StandIn::SetPace(pace); }});
    const auto areOpen = [] {
      return BillingManager::IsBillingConnected() && AdvManager::Instance()->HasRewardedVideo() && Qivas::IsConnected();
    };
    game.SkipTo(30);
    game.Run(30);
    EXPECT_TRUE(pace->isLost) << lost;
    EXPECT_FALSE(areOpen()) << lost;
    game.RunUntil(areOpen, 100);
    game.Run(60);
    EXPECT_TRUE(areOpen()) << lost;
    EXPECT_EQ(Qivas::UserId(), "user-1") << lost;
  }
}

// What the phone itself leaves unanswered keeps nobody waiting, and counts when it comes.
TEST(SilenceTest, TheGameGoesOnWithoutThePhonesAnswer) {
  for (const char* lost : {"Phone.RequestAdvertisingId", "NotificationCenter.RequestPermission"}) {
    SCOPED_TRACE(lost);
    const auto pace = std::make_shared<OneLostAnswer>(lost);
    Player game({.prepare = [&] { StandIn::SetPace(pace); }});
    game.SkipTo(30);
    game.Run(40);
    EXPECT_TRUE(pace->isLost);
    EXPECT_TRUE(Qivas::IsConnected());
    EXPECT_FALSE(Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications().empty());
    const auto ids = QivIdentifiers::Instance();
    EXPECT_FALSE(ids->HasValidAdvId() && QivIdentifiers::IsNotificationPermissionShown());
    game.Run(40);
    EXPECT_TRUE(ids->HasValidAdvId() && QivIdentifiers::IsNotificationPermissionShown());
  }
}

}  // namespace
