#pragma once

#include "passes/subscriptions/PlanPopups.h"

// The offer of the weekly pass.
class SubscriptionPassUI : public PlanBuyPopup {
 public:
  static void Describe(Members<SubscriptionPassUI>& members);

  Ref<QivText> dailyCoinsText;

  void Show();
  void Setup();
  void OnBuyButtonClicked();
  void Close(bool afterPurchase);
  void OnPurchaseSuccess() { Close(true); }
  void ShowTOS();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};

// Its daily gems.
class SubscriptionPassInfoPopupUI : public PlanGiftPopup {
 public:
  static void Describe(Members<SubscriptionPassInfoPopupUI>& members);

  Ref<QivText> comeBackText, coinsText;

  void Show();
  void CollectRewards();
  void ShowTOS();

 private:
  void QivUpdate() override;
};

// The first ones, right after the purchase.
class SubscriptionPassCongratsPopup : public Component {
 public:
  static void Describe(Members<SubscriptionPassCongratsPopup>& members);

  Ref<PlaneTweener> tweener;
  Ref<QivText> description;
  Ref<Button> collectButton;

  void Show();
  void Close();
};

// Tells that it has run out.
class SubscriptionPassRenewalPopup : public Component {
 public:
  static void Describe(Members<SubscriptionPassRenewalPopup>& members);

  Ref<PlaneTweener> tweener;
  Ref<QivText> perDayText, description;

  void Show();
  // On to the offer.
  void Close();
  void ClosePopUp();
};
