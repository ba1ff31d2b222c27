#pragma once

#include "ui/toggles/QivToggle.h"

// Whether the screen is recorded. It hides where that can't be done, and still keeps the player's choice.
class IosRecordingToggle : public QivToggle {
 public:
  static void Describe(Members<IosRecordingToggle>& members);

  void SetToggle(bool value) override;

 protected:
  void OnEnabled() override;
};
