/*
 * Holds the ways into the season pass from the map and its tab, and what belongs to its page. Both
 * buttons ask the manager whether a season is open and leave the popups to DuvessaPassHelper. The
 * tab's button may also have to begin the season first. The page listens for tab changes and
 * closes the season's popups when another tab is chosen.
 */
#include "passes/season/TundrelPassButtons.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/time/QivUnbiasedTime.h"
#include "map/footer/PaginationTabController.h"
#include "passes/PassHooks.h"
#include "passes/season/DuvessaPassHelper.h"
#include "passes/season/TundrelPassManager.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(TundrelPassMapButton, TimedEventButton) {}

bool TundrelPassMapButton::IsLive() const { return TundrelPassManager::Instance()->IsSeasonOpen(); }
std::optional<TimeSpan> TundrelPassMapButton::TimeLeft() const { return TundrelPassManager::GetTimeRemaining(); }

void TundrelPassMapButton::Open() {
  DuvessaPassHelper::Instance()->ShowTierPopup();
  QivFirebaseAnalytics::SendButtonHit("TundrelPass", "MapButton");
}

void TundrelPassMapButton::OnCreated() {
  TimedEventButton::OnCreated();
  // The season may begin while the map is already showing; StartEvent raises this, and the button
  // appears without a reload.
  TundrelPassManager::OnEventStart->AddOnce(this, &TundrelPassMapButton::ShowBtn);
}

void TundrelPassMapButton::OnDestroyed() {
  TundrelPassManager::OnEventStart->Remove(this, &TundrelPassMapButton::ShowBtn);
  TimedEventButton::OnDestroyed();
}

COMPONENT(TundrelPassButton, QivButtonInteractable) {}

bool TundrelPassButton::HasTab() {
  const auto pass = TundrelPassManager::Instance();
  // Below the unlock level the first test alone keeps the tab. From that level on it needs an open
  // season or one waiting to be started.
  return UnlockManager::MaxLevelUnlocked() < UnlockManager::TUNDREL_PASS_UNLOCK_LEVEL() || pass->IsSeasonOpen() ||
         pass->CanShowEventStartPopUp();
}

// Whoever wins one level a day is greeted by other things for months, so the season also begins here. Until the clock
// has caught up it may be that of another month, and the page alone opens.
void TundrelPassButton::Open() {
  // Names the base class because OnClick here leads back to Open; a plain call would never end.
  QivButtonInteractable::OnClick();
  const auto pass = TundrelPassManager::Instance();
  if (pass->CanShowEventStartPopUp()) {
    if (QivUnbiasedTime::HasCaughtUp()) PassHooks::StartSeason();
    // Leaves even if nothing was started, so neither popup below opens while a start is pending.
    return;
  }
  const auto popups = DuvessaPassHelper::Instance();
  pass->IsSeasonOpen() ? popups->ShowTierPopup() : popups->ShowComingSoon();
}

COMPONENT(DuvessaPassPage, Component) {}

void DuvessaPassPage::OnEnabled() {
  // Removed only in OnDestroyed, so a page that has been disabled still hears the change that hid
  // it.
  PaginationTabController::onPageChange->AddOnce(this, &DuvessaPassPage::OnPageChange);
}
void DuvessaPassPage::OnDestroyed() {
  PaginationTabController::onPageChange->Remove(this, &DuvessaPassPage::OnPageChange);
}

void DuvessaPassPage::OnPageChange(TABS tab) {
  // Tab changes outside the map, or to the season's own tab, close nothing.
  if (!Constants::Levels::IsMap() || tab == TABS::DUVESSAPASS) return;
  const auto popups = DuvessaPassHelper::Instance();
  popups->HideEnd();
  popups->HideInfo();
  popups->HideBuy();
  popups->HideStartPopUp();
  popups->HideComingSoon();
}

COMPONENT(TundrelPassOfferText, Component) {}

void TundrelPassOfferText::OnEnabled() {
  // Needs a QivText on the same object, and fetches the text anew at each enabling.
  gameObject->Get<QivText>()->Set(TextStrings::GetFmt(Localization::ID_EXTRA_REWARD, 2));
}
