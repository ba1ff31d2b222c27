#pragma once

#include <optional>

#include "monetization/store/PurchaseOffer.h"
#include "ui/buttons/QivButtonBase.h"

class Image;
class QivText;
class SaleItem;

// A product of the store as a button in the shop. A sale comes in a moment later, so that the player sees what it adds.
// Nothing in the game calls SetBillingId yet.
class InAppItem : public QivButtonInteractable {
 public:
  static void Describe(Members<InAppItem>& members);
  InAppItem() { time = 4; }

  std::string productId;
  Ref<QivText> price, count;
  Ref<QivText> preSaleCount;  // beside the count while a sale runs
  Ref<Image> icon;
  Ref<SaleItem> hangerDiscount;

  void SetBillingId(const std::string& id);
  void Refresh();
  // Counts up to what a running sale gives.
  void ShowIAPSale();
  void ActivateHangers();
  void OnClick() override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void BillingInited() { Refresh(); }
  void CancelSale();

  std::optional<int> tweenId;
  PurchaseOffer offer;  // as it is shown
};
