/*
 * Turns numbers, prices, spans of time, names, country codes and addresses into text for display
 * or the log. Numbers for display are written in the device's culture, while GetNewPrice reads and
 * rewrites a store's price in the free culture and puts its own separators back. Break and
 * PrintBigString share one cutter. No call leaves state for another, so their order is free.
 */
#include "core/helpers/QivStringLib.h"

#include <cmath>

#include "core/Constants.h"
#include "core/helpers/QivExtensions.h"
#include "engine/base/Utf16.h"
#include "engine/world/GameObject.h"

namespace {

const Culture& Local() { return Culture::Device(); }

bool IsDigit(char character) { return character >= '0' && character <= '9'; }

// Pieces of at most so many units; a character of two stays whole.
std::vector<std::string> Cut(const std::string& text, int length) {
  const std::u16string units = Utf16::Units(text);
  std::vector<std::string> pieces;
  // An empty text still gives one empty piece, so Break has a last newline to take off.
  for (size_t at = 0; pieces.empty() || at < units.size();) {
    size_t count = std::min(static_cast<size_t>(std::max(length, 1)), units.size() - at);
    // A low surrogate right after the cut would be parted from its other half. The cut moves back
    // by one unit, or forward when the piece has only one: at length 2, a letter and a pair give
    // the letter, then the pair.
    const bool splitsPair = at + count < units.size() && (units[at + count] & 0xfc00) == 0xdc00;
    if (splitsPair) count += count > 1 ? -1 : 1;
    pieces.push_back(Utf16::FromUnits(std::u16string_view(units).substr(at, count)));
    at += count;
  }
  return pieces;
}

}  // namespace

// From a million on, thousands lose their decimals: 1,234,567 gives 1235K, but 12,345,678 gives
// 12.35M. Negative numbers stay below the first limit and are written in full.
std::string QivStringLib::getNumberString(int64_t value, bool useK) {
  if (!useK || value < 10'000) return Local().Text(value, "n0");
  const auto number = static_cast<float>(value);
  if (value >= 10'000'000) return Local().Text(number / 1'000'000, "0.##") + "M";
  return Local().Text(number / 1000, value >= 1'000'000 ? "0" : "0.##") + "K";
}

std::string QivStringLib::getFloatString(float val) { return Local().Text(val, "n2"); }

std::string QivStringLib::getCurrencyString(float price) { return Local().Text(price); }

// The whole text is tried first, then the stretch from its first digit to its last, without signs
// around it. With no digit, first is not before end and the result is none.
std::optional<std::string> QivStringLib::getCurrencyString(const std::string& price) {
  if (const auto amount = Local().ParseMoney(price)) return amount;
  const auto first = std::find_if(price.begin(), price.end(), IsDigit);
  const auto end = std::find_if(price.rbegin(), price.rend(), IsDigit).base();
  return first < end ? Local().ParseMoney(std::string(first, end)) : std::nullopt;
}

std::string QivStringLib::GetNewPrice(const std::string& price, float multi) {
  const auto first = std::find_if(price.begin(), price.end(), IsDigit);
  const auto end = std::find_if(price.rbegin(), price.rend(), IsDigit).base();
  if (first >= end) return price;
  // Stores write prices as their country does: "4,99 €" and "49.000 ₫" keep their signs. Three digits are thousands.
  std::string number(first, end);
  const size_t last = number.find_last_of(".,");
  // True when the comma is the decimal sign, which the last separator settles: "4,99" has two
  // digits after a comma and "49.000" three after a point, so both give true; "1,234" and "4.99"
  // give false.
  const bool hasComma = last != std::string::npos && (number[last] == ',') == (number.size() - last != 4);
  const auto exchange = [&](std::string& text) {
    if (!hasComma) return;
    for (char& sign : text) sign = sign == ',' ? '.' : sign == '.' ? ',' : sign;
  };
  exchange(number);
  // The exchange must come first: every comma left is dropped here, and by now it only groups
  // thousands.
  std::erase_if(number, [](char sign) { return !IsDigit(sign) && sign != '.'; });
  const auto value = Culture::Free().ParseNumber(number);
  if (!value) return price;
  const size_t point = number.find('.');
  const std::string decimals = std::to_string(point == std::string::npos ? 0 : number.size() - point - 1);
  // "4,99 €" times 2 is 9.98, rounded to 10, less 0.01: "9,99 €". Without decimals the cent is
  // rounded away again, so "49.000 ₫" becomes "98.000 ₫".
  std::string changed =
      Culture::Free().Text(std::nearbyint(*value * static_cast<double>(multi)) - 0.01, "n" + decimals);
  exchange(changed);
  return std::string(price.begin(), first) + changed + std::string(end, price.end());
}

std::string QivStringLib::GetDaysString(int64_t numDays) {
  if (numDays < 1000) return std::to_string(numDays) + "d";
  const float years = static_cast<float>(numDays) / 365.242f;
  return (years <= 999 ? Local().Text(years, "n2") : getNumberString(static_cast<int64_t>(years), true)) + "y";
}

std::string QivStringLib::GetTimeString(TimeSpan span) { return QivExtensions::ToQivString(span); }

std::string QivStringLib::GetTimeStringFromSeconds(int seconds) {
  return Format("{0:00}:{1:00}", seconds / 60, seconds % 60);
}

// Unsigned, so too many digits wrap round and the result may be negative. No digits give 0.
int QivStringLib::GetNumber(std::string_view name) {
  uint32_t number = 0;
  for (const char character : name) {
    if (IsDigit(character)) number = number * 10 + static_cast<uint32_t>(character - '0');
  }
  return static_cast<int>(number);
}

std::string QivStringLib::RandomizeDays(std::string url, int resetDays) {
  if (url.empty()) return url;
  while (url.size() > 2 && (url.back() == '?' || url.back() == '&')) url.pop_back();
  const DateTime today = DateTime::Now();
  // Whole-number division, so resetDays must not be 0. With 7, days 1 to 6 give 00 and days 7 to
  // 13 give 01; a new month starts again with its own number.
  return url + (url.find('?') == std::string::npos ? "?" : "&") +
         Format("dtDay={0}{1:00}{2:00}", today.Year(), today.Month(), today.Day() / resetDays);
}

std::string QivStringLib::RemoveParams(const std::string& url) {
  const size_t mark = url.find('?');
  return mark == 0 ? url : url.substr(0, mark);
}

std::string QivStringLib::GetPath(const Ref<GameObject>& child, bool prependSceneName) {
  std::string path;
  for (const GameObject* at = child.Get(); at; at = at->Parent()) path.insert(0, at->Name() + ".");
  return prependSceneName ? Constants::Levels::GetActiveSceneName() + "." + path : path;
}

std::string QivStringLib::Truncate(const std::string& name, int maxLength) {
  std::string trimmed = Trimmed(name);
  if (Utf16::Length(trimmed) <= maxLength) return trimmed;
  // One unit beyond the limit is kept so that a word ending right at it survives: "Red blue" with
  // 3 becomes "Red ", then "Red".
  const std::string kept = Utf16::Cut(trimmed, 0, maxLength + 1);
  return kept.substr(0, kept.rfind(' '));
}

std::string QivStringLib::Break(const std::string& value, int maxCharPerLine) {
  std::string lines;
  for (const std::string& piece : Cut(value, maxCharPerLine)) lines += Trimmed(piece) + "\n";
  lines.pop_back();
  return lines;
}

void QivStringLib::PrintBigString(const std::string& name, const std::string& val) {
  const std::vector<std::string> pieces = Cut(val, MAX_PRINT);
  for (size_t i = 1; i <= pieces.size(); i++) {
    QivLog::Info(Format("{0}[{1}{2}] {3}", name, i, i == pieces.size() ? "-end" : "", pieces[i - 1]));
  }
}

// Two units pass without a lookup and an empty code without a log entry.
std::string QivStringLib::ConvertToISO2Country(const std::string& input) {
  const int length = Utf16::Length(input);
  if (length == 3) {
    if (const std::string code = Culture::TwoLetterCountry(input); !code.empty()) return code;
  }
  if (length != 0 && length != 2) QivLog::Error("Cannot find two country mapping for: " + input);
  return input;
}

std::string QivStringLib::ConvertToISO3Country(const std::string& input) {
  const int length = Utf16::Length(input);
  if (length == 2) {
    if (const std::string code = Culture::ThreeLetterCountry(input); !code.empty()) return code;
  }
  if (length != 0 && length != 3) QivLog::Error("Cannot find three country mapping for: " + input);
  return input;
}

bool QivStringLib::IsISO3CountryValid(const std::string& input) {
  const int length = Utf16::Length(input);
  return length == 3 || (length == 2 && !Culture::ThreeLetterCountry(input).empty());
}

std::string QivStringLib::SimpleName(const std::type_info& type) {
  static const std::pair<const std::type_info*, const char*> numbersAndTexts[] = {
      {&typeid(std::string), "String"}, {&typeid(int), "Int32"},     {&typeid(int64_t), "Int64"},
      {&typeid(float), "Single"},       {&typeid(double), "Double"}, {&typeid(bool), "Boolean"},
  };
  for (const auto& [known, name] : numbersAndTexts) {
    if (*known == type) return name;
  }
  const std::string name = engine::TypeName(type);
  // Without a colon, npos + 1 is 0 and the whole name stays.
  return name.substr(name.rfind(':') + 1);
}
