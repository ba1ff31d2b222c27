#pragma once

#include "engine/world/Component.h"

// A popup that only becomes invisible when it closes. The map stands still while it is open.
class EverActivePopup : public Component {
 public:
  static void Describe(Members<EverActivePopup>& members);

  bool CanTouchScorllerEnable = true;
  bool isActive = false;

  void Show();
  void Hide();

 private:
  void OnFrame() override;
  void OnClose();
  void SetVisible(bool visible);
};
