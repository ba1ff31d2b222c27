#pragma once

#include "rewards/OwedGifts.h"
#include "ui/buttons/QivButtonBase.h"

class RewardedVideoPreRoll;
class TweenMe;

// Offers a boost for a video when a level begins. After some shots the offer is over.
class FreeBoostButton : public QivButtonInteractable {
 public:
  static void Describe(Members<FreeBoostButton>& members);

  Ref<Component> animCtrl;  // moves the button while it can be used
  Ref<TweenMe> contentTweenMe;
  Ref<GameObject> preRollParent;

  void Show();
  void Hide();
  void OnClick() override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  bool CanShowFreeButton() const;
  bool BubbleThresholdMeet() const;
  void ShowContinue();
  void CheckVisibility();
  void OnVideoClosed(const std::string&) { CheckVisibility(); }
  void EnableButton();
  void DisableButton(const Action<>& whenClosed);
  void ShowPreRoll();
  void WacthAd();
  void GiveReward(const OwedGifts::Prize& prize);

  int origBubble = 0;  // shots that were left when the offer began
  bool isFreeButtonActive = false;
  Ref<RewardedVideoPreRoll> preRoll;
};
