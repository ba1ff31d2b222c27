#pragma once

#include "engine/world/Component.h"

class PlaneTweener;

// Explains the golden pin, once the first one that counts was won.
class FirstPinAppreciation : public Component {
 public:
  static void Describe(Members<FirstPinAppreciation>& members);

  static constexpr const char* POPUP_NAME = "FirstPinMessagePopup";

  static bool PerfectTimeToShowFirstTimePinInfo();
  void Show();

 private:
  Ref<GameObject> firstPin;
};

// On the popup that does so.
class FirstPinPopupEventHandler : public Component {
 public:
  static void Describe(Members<FirstPinPopupEventHandler>& members);

  Ref<PlaneTweener> planeTweener;

  void Close();
};
