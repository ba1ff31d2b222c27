#include "events/crownrush/CrownRushTimer.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "core/time/QivUnbiasedTime.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "text/UnicodeText.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

COMPONENT(CrownRushTimer, QivUpdater) {
  members("parent", &CrownRushTimer::parent);
  members("CrownRushTimerText", &CrownRushTimer::CrownRushTimerText);
  members("Content", &CrownRushTimer::Content);
  members.Operation("OnCrownRushInfoClick", &CrownRushTimer::OnCrownRushInfoClick);
}

void CrownRushTimer::OnEnabled() {
  QivUpdater::OnEnabled();
  QivUpdate();
}

void CrownRushTimer::QivUpdate() {
  const auto events = LiveEventManager::Instance();
  const bool isLive = events->IsKeyRushLive() && !LoveTaleHandler::IsLoveTaleEventInProgress();
  Content->SetActive(isLive);
  if (!isLive) return;
  const TimeSpan left = events->LiveEventData->GetCurrentEventEndTime() - QivUnbiasedTime::UtcNow();
  if (left > TimeSpan()) CrownRushTimerText->SetPlain(QivExtensions::ToQivString(left));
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
  if (!popup) popup = MakePopup(PopUpAssetLoader::GetCrownRushPopUp(name), parent);
  popup->SetActive(true);
  popup->Get<PlaneTweener>()->Show();
}
