/*
 * Turns Json values into flags, numbers and colours, and colours back into Json. The scope decides
 * whether flags and numbers may come as texts; otherwise the accessors of Json check the kind, and
 * their JsonError passes through. What has the right kind but the wrong content ends in a
 * ReadError.
 */
#include "engine/records/Codec.h"

#include <charconv>
#include <cmath>

bool engine::ReadFlag(const Json& from, const ReadScope& scope) {
  if (!scope.HasOnlyTexts()) return from.AsBool();
  if (const auto flag = ParseBool(from.AsText())) return *flag;
  throw ReadError("true or false was expected");
}

int64_t engine::ReadWhole(const Json& from, int64_t lowest, int64_t highest, const ReadScope& scope) {
  int64_t number = 0;
  if (scope.HasOnlyTexts()) {
    const auto read = ParseWhole<int64_t>(from.AsText());
    if (!read) throw ReadError("a whole number was expected");
    number = *read;
  } else if (from.IsWhole()) {
    number = from.AsInt64();
  } else {
    const double decimal = from.AsDouble();
    // 3.0 reads as 3, while 3.5 is refused, as is NaN, which equals nothing. The bound stays just
    // below 2^53, past which a double can't tell all whole numbers apart.
    if (decimal != std::floor(decimal) || std::abs(decimal) > 9e15) throw ReadError("a whole number was expected");
    number = static_cast<int64_t>(decimal);
  }
  if (number < lowest || number > highest) throw ReadError("the number " + std::to_string(number) + " is out of range");
  return number;
}

uint64_t engine::ReadUnsigned(const Json& from, const ReadScope& scope) {
  // The parser keeps only numbers above INT64_MAX as uint64_t. The others go through ReadWhole,
  // whose lower bound of 0 turns negative ones away.
  if (const auto* large = std::get_if<uint64_t>(&from.Raw())) return *large;
  return static_cast<uint64_t>(ReadWhole(from, 0, INT64_MAX, scope));
}

double engine::ReadDecimal(const Json& from, const ReadScope& scope) {
  if (!from.IsText()) return from.AsDouble();
  const std::string& text = from.AsText();
  if (text == "NaN") return std::numeric_limits<double>::quiet_NaN();
  if (text == "Infinity" || text == "-Infinity") return text[0] == '-' ? -HUGE_VAL : HUGE_VAL;
  double number = 0;
  const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
  // The pointer must have reached the end, so "12x" is refused even where texts count as numbers.
  if (!scope.HasOnlyTexts() || read.ec != std::errc() || read.ptr != text.data() + text.size()) {
    throw ReadError("a number was expected");
  }
  return number;
}

void engine::ReadNumbers(const Json& from, float* numbers, int count) {
  if (static_cast<int>(from.Items().size()) != count) {
    throw ReadError("a list of " + std::to_string(count) + " numbers was expected");
  }
  for (int i = 0; i < count; i++) numbers[i] = static_cast<float>(from.Items()[static_cast<size_t>(i)].AsDouble());
}

Color engine::ReadColor(const Json& from) {
  Color color;
  if (from.IsArray()) {
    // Fills all four channels through the address of r, so they must stay adjacent floats in this
    // order.
    ReadNumbers(from, &color.r, 4);
    return color;
  }
  const std::string& text = from.AsText();
  uint32_t bits = 0;
  const char* const end = text.data() + text.size();
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#' ||
      std::from_chars(text.data() + 1, end, bits, 16).ptr != end) {
    throw ReadError("a colour such as #ff8800 or #ff8800cc was expected, not \"" + text + "\"");
  }
  // Six digits gain a full alpha: ff8800 becomes ff8800ff, and both forms share the shifts below.
  if (text.size() == 7) bits = bits << 8 | 0xff;
  const auto channel = [&](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255; };
  return {channel(24), channel(16), channel(8), channel(0)};
}

Json engine::WriteColor(Color color) {
  const float channels[] = {color.r, color.g, color.b, color.a};
  std::string text = "#";
  for (const float channel : channels) {
    const float scaled = channel * 255;
    // Two digits hold only whole 255ths. 0.5 * 255 is 127.5, so a colour with such a channel is
    // written as numbers and loses nothing.
    if (channel < 0 || channel > 1 || scaled != std::round(scaled))
      return Json::Array{color.r, color.g, color.b, color.a};
    static constexpr char digits[] = "0123456789abcdef";
    text += digits[static_cast<int>(scaled) >> 4];
    text += digits[static_cast<int>(scaled) & 15];
  }
  if (color.a == 1) text.resize(7);
  return text;
}
