/*
 * Writes the progress of the keys to a slider and a text, and shows the panel for ActiveTime
 * seconds. Show doesn't refresh the numbers, which is left to UpdateHUD.
 */
#include "events/keyrush/KeyProgressionUI.h"

#include "engine/ui/Slider.h"
#include "events/keyrush/LiveEventManager.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(KeyProgressionUI, Component) { FIELDS(Progression, ProgressionSlider, ActiveTime); }

void KeyProgressionUI::UpdateHUD() {
  const auto events = LiveEventManager::Instance();
  if (events->GetCurrentLiveEvent() != LiveEvent::KeyRush) return;
  const int KeyTarget = events->KeyTarget();
  // With 2 keys in the chest, 2 from this level and a target of 3, the slider is given 4 while the
  // text stops at 3/3.
  const int KeyProgress = events->GetKeysCollected() + events->KeysCollectedInCurrentLevel;
  ProgressionSlider->minValue = 0.5f;
  ProgressionSlider->maxValue = static_cast<float>(KeyTarget);
  ProgressionSlider->SetValue(static_cast<float>(KeyProgress));
  Progression->Set(std::to_string(std::min(KeyProgress, KeyTarget)) + "/" + std::to_string(KeyTarget));
}

void KeyProgressionUI::Show() {
  // Ends a CloseSoon that is still waiting, so a second key gets the full time.
  StopTasks();
  gameObject->SetActive(true);
  if (const auto tween = gameObject->Get<PlaneTweener>(); !tween->IsShow()) tween->Show();
  StartTask(CloseSoon());
}

Task<> KeyProgressionUI::CloseSoon() {
  co_await Seconds(ActiveTime);
  gameObject->Get<PlaneTweener>()->CloseDisable();
}
