/*
 * Parses text and BSON into Json values, writes them out again and gives typed access to them.
 * Both parsers send nlohmann's events to a Builder, which fills the tree in place. Text is written
 * by a walk down the tree, while BSON goes by way of a copy in the library's own type. The
 * library's exceptions don't leave here: they become JsonError, which the typed accessors also
 * throw when a value is of another kind.
 */
#include "engine/records/Json.h"

#include <unicode/utf8.h>

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

namespace {

template <class T>
const T& Expect(const Json::Value& value, const char* what) {
  if (const T* found = std::get_if<T>(&value)) return *found;
  throw JsonError(std::string(what) + " was expected");
}

// Builds values while nlohmann's parser walks through the text.
class Builder : public nlohmann::json_sax<nlohmann::json> {
 public:
  Json root;
  std::string problem;

  bool null() override { return Put(nullptr); }
  bool boolean(bool flag) override { return Put(flag); }
  bool number_integer(number_integer_t number) override { return Put(static_cast<int64_t>(number)); }
  bool number_unsigned(number_unsigned_t number) override {
    // Numbers that fit are kept as int64_t, like the negative ones. This matters to ==, which
    // compares the kind as well: an int64_t 5 and a uint64_t 5 are not equal.
    if (number <= INT64_MAX) return Put(static_cast<int64_t>(number));
    return Put(static_cast<uint64_t>(number));
  }
  bool number_float(number_float_t number, const string_t&) override { return Put(number); }
  bool string(string_t& text) override { return Put(std::move(text)); }
  bool binary(binary_t&) override { return Refuse("plain bytes have no place here"); }
  bool start_object(std::size_t) override { return Open(Json::EmptyObject()); }
  bool key(string_t& name) override {
    // The name arrives before its value, so the entry is made with an empty Json, which Next hands
    // out when the value follows.
    open.back()->Entries().emplace_back().first = std::move(name);
    return true;
  }
  bool end_object() override { return open.pop_back(), true; }
  bool start_array(std::size_t) override { return Open(Json::EmptyArray()); }
  bool end_array() override { return open.pop_back(), true; }
  bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception& error) override {
    const std::string what = error.what();
    return Refuse(what.substr(what.find(' ') + 1));  // the library's own number in front helps nobody
  }

 private:
  // The root while nothing is open, a new item in the innermost list, or the value of the entry
  // that key() added last.
  Json& Next() {
    if (open.empty()) return root;
    if (open.back()->IsArray()) return open.back()->Items().emplace_back();
    return open.back()->Entries().back().second;
  }
  bool Put(Json value) { return Next() = std::move(value), true; }
  // Returning false stops the parser; ParseAs then throws with the problem as its message.
  bool Refuse(std::string why) { return problem = std::move(why), false; }
  bool Open(Json value) {
    constexpr size_t deepest = 500;  // what reads, writes and frees the value walks down to the bottom
    // A list or object at level 501 is refused; plain values inside level 500 still pass.
    if (open.size() == deepest) return Refuse("the text is nested too deeply");
    Json& next = Next();
    // Moved into the tree before its address is noted, so that the children go into the tree and
    // not into the parameter.
    next = std::move(value);
    open.push_back(&next);
    return true;
  }
  // The lists and objects not yet closed, outermost first. Only the innermost one grows, so
  // nothing that holds an open one moves and the pointers stay good.
  std::vector<Json*> open;
};

// A text that was cut inside a character must not make the whole file unreadable.
size_t CharacterLength(std::string_view text) {
  int32_t end = 0;
  UChar32 character;
  // Moves end past one character, or makes the character negative where the bytes are malformed.
  // Zero then tells AppendText to put a replacement there.
  U8_NEXT(text.data(), end, static_cast<int32_t>(text.size()), character);
  return character < 0 ? 0 : static_cast<size_t>(end);
}

void AppendText(std::string& to, const std::string& text) {
  static constexpr char digits[] = "0123456789abcdef";
  to += '"';
  for (size_t at = 0; at < text.size(); at++) {
    const char c = text[at];
    switch (c) {
      case '"':
        to += "\\\"";
        break;
      case '\\':
        to += "\\\\";
        break;
      case '\n':
        to += "\\n";
        break;
      case '\r':
        to += "\\r";
        break;
      case '\t':
        to += "\\t";
        break;
      case '\b':
        to += "\\b";
        break;
      case '\f':
        to += "\\f";
        break;
      default:
        // JSON allows no bare control characters. For 0x1b the last two digits are 0x1b >> 4 = 1
        // and 0x1b & 15 = 11, which is b.
        if (static_cast<unsigned char>(c) < 0x20) {
          to += "\\u00";
          to += digits[c >> 4];
          to += digits[c & 15];
        } else if (static_cast<unsigned char>(c) < 0x80) {
          to += c;
        } else if (const size_t length = CharacterLength(std::string_view(text).substr(at))) {
          to.append(text, at, length);
          // The loop itself takes the last step: three bytes mean 2 here and 1 there.
          at += length - 1;
        } else {
          // Gives up a single byte. A euro sign cut after two of its three bytes thus leaves two
          // replacements.
          to += "\ufffd";
        }
    }
  }
  to += '"';
}

// The shortest digits that read back to the same number, always recognisable as a decimal.
template <class T>
void AppendDecimal(std::string& to, T number) {
  if (!std::isfinite(number)) {
    // JSON has no such numbers, so they are written as texts, which engine::ReadDecimal turns
    // back.
    to += std::isnan(number) ? "\"NaN\"" : number > 0 ? "\"Infinity\"" : "\"-Infinity\"";
    return;
  }
  char digits[64];
  const double size = std::abs(static_cast<double>(number));
  // 0.25 stays 0.25, while 1e20 becomes 1E+20. Without these bounds a number such as 1e300 would
  // need more digits than the buffer holds.
  const bool plain = size == 0 || (size >= 1e-5 && size < 1e15);
  // The number goes in as a T: 0.1f gives 0.1, where the same value as a double would give
  // 0.10000000149011612.
  const auto end = std::to_chars(digits, digits + sizeof digits, number,
                                 plain ? std::chars_format::fixed : std::chars_format::scientific)
                       .ptr;
  std::string text(digits, end);
  if (const size_t exponent = text.find('e'); exponent != std::string::npos) text[exponent] = 'E';
  to += text;
  // The shortest digits of 5.0 are just 5, which would be read back as a whole number.
  if (text.find_first_of(".E") == std::string::npos) to += ".0";
}

void Append(std::string& to, const Json& json, bool indented, int depth) {
  const auto newLine = [&](int level) {
    if (!indented) return;
    to += '\n';
    to.append(static_cast<size_t>(level) * 2, ' ');
  };
  // A local struct can't use the variables of the function around it, so what it needs is handed
  // in as members.
  struct Visitor {
    std::string& to;
    bool indented;
    int depth;
    decltype(newLine)& line;

    void operator()(std::monostate) { to += "null"; }
    void operator()(bool flag) { to += flag ? "true" : "false"; }
    void operator()(int64_t number) { to += std::to_string(number); }
    void operator()(uint64_t number) { to += std::to_string(number); }
    void operator()(float number) { AppendDecimal(to, number); }
    void operator()(double number) { AppendDecimal(to, number); }
    void operator()(const std::string& text) { AppendText(to, text); }
    void operator()(const Json::Array& items) {
      to += '[';
      for (size_t i = 0; i < items.size(); i++) {
        if (i > 0) to += ',';
        line(depth + 1);
        Append(to, items[i], indented, depth + 1);
      }
      // An empty list stays [] on one line, even when indented.
      if (!items.empty()) line(depth);
      to += ']';
    }
    void operator()(const Json::Members& members) {
      to += '{';
      for (size_t i = 0; i < members.size(); i++) {
        if (i > 0) to += ',';
        line(depth + 1);
        AppendText(to, members[i].first);
        to += indented ? ": " : ":";
        Append(to, members[i].second, indented, depth + 1);
      }
      if (!members.empty()) line(depth);
      to += '}';
    }
  };
  std::visit(Visitor{to, indented, depth, newLine}, json.Raw());
}

Json ParseAs(std::string_view text, nlohmann::json::input_format_t format) {
  Builder builder;
  if (!nlohmann::json::sax_parse(text.begin(), text.end(), &builder, format)) throw JsonError(builder.problem);
  // A member isn't moved on return by itself; without std::move the whole tree would be copied.
  return std::move(builder.root);
}

// ordered_json keeps the members in their order, where the library's usual type would sort them by
// name.
nlohmann::ordered_json ForLibrary(const Json& json) {
  return std::visit(
      []<class T>(const T& value) -> nlohmann::ordered_json {
        if constexpr (std::is_same_v<T, std::monostate>) {
          return nullptr;
        } else if constexpr (std::is_same_v<T, Json::Array>) {
          auto items = nlohmann::ordered_json::array();
          for (const Json& item : value) items.push_back(ForLibrary(item));
          return items;
        } else if constexpr (std::is_same_v<T, Json::Members>) {
          auto members = nlohmann::ordered_json::object();
          for (const auto& [name, member] : value) members[name] = ForLibrary(member);
          return members;
        } else {
          return value;
        }
      },
      json.Raw());
}

}  // namespace

Json::Json() noexcept = default;
Json::Json(bool flag) : value(flag) {}
Json::Json(int64_t number) : value(number) {}
Json::Json(uint64_t number) : value(number) {}
Json::Json(float number) : value(number) {}
Json::Json(double number) : value(number) {}
Json::Json(std::string text) : value(std::move(text)) {}
Json::Json(Array items) : value(std::move(items)) {}
Json::Json(Members members) : value(std::move(members)) {}
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;

bool Json::operator==(const Json& other) const { return value == other.value; }

bool Json::AsBool() const { return Expect<bool>(value, "true or false"); }

// Takes int64_t alone: a parsed number above INT64_MAX is held as uint64_t and throws here.
int64_t Json::AsInt64() const { return Expect<int64_t>(value, "a whole number"); }

// Whole numbers count as decimals too, so 3 gives 3.0. Above 2^53 the cast may round.
double Json::AsDouble() const {
  if (const auto* whole = std::get_if<int64_t>(&value)) return static_cast<double>(*whole);
  if (const auto* large = std::get_if<uint64_t>(&value)) return static_cast<double>(*large);
  if (const auto* single = std::get_if<float>(&value)) return *single;
  return Expect<double>(value, "a number");
}

const std::string& Json::AsText() const { return Expect<std::string>(value, "a text"); }
const Json::Array& Json::Items() const { return Expect<Array>(value, "a list"); }
const Json::Members& Json::Entries() const { return Expect<Members>(value, "an object"); }
// Borrows the check of the const form. Casting const away is allowed because this form is called
// only on objects that aren't const.
Json::Array& Json::Items() { return const_cast<Array&>(std::as_const(*this).Items()); }
Json::Members& Json::Entries() { return const_cast<Members&>(std::as_const(*this).Entries()); }

const Json* Json::Find(std::string_view name) const {
  const Members* members = std::get_if<Members>(&value);
  if (!members) return nullptr;
  // Looks from the front, so the first of several equal names is found; the parser keeps them all.
  for (const Member& member : *members) {
    if (member.first == name) return &member.second;
  }
  return nullptr;
}

Json& Json::operator[](std::string_view name) {
  // A null turns into an object here, so a tree can be built by assignment alone. For any other
  // kind Find gives null and Entries() throws.
  if (IsNull()) value = Members();
  if (const Json* found = Find(name)) return const_cast<Json&>(*found);
  return Entries().emplace_back(std::string(name), Json()).second;
}

Json Json::Parse(std::string_view text) { return ParseAs(text, nlohmann::json::input_format_t::json); }

Json Json::ParseBson(std::string_view bytes) { return ParseAs(bytes, nlohmann::json::input_format_t::bson); }

std::string Json::ToBson() const {
  std::string bytes;
  try {
    // BSON has only objects at the top, so a list or plain value throws.
    nlohmann::ordered_json::to_bson(ForLibrary(*this), bytes);
  } catch (nlohmann::ordered_json::exception& error) {
    throw JsonError(error.what());
  }
  return bytes;
}

std::string Json::ToText(bool indented) const {
  std::string text;
  Append(text, *this, indented, 0);
  return text;
}
