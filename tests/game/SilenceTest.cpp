#include <gtest/gtest.h>

#include "PlayedLevel.h"
#include "Player.h"
#include "backend/Qivas.h"
#include "config/LevelPlayerPrefs.h"
#include "core/device/QivIdentifiers.h"
#include "map/world/LevelSelectController.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/store/BillingManager.h"
#include "play/menus/PreLevelPopUp.h"
#include "services/StandIn.h"
#include "services/notifications/LocalNotificationCenter.h"

namespace {

// All answers come soon, but one is lost, or comes when nobody waits for it any more.
class OneLostAnswer : public ServicePace {
 public:
  // Takes service and request joined by a dot, such as "Store.Purchase", which is how SecondsFor
  // puts them together before it compares.
  explicit OneLostAnswer(std::string lost) : lost(std::move(lost)) {}
  double SecondsFor(const std::string& service, const std::string& request) override {
    // The exchange runs only when the name matches, so isLost stays false until that request is
    // made. The first one then takes 70 seconds, and a repeat finds isLost true and takes 0.1 like
    // all the others.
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
    // The 70 seconds of the lost answer are not over yet, so at least one of the services must
    // still be closed below.
    game.Run(30);
    EXPECT_TRUE(pace->isLost) << lost;
    EXPECT_FALSE(areOpen()) << lost;
    game.RunUntil(areOpen, 100);
    // Leaves time for the late answer to come in after all, which must neither close a service
    // again nor sign the player in as somebody else.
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
    // Less than the 70 seconds of the lost answer, while the second 40 below bring the total to 80
    // and so past it.
    game.Run(40);
    EXPECT_TRUE(pace->isLost);
    EXPECT_TRUE(Qivas::IsConnected());
    EXPECT_FALSE(Service<NotificationCenter>::As<LocalNotificationCenter>()->Notifications().empty());
    const auto ids = QivIdentifiers::Instance();
    // Each round holds back one of the two answers, so they are checked as a pair that must be
    // incomplete now and complete later.
    EXPECT_FALSE(ids->HasValidAdvId() && QivIdentifiers::IsNotificationPermissionShown());
    game.Run(40);
    EXPECT_TRUE(ids->HasValidAdvId() && QivIdentifiers::IsNotificationPermissionShown());
  }
}

// ---- What a player has asked for ----

void OpenConnect(Player& game) {
  game.WaitForTitle();
  game.RunUntil(&Qivas::IsConnected);
  game.TapWhenShown("Menu/Buttons/Connect");
}

void OpenShop(Player& game) {
  game.OpenMap(30);
  game.RunUntil(&BillingManager::IsBillingConnected);
  game.TapWhenShown("Tabs/Shop");
}

void AwaitVideo(Player& game) {
  game.RunUntil([] { return AdvManager::Instance()->HasRewardedVideo(); });
}

void OpenPlayDialog(Player& game) {
  game.OpenMap(30);
  AwaitVideo(game);
  LevelSelectController::ShowPlayDialog(30);
  game.RunUntil([&] { return game.CanTap("Panel/Play"); });
  const auto form = static_cast<int>(LevelSelectController::Instance()->preLevelPopup->activeUIType);
  // The buttons are numbered from 1 and activeUIType from 0: a value of 0 taps "Panel/Free Boost
  // 1".
  game.TapWhenShown("Panel/Free Boost " + std::to_string(form + 1));
}

void BeginLevel(Player& game) {
  game.WaitForTitle();
  LevelPlayerPrefs::SetMaxUnlockedLevel(22);
  PlayedLevel::Enter(game, 22);
  game.RunUntil([] { return GameplayController::Instance()->canPause; });
  // The video has to be loaded before the caller slows a request down, so that the tap on the
  // button gets as far as opening it.
  AwaitVideo(game);
}

void WinLevel(Player& game) {
  BeginLevel(game);
  PlayedLevel::ReachGoal();
  game.RunUntil([&] { return game.CanTap("WinMenu/Panel/Next"); }, 60);
}

void LoseLevel(Player& game) {
  BeginLevel(game);
  const auto level = GameplayController::Instance();
  // Leaves no bubble to shoot, loaded or waiting, so that the level is in the state of a real
  // defeat when it is announced.
  level->remainBubbleShoot = 0;
  level->_loadedBubble = level->_waitingBubble = nullptr;
  level->AnnounceDefeated();
  game.TapWhenShown("ContinueUI[Off]/Panel/Close");
  game.RunUntil([&] { return game.CanTap("Perks/Close"); });
}

// Each row names the request to lose, the way to the screen, the button that causes the request
// and the button that must be usable afterwards.
TEST(SilenceTest, WhoGetsNoAnswerGoesOnWithinSeconds) {
  const struct Question {
    const char* request;
    void (*open)(Player&);
    const char *button, *wayOn;
  } questions[] = {
      {"SocialNetwork.LogIn", OpenConnect, "Screen/Panel/Facebook", "Screen/Panel/Close"},
      {"GameServices.Authenticate", OpenConnect, "Screen/Panel/Google", "Screen/Panel/Close"},
      {"Store.Purchase", OpenShop, "Products/Content/Medium", "Products/Content/Large"},
      {"Ads.Open", OpenPlayDialog, "RewardedVideoPreRoll/Panel/Watch", "Panel/Play"},
      {"Ads.Open", WinLevel, "WinMenu/Panel/Chest", "WinMenu/Panel/Next"},
      {"Ads.Show", WinLevel, "WinMenu/Panel/Chest", "WinMenu/Panel/Next"},  // its end is never told
      {"Ads.Open", LoseLevel, "ContinueUI[Off]/Video", "Perks/Close"},
  };
  for (const Question& asked : questions) {
    SCOPED_TRACE(std::string(asked.request) + " by " + asked.button);
    Player game;
    asked.open(game);
    // Set only after the screen is open: whatever open() asks for is answered as usual, and the
    // first matching request is the one that the tap makes.
    const auto pace = std::make_shared<OneLostAnswer>(asked.request);
    StandIn::SetPace(pace);
    game.TapWhenShown(asked.button);
    // Far less than the 70 seconds of the answer, so the way on can only be free because the game
    // has stopped waiting.
    game.Run(13);
    EXPECT_TRUE(pace->isLost);
    EXPECT_TRUE(game.CanTap(asked.wayOn));
  }
}

}  // namespace
