/*
 * Covers the way of a push message from its text to a stored reward. NotificationRewardExtractor
 * turns the line into a reward, QivFirePushNotification keeps it as text in the preferences until
 * it is cleared, and a gift pushed out by a newer one moves to OwedGifts. Messages are sent
 * through the local push service, and the game needs a moment of running to take them in. The
 * address of the device is followed as well, up to the attribution service.
 */
#include <gtest/gtest.h>

#include "Driver.h"
#include "analytics/notifications/NotificationRewards.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/storage/Preferences.h"
#include "rewards/GiftReward.h"
#include "rewards/OwedGifts.h"
#include "services/Services.h"
#include "services/attribution/LocalAttribution.h"
#include "services/notifications/LocalPushMessages.h"
#include "services/phone/LocalPhone.h"

namespace {

// The word in front decides the kind, in upper or lower case. A kind of item may also be a number:
// "4 9" gives four FIREBALL. A chest drops timers and jackpots, a bare GEMS means one, and
// negative, zero or overflowing amounts give nothing. A challenge is kept only with a timer,
// levels and something to win. A line with no known beginning, such as "5 GEMS", gives no reward
// object at all.
TEST(PushRewardTest, TheLineOfAMessageBecomesAReward) {
  const struct {
    const char* line;
    const char* flags;  // chest, inventory, in the game, challenge, coupon
    const char* rewards;
    bool isKept = false;  // for the player's next visit
  } cases[] = {
      {"CHEST: 3 BOMB, 2 FIREBALL", "10000", R"({"BOMB":3,"FIREBALL":2})", true},
      {"Chest: 3 TIMER, 2 JACKPOT, 1 SNOWBALL, 1 BOMB", "10000", R"({"BOMB":1})", true},
      {"Challenge: 10 TIMER, 3 LEVELS, 5 BOMB", "00110", R"({"TIMER":10,"LEVELS":3,"BOMB":5})", true},
      {"Challenge: 3 LEVELS, 5 BOMB", "00110", R"({"LEVELS":3,"BOMB":5})"},
      {"Challenge: 10 TIMER, 3 LEVELS", "00110", R"({"TIMER":10,"LEVELS":3})"},
      {"inventory: 3 bomb,  2 LIFE , 1  GEMS, 4 9", "01000", R"({"BOMB":3,"LIFE":2,"FIREBALL":4})", true},
      {"Inventory: -3 BOMB, 0 LIFE, 99999999999 GEMS", "01000", "{}"},
      {"DISCOUNT_COUPON", "00101", "{}"},
      {"GEMS", "00100", R"({"GEMS":1})", true},
      {"TIMER", "00100", "{}"},
      {"JACKPOT", "00100", "{}"},
      {"-3", "00100", "{}"},
      {"", "00100", "{}"},
      {"5 GEMS", nullptr, nullptr},
  };
  Driver game{{.content = "tests/engine/data"}};
  for (const auto& [line, flags, rewards, isKept] : cases) {
    SCOPED_TRACE(line);
    const auto reward = NotificationRewardExtractor::ProcessRewardString(line);
    // Stops the test on a mismatch, so below this point a missing reward is an expected one and
    // its row can be skipped.
    ASSERT_EQ(static_cast<bool>(reward), flags != nullptr);
    if (!reward) continue;
    std::string found;
    for (const bool flag : {reward->isChest, reward->isInventoryReward, reward->isInGameReward, reward->isChallengeTask,
                            reward->isDiscountCouponReward}) {
      found += flag ? '1' : '0';
    }
    EXPECT_EQ(found, flags);
    EXPECT_EQ(QivJsonConvert::Serialize(reward->rewards), rewards);
    EXPECT_EQ(reward->IsWorthKeeping(), isKept);
  }
}

class PushMessagesTest : public testing::Test {
 protected:
  static Shared<LocalPushMessages> Makers() { return Service<PushMessages>::As<LocalPushMessages>(); }
  // The stored text itself, empty when no reward waits.
  static std::string Reward() { return Preferences::GetText(QivFirePushNotification::NotificationInGameReward); }
  Driver game;
};

// The message sent before the first step is not lost, and its key is found in capitals too. A
// later message without a usable reward leaves the stored one untouched.
TEST_F(PushMessagesTest, AMessageLeavesItsRewardUntilThePlayerComes) {
  Makers()->Send({{"other", "1"}, {"REWARD", "Inventory: 3 BOMB"}});  // before the game can listen
  game.Run(5);
  EXPECT_NE(Reward().find(R"("rewards":{"BOMB":3})"), std::string::npos) << Reward();
  Makers()->Send({{"reward", "no reward at all"}});
  game.Run(0.5);
  EXPECT_NE(Reward().find("BOMB"), std::string::npos);
  // The new player can't use bombs yet.
  const auto swapped = QivJsonConvert::Deserialize<RewardPopupData>(RewardsSwapToGems::Check(Reward()));
  // The swap trades the three bombs for 200 gems.
  EXPECT_EQ(QivJsonConvert::Serialize(swapped.rewards), R"({"GEMS":200})");
  QivFirePushNotification::Instance()->ClearReward();
  EXPECT_EQ(Reward(), "");
}

// The repeated 3 LIFE does not push itself out, so it is owed once, when 2 LIFE replaces it. An
// inventory line with nothing in it replaces nothing. The challenge, read even without its colon,
// then sends 2 LIFE to the owed gifts and stays as the stored reward.
TEST_F(PushMessagesTest, AGiftThatGivesWayToTheNextIsOwedOnceAndNothingIsNoGift) {
  game.Run(5);
  for (const char* line : {"Chest: 3 LIFE", "Chest: 3 LIFE", "Chest: 2 life", "Inventory: nothing",
                           "Challenge 60 TIMER, 3 LEVELS, 1 BOMB"}) {
    Makers()->Send({{"reward", line}});
    game.Run(0.3);
  }
  std::string owed;
  for (const auto& gift : OwedGifts::All()) owed += gift->ToText();
  EXPECT_EQ(owed, "[LIFE:3:Notification][LIFE:2:Notification]");
  EXPECT_NE(Reward().find("LEVELS"), std::string::npos);
}

TEST_F(PushMessagesTest, TheMessageThatStartedTheGameRewardsOnce) {
  // Set before the first step, as the extras of the launch are there before the game runs.
  Service<Phone>::As<LocalPhone>()->launchExtras = {{"from", "makers"}, {"reward", "Chest: 1 LIFE"}};
  game.Run(5);
  EXPECT_NE(Reward().find("LIFE"), std::string::npos);
  QivFirePushNotification::Instance()->ClearReward();
  game.Pause();
  // The extras are still there when the player returns after 13 hours, but the reward must not
  // come back. The token is requested a second time after so long an absence.
  game.MoveDate(TimeSpan(13, 0, 0));
  game.Resume();
  game.Run(1);
  EXPECT_EQ(Reward(), "");
  EXPECT_EQ(Makers()->Calls("RequestToken").size(), 2u);
}

// The attribution service gets the first token and, soon after a renewal, the new one, the same
// that the game keeps for itself. The token must not show up in the log.
TEST_F(PushMessagesTest, WhoMustKnowTheAddressLearnsEachNewOne) {
  game.Run(5);
  const auto attribution = Service<Attribution>::As<LocalAttribution>();
  const std::string first = attribution->deviceToken;
  EXPECT_FALSE(first.empty());
  Makers()->RenewToken();
  game.Run(0.3);
  EXPECT_NE(attribution->deviceToken, first);
  EXPECT_EQ(attribution->deviceToken, QivFirePushNotification::Instance()->PushToken);
  EXPECT_EQ(game.ReadLog().find(attribution->deviceToken), std::string::npos);
}

}  // namespace
