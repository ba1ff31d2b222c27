/*
 * Shows a store product with its price, icon and gem count, and starts its purchase on a click.
 * Refresh draws the state without a sale and, 0.3 seconds later, lets ShowIAPSale add the discount
 * and count up. It runs on enabling, when billing has loaded and when the shop asks for it. One
 * tween id serves both the delay and the counting, so CancelSale stops whichever is under way.
 */
#include "monetization/store/InAppItem.h"

#include "economy/shop/ShopUI.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "monetization/offers/SaleItem.h"
#include "monetization/offers/SaleManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(InAppItem, QivButtonInteractable) {
  FIELDS(productId, price, count, preSaleCount, icon, hangerDiscount);
  OPERATIONS(ActivateHangers);
}

void InAppItem::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  BillingManager::BillingLoaded->AddOnce(this, &InAppItem::BillingInited);
  ShopUI::Instance()->OnForceRefresh.AddOnce(this, &InAppItem::Refresh);
  Refresh();
}

void InAppItem::OnDisabled() {
  // A tween left running would go on changing a button that is disabled.
  CancelSale();
  QivButtonInteractable::OnDisabled();
  BillingManager::BillingLoaded->Remove(this, &InAppItem::BillingInited);
  // The shop may be gone before its buttons.
  if (ShopUI::HasInstance()) ShopUI::Instance()->OnForceRefresh.Remove(this, &InAppItem::Refresh);
}

void InAppItem::SetBillingId(const std::string& id) {
  productId = id;
  Refresh();
}

void InAppItem::Refresh() {
  if (preSaleCount) preSaleCount->gameObject->Parent()->SetActive(false);
  if (hangerDiscount) hangerDiscount->gameObject->SetActive(false);
  const std::string storePrice = BillingManager::IsBillingConnected() ? BillingManager::GetPrice(productId) : "";
  price->Set(storePrice.empty() ? TextStrings::Get(Localization::ID_BUY) : storePrice);
  icon->sprite = BuyDialog::GetItemIcon(productId);
  // Fetched together with what is drawn and passed on by OnClick, so the purchase carries the
  // offer that was on show.
  offer = BillingManager::PresentOffer(productId);
  if (count) count->Set(std::to_string(BillingManager::GetOrigRewardNumber(productId)->Gold));
  // Several refreshes in a row leave a single delayed call.
  CancelSale();
  tweenId = Tween::Call(0.3f, {this, &InAppItem::ShowIAPSale}, gameObject).RealTime();
}

void InAppItem::CancelSale() {
  if (tweenId) Tween::Cancel(*tweenId);
  tweenId.reset();
}

void InAppItem::ShowIAPSale() {
  // The delayed call has just fired, so its id is spent.
  tweenId.reset();
  if (!SaleManager::IsIAPSaleOn() || !preSaleCount) return;
  hangerDiscount->SetSale(BillingManager::GetDiscountPercentage(productId, false));
  const int before = BillingManager::GetOrigRewardNumber(productId)->Gold;
  const int now = BillingManager::GetRewardNumber(productId, false)->Gold;
  preSaleCount->Set(std::to_string(before));
  preSaleCount->gameObject->Parent()->SetActive(true);
  // One second for each 100 gems added, within limits: from 1000 to 1250 takes 2.5 seconds, 50
  // more take 1.5, and 1000 more take 4.
  const float seconds = std::clamp(static_cast<float>(now - before) / 100, 1.5f, 4.0f);
  tweenId = Tween::Value(
                static_cast<float>(before), static_cast<float>(now), seconds,
                [this](float value) { count->Set(std::to_string(static_cast<int>(value))); }, gameObject)
                .RealTime();
}

void InAppItem::ActivateHangers() { hangerDiscount->SetSale(BillingManager::GetDiscountPercentage(productId, true)); }

void InAppItem::OnClick() {
  QivButtonInteractable::OnClick();
  QivLog::Info("Buying item: " + productId);
  if (BuyDialog::ShowEnableBilling(false)) return;
  const std::string& source = ShopUI::Instance()->ShopSource;
  BillingManager::Instance()->Purchase(productId, source.empty() ? "Shop" : source, offer);
}
