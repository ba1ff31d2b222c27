/*
 * Fills in an offer with a price in coins and reports the answer through Result. Show must come
 * first, since Purchased charges the price stored there.
 */
#include "economy/dialogs/BuyDialogUsingGems.h"

#include "core/helpers/QivStringLib.h"
#include "economy/coins/BaseCoinManager.h"
#include "popups/PopupCanvas.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

COMPONENT(BuyDialogUsingGems, Component) {
  FIELDS(banner, heading, description, cost, panel);
  OPERATIONS(Purchased, Closed);
}

void BuyDialogUsingGems::Show(const std::string& bannerText, const std::string& headingText,
                              const std::string& descriptionText, int price) {
  banner->Set(bannerText);
  heading->Set(headingText);
  description->Set(descriptionText);
  costValue = price;
  cost->Set(QivStringLib::getNumberString(price, true));
  panel->Show();
}

void BuyDialogUsingGems::Purchased() {
  // When the balance does not cover the price, Result stays silent and the shop opens instead.
  if (CoinManager::Instance()->Subtract(costValue)) return Result(true);
  PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP);
}

void BuyDialogUsingGems::Closed() {
  Result(false);
  panel->Close();
  gameObject->SetActive(false);
  gameObject->Destroy(panel->closeTime);
}
