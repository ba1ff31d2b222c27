/*
 * Shows a product with price, icon and gold, and starts its purchase on a tap. While enabled it
 * refreshes when billing has loaded or the shop demands it; a new product id refreshes it at once.
 */
#include "monetization/InAppItem.h"

#include "economy/shop/ShopUI.h"
#include "engine/ui/Image.h"
#include "monetization/BillingManager.h"
#include "monetization/BuyDialog.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(InAppItem, QivButtonInteractable) {
  members("productId", &InAppItem::productId);
  members("price", &InAppItem::price);
  members("count", &InAppItem::count);
  members("icon", &InAppItem::icon);
}

void InAppItem::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  BillingManager::BillingLoaded->AddOnce(this, &InAppItem::Refresh);
  ShopUI::Instance()->OnForceRefresh.AddOnce(this, &InAppItem::Refresh);
  Refresh();
}

void InAppItem::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  BillingManager::BillingLoaded->Remove(this, &InAppItem::Refresh);
  // The shop may be gone before its buttons are disabled.
  if (ShopUI::HasInstance()) ShopUI::Instance()->OnForceRefresh.Remove(this, &InAppItem::Refresh);
}

void InAppItem::SetBillingId(const std::string& id) {
  productId = id;
  Refresh();
}

void InAppItem::Refresh() {
  const std::string storePrice = BillingManager::IsBillingConnected() ? BillingManager::GetPrice(productId) : "";
  // Without a connection or a known price the button shows the translated word for buying.
  price->Set(storePrice.empty() ? TextStrings::Get(Localization::ID_BUY) : storePrice);
  icon->sprite = BuyDialog::GetItemIcon(productId);
  // The count is optional, while price and icon must be set.
  if (count) count->Set(std::to_string(BillingManager::GetOrigRewardNumber(productId)->Gold));
}

void InAppItem::OnClick() {
  QivButtonInteractable::OnClick();
  QivLog::Info("Buying item: " + productId);
  // A true answer ends the tap here, without a purchase.
  if (BuyDialog::ShowEnableBilling(false)) return;
  const std::string& source = ShopUI::Instance()->ShopSource;
  BillingManager::Instance()->Purchase(productId, source.empty() ? "Shop" : source);
}
