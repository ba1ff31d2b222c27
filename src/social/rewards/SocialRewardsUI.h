#pragma once

#include "social/rewards/QivSocialRewarder.h"
#include "ui/buttons/QivButtonBase.h"

class Image;
class PlaneTweener;
class QivText;

// Holds what a social action has earned, one reward of each kind, until the player takes it. It is owed meanwhile, so
// that it can't get lost. Nothing in the game calls SetRewardType yet.
class CollectReward : public QivButtonInteractable {
 public:
  static void Describe(Members<CollectReward>& members);

  Ref<Image> icon;
  Ref<QivText> quantity;
  RewardType showForType = RewardType::LIFE;

  bool IsRewardPending() const { return IsRewardPening(showForType); }
  bool IsRewardPening(RewardType type) const;
  void SetRewardType(RewardType type) { showForType = type; }
  // The one that waits, if any.
  void Show();
  void Show(const Shared<GiftReward>& reward);
  void OnClick() override;

 private:
  Shared<GiftReward>& Held(RewardType type) { return type == RewardType::LIFE ? lifeReward : coinReward; }
  void Present(RewardType type);

  Shared<GiftReward> coinReward, lifeReward;
};

// One social action and what it earns; grey while it earns nothing.
class SocialRewardActionButton : public QivButtonInteractable {
 public:
  static void Describe(Members<SocialRewardActionButton>& members);

  Ref<GameObject> parentButton, tickObj;
  Ref<Image> rewardImage;
  Ref<QivText> rewardText;
  RewardAction action = RewardAction::FB_LOGIN;
  std::optional<QivSocialRewarder::Reward> reward;  // none until the screen is shown

  void InitLife();
  void InitGems();
  int MyLifeRewards() const;
  void Check();
  void OnClick() override;

 private:
  void OnCreated() override;
  void OnDestroyed() override;
};

// Free lives or gems for logging in, inviting, posting and watching a video. Nothing in the game opens it yet.
class SocialRewardsUI : public QivSingletonSafe<SocialRewardsUI> {
 public:
  static void Describe(Members<SocialRewardsUI>& members);

  static inline Static<Event<>> RewardStatusChanged;  // one was shown or collected

  Ref<PlaneTweener> myTweener;

  void Init() override;
  void Show(RewardType type);
  void Close();
  void RewardUser(const Shared<GiftReward>& reward) { rewarderCollectBtn->Show(reward); }
  bool IsRewardPending() const { return rewarderCollectBtn->IsRewardPending(); }
  bool IsCollectButtonActive(RewardType type) const { return rewarderCollectBtn->IsRewardPening(type); }
  std::string collectedCoin() const;

 private:
  Ref<CollectReward> rewarderCollectBtn;
  List<Ref<SocialRewardActionButton>> socialButtons;
};
