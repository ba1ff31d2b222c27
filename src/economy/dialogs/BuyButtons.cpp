/*
 * Opens the life or gem shop when its button is tapped. Without a PopupCanvas, a tap runs just the
 * base button's handling, and the life shop also receives pivot.
 */
#include "economy/dialogs/BuyButtons.h"

#include "popups/PopupCanvas.h"

COMPONENT(BuyLifeButton, QivButtonInteractable) { FIELDS(pivot); }
COMPONENT(BuyDiamondButton, QivButtonInteractable) {}

void BuyLifeButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (PopupCanvas::HasInstance()) PopupCanvas::Instance()->Show(PopupCanvas::PopupType::LIFE_SHOP, {}, pivot);
}

void BuyDiamondButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (PopupCanvas::HasInstance()) PopupCanvas::Instance()->Show(PopupCanvas::PopupType::DIAMOND_SHOP);
}
