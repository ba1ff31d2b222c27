/*
 * Fits objects to the language that TextStrings holds, by showing or hiding them or by changing
 * their margin, colour, picture, text or order. Some follow each change through
 * TextStrings::LanguageChanged and must take themselves off it again; colour and picture are
 * chosen once, when the object starts. TextPositionControl listens to its label instead and looks
 * up the language whenever that text changes.
 */
#include "text/LanguageBound.h"

#include "engine/picture/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "text/TextStrings.h"

COMPONENT(EnglishOnly, Component) {}
COMPONENT(NonEnglishOnly, Component) {}
COMPONENT(TextPositionControl, Component) { FIELDS(margin_top, qivText); }
COMPONENT(UnicodeFontColorController, Component) { FIELDS(normalColor, unicodeColor); }
COMPONENT(ImageLocalization, Component) { FIELDS(nonEnglish); }
COMPONENT(CurrentLanguage, QivText) {}

// The subscription lasts from creation to destruction, not just while enabled: Refresh may switch
// the object off, and a hidden object must still hear the change that brings it back.
void ShownByLanguage::OnCreated() { TextStrings::LanguageChanged->Add(this, &ShownByLanguage::Refresh); }
void ShownByLanguage::OnDestroyed() { TextStrings::LanguageChanged->Remove(this, &ShownByLanguage::Refresh); }

void ShownByLanguage::Refresh() {
  if (TextStrings::HasInstance()) gameObject->SetActive(TextStrings::Instance()->IsEnglish() == inEnglish);
}

void TextPositionControl::OnCreated() {
  Check();
  OnTextChanged();
  if (qivText) qivText->OnTextChanged.AddOnce(this, &TextPositionControl::OnTextChanged);
}

void TextPositionControl::OnDestroyed() {
  if (qivText) qivText->OnTextChanged.Remove(this, &TextPositionControl::OnTextChanged);
}

void TextPositionControl::Check() {
  // A label set in the fields is kept; the one on the same object is the fallback.
  if (!qivText) qivText = gameObject->Get<QivText>();
}

void TextPositionControl::OnTextChanged() {
  if (!qivText) return;
  const bool arabic = TextStrings::HasInstance() && TextStrings::Instance()->LanguageCode() == "AR";
  // Other languages get 0, which also takes back a margin left from Arabic.
  qivText->SetMargin(0, arabic ? margin_top : 0, 0, 0);
}

void UnicodeFontColorController::OnStarted() {
  const Ref<RichText> text = gameObject->Get<RichText>();
  if (!text || !TextStrings::HasInstance()) return;
  text->color = TextStrings::Instance()->IsUnicode() ? unicodeColor : normalColor;
}

void ImageLocalization::OnStarted() {
  if (!TextStrings::HasInstance() || TextStrings::Instance()->IsEnglish()) return;
  if (const Ref<SpriteRenderer> renderer = gameObject->Get<SpriteRenderer>()) renderer->sprite = nonEnglish;
  if (const Ref<Image> image = gameObject->Get<Image>()) image->sprite = nonEnglish;
}

void CurrentLanguage::OnStarted() {
  TextStrings::LanguageChanged->Add(this, &CurrentLanguage::Refresh);
  Refresh();
}

void CurrentLanguage::OnDestroyed() {
  TextStrings::LanguageChanged->Remove(this, &CurrentLanguage::Refresh);
  QivText::OnDestroyed();
}

void CurrentLanguage::Refresh() { Set(TextStrings::Instance()->LanguageValue()); }

COMPONENT(ReadingOrder, Component) {}

void ReadingOrder::OnEnabled() {
  TextStrings::LanguageChanged->AddOnce(this, &ReadingOrder::Refresh);
  // A change of language made while the row was disabled wasn't heard, so the order is set again
  // here.
  Refresh();
}

void ReadingOrder::OnDisabled() { TextStrings::LanguageChanged->Remove(this, &ReadingOrder::Refresh); }

void ReadingOrder::Refresh() { gameObject->Get<LayoutGroup>()->reverse = TextStrings::IsRTL(); }
