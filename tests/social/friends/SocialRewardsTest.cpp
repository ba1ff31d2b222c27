/*
 * Earns gems and lives on the rewards screen by posting, watching a video and logging in. Earning
 * and collecting are two steps: an action that succeeded turns into a prize that waits behind
 * Take, and the balance grows when it is taken. Offered lists what can be tapped at the moment,
 * which shows the step a reward is in.
 */
#include "../account/Connected.h"
#include "engine/ui/Image.h"
#include "monetization/ads/AdvManager.h"
#include "popups/PopupCanvas.h"
#include "social/network/SPFacebook.h"
#include "social/rewards/SocialRewardsUI.h"
#include "ui/texts/QivText.h"

namespace {

class SocialRewardsTest : public testing::Test {
 protected:
  void Open(RewardType type) {
    // The type is captured by value, so the callback does not depend on this call still running.
    PopupCanvas::Instance()->ShowSocialRewardUI([=](Ref<SocialRewardsUI> screen) { screen->Show(type); });
    game.Run(1);
  }
  void Tap(const std::string& path, double seconds = 1) {
    game.Tap("Panel/" + path);
    game.Run(seconds);
  }
  std::string Offered() const {
    std::string names;
    // The fixed order of the names makes the result comparable as one string.
    for (const std::string name : {"Login/Do", "Invite/Do", "Post/Do", "Take"}) {
      if (game.CanTap("Panel/" + name)) names += name + " ";
    }
    return names;
  }

  Connected game;
};

TEST_F(SocialRewardsTest, APostEarnsGemsOnceAndOnlyWhenItWasSent) {
  game.Use("Facebook");
  game.OpenMap(50);
  game.CloseGreetings();
  for (int i = 0; i < 10; i++) SPFacebook::Instance()->QivInvitableFriends.Set(std::to_string(i), MakeShared<FbUser>());
  QivSocialRewarder::Instance()->SetCoinReward();
  // Read after SetCoinReward, which sets the amounts.
  const int coins = ItemManager::Gems, prize = QivSocialRewarder::Instance()->GetCoinReward(RewardAction::FB_POST);
  Open(RewardType::GOLD);
  EXPECT_EQ(game.Get<QivText>("Login/Do/Label")->Get(), "Collected");
  Service<SocialNetwork>::As<LocalSocialNetwork>()->nextEndings = {{.isCancelled = true}};
  Tap("Post/Do");
  // A cancelled post earns nothing and can be tried again.
  EXPECT_EQ(Offered(), "Post/Do ");

  // With ten friends no invitation was offered. The eleventh makes it possible, and it appears
  // once the prize is taken.
  SPFacebook::Instance()->QivInvitableFriends.Set("eleventh", MakeShared<FbUser>());
  Tap("Post/Do");
  EXPECT_EQ(Offered(), "Take ");
  // Left without taking the prize, which must still wait at the next opening.
  game.PressBack();
  game.Run(1);
  Open(RewardType::GOLD);
  Tap("Take", 5);
  EXPECT_EQ(*ItemManager::Gems, coins + prize);
  EXPECT_EQ(Offered(), "Invite/Do ");
}

TEST_F(SocialRewardsTest, WhatWaitsToBeCollectedOutlivesAKillAndCannotBeEarnedAgain) {
  game.Use("Facebook");
  game.OpenMap(50);
  game.CloseGreetings();
  QivSocialRewarder::Instance()->SetCoinReward();
  const int coins = ItemManager::Gems, prize = QivSocialRewarder::Instance()->GetCoinReward(RewardAction::FB_POST);
  Open(RewardType::GOLD);
  Tap("Post/Do");
  // The kill falls between earning and collecting.
  game.KillAndRestart();
  game.WaitForAccount();
  game.ReturnToMap();
  // The test does not open the rewards screen again, yet the gems have to arrive.
  game.PlayUntil([&] { return ItemManager::Gems > coins; }, 30);
  EXPECT_EQ(*ItemManager::Gems, coins + prize);
  EXPECT_FALSE(QivSocialRewarder::Instance()->IsAvailable(RewardAction::FB_POST));
}

TEST_F(SocialRewardsTest, AVideoEarnsALifeAndALoginSixAfterTheFirstDay) {
  game.WaitForAccount();
  EXPECT_FALSE(QivSocialRewarder::Instance()->IsAvailable(RewardAction::FB_LOGIN));
  // The reward for a login was closed on the first day, and 25 hours lead past it.
  game.MoveDate(TimeSpan::FromHours(25));
  game.OpenMap(50);
  game.CloseGreetings();
  // Makes room for the lives that are earned below.
  ItemManager::Instance()->SpendLife(3);
  const int lives = ItemManager::Lifes;
  Open(RewardType::LIFE);
  game.RunUntil([&] { return game.CanTap("Video/Do"); });
  EXPECT_TRUE(game.Get<Image>("Video/Do/Icon")->sprite);
  Tap("Video/Do", 3);
  game.Pause();
  game.MoveDate(TimeSpan::FromMinutes(20));
  game.Resume();
  Tap("Take");
  EXPECT_EQ(*ItemManager::Lifes, lives + 2);  // one has come back by itself
  Tap("Login/Do", 5);
  EXPECT_TRUE(SocialRewardsUI::Instance()->IsCollectButtonActive(RewardType::LIFE));
  EXPECT_EQ(SocialRewardsUI::Instance()->collectedCoin(), "6");
}

}  // namespace
