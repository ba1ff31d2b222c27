#include "engine/text/Arabic.h"

#include <unicode/unistr.h>
#include <unicode/ushape.h>

std::string JoinArabic(const std::string& text) {
  const icu::UnicodeString letters = icu::UnicodeString::fromUTF8(text);
  icu::UnicodeString joined;
  UErrorCode error = U_ZERO_ERROR;
  const int32_t size = u_shapeArabic(letters.getBuffer(), letters.length(), joined.getBuffer(letters.length()),
                                     letters.length(), U_SHAPE_LETTERS_SHAPE | U_SHAPE_LENGTH_GROW_SHRINK, &error);
  joined.releaseBuffer(U_SUCCESS(error) ? size : 0);
  std::string result;
  return U_SUCCESS(error) ? joined.toUTF8String(result) : text;
}
