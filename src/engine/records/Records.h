#pragma once

#include <string>
#include <string_view>

#include "engine/records/Members.h"

namespace engine {

// The value of a JSON text. An empty text is null.
Json ParseRecord(std::string_view text);

std::string ToXml(const Json& json, const std::string& name);
Json ParseXml(std::string_view text);

}  // namespace engine

// Saved and sent records as texts: anything that has a Codec, from a number to a Shared record and lists of them.
// Whatever cannot be written or read throws a std::runtime_error that says what and where.
class Records {
 public:
  // Compact, with nulls and with numbers for enumerations unless the rules say otherwise.
  template <class T>
  static std::string ToText(const T& value, const WriteRules& rules = {}) {
    return Written(value, rules).ToText(rules.indented);
  }

  // "null" and the empty text give no record where T can be none, an empty list, dictionary or text, and an error else.
  template <class T>
  static T FromText(std::string_view text) {
    return Made<T>(engine::ParseRecord(text));
  }

  // Sets the members that the text names. The record stays as it is when anything in the text is wrong.
  template <Described T>
  static void Fill(T& record, std::string_view text) {
    const Json from = Json::Parse(text);
    Made<T>(from);
    Codec<T>::Read(record, from, ReadScope::None());
  }

  // Binary JSON. Only records and dictionaries have this form.
  template <class T>
  static std::string ToBson(const T& value) {
    return Written(value, {}).ToBson();
  }
  template <class T>
  static T FromBson(std::string_view bytes) {
    return Made<T>(Json::ParseBson(bytes));
  }

  // One element a member, named like it; the items of a list are elements named "item". What is none is left out.
  template <Described T>
  static std::string ToXml(const T& value) {
    return engine::ToXml(Written(value, {.nulls = false, .enumNames = true}), engine::TypeName(typeid(T)));
  }
  template <Described T>
  static T FromXml(std::string_view text) {
    struct : ReadScope {
      bool HasOnlyTexts() const override { return true; }
    } scope;
    return Made<T>(engine::ParseXml(text), scope);
  }

 private:
  template <class T>
  static Json Written(const T& value, const WriteRules& rules) {
    Json json;
    Codec<T>::Write(value, json, rules);
    return json;
  }
  template <class T>
  static T Made(const Json& from, ReadScope& scope = ReadScope::None()) {
    T value{};
    Codec<T>::Read(value, from, scope);
    return value;
  }
};
