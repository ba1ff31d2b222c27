/*
 * Turns written text into characters that a layout can place one after another. Directed has
 * JoinArabic pick the joined shapes, takes one direction for the whole text and then reorders it
 * line by line with ICU. When ICU fails, both give back the text as it came.
 */
#include "engine/text/Arabic.h"

#include <unicode/ubidi.h>
#include <unicode/unistr.h>
#include <unicode/ushape.h>

std::string JoinArabic(const std::string& text) {
  icu::UnicodeString letters = icu::UnicodeString::fromUTF8(text);
  // Vowel signs would each take the room of a letter; words are read without them.
  for (char16_t sign = 0x64b; sign <= 0x652; sign++) letters.findAndReplace(sign, {});
  icu::UnicodeString joined;
  UErrorCode error = U_ZERO_ERROR;
  // A lam with an alef becomes one character, so the result may be shorter than the input and the
  // returned size counts.
  const int32_t size = u_shapeArabic(letters.getBuffer(), letters.length(), joined.getBuffer(letters.length()),
                                     letters.length(), U_SHAPE_LETTERS_SHAPE | U_SHAPE_LENGTH_GROW_SHRINK, &error);
  joined.releaseBuffer(U_SUCCESS(error) ? size : 0);
  joined.findAndReplace(u"\u0621", u"\ufe80");  // the hamza, which never joins
  std::string result;
  return U_SUCCESS(error) ? joined.toUTF8String(result) : text;
}

DirectedText Directed(const std::string& written) {
  const icu::UnicodeString letters = icu::UnicodeString::fromUTF8(JoinArabic(written));
  DirectedText directed{.rightToLeft = ubidi_getBaseDirection(letters.getBuffer(), letters.length()) == UBIDI_RTL};
  const icu::LocalUBiDiPointer order(ubidi_open());
  for (int32_t first = 0; first < letters.length();) {
    const int32_t lineFeed = letters.indexOf(u'\n', first);
    const int32_t length = (lineFeed < 0 ? letters.length() : lineFeed) - first;
    UErrorCode error = U_ZERO_ERROR;
    // The direction serves as the paragraph level, 1 or 0, so a Latin line within an Arabic text
    // still runs from the right.
    ubidi_setPara(order.getAlias(), letters.getBuffer() + first, length, directed.rightToLeft, nullptr, &error);
    icu::UnicodeString line;
    const int32_t size =
        ubidi_writeReordered(order.getAlias(), line.getBuffer(length), length, UBIDI_DO_MIRRORING, &error);
    line.releaseBuffer(U_SUCCESS(error) ? size : 0);
    if (U_FAILURE(error)) return {written, directed.rightToLeft};
    // ICU writes a line as seen from the left. With capitals for Arabic letters, "ABC 12" comes
    // out as "12 CBA" and is reversed to "ABC 21", which starts at the right edge.
    if (directed.rightToLeft) line.reverse();
    line.toUTF8String(directed.text);
    if (lineFeed >= 0) directed.text += '\n';
    first += length + 1;
  }
  return directed;
}
