/*
 * Turns the time left into the text that players read, and picks the setter of a UnicodeManualText
 * by the characters in it.
 */
#include "events/timed/Countdown.h"

#include "core/helpers/QivExtensions.h"
#include "text/TextStrings.h"
#include "text/UnicodeText.h"

std::string Countdown::Text(TimeSpan left, AtEnd atEnd) {
  // Zero counts as over, like anything below it, so a negative span is never printed.
  if (left > TimeSpan()) return QivExtensions::ToQivString(left);
  return atEnd == Finished ? TextStrings::Get(Localization::ID_FINISHED) : QivExtensions::ToQivString(TimeSpan());
}

void Countdown::Show(const Ref<QivText>& text, TimeSpan left, AtEnd atEnd) {
  if (!text) return;
  const std::string shown = Text(left, atEnd);
  text->allowRTL = true;  // days, and the end, are told in words
  auto* manual = dynamic_cast<UnicodeManualText*>(text.Get());
  if (!manual) return text->Set(shown);
  // A single letter or space, as in a text with words, sends the whole string through SetUnicode.
  const bool isDigits = shown.find_first_not_of("0123456789:") == std::string::npos;
  if (isDigits) return manual->SetPlain(shown);
  manual->SetUnicode(shown);
}
