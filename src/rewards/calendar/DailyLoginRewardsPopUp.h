#pragma once

#include "config/AppConfig.h"
#include "engine/world/Component.h"

class Animator;
class Button;
class Image;
class PlaneTweener;
class QivText;

// One day of the calendar. Nothing in the game calls ShowNewDayUnlockedUI yet.
class DailyRewardInfo : public Component {
 public:
  static void Describe(Members<DailyRewardInfo>& members);

  Ref<QivText> Day;
  Ref<Button> Balloon;
  Ref<Image> RewardBg, highlightedBg;
  Ref<GameObject> burstEffect;

  void Reset();
  void SetRewards(int day);
  void ShowRewardCollectedUI();
  void ShowRewardLockedUI();
  void ShowRewardReadyUI();
  void ShowNewDayUnlockedUI();
  // The tile is gone afterwards.
  void PlayBurstAnimation(const Action<>& onComplete);

 private:
  void OnDisabled() override;

  int delayedCallId = 0;
};

// A gift a day for a week. A day on which the player never came begins it anew.
class DailyLoginRewardsPopUp : public Component {
 public:
  static void Describe(Members<DailyLoginRewardsPopUp>& members);

  Ref<PlaneTweener> planeTweener;
  List<Ref<DailyRewardInfo>> dailyRewards;
  Ref<GameObject> fastCloseBtn, tutorialHand;
  // The show of the seventh day.
  List<Ref<GameObject>> objectsToDisableOn7thDay;
  Ref<Animator> giftBoxAnimator;
  Ref<GameObject> giftBoxParent, speedlineGameObject, bgSpeedLine, bgSpeedLine2;

  // Before the next gift's time it only shows the week, until it is tapped.
  void Show();
  void CollectReward();
  // For testers: nothing is given, and the day stays.
  void FastClose();
  void Close();

 private:
  void OnStarted() override;
  void OnDisabled() override;
  Ref<DailyRewardInfo> Today() const { return dailyRewards[static_cast<size_t>(currentDayOfWeek - 1)]; }
  bool IsLastDay() const { return currentDayOfWeek == std::ssize(DailyLoginGifts); }
  void MarkRewardTakenBeforeUI();
  Task<> ShowSeventhDay();
  void GetReward();

  int currentDayOfWeek = 1;
  List<AppConfig::DailyLoginGifts> DailyLoginGifts;
  List<Shared<GiftReward>> claimed;
  bool readyToCollectGift = false;
  bool isRewarding = false, isPopupClosing = false;
};
