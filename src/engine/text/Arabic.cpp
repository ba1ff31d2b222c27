#include "engine/text/Arabic.h"

#include <unicode/unistr.h>
#include <unicode/ushape.h>

std::string JoinArabic(const std::string& text) {
  icu::UnicodeString letters = icu::UnicodeString::fromUTF8(text);
  // Vowel signs would each take the room of a letter; words are read without them.
  for (char16_t sign = 0x64b; sign <= 0x652; sign++) letters.findAndReplace(sign, {});
  icu::UnicodeString joined;
  UErrorCode error = U_ZERO_ERROR;
  const int32_t size = u_shapeArabic(letters.getBuffer(), letters.length(), joined.getBuffer(letters.length()),
                                     letters.length(), U_SHAPE_LETTERS_SHAPE | U_SHAPE_LENGTH_GROW_SHRINK, &error);
  joined.releaseBuffer(U_SUCCESS(error) ? size : 0);
  joined.findAndReplace(u"\u0621", u"\ufe80");  // the hamza, which never joins
  std::string result;
  return U_SUCCESS(error) ? joined.toUTF8String(result) : text;
}
