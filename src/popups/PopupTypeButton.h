#pragma once

#include "popups/PopupCanvas.h"
#include "ui/buttons/QivButtonBase.h"

// Opens one of the popups that all scenes share.
class PopupTypeButton : public QivButtonInteractable {
 public:
  static void Describe(Members<PopupTypeButton>& members);

  PopupCanvas::PopupType myType = PopupCanvas::PopupType::DIAMOND_SHOP;
  QivPivot pivot = QivPivot::None;

  void OnClick() override;
};
