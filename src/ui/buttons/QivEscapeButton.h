#pragma once

#include "core/QivEscape.h"
#include "ui/buttons/QivButtonBase.h"

// A button that the back key taps, too. Of several the one that appeared last gets the key.
class QivEscapeButton : public QivButtonInteractable, public IEscape {
 public:
  static void Describe(Members<QivEscapeButton>& members);

  void Escaped() override;

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
};
