#pragma once

#include "ui/buttons/QivButtonBase.h"

// Tapped on the map, it also calls off the level dialog that was about to open by itself.
class CancelAutoPlayButton : public QivButtonInteractable {
 public:
  static void Describe(Members<CancelAutoPlayButton>& members);

  void OnClick() override;
};
