#pragma once

#include "rewards/RewardPopupData.h"
#include "rewards/popups/Popup.h"

class QivText;

// Hands out what a push message has promised.
class GenericRewardPopup : public Popup {
 public:
  static void Describe(Members<GenericRewardPopup>& members);

  Ref<QivText> descriptionText, titleText;
  List<Ref<GameObject>> buttonsType;  // to claim, and to accept a challenge
  List<Ref<GameObject>> bannerImage;  // the first one is shown

  // The text is a stored RewardPopupData. The first action comes before anything is given, the second when all is.
  void Init(const std::string& payload, const Action<>& claimPressed, const Action<>& complete);
  void OnButtonPressed_Claim();
  void OnNotNowPressed();
  void CloseDestroy() override;

 private:
  void SetupUI();
  void GiveInGameReward();
  void StartLevelWithBoost(GiftType gift);
  void GiveAll();

  Shared<RewardPopupData> data;
  Action<> onClaimPressed, onComplete;
};
