#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// A JSON value as it stands in a text: members keep their order, whole numbers and the two kinds of decimals stay
// apart.
class Json {
 public:
  using Array = std::vector<Json>;
  using Member = std::pair<std::string, Json>;
  using Members = std::vector<Member>;

  Json() noexcept;
  Json(std::nullptr_t) : Json() {}
  Json(bool flag);
  Json(int number) : Json(static_cast<int64_t>(number)) {}
  Json(int64_t number);
  Json(uint64_t number);
  Json(float number);
  Json(double number);
  Json(std::string text);
  Json(std::string_view text) : Json(std::string(text)) {}
  Json(const char* text) : Json(std::string(text)) {}
  Json(Array items);
  Json(Members members);
  // In the source, since the compiler would make all of a variant's again for each folder of the game.
  Json(const Json&);
  Json(Json&&) noexcept;
  Json& operator=(const Json&);
  Json& operator=(Json&&) noexcept;
  ~Json();

  static Json EmptyArray() { return Array(); }
  static Json EmptyObject() { return Members(); }

  bool IsNull() const { return Is<std::monostate>(); }
  bool IsBool() const { return Is<bool>(); }
  bool IsWhole() const { return Is<int64_t>() || Is<uint64_t>(); }
  bool IsNumber() const { return IsWhole() || Is<double>() || Is<float>(); }
  bool IsText() const { return Is<std::string>(); }
  bool IsArray() const { return Is<Array>(); }
  bool IsObject() const { return Is<Members>(); }

  // Each throws JsonError when the value is of another kind.
  bool AsBool() const;
  int64_t AsInt64() const;
  double AsDouble() const;
  const std::string& AsText() const;
  const Array& Items() const;
  const Members& Entries() const;
  Array& Items();
  Members& Entries();

  // A member of an object, or none.
  const Json* Find(std::string_view name) const;
  // A member that is made when it is missing; null becomes an object.
  Json& operator[](std::string_view name);

  // Throws JsonError with line and column.
  static Json Parse(std::string_view text);
  std::string ToText(bool indented = false) const;
  // The binary form. Only objects can stand at its top.
  static Json ParseBson(std::string_view bytes);
  std::string ToBson() const;

  bool operator==(const Json&) const;

  using Value = std::variant<std::monostate, bool, int64_t, uint64_t, float, double, std::string, Array, Members>;
  const Value& Raw() const { return value; }

 private:
  template <class T>
  bool Is() const {
    return std::holds_alternative<T>(value);
  }
  Value value;
};

class JsonError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};
