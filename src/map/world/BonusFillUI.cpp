/*
 * Shows a bonus timer as a filling image, a text and objects that appear when the time runs out.
 * OnFrame has Refresh read the event's times anew, then chooses between ShowWaiting, which runs in
 * each frame of the wait, and ShowReady, which runs once when it ends.
 */
#include "map/world/BonusFillUI.h"

#include "core/helpers/QivExtensions.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"

COMPONENT(BonusFillUI, Component) { FIELDS(bonusEvent, image, text, animatedObjToActivate); }

void BonusFillUI::Refresh() {
  const auto& state = TimelyEventsManager::BonusEventInfo()[static_cast<size_t>(bonusEvent)];
  fireTime = state.nextTime;
  totalSeconds = state.refreshDelayInSeconds;
  // The total is the divisor of the fill, so zero or less switches the component off.
  if (totalSeconds > 0) return;
  const bool isNone = bonusEvent == TimelyEventsManager::BonusEvents::None;
  QivLog::Error(gameObject->Name() + (isNone ? " Only one event should be set." : " totalSeconds <= 0."));
  SetEnabled(false);
}

void BonusFillUI::OnFrame() {
  Refresh();
  if (!IsEnabled()) return;
  const double remaining = (fireTime - QivUnbiasedTime::Now()).TotalSeconds();
  if (remaining > 0) {
    ShowWaiting(remaining);
  } else if (!bonusReady) {
    ShowReady();
  }
}

void BonusFillUI::ShowWaiting(double remaining) {
  bonusReady = false;
  // With 90 of 360 seconds left the fill is 0.75.
  if (image) image->fillAmount = 1 - static_cast<float>(remaining) / totalSeconds;
  for (const Ref<GameObject>& object : animatedObjToActivate) QivExtensions::SafeSetActive(object, false);
  if (text) text->text = QivExtensions::ToQivString(TimeSpan::FromSeconds(std::trunc(remaining)));
}

void BonusFillUI::ShowReady() {
  bonusReady = true;
  // Empty references go first, since the loop below does not check them and an empty list decides
  // on the text.
  std::erase_if(animatedObjToActivate, [](const Ref<GameObject>& object) { return !object; });
  if (image) image->fillAmount = 1;
  for (const Ref<GameObject>& object : animatedObjToActivate) object->SetActive(true);
  if (text) text->text = animatedObjToActivate.empty() ? "Ready" : "";
}
