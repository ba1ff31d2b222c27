/*
 * Closes the coming-soon popup when the tab bar reaches another page. It listens until
 * OnDestroyed, even while disabled, since PageController deactivates the page that is left before
 * or around that event.
 */
#include "map/footer/CrossPromoPage.h"

#include "core/Constants.h"
#include "map/footer/PaginationTabController.h"
#include "monetization/crosspromo/AppPromoAdButton.h"

COMPONENT(CrossPromoPage, Component) { FIELDS(appPromoAdButton); }

void CrossPromoPage::OnEnabled() {
  PaginationTabController::onPageChange->AddOnce(this, &CrossPromoPage::OnPageChange);
}

void CrossPromoPage::OnDestroyed() {
  PaginationTabController::onPageChange->Remove(this, &CrossPromoPage::OnPageChange);
}

void CrossPromoPage::OnPageChange(TABS tab) {
  if (Constants::Levels::IsMap() && tab != TABS::CROSSPROMO && appPromoAdButton)
    appPromoAdButton->CloseComingSoonPopup();
}
