/*
 * Lets a text change between words in a Unicode font and plain text in the font of its template.
 */
#include "text/UnicodeText.h"

#include "engine/text/Font.h"
#include "text/TextStrings.h"

COMPONENT(UnicodeText, QivText) {}
COMPONENT(UnicodeManualText, QivText) {}

void UnicodeManualText::OnCreated() {
  QivText::OnCreated();
  const Ref<Font> font = GetFontPro();
  isUnicode = font && TextStrings::HasInstance() && font == TextStrings::Instance()->unicodeFontPro;
}

void UnicodeManualText::SetUnicode(const std::string& shown) {
  if (TextStrings::HasInstance() && TextStrings::Instance()->IsUnicode()) isUnicode = true;
  Set(shown);
}

void UnicodeManualText::SetPlain(const std::string& shown) {
  // exchange clears the flag, so later calls leave the font alone until SetUnicode sets it again.
  if (std::exchange(isUnicode, false)) SetFont(origFont, origFontPro);
  Set(shown);
}
