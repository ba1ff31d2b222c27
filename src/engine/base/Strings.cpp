/*
 * Handles UTF-8 text through ICU's character tables: trimming, changing case, normalizing and
 * parsing. Both case functions run through Changed, and both parsers trim first, so white space
 * around a flag or number does not matter.
 */
#include "engine/base/Strings.h"

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/utf8.h>

#include <charconv>

namespace {

template <class Change>
std::string Changed(std::string_view text, Change change) {
  std::string result;
  result.reserve(text.size());
  const int32_t length = static_cast<int32_t>(text.size());
  for (int32_t at = 0; at < length;) {
    UChar32 character;
    U8_NEXT_OR_FFFD(text.data(), at, length, character);
    char bytes[U8_MAX_LENGTH];
    int32_t count = 0;
    U8_APPEND_UNSAFE(bytes, count, change(character));
    result.append(bytes, static_cast<size_t>(count));
  }
  return result;
}

}  // namespace

bool IsWhiteSpace(char32_t character) { return u_isUWhiteSpace(static_cast<UChar32>(character)); }

bool IsDigit(char32_t character) { return u_isdigit(static_cast<UChar32>(character)); }

std::string Trimmed(std::string_view text) {
  const auto* bytes = text.data();
  int32_t start = 0;
  int32_t end = static_cast<int32_t>(text.size());
  UChar32 character;
  // `start` follows `next` only after white space, so it stops at the front of the first other
  // character. Malformed bytes decode to a negative value, which is not white space, and end the
  // trimming.
  for (int32_t next = 0; start < end; start = next) {
    U8_NEXT(bytes, next, end, character);
    if (!u_isUWhiteSpace(character)) break;
  }
  // Steps back by whole characters and not past `start`. For text that is all white space the
  // first loop has already brought `start` to `end`, and the result is empty.
  for (int32_t previous = end; end > start; end = previous) {
    U8_PREV(bytes, start, previous, character);
    if (!u_isUWhiteSpace(character)) break;
  }
  return std::string(text.substr(static_cast<size_t>(start), static_cast<size_t>(end - start)));
}

std::string LowerCase(std::string_view text) { return Changed(text, u_tolower); }
std::string UpperCase(std::string_view text) { return Changed(text, u_toupper); }
// Single-character mapping leaves the German sharp s as it is, so it does not match "SS".
bool SameIgnoringCase(std::string_view a, std::string_view b) { return UpperCase(a) == UpperCase(b); }

std::string Normalized(std::string_view text) {
  UErrorCode error = U_ZERO_ERROR;
  const icu::Normalizer2* form = icu::Normalizer2::getNFKCInstance(error);
  const auto source = icu::UnicodeString::fromUTF8({text.data(), static_cast<int32_t>(text.size())});
  std::string result;
  form->normalize(source, error).toUTF8String(result);
  return result;
}

std::string BoolText(bool flag) { return flag ? "True" : "False"; }

std::optional<bool> ParseBool(std::string_view text) {
  const std::string word = LowerCase(Trimmed(text));
  if (word == "true") return true;
  if (word == "false") return false;
  return std::nullopt;
}

std::optional<int64_t> engine::ParseWithin(std::string_view text, int64_t lowest, int64_t highest) {
  const std::string trimmed = Trimmed(text);
  std::string_view digits = trimmed;
  if (digits.starts_with('+')) digits.remove_prefix(1);
  // from_chars accepts a minus but no plus, so the plus was cut off above. Without this check
  // "+-5" would read as -5.
  if (digits.size() < trimmed.size() && digits.starts_with('-')) return std::nullopt;
  int64_t number = 0;
  const auto read = std::from_chars(digits.data(), digits.data() + digits.size(), number);
  // The number must use up the whole text: "12a" stops early, an empty text has no digits, and a
  // value beyond 64 bits reports an error. All of them give none.
  if (read.ec != std::errc() || read.ptr != digits.data() + digits.size()) return std::nullopt;
  if (number < lowest || number > highest) return std::nullopt;
  return number;
}
