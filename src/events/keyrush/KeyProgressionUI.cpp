#include "events/keyrush/KeyProgressionUI.h"

#include "engine/ui/Slider.h"
#include "events/keyrush/LiveEventManager.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(KeyProgressionUI, Component) {
  members("Progression", &KeyProgressionUI::Progression);
  members("ProgressionSlider", &KeyProgressionUI::ProgressionSlider);
  members("ActiveTime", &KeyProgressionUI::ActiveTime);
}

void KeyProgressionUI::UpdateHUD() {
  const auto events = LiveEventManager::Instance();
  if (events->GetCurrentLiveEvent() != LiveEvent::KeyRush) return;
  const int target = events->KeyTarget();
  const int keys = events->GetKeysCollected() + events->KeysCollectedInCurrentLevel;
  ProgressionSlider->minValue = 0.5f;
  ProgressionSlider->maxValue = static_cast<float>(target);
  ProgressionSlider->SetValue(static_cast<float>(keys));
  Progression->Set(std::to_string(std::min(keys, target)) + "/" + std::to_string(target));
}

void KeyProgressionUI::Show() {
  StopTasks();
  gameObject->SetActive(true);
  if (const auto tween = gameObject->Get<PlaneTweener>(); !tween->IsShow()) tween->Show();
  StartTask(CloseSoon());
}

Task<> KeyProgressionUI::CloseSoon() {
  co_await Seconds(ActiveTime);
  gameObject->Get<PlaneTweener>()->CloseDisable();
}
