/*
 * Ties a shown text to a callback that receives the label as given.
 */
#include "ui/dialogs/QivDialogButton.h"

#include "engine/ui/Image.h"
#include "engine/world/GameObject.h"
#include "ui/texts/QivText.h"

COMPONENT(QivDialogButton, QivButtonInteractable) { FIELDS(myText); }

void QivDialogButton::Set(const std::string& text, Action<const std::string&> newOnClick) {
  label = text;
  myText->Set(text);
  onClick = std::move(newOnClick);
}

void QivDialogButton::SetBg(const Ref<Sprite>& bg) {
  if (bg) gameObject->GetBelow<Image>(Search::InactiveToo)->overrideSprite = bg;
}

void QivDialogButton::OnClick() {
  QivButtonInteractable::OnClick();
  // The callback gets a temporary copy, so its argument stays valid even if it sets a new label
  // here.
  onClick(std::string(label));
}
