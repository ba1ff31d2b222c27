#pragma once

#include "passes/subscriptions/PlanPopups.h"

class InputField;
class SkeletonView;
class Toggle;
struct GiftReward;

// The offer of the royalty pass.
class RoyaltyPassUI : public PlanBuyPopup {
 public:
  static void Describe(Members<RoyaltyPassUI>& members);

  void Show();
  void Setup();
  void OnBuyButtonClicked();
  void BtnClose();
  void Close(bool afterPurchase);
  void OnPurchaseSuccess() { Close(true); }
  void ShowTOS();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};

// Its daily chest.
class RoyaltyPassInfoPopupUI : public PlanGiftPopup {
 public:
  static void Describe(Members<RoyaltyPassInfoPopupUI>& members);

  Ref<GameObject> chestReady, chestNotReady;
  Ref<SkeletonView> chest;
  Ref<GameObject> giftPoint;
  Ref<GameObject> blocker;  // while the chest opens

  void Show();
  void CollectRewards();
  void ShowTOS();

 private:
  void OnCreated() override;
  void QivUpdate() override;
  void SetClaiming(bool on);
  void OnChestMoved(const std::string& animation);
  void OnAwarded();

  bool claimingRewards = false;
  bool IsFirstReward = false;      // the costume has come with this chest
  List<Shared<GiftReward>> gifts;  // owed from the tap on
};

// Tells that the pass has run out; every second time a bonus lures the player back.
class RoyaltyPassRenewalPopup : public Component {
 public:
  static void Describe(Members<RoyaltyPassRenewalPopup>& members);

  Ref<PlaneTweener> tweener;
  Ref<QivText> description, buttonText;
  Ref<GameObject> bonusPicture, expiredPicture;

  void Show();
  void claim();
  void ClickClose();

 private:
  bool isAnswered = false;
};

// Asks why the player has cancelled.
class RoyaltyPassFeedbackPopup : public Component {
 public:
  static void Describe(Members<RoyaltyPassFeedbackPopup>& members);

  Ref<PlaneTweener> tweener, manualPanel;
  List<Ref<Toggle>> toggles;  // the fourth asks for the player's own words
  Ref<GameObject> errorText;  // shown with its parent
  Ref<InputField> inputField;

  void Submit();
  void OnSelectManual(bool on);
  void SubmitManualFeedback();
  void CloseManualPopup();
  void ShowError();
  void ShakeError();
  void ShakeInput();
  void ClosePopUp();

 private:
  void OnCreated() override;
  void OnEnabled() override;

  Vector2 errorPlace, inputPlace;
};
