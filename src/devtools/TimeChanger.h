#pragma once

#include "core/storage/StoredValue.h"
#include "engine/culture/DateTime.h"
#include "engine/world/Component.h"

class AnyText;
class InputField;

// The panel of the testers' console that moves the trusted clocks, forwards or backwards.
class TimeChanger : public Component {
 public:
  static void Describe(Members<TimeChanger>& members);

  static inline Static<bool> UseOffset;
  static inline Static<TimeSpan> OffsetToUse;
  // What the clocks add.
  static TimeSpan Shift() { return UseOffset ? *OffsetToUse : TimeSpan(); }

  void UpdateOffset();
  void Reset();
  void OnKeepAfterClicked();
  void UpdateKeepAfter();
  void UpdateUI();

 private:
  void OnEnabled() override;
  void OnFixedStep() override;

  static constexpr const char* savedOffset = "DebugtimechangeSavedOffset";
  static constexpr StoredValue<bool> KeepAfterRestart{"DebugtimechangeKeepTime", false};

  Ref<InputField> daysField, hoursField, minutesField, secondsField;
  Ref<AnyText> currentTime, KeepAfterRestartTxt;
};
