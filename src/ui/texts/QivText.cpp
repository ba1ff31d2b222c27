/*
 * Passes text, fonts, colours and sizes on to whichever text widgets sit on the same object. They
 * are looked up in OnCreated or, when a call comes earlier, by Check; finding them that way also
 * subscribes to changes of language. Set prepares the string for the writing direction of rich
 * widgets, and Get runs the same number handling again before it returns their text.
 */
#include "ui/texts/QivText.h"

#include "core/helpers/QivExtensions.h"
#include "engine/text/Arabic.h"
#include "engine/text/Text.h"
#include "text/TextStrings.h"

COMPONENT(QivText, Component) {
  FIELDS(allowRTL, isForcedRTL);
  OPERATIONS(Set);
}

void QivText::OnCreated() {
  FindWidgets();
  FollowLanguage();
}

void QivText::OnDestroyed() { TextStrings::LanguageChanged->Remove(this, &QivText::Refresh); }

void QivText::Check() {
  if (!text && !textPro && !textMesh && FindWidgets()) FollowLanguage();
}

bool QivText::FindWidgets() {
  text = gameObject->Get<Text>();
  textPro = gameObject->Get<RichText>();
  textMesh = gameObject->Get<WorldText>();
  if (text) origFont = text->font;
  // Where both rich kinds are present, the font of textMesh is kept, as it comes last.
  for (const AnyText* rich : RichWidgets()) origFontPro = rich->font;
  return text || textPro || textMesh;
}

void QivText::FollowLanguage() {
  // Can run twice for one text, first from Check and then from OnCreated, hence AddOnce.
  TextStrings::LanguageChanged->AddOnce(this, &QivText::Refresh);
  Refresh();
}

List<AnyText*> QivText::RichWidgets() const {
  List<AnyText*> found;
  if (textPro) found.push_back(textPro.Get());
  if (textMesh) found.push_back(textMesh.Get());
  return found;
}

List<AnyText*> QivText::Widgets() const {
  List<AnyText*> found = RichWidgets();
  if (text) found.insert(found.begin(), text.Get());
  return found;
}

void QivText::Set(const std::string& shown) {
  Check();
  // A plain text gets the string as it is; direction and joining of letters concern the rich
  // widgets alone.
  if (text) text->text = shown;
  for (AnyText* rich : RichWidgets()) {
    rich->rightToLeft = isForcedRTL || (allowRTL && TextStrings::IsRTL());
    // Names that players have typed come in letters that stand alone.
    rich->text = rich->rightToLeft ? QivExtensions::ValidateRTL(JoinArabic(shown)) : shown;
  }
  // Raised even if the text is the same as before, so a listener that calls Set unconditionally
  // would recurse.
  OnTextChanged.Raise();
}

std::string QivText::Get() {
  Check();
  const List<AnyText*> widgets = Widgets();
  if (widgets.empty()) return {};
  const AnyText& first = *widgets[0];
  return first.rightToLeft ? QivExtensions::ValidateRTL(first.text) : first.text;
}

// A font lends its letters to all texts that use it, so the first of them that comes here does it for all.
void QivText::ApplyLanguage() {
  // An object with just a plain text leaves origFontPro unset, and its font is not touched.
  if (!TextStrings::HasInstance() || !origFontPro) return;
  const Ref<Font> cjk = TextStrings::Instance()->CJK_UnicodeFont();
  if (!cjk) {
    // Without a CJK font for the language, the shared font loses all its fallbacks, not just that
    // one.
    origFontPro->ClearFallbacks();
  } else if (!origFontPro->Fallbacks().Contains(cjk)) {
    origFontPro->AddFallback(cjk);
  }
}

void QivText::SetFont(const Ref<Font>& plain, const Ref<Font>& rich) {
  Check();
  if (text && plain) text->font = plain;
  if (!rich) return;
  for (AnyText* widget : RichWidgets()) widget->font = rich;
}

Ref<Font> QivText::GetFont() {
  Check();
  return text ? text->font : nullptr;
}

Ref<Font> QivText::GetFontPro() {
  Check();
  const List<AnyText*> rich = RichWidgets();
  return rich.empty() ? nullptr : rich[0]->font;
}

void QivText::SetColor(Color color) {
  Check();
  for (AnyText* widget : Widgets()) widget->graphic.color = color;
}

void QivText::SetFontSize(int size) {
  Check();
  for (AnyText* widget : Widgets()) widget->fontSize = static_cast<float>(size);
}

void QivText::SetSpacing(float spacing) {
  for (AnyText* widget : RichWidgets()) widget->characterSpacing = spacing;
}

void QivText::SetMargin(float left, float top, float right, float bottom) {
  Check();
  for (AnyText* widget : RichWidgets()) widget->margins = {left, top, right, bottom};
}

void QivText::SetBestFitForUIText(bool on) {
  Check();
  if (text) text->autoSize = on;
}

void QivText::SetBestFit(bool on) {
  Check();
  for (AnyText* widget : Widgets()) widget->autoSize = on;
}

bool QivText::GetBestFit() {
  Check();
  const List<AnyText*> widgets = Widgets();
  return !widgets.empty() && widgets[0]->autoSize;
}

// Measures by trial: best fit goes on, the shown size is read, and the former setting returns. The
// size of a rich widget replaces that of a plain one, and without widgets the result is 0. The
// former setting is read from the first widget and put back on all of them.
int QivText::GetBestFitFontSize() {
  const bool before = GetBestFit();
  SetBestFit(true);
  int size = text ? static_cast<int>(text->ShownFontSize()) : 0;
  for (AnyText* widget : RichWidgets()) {
    // The new setting shows in the size only after a layout, so that is done at once.
    widget->LayOutNow();
    size = static_cast<int>(widget->ShownFontSize());
  }
  SetBestFit(before);
  return size;
}

bool QivText::GetRTL() const {
  const List<AnyText*> rich = RichWidgets();
  // Tells what the last Set left on the first rich widget; a plain text alone gives false.
  return !rich.empty() && rich[0]->rightToLeft;
}
