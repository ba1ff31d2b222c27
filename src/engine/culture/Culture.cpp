/*
 * Writes numbers, dates and filled patterns with a culture's signs and reads numbers and prices
 * back. The signs and date patterns are taken from ICU when a culture is made. On the way out Fill
 * hands each place to Text, which sends dates to DateTime and numbers to Number; there ReadForm
 * turns the form into limits and Decimal rounds on decimal digits, before padding and grouping. On
 * the way in Amount strips a text down to a bare amount for ParseNumber and ParseMoney.
 */
#include "engine/culture/Culture.h"

#include <unicode/dcfmtsym.h>
#include <unicode/dtptngen.h>
#include <unicode/uloc.h>

#include <charconv>
#include <cmath>
#include <memory>
#include <stdexcept>

#include "engine/base/ProcessState.h"

namespace {

// A number as its digits stand on paper: "1234" with the point after 2 digits is 12.34.
struct Decimal {
  bool negative = false;
  std::string digits;
  int point = 0;

  // The flag serves as 0 or 1 to cut off the minus sign; it is declared before digits and so is
  // set first.
  explicit Decimal(int64_t number) : negative(number < 0), digits(std::to_string(number).substr(negative)) {
    point = static_cast<int>(digits.size());
  }

  // The fewest digits that tell the number from its neighbours.
  template <std::floating_point T>
  explicit Decimal(T number) : negative(std::signbit(number)) {
    char text[64];
    const auto end = std::to_chars(text, text + sizeof text, std::abs(number), std::chars_format::scientific).ptr;
    const std::string_view written(text, static_cast<size_t>(end - text));
    const size_t exponent = written.find('e');
    for (const char sign : written.substr(0, exponent)) {
      if (sign != '.') digits += sign;
    }
    // from_chars accepts a minus but no plus, so the plus is stepped over. 12.34 is written as
    // 1.234e+01, which gives the digits 1234 and, after the step below, the point 2.
    const size_t power = exponent + (written[exponent + 1] == '+' ? 2 : 1);
    std::from_chars(text + power, end, point);
    point++;
  }

  // Looks at the first dropped digit alone. 9.96 with one decimal keeps 99 and rounds up: both
  // nines become 0, a 1 goes in front and the point moves from 1 to 2, so it reads 10.0.
  void Round(int decimals) {
    const int kept = point + decimals;
    if (kept >= static_cast<int>(digits.size())) return;
    // A negative kept means that the first dropped place is a zero before the digits: 0.0006 has
    // the point -3, so with two decimals kept is -1 and nothing is left.
    const bool up = kept >= 0 && digits[static_cast<size_t>(kept)] >= '5';
    digits.resize(static_cast<size_t>(std::max(kept, 0)));
    if (!up) return;
    size_t at = digits.size();
    while (at > 0 && digits[at - 1] == '9') digits[--at] = '0';
    if (at > 0) {
      digits[at - 1]++;
    } else {
      digits.insert(digits.begin(), '1');
      point++;
    }
  }

  // Leading zeros go, so zero and numbers below 1 give an empty text, which Number pads as the
  // form asks.
  std::string Whole() const {
    if (point <= 0) return "";
    std::string whole = digits.substr(0, static_cast<size_t>(point));
    whole.resize(static_cast<size_t>(point), '0');
    return whole.substr(std::min(whole.find_first_not_of('0'), whole.size()));
  }
  std::string Fraction() const {
    // A point below 0 counts the zeros before the first digit: 0.05 has the digit 5 and the point
    // -1, which gives 05.
    std::string fraction(static_cast<size_t>(std::max(-point, 0)), '0');
    if (point < static_cast<int>(digits.size())) fraction += digits.substr(static_cast<size_t>(std::max(point, 0)));
    fraction.erase(fraction.find_last_not_of('0') + 1);
    return fraction;
  }
};

struct NumberForm {
  size_t wholeDigits = 1;
  size_t fewestDecimals = 0;
  // Wide enough that Round never cuts a double: 5e-324, the smallest, has the point -323 and still
  // leaves kept at 77.
  size_t mostDecimals = 400;  // as many as there are
  bool groups = false;
};

NumberForm ReadForm(std::string_view form) {
  NumberForm read;
  if (form.empty()) return read;
  if (std::isalpha(static_cast<unsigned char>(form.front()))) {
    const char kind = static_cast<char>(std::tolower(form.front()));
    const auto digits = ParseWhole<uint8_t>(form.substr(1));
    if (kind == 'd' && (digits || form.size() == 1)) return {digits.value_or(1), 0, 0, false};
    const size_t decimals = digits.value_or(2);
    if ((kind == 'n' || kind == 'f') && (digits || form.size() == 1)) return {1, decimals, decimals, kind == 'n'};
  } else if (form.find_first_not_of("0#,.") == std::string_view::npos) {
    const size_t point = std::min(form.find('.'), form.size());
    const std::string_view whole = form.substr(0, point);
    const std::string_view decimals = form.substr(point);
    // In "00.0#" two whole digits and one decimal always stand, and two decimals are the most, the
    // point itself being taken off.
    read.wholeDigits = static_cast<size_t>(std::count(whole.begin(), whole.end(), '0'));
    read.fewestDecimals = static_cast<size_t>(std::count(decimals.begin(), decimals.end(), '0'));
    read.mostDecimals = decimals.empty() ? 0 : decimals.size() - 1;
    read.groups = whole.find(',') != std::string_view::npos;
    return read;
  }
  throw std::invalid_argument("\"" + std::string(form) + "\" is not a form for numbers");
}

// at moves past the inserted text, so that a replacement holding the old text, such as yyyy for y,
// is not replaced again. An empty old would never end the loop.
void Replace(std::string& text, std::string_view old, std::string_view with) {
  for (size_t at = 0; (at = text.find(old, at)) != std::string::npos; at += with.size()) {
    text.replace(at, old.size(), with);
  }
}

std::string Utf8(const icu::UnicodeString& text) {
  std::string result;
  text.toUTF8String(result);
  Replace(result, "\u202f", "\u00a0");  // many fonts lack the narrow space
  return result;
}

// The order and the signs that are usual in a country, in the letters of DateTime::ToText.
std::string DatePattern(icu::DateTimePatternGenerator& patterns, const char* fields) {
  UErrorCode error = U_ZERO_ERROR;
  std::string pattern = Utf8(patterns.getBestPattern(fields, error));
  Replace(pattern, "'", "");
  Replace(pattern, "\u00a0", " ");
  Replace(pattern, "a", "tt");
  Replace(pattern, "y", "yyyy");
  return pattern;
}

Static<std::unique_ptr<const Culture>> deviceCulture;

}  // namespace

Culture::Culture(const std::string& name) {
  if (name.empty()) return;
  UErrorCode error = U_ZERO_ERROR;
  const icu::DecimalFormatSymbols symbols(icu::Locale(name.c_str()), error);
  // Falling back to more general data is only a warning in ICU, which U_FAILURE lets pass. On an
  // error the fields not yet set keep their defaults.
  if (U_FAILURE(error)) return;
  point = Utf8(symbols.getSymbol(icu::DecimalFormatSymbols::kDecimalSeparatorSymbol));
  group = Utf8(symbols.getSymbol(icu::DecimalFormatSymbols::kGroupingSeparatorSymbol));
  currency = Utf8(symbols.getSymbol(icu::DecimalFormatSymbols::kCurrencySymbol));
  const std::unique_ptr<icu::DateTimePatternGenerator> patterns(
      icu::DateTimePatternGenerator::createInstance(icu::Locale(name.c_str()), error));
  if (U_FAILURE(error)) return;
  datePattern = DatePattern(*patterns, "yMd");
  timePattern = DatePattern(*patterns, "jms");
}

const Culture& Culture::Free() {
  static const Culture free("");
  return free;
}

// Sets the default on first use. SetDevice destroys the culture that stood before, so a reference
// from here must not be kept across a change.
const Culture& Culture::Device() {
  if (!*deviceCulture) SetDevice("en-US");
  return **deviceCulture;
}

void Culture::SetDevice(const std::string& name) { deviceCulture->reset(new Culture(name)); }

std::string Culture::Number(const engine::Printable& value, std::string_view form) const {
  const NumberForm wanted = ReadForm(form);
  Decimal number(int64_t{0});
  if (const auto* whole = std::get_if<int64_t>(&value.value)) {
    number = Decimal(*whole);
  } else {
    const auto* single = std::get_if<float>(&value.value);
    // For a float the double serves only the checks, since Decimal must see the float itself:
    // widened, 0.1f would be written as 0.10000000149011612.
    const double exact = single ? *single : std::get<double>(value.value);
    if (!std::isfinite(exact)) return std::isnan(exact) ? "NaN" : exact > 0 ? "Infinity" : "-Infinity";
    number = single ? Decimal(*single) : Decimal(exact);
  }
  number.Round(static_cast<int>(wanted.mostDecimals));
  std::string whole = number.Whole();
  std::string fraction = number.Fraction();
  // Asked after rounding and before padding, so that -0.004 in the form "f2" becomes 0.00 without
  // a minus.
  const bool isZero = whole.empty() && fraction.empty();
  if (whole.size() < wanted.wholeDigits) whole.insert(0, wanted.wholeDigits - whole.size(), '0');
  if (fraction.size() < wanted.fewestDecimals) fraction.resize(wanted.fewestDecimals, '0');
  if (wanted.groups) {
    // Works from the right, so inserts do not shift the places still to come: 1234567 gets its
    // signs at 4 and then at 1.
    for (size_t at = whole.size(); at > 3;) whole.insert(at -= 3, group);
  }
  return (number.negative && !isZero ? "-" : "") + whole + (fraction.empty() ? "" : point + fraction);
}

std::string Culture::Text(const engine::Printable& value, std::string_view form) const {
  if (const auto* text = std::get_if<std::string>(&value.value)) return *text;
  if (const auto* date = std::get_if<DateTime>(&value.value))
    return form.empty() ? DateText(*date) : date->ToText(form);
  return Number(value, form);
}

std::string Culture::Fill(std::string_view pattern, const std::vector<engine::Printable>& values) const {
  const auto broken = [&](const char* why) {
    return std::invalid_argument(std::string(why) + " in the pattern \"" + std::string(pattern) + "\"");
  };
  std::string text;
  for (size_t at = 0; at < pattern.size(); at++) {
    const char sign = pattern[at];
    if (sign != '{' && sign != '}') {
      text += sign;
    } else if (at + 1 < pattern.size() && pattern[at + 1] == sign) {
      text += sign;
      at++;
    } else {
      // A lone closing brace takes the same path as an opening one that is never closed.
      const size_t end = sign == '{' ? pattern.find('}', at) : std::string_view::npos;
      if (end == std::string_view::npos) throw broken("a single brace");
      const std::string_view place = pattern.substr(at + 1, end - at - 1);
      // "{1:00}" has the place "1:00", that is the index 1 and the form "00".
      const size_t colon = std::min(place.find(':'), place.size());
      const auto index = ParseWhole<uint8_t>(place.substr(0, colon));
      if (!index) throw broken("a place without a number");
      if (*index >= values.size()) throw broken("a place without a value");
      text += Text(values[*index], colon < place.size() ? place.substr(colon + 1) : "");
      at = end;
    }
  }
  return text;
}

std::string Culture::ShortDate(DateTime date) const { return date.ToText(datePattern); }
std::string Culture::DateText(DateTime date) const { return date.ToText(datePattern + " " + timePattern); }

// Sign, currency and blanks may stand on either side of the digits.
std::optional<std::string> Culture::Amount(std::string_view text, bool isPrice) const {
  const std::string trimmed = Trimmed(text);
  std::string_view rest = trimmed;
  const auto skip = [&](std::string_view sign) {
    // An empty sign must not count as found, or skipAround would go round forever.
    if (sign.empty() || !rest.starts_with(sign)) return false;
    rest.remove_prefix(sign.size());
    return true;
  };
  bool negative = false, inBrackets = false;
  const auto skipAround = [&] {
    for (bool found = true; found;) {
      found = skip(" ") || skip("\u00a0") || (isPrice && skip(currency)) || skip("+");
      // One mark of a negative amount is enough: a second minus or bracket stays in rest and makes
      // the text fail.
      if (!negative && skip("-")) found = negative = true;
      if (isPrice && !negative && skip("(")) found = negative = inBrackets = true;
    }
  };
  // In "($1,299.50)" the bracket and the dollar go here, the loop collects 1299.50 and stops at
  // the closing bracket, and the result is -1299.50.
  skipAround();
  std::string amount;
  bool hasDigits = false, hasPoint = false;
  while (!rest.empty()) {
    if (std::isdigit(static_cast<unsigned char>(rest.front()))) {
      hasDigits = true;
      amount += rest.front();
      rest.remove_prefix(1);
    } else if (!hasPoint && skip(point)) {
      hasPoint = true;
      amount += '.';
    } else if (hasPoint || !hasDigits || !skip(group)) {
      break;
    }
  }
  skipAround();
  if (inBrackets && !skip(")")) return std::nullopt;
  if (!hasDigits || !Trimmed(rest).empty()) return std::nullopt;
  return (negative ? "-" : "") + amount;
}

std::optional<double> Culture::ParseNumber(std::string_view text) const {
  const auto amount = Amount(text, false);
  if (!amount) return std::nullopt;
  return std::strtod(amount->c_str(), nullptr);
}

std::optional<std::string> Culture::ParseMoney(std::string_view text) const {
  auto amount = Amount(text, true);
  // With the signs of "de-DE", "1.299,50 €" becomes 1299,50: the groups are gone and the decimal
  // sign stays.
  if (amount) Replace(*amount, ".", point);
  return amount;
}

std::string Culture::TwoLetterCountry(std::string_view threeLetters) {
  for (const char* const* code = uloc_getISOCountries(); *code; code++) {
    if (SameIgnoringCase(ThreeLetterCountry(*code), threeLetters)) return *code;
  }
  return "";
}

std::string Culture::ThreeLetterCountry(std::string_view twoLetters) {
  // ICU wants a locale rather than a bare country; "und" stands for an undetermined language.
  return uloc_getISO3Country(("und_" + UpperCase(twoLetters)).c_str());
}
