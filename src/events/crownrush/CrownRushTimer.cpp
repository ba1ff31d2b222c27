/*
 * Drives the map button that is live during the key rush. A click opens the crown rush popup or
 * the live event popup, depending on the current event, and both take the same path through
 * Show().
 */
#include "events/crownrush/CrownRushTimer.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/Constants.h"
#include "core/time/QivUnbiasedTime.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

COMPONENT(CrownRushTimer, TimedEventButton) { FIELDS(parent); }

bool CrownRushTimer::IsLive() const {
  const auto events = LiveEventManager::Instance();
  // The button gives way to the love tale event, even while the key rush runs.
  return events->IsEventLive() && events->LiveEventData->CurrentEvent == LiveEvent::KeyRush &&
         !LoveTaleHandler::IsLoveTaleEventInProgress();
}

void CrownRushTimer::ShowBtn() {
  TimedEventButton::ShowBtn();
  // Runs after the base method, so that this choice has the last word on the time. It switches the
  // text's parent, which takes whatever surrounds the text with it.
  if (timerText) timerText->gameObject->Parent()->SetActive(LiveEventManager::IsParticipatingEvents);
}

std::optional<TimeSpan> CrownRushTimer::TimeLeft() const {
  return LiveEventManager::Instance()->GetLiveEventEndTime() - QivUnbiasedTime::UtcNow();
}

void CrownRushTimer::OnCrownRushInfoClick() {
  if (LiveEventManager::Instance()->GetCurrentLiveEvent() == LiveEvent::CrownRush) {
    ShowCrownRushUI();
  } else {
    ShowLiveEventUI();
  }
  QivFirebaseAnalytics::SendButtonHit("KeyRush", Constants::Firebase::ViewedCategoryValues::MAP_BUTTON);
}

void CrownRushTimer::Show(Ref<GameObject>& popup, const std::string& name) {
  OpenPopup(popup, PopUpAssetLoader::GetCrownRushPopUp(name), parent)->Get<PlaneTweener>()->Show();
}
