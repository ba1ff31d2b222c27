#include "events/wager/WagerEventBtn.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "events/wager/WagerEventManager.h"
#include "text/UnicodeText.h"

COMPONENT(WagerEventBtn, QivButtonInteractable) { members("timerText", &WagerEventBtn::timerText); }

void WagerEventBtn::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  ShowBtn();
}

void WagerEventBtn::ShowBtn() { gameObject->SetActive(WagerEventManager::Instance()->IsEventLive()); }

void WagerEventBtn::OnFixedStep() {
  const auto wager = WagerEventManager::Instance();
  if (!wager->IsEventLive()) return gameObject->SetActive(false);
  timerText->SetPlain(QivExtensions::ToQivString(wager->EventData->EndTime - WagerEventManager::Now()));
}

void WagerEventBtn::OnClick() {
  QivButtonInteractable::OnClick();
  WagerEventManager::Instance()->ShowEventPopUp();
  QivGoogleAnalytics::Client()->SendEventHit("MapButton", "Event", "wager");
  QivFirebaseAnalytics::SendButtonHit("Wager", Constants::Firebase::ViewedCategoryValues::MAP_BUTTON);
}
