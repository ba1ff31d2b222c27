/*
 * Turns four typed numbers into one offset for the clocks and keeps it, if wanted, for the next
 * start. Each change goes through UpdateKeepAfter, which stores the offset and then rewrites the
 * fields from it. The clocks read the offset through Shift.
 */
#include "devtools/TimeChanger.h"

#include "core/storage/QivJsonConvert.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/culture/Culture.h"
#include "engine/ui/InputField.h"

COMPONENT(TimeChanger, Component) {
  FIELDS(daysField, hoursField, minutesField, secondsField, currentTime, KeepAfterRestartTxt);
  OPERATIONS(UpdateOffset, Reset, OnKeepAfterClicked);
}

void TimeChanger::OnEnabled() {
  // Without the wish to keep it, an offset set earlier in this run stays as it is.
  if (KeepAfterRestart) {
    OffsetToUse = QivJsonConvert::DeserializePlayerPrefs<TimeSpan>(savedOffset);
    UseOffset = true;
  }
  UpdateUI();
}

void TimeChanger::OnFixedStep() {
  if (!daysField->gameObject->IsActiveInTree()) return;
  currentTime->text = "Current time : " + QivUnbiasedTime::Now().ToText();
}

void TimeChanger::UpdateOffset() {
  const auto days = ParseWhole<int>(daysField->Text()), hours = ParseWhole<int>(hoursField->Text());
  const auto minutes = ParseWhole<int>(minutesField->Text()), seconds = ParseWhole<int>(secondsField->Text());
  // One field that isn't a whole number leaves the old offset untouched. Signs may be mixed: 1 day
  // and -2 hours make 22 hours.
  if (!days || !hours || !minutes || !seconds) return;
  OffsetToUse = TimeSpan::FromDays(*days) + TimeSpan::FromHours(*hours) + TimeSpan::FromMinutes(*minutes) +
                TimeSpan::FromSeconds(*seconds);
  UseOffset = true;
  UpdateKeepAfter();
}

void TimeChanger::Reset() {
  OffsetToUse = TimeSpan();
  UseOffset = false;
  KeepAfterRestart = false;
  UpdateKeepAfter();
}

void TimeChanger::OnKeepAfterClicked() {
  KeepAfterRestart = !KeepAfterRestart;
  UpdateKeepAfter();
}

void TimeChanger::UpdateKeepAfter() {
  // Storing zero when nothing is to be kept overwrites an offset saved earlier.
  QivJsonConvert::SerializeObscuredPrefs(savedOffset, KeepAfterRestart ? *OffsetToUse : TimeSpan());
  UpdateUI();
}

void TimeChanger::UpdateUI() {
  daysField->SetText(std::to_string(OffsetToUse->Days()));
  hoursField->SetText(std::to_string(OffsetToUse->Hours()));
  minutesField->SetText(std::to_string(OffsetToUse->Minutes()));
  secondsField->SetText(std::to_string(OffsetToUse->Seconds()));
  KeepAfterRestartTxt->text = Format("Keep After Restart = {0}", bool{KeepAfterRestart});
}
