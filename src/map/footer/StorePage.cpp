/*
 * Shows the shop and plays its sound once the tab bar has arrived at the shop's tab on the map.
 * PaginationTabController::AddShop has to supply the shop for this page to contain it.
 */
#include "map/footer/StorePage.h"

#include "core/Constants.h"
#include "economy/shop/ShopUI.h"
#include "map/footer/PaginationTabController.h"
#include "ui/audio/BaseManager.h"

COMPONENT(StorePage, Component) {}

void StorePage::OnEnabled() { PaginationTabController::onPageChange->AddOnce(this, &StorePage::OnPageChange); }

void StorePage::OnDestroyed() { PaginationTabController::onPageChange->Remove(this, &StorePage::OnPageChange); }

void StorePage::OnPageChange(TABS tab) {
  if (!Constants::Levels::IsMap() || tab != TABS::SHOP) return;
  ShopUI::Instance()->gameObject->SetActive(true);
  BaseManager::PlayClip(&BaseManager::SFXUI::coinSalePopUp);
}
