#pragma once

#include <optional>

#include "core/QivSingleton.h"
#include "rewards/OwedGifts.h"

enum class RewardAction {
  FB_LOGIN = 0,
  FB_INVITE = 1,
  FB_POST = 2,
  TWITTER_POST = 3,
  WATCH_VIDEO = 4,
  INSTALL_APP = 5
};
enum class RewardType { LIFE = 0, GOLD = 1 };

// Knows which social action earns a reward now, and does it. It grants nothing: what is earned goes to the collect
// button of the rewards screen. Nothing in the game calls TwitterPostComplted yet.
class QivSocialRewarder : public QivSingleton<QivSocialRewarder> {
 public:
  struct Reward {
    RewardType type = RewardType::LIFE;
    int quantity = 1;

    std::string ToText() const;
    Shared<GiftReward> ToGift(ReasonLabel reason) const;
  };

  static constexpr const char* FbLoginKey = "SocialRewarder.FbLoginKey";
  static constexpr const char* FbInviteKey = "SocialRewarder.FbInviteKey";
  static constexpr const char* FbPostKey = "SocialRewarder.FbPostKey";
  static constexpr const char* TwitterPostKey = "SocialRewarder.TwitterPostKey";
  static constexpr int FbLoginHours = 1000, FbInviteHours = 48, FbPostHours = 120, TwitterPostHours = 120;

  static inline Static<Event<>> OnRewarded;

  void Init() override;
  // For players past the early levels who have spent little.
  bool CanShowRewards() const;
  bool IsRewardsAvailable() const;
  bool IsAvailable(RewardAction action) const;
  void Act(RewardAction action, Reward reward);
  // Draws anew what each action is worth; before that it is nothing.
  void SetCoinReward();
  int GetCoinReward(RewardAction action) const { return coinRewards.Get(action) * 20; }
  void RewardUser(const std::optional<Reward>& reward, ReasonLabel reason);
  void OnFbLogin();
  void TwitterPostComplted(bool success);

 private:
  void WatchVideo(Reward reward);
  void ShowReward(const OwedGifts::Prize& prize);
  // Hands the reward out unless the action's timer still runs, and starts that.
  void RewardOnce(const char* timer, int hours, const std::optional<Reward>& reward, ReasonLabel reason);

  Dictionary<RewardAction, int> coinRewards;
  std::optional<Reward> pendingFbLoginReward, twitterReward;
};
