/*
 * A button component with a name and a source, which its tap handler sends to analytics.
 */
#pragma once

#include "ui/buttons/QivButtonBase.h"

// Reports its taps.
class ButtonAnalyticsSender : public QivButtonInteractable {
 public:
  static void Describe(Members<ButtonAnalyticsSender>& members);

  std::string buttonName, buttonSource;

  void OnClick() override;
};
