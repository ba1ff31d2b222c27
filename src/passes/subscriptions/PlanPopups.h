#pragma once

#include "core/QivUpdateManager.h"

class Button;
class Material;
class PlaneTweener;
class QivText;
class SubscriptionPlan;

// What the offers of both subscriptions share.
class PlanBuyPopup : public Component {
 public:
  static void Describe(Members<PlanBuyPopup>& members);

  Ref<PlaneTweener> tweener;
  Ref<Button> buyButton;
  Ref<QivText> buyText;

  void SetInteractButtons(bool on);
  void OnPurchaseFailed();

 protected:
  // The price, or the trial for those who haven't had one.
  void SetUpButton(const std::string& productId, const std::string& trialText);
};

// What the daily gifts of both share: a button that counts down to the next one.
class PlanGiftPopup : public QivUpdater {
 public:
  static void Describe(Members<PlanGiftPopup>& members);

  Ref<PlaneTweener> tweener;
  Ref<Button> collectButton;
  Ref<QivText> greenText, greyText;
  Ref<Material> greyMaterial;

  void EnableCollectButton(bool on);

 protected:
  // Says whether the gift is ready.
  bool RefreshButton(const SubscriptionPlan& plan);
};

// The terms of a subscription, with links to the stores' help.
class SubscriptionPassTOS : public Component {
 public:
  static void Describe(Members<SubscriptionPassTOS>& members);

  Ref<PlaneTweener> tweener;
  Ref<QivText> termsText;

  void Show();
  void SetContext();
  void OpenLink(const std::string& address);
  void Close();
};
