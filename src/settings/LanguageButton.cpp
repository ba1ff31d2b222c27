/*
 * Shows one language of the list and switches the game to it on a tap. Set fills the button, which
 * then compares its code with the current language to choose its look.
 */
#include "settings/LanguageButton.h"

#include "engine/ui/Image.h"
#include "settings/LanguagePopup.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(LanguageButton, QivButtonInteractable) {
  FIELDS(displayText, selectedText, btnNormalSprite, btnSelectedSprite, selectedtBtnText, normalBtnText);
}

COMPONENT(LanguageUIButton, QivButtonInteractable) {}

// Each name is written in the direction of its own language, whatever the game speaks.
void LanguageButton::Set(const std::string& shown, const std::string& code, bool isRTLCode, Action<> close) {
  for (const Ref<QivText>& label : {displayText, selectedText}) {
    label->isForcedRTL = label->allowRTL = isRTLCode;
    label->Set(shown);
  }
  btnImage = gameObject->Get<Image>();
  value = code;
  onClose = std::move(close);
  // Needs btnImage, so it comes after the lookup above.
  SetSelection(IsCurrent());
  isSet = true;
}

bool LanguageButton::IsCurrent() const { return value == TextStrings::Instance()->LanguageCode(); }

void LanguageButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  // The language may have changed while the button was disabled; before Set there is no image to
  // change.
  if (isSet) SetSelection(IsCurrent());
}

void LanguageButton::SetSelection(bool selected) {
  selectedtBtnText->SetActive(selected);
  normalBtnText->SetActive(!selected);
  btnImage->sprite = selected ? btnSelectedSprite : btnNormalSprite;
}

void LanguageButton::OnClick() {
  QivButtonInteractable::OnClick();
  // The language is switched before the list's own callback runs.
  TextStrings::Instance()->Initialize(value);
  onClose();
}

void LanguageUIButton::OnClick() {
  QivButtonInteractable::OnClick();
  LanguagePopup::Instance()->Show();
}
