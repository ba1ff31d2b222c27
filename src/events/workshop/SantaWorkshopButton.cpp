/*
 * Keeps the workshop's button in step with the manager. While enabled it listens to three of the
 * manager's events: the time text goes straight to the label, and a collected tier or the event's
 * end runs ShowBtn again. Opening it leads to the rewards popup.
 */
#include "events/workshop/SantaWorkshopButton.h"

#include "engine/animation/Animator.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "ui/texts/QivText.h"

COMPONENT(SantaWorkshopButton, TimedEventButton) { FIELDS(hightLiteAnimation); }

void SantaWorkshopButton::OnEnabled() {
  SantaWorkshopManager::OnTimeUpdate->AddOnce(this, &SantaWorkshopButton::OnTimerUpdate);
  SantaWorkshopManager::OnEventEnd->AddOnce(this, &SantaWorkshopButton::SetUI);
  SantaWorkshopManager::Refresh->AddOnce(this, &SantaWorkshopButton::SetUI);
  TimedEventButton::OnEnabled();
}

void SantaWorkshopButton::OnDisabled() {
  TimedEventButton::OnDisabled();
  // The events are static and outlive the button, so each handler added in OnEnabled has to be
  // taken off here.
  SantaWorkshopManager::OnTimeUpdate->Remove(this, &SantaWorkshopButton::OnTimerUpdate);
  SantaWorkshopManager::OnEventEnd->Remove(this, &SantaWorkshopButton::SetUI);
  SantaWorkshopManager::Refresh->Remove(this, &SantaWorkshopButton::SetUI);
}

void SantaWorkshopButton::ShowBtn() {
  TimedEventButton::ShowBtn();
  // Asked after the base call, which may change whether the button is visible; the animation is
  // left alone on a hidden one.
  if (!gameObject->IsActiveInTree()) return;
  if (!SantaWorkshopManager::Instance()->AnyRewardAvailable()) {
    hightLiteAnimation->Stop();
    // Stopping can leave the button tilted in the middle of a swing, so it is set straight.
    hightLiteAnimation->gameObject->SetLocalRotation({});
  } else if (!hightLiteAnimation->IsPlaying()) {
    // Started only when it isn't running, so repeated refreshes don't interrupt it.
    hightLiteAnimation->Play();
  }
}

void SantaWorkshopButton::OnTimerUpdate(const std::string& timeLeft) { timerText->Set(timeLeft); }

bool SantaWorkshopButton::IsLive() const { return SantaWorkshopManager::Instance()->IsEventLive(); }

std::optional<TimeSpan> SantaWorkshopButton::TimeLeft() const {
  return SantaWorkshopManager::Instance()->playerProgress->GetRemainingTime();
}

void SantaWorkshopButton::Open() { SantaWorkshopManager::Instance()->ShowSantaWorkshopRewardsUI(); }
