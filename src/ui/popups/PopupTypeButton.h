#pragma once

#include "ui/buttons/QivButtonBase.h"
#include "ui/popups/PopupCanvas.h"

// Opens one of the popups that all scenes share.
class PopupTypeButton : public QivButtonInteractable {
 public:
  static void Describe(Members<PopupTypeButton>& members);

  PopupCanvas::PopupType myType = PopupCanvas::PopupType::DIAMOND_SHOP;
  QivPivot pivot = QivPivot::None;

  void OnClick() override;
};
