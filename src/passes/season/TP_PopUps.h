#pragma once

#include "engine/world/Component.h"

class Button;
class PlaneTweener;
class QivText;
struct GiftReward;

// Tells that a season begins, how it works, or that all is collected.
class TP_InfoPopUp : public Component {
 public:
  static void Describe(Members<TP_InfoPopUp>& members);

  Ref<PlaneTweener> tweener;
  Ref<GameObject> purchaseText, purchasedText;
  Ref<QivText> bannerText;

  void Show();
  void ShowEventEndPopUp();
  void ClosePopUp();
  void CloseStartPopUp();
  void TundrelPassOver();
};

// Sells the season's pass.
class TP_PurchasePopUp : public Component {
 public:
  static void Describe(Members<TP_PurchasePopUp>& members);

  Ref<PlaneTweener> tweener;
  Ref<QivText> infiniteLivesText, goldenNameInfotext, priceText;
  Ref<GameObject> splashIconRef, thunderBoostIconRef, lifeIconRef;  // where the gifts set off
  Ref<Button> purchaseBtn;

  void Show();
  void PurchasePass();
  // Those of the purchase, which are owed already.
  void GiveGifts(const List<Shared<GiftReward>>& gifts);
  void OnCloseBtnClick();

 private:
  void OnDestroyed() override;
  void SetUpButton();
  Task<> AskWhetherItIsPaid();

  bool isClosing = false;
};

// For those who can't open the season.
class TP_ComingSoon : public Component {
 public:
  static void Describe(Members<TP_ComingSoon>& members);

  Ref<PlaneTweener> tweener;
  Ref<QivText> _descriptionText;

  void Show();
  void ClosePopUp();
  void CloseDisable();
};
