/*
 * Offers the choice between watching an ad and buying, and reports it through Closed before the
 * panel begins to close. Closing without a choice raises nothing.
 */
#include "economy/shop/ShowAdsRequestUI.h"

#include "core/Constants.h"
#include "engine/world/GameObject.h"
#include "monetization/store/BuyDialog.h"
#include "monetization/store/ProductIds.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(ShowAdsRequestUI, Component) { OPERATIONS(ShowAds, Purchase, Close); }

void ShowAdsRequestUI::SetPurchaseLocation(Origin origin) {
  // Every origin but the welcome popup leads to the shop.
  TargetPurchaseLocation = origin == Origin::WelcomePopup ? Target::WelcomePopup : Target::Shop;
}

void ShowAdsRequestUI::Show() { gameObject->Get<PlaneTweener>()->Show(); }

void ShowAdsRequestUI::ShowAds() {
  Closed.Raise(Constants::ShowAdReq::SHOW_ADS);
  Close();
}

void ShowAdsRequestUI::Purchase() {
  Closed.Raise(Constants::ShowAdReq::PURCHASE);
  // The welcome pack is bought right here; for the shop, the listeners of Closed have to act on
  // the answer.
  if (TargetPurchaseLocation == Target::WelcomePopup) {
    BuyDialog::Instance()->BuyItem(ProductIds::WELCOME_PACK, {.source = Constants::ShowAdReq::SHOW_ADS});
  }
  Close();
}

void ShowAdsRequestUI::Close() { gameObject->Get<PlaneTweener>()->CloseDestroy(); }
