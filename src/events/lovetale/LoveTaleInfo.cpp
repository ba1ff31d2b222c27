#include "events/lovetale/LoveTaleInfo.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/helpers/QivExtensions.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleMapUIHandler.h"
#include "events/lovetale/LoveTaleTimer.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(LoveTaleInfo, Component) {
  members("tweener", &LoveTaleInfo::tweener);
  members("goButton", &LoveTaleInfo::goButton);
  members("timerText", &LoveTaleInfo::timerText);
  members.Operation("HidePopup", &LoveTaleInfo::HidePopup);
  members.Operation("LaunchLoveTale", &LoveTaleInfo::LaunchLoveTale);
}

COMPONENT(LoveTaleEventOverlay, Component) {
  members("banner", &LoveTaleEventOverlay::banner);
  members("TimerText", &LoveTaleEventOverlay::TimerText);
  members.Operation("OnEventInfoClick", &LoveTaleEventOverlay::OnEventInfoClick);
  members.Operation("LaunchLoveTale", &LoveTaleEventOverlay::LaunchLoveTale);
}

namespace {

Ref<LoveTaleHandler> Tale() { return LoveTaleHandler::HasInstance() ? LoveTaleHandler::Instance() : nullptr; }

std::string TimeLeft() { return QivExtensions::ToQivString(Tale()->GetRemainingTime()); }

}  // namespace

// --- the popup

void LoveTaleInfo::OnEnabled() {
  LoveTaleTimer::onTimerUpdate->AddOnce(this, &LoveTaleInfo::OnTimerUpdate);
  LoveTaleTimer::onTimerEnd->AddOnce(this, &LoveTaleInfo::OnTimerEnd);
  if (Tale() && Tale()->IsEventHasData()) timerText->Set(TimeLeft());
}

void LoveTaleInfo::OnStarted() { goButton->SetActive(Tale() && !Tale()->loveTaleInProgress); }

void LoveTaleInfo::OnDisabled() {
  LoveTaleTimer::onTimerUpdate->Remove(this, &LoveTaleInfo::OnTimerUpdate);
  LoveTaleTimer::onTimerEnd->Remove(this, &LoveTaleInfo::OnTimerEnd);
}

void LoveTaleInfo::OnTimerUpdate(const std::string& timeLeft) { timerText->Set(timeLeft); }

void LoveTaleInfo::OnTimerEnd() { goButton->SetActive(false); }

void LoveTaleInfo::HidePopup() { tweener->Close(); }

void LoveTaleInfo::LaunchLoveTale() {
  tweener->Close([] { LoveTaleMapUIHandler::Instance()->LaunchLoveTale(); });
}

// --- the banner

void LoveTaleEventOverlay::OnEnabled() {
  LoveTaleTimer::onTimerUpdate->AddOnce(this, &LoveTaleEventOverlay::OnTimerUpdate);
  LoveTaleTimer::onTimerEnd->AddOnce(this, &LoveTaleEventOverlay::OnTimerEnd);
  const bool isLive = Tale() && Tale()->IsLoveTaleEventLive();
  banner->SetActive(isLive);
  if (isLive) TimerText->Set(TimeLeft());
}

void LoveTaleEventOverlay::OnDisabled() {
  LoveTaleTimer::onTimerUpdate->Remove(this, &LoveTaleEventOverlay::OnTimerUpdate);
  LoveTaleTimer::onTimerEnd->Remove(this, &LoveTaleEventOverlay::OnTimerEnd);
}

void LoveTaleEventOverlay::OnTimerUpdate(const std::string& timeLeft) {
  if (!Tale() || !Tale()->IsLoveTaleEventLive()) return;
  banner->SetActive(true);
  TimerText->Set(timeLeft);
}

void LoveTaleEventOverlay::OnTimerEnd() { banner->SetActive(false); }

void LoveTaleEventOverlay::OnEventInfoClick() {
  LoveTaleMapUIHandler::Instance()->ShowInfoPopup();
  QivFirebaseAnalytics::SendButtonHit("LoveTales", "MapButton");
}

void LoveTaleEventOverlay::LaunchLoveTale() {
  if (LoveTaleMapUIHandler::HasInstance()) LoveTaleMapUIHandler::Instance()->LaunchLoveTale();
}
