/*
 * Maps C++ types to Json and back, with one Codec specialization for each kind of type. The codecs
 * of lists, maps and optionals call the codec of what they hold, so a nested value is walked type
 * by type, and an error collects its place on the way out. ValueTypeFor puts a codec behind void
 * pointers, and ValueTypeOf hands out one such object per type, so that code which knows only a
 * ValueType can still read, write and copy. The codec is chosen at compile time: a type without
 * one doesn't compile where its codec is needed.
 */
#pragma once

#include <array>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <cstdlib>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Lists.h"
#include "engine/base/Math.h"
#include "engine/base/Strings.h"
#include "engine/records/EnumNames.h"
#include "engine/records/ValueType.h"

// How the values of one C++ type look in a file. A type of its own gets a Codec of its own:
//   static void Write(const T&, Json&, const WriteRules&);  static void Read(T&, const Json&, ReadScope&);
// and, when it holds references or must not be assigned,  static void Copy(T& to, const T& from);
template <class T>
struct Codec;

// Gives the one ValueType of T.
template <class T>
const ValueType& ValueTypeOf();

namespace engine {

bool ReadFlag(const Json& from, const ReadScope& scope);
int64_t ReadWhole(const Json& from, int64_t lowest, int64_t highest, const ReadScope& scope = ReadScope::None());
uint64_t ReadUnsigned(const Json& from, const ReadScope& scope);
double ReadDecimal(const Json& from, const ReadScope& scope = ReadScope::None());
// There must be room for count floats at numbers. A list of another length is refused before
// anything is written there.
void ReadNumbers(const Json& from, float* numbers, int count);
Color ReadColor(const Json& from);
Json WriteColor(Color color);
// Runs a part of a read; an error in it names the place.
template <class Place, class F>
void ReadInside(const Place& place, F read) {
  // Nested calls each add their own place while the error travels outwards; an index such as 2
  // becomes [2], a name goes in as it is. A JsonError is replaced by a ReadError with the same
  // message, because that is the one with room for a place, and the calls further out then add
  // theirs to it.
  try {
    read();
  } catch (ReadError& error) {
    if constexpr (std::is_integral_v<Place>) {
      error.Inside("[" + std::to_string(place) + "]");
    } else {
      error.Inside(place);
    }
    throw;
  } catch (JsonError& error) {
    ReadError placed(error.what());
    if constexpr (std::is_integral_v<Place>) {
      placed.Inside("[" + std::to_string(place) + "]");
    } else {
      placed.Inside(place);
    }
    throw placed;
  }
}

// Asks at compile time whether the codec has a Copy and assigns otherwise. Containers call this
// for what they hold, so that a reference deep inside them still gets the Copy of its own codec.
template <class T>
void CopyValue(T& to, const T& from) {
  if constexpr (requires { Codec<T>::Copy(to, from); }) {
    Codec<T>::Copy(to, from);
  } else {
    to = from;
  }
}

}  // namespace engine

template <>
struct Codec<bool> {
  static void Write(bool value, Json& to, const WriteRules&) { to = value; }
  static void Read(bool& value, const Json& from, ReadScope& scope) { value = engine::ReadFlag(from, scope); }
};

// bool is an integral type too, but its full specialization above is preferred to this constrained
// one.
template <class T>
requires std::is_integral_v<T>
struct Codec<T> {
  static void Write(T value, Json& to, const WriteRules&) {
    // Only an unsigned type of eight bytes can exceed int64_t, so it alone takes the way through
    // uint64_t, here and in Read.
    if constexpr (std::is_unsigned_v<T> && sizeof(T) == 8) {
      to = static_cast<uint64_t>(value);
    } else {
      to = static_cast<int64_t>(value);
    }
  }
  static void Read(T& value, const Json& from, ReadScope& scope) {
    if constexpr (std::is_unsigned_v<T> && sizeof(T) == 8) {
      value = engine::ReadUnsigned(from, scope);
    } else {
      using Limits = std::numeric_limits<T>;
      // The limits of T bound what is accepted: for a uint8_t 255 is read, while 256 throws
      // instead of wrapping round to 0.
      value = static_cast<T>(engine::ReadWhole(from, Limits::min(), Limits::max(), scope));
    }
  }
};

template <class T>
requires std::is_floating_point_v<T>
struct Codec<T> {
  static void Write(T value, Json& to, const WriteRules&) { to = value; }
  static void Read(T& value, const Json& from, ReadScope& scope) {
    const double read = engine::ReadDecimal(from, scope);
    value = static_cast<T>(read);
    // As a float, 1e300 turns infinite and is refused. An infinity that stood in the file as such
    // passes.
    if (std::isinf(value) && !std::isinf(read)) throw ReadError("the number is out of range");
  }
};

template <>
struct Codec<std::string> {
  static void Write(const std::string& value, Json& to, const WriteRules&) { to = value; }
  // A missing text and an empty one are the same, except where the member is optional.
  static void Read(std::string& value, const Json& from, ReadScope&) { value = from.IsNull() ? "" : from.AsText(); }
};

template <>
struct Codec<Json> {
  static void Write(const Json& value, Json& to, const WriteRules&) { to = value; }
  static void Read(Json& value, const Json& from, ReadScope&) { value = from; }
};

// Written as numbers or names; read from both.
template <class T>
requires std::is_enum_v<T>
struct Codec<T> {
  static void Write(T value, Json& to, const WriteRules& rules) {
    if (rules.enumNames) {
      to = EnumName(value);
    } else {
      to = static_cast<int64_t>(value);
    }
  }
  static void Read(T& value, const Json& from, ReadScope& scope) {
    if (!from.IsText()) {
      // A number is cast without a look at the names, so a value that has none is kept rather than
      // refused.
      int number = 0;
      Codec<int>::Read(number, from, scope);
      value = static_cast<T>(number);
    } else if (const auto named = EnumFromName<T>(from.AsText(), true)) {
      value = *named;
    } else {
      throw ReadError("\"" + from.AsText() + "\" is not one of the names");
    }
  }
};

template <>
struct Codec<Vector2> {
  static void Write(Vector2 v, Json& to, const WriteRules&) { to = Json::Array{v.x, v.y}; }
  // Writes through the address of the first member, so x and y must stay adjacent floats in this
  // order. Vector3, Rect and Margins below depend on the same.
  static void Read(Vector2& v, const Json& from, ReadScope&) { engine::ReadNumbers(from, &v.x, 2); }
};

template <>
struct Codec<Vector3> {
  static void Write(Vector3 v, Json& to, const WriteRules&) { to = Json::Array{v.x, v.y, v.z}; }
  static void Read(Vector3& v, const Json& from, ReadScope&) { engine::ReadNumbers(from, &v.x, 3); }
};

template <>
struct Codec<Rect> {
  static void Write(Rect r, Json& to, const WriteRules&) { to = Json::Array{r.x, r.y, r.width, r.height}; }
  static void Read(Rect& r, const Json& from, ReadScope&) { engine::ReadNumbers(from, &r.x, 4); }
};

// Left, top, right, bottom.
template <>
struct Codec<Margins> {
  static void Write(Margins m, Json& to, const WriteRules&) { to = Json::Array{m.left, m.top, m.right, m.bottom}; }
  static void Read(Margins& m, const Json& from, ReadScope&) { engine::ReadNumbers(from, &m.left, 4); }
};

// "#rrggbb" or "#rrggbbaa"; four numbers where a channel lies outside 0 to 1.
template <>
struct Codec<Color> {
  static void Write(Color color, Json& to, const WriteRules&) { to = engine::WriteColor(color); }
  static void Read(Color& color, const Json& from, ReadScope&) { color = engine::ReadColor(from); }
};

// Lists that construction has filled are appended to, except in files written by hand.
template <class T>
struct ListCodec {
  using Inner = typename T::value_type;
  static void Write(const T& list, Json& to, const WriteRules& rules) {
    Json::Array items;
    items.reserve(list.size());
    for (const auto& item : list) Codec<typename T::value_type>::Write(item, items.emplace_back(), rules);
    to = std::move(items);
  }
  static void Read(T& list, const Json& from, ReadScope& scope) {
    if (from.IsNull() || scope.IsStrict()) list.clear();
    if (from.IsNull()) return;
    size_t index = 0;
    for (const Json& item : from.Items()) {
      // The index counts the items in the file, not those in the list, which may already hold some
      // from construction.
      engine::ReadInside(index++, [&] {
        // Appended only once it has been read in full: an item that fails adds nothing, but those
        // before it stay in the list.
        typename T::value_type value{};
        Codec<typename T::value_type>::Read(value, item, scope);
        list.push_back(std::move(value));
      });
    }
  }
  static void Copy(T& to, const T& from) {
    to.clear();
    to.reserve(from.size());
    for (const auto& item : from) {
      // Assigning the whole list would leave references in it leading to the originals, so each
      // item goes through CopyValue.
      typename T::value_type value{};
      engine::CopyValue<typename T::value_type>(value, item);
      to.push_back(std::move(value));
    }
  }
};
template <class T>
struct Codec<std::vector<T>> : ListCodec<std::vector<T>> {};
template <class T>
struct Codec<List<T>> : ListCodec<List<T>> {};

// An array has a fixed length: what is read replaces it from the front.
template <class T, size_t count>
struct Codec<std::array<T, count>> {
  static void Write(const std::array<T, count>& array, Json& to, const WriteRules& rules) {
    Json::Array items;
    for (const T& item : array) Codec<T>::Write(item, items.emplace_back(), rules);
    to = std::move(items);
  }
  static void Read(std::array<T, count>& array, const Json& from, ReadScope& scope) {
    // Checked before the first item is read, so array[i] below stays within bounds. Fewer items
    // are fine; the elements past them keep what they had.
    if (from.Items().size() > count) throw ReadError("at most " + std::to_string(count) + " items were expected");
    for (size_t i = 0; i < from.Items().size(); i++) {
      engine::ReadInside(i, [&] { Codec<T>::Read(array[i], from.Items()[i], scope); });
    }
  }
  static void Copy(std::array<T, count>& to, const std::array<T, count>& from) {
    for (size_t i = 0; i < count; i++) engine::CopyValue(to[i], from[i]);
  }
};

template <class T>
struct Codec<std::optional<T>> {
  static void Write(const std::optional<T>& value, Json& to, const WriteRules& rules) {
    if (value) {
      Codec<T>::Write(*value, to, rules);
    } else {
      to = nullptr;
    }
  }
  static void Read(std::optional<T>& value, const Json& from, ReadScope& scope) {
    if (from.IsNull()) {
      value.reset();
    } else {
      // A value that is already there is read into, not replaced, so a list inside may be appended
      // to. An empty optional gets a new T first, and stays filled if the read then throws.
      Codec<T>::Read(value ? *value : value.emplace(), from, scope);
    }
  }
};

namespace engine {

// Map keys are texts: numbers in digits, enumerations by name.
template <class Key>
std::string KeyText(const Key& key) {
  if constexpr (std::is_enum_v<Key>) {
    return EnumName(key);
  } else if constexpr (std::is_integral_v<Key>) {
    return std::to_string(key);
  } else {
    return key;
  }
}

// Undoes KeyText. An enumeration is looked up by its exact name and then by digits, because
// EnumName gives digits for a value without a name: a nameless 7 is written as "7" and comes back
// as 7.
template <class Key>
Key ReadKey(const std::string& text) {
  if constexpr (std::is_enum_v<Key>) {
    if (const auto named = EnumFromName<Key>(text)) return *named;
    if (const auto number = ParseWhole<int>(text)) return static_cast<Key>(*number);
    throw ReadError("\"" + text + "\" is not one of the names");
  } else if constexpr (std::is_integral_v<Key>) {
    if (const auto number = ParseWhole<Key>(text)) return *number;
    throw ReadError("\"" + text + "\" is not a whole number");
  } else {
    return text;
  }
}

}  // namespace engine

// Entries that construction has made stay and are read into, except in files written by hand.
template <class Key, class Value>
struct Codec<Dictionary<Key, Value>> {
  static void Write(const Dictionary<Key, Value>& map, Json& to, const WriteRules& rules) {
    Json::Members members;
    for (const auto& [key, value] : map) {
      // The member is added with an empty Json, and the value is then written straight into it,
      // which spares a copy of what may be a large tree.
      Codec<Value>::Write(value, members.emplace_back(engine::KeyText(key), Json()).second, rules);
    }
    to = std::move(members);
  }
  static void Read(Dictionary<Key, Value>& map, const Json& from, ReadScope& scope) {
    if (from.IsNull() || scope.IsStrict()) map.Clear();
    if (from.IsNull()) return;
    for (const auto& [name, item] : from.Entries()) {
      engine::ReadInside(name, [&] {
        Value value{};
        Codec<Value>::Read(value, item, scope);
        // Both value and key are complete before Set is called, so an entry that fails in either
        // doesn't change the map. Those before it stay.
        map.Set(engine::ReadKey<Key>(name), std::move(value));
      });
    }
  }
  static void Copy(Dictionary<Key, Value>& to, const Dictionary<Key, Value>& from) {
    to.Clear();
    for (const auto& [key, value] : from) {
      Value copied{};
      engine::CopyValue(copied, value);
      to.Set(key, std::move(copied));
    }
  }
};

// References: a path inside the file ("Panel/Title"), or an asset's name after "@" ("@popups/UnlockUI").
template <class T>
struct Codec<Ref<T>> {
  // sizeof doesn't compile for a class that is only declared, and the dynamic_cast in Read needs
  // the complete class. This gives a readable message instead.
  static_assert(
      requires { sizeof(T); }, "include the header of the class that this reference leads to");

  static void Write(const Ref<T>&, Json& to, const WriteRules&) { to = nullptr; }
  static void Read(Ref<T>& value, const Json& from, ReadScope& scope) {
    if (from.IsNull()) {
      value = nullptr;
    } else {
      Object* found = scope.Find(
          from.AsText(), [](Object* object) { return dynamic_cast<T*>(object) != nullptr; }, typeid(T));
      // dynamic_cast gives null for a null pointer and for an object of another class, so both end
      // as an empty reference.
      value = dynamic_cast<T*>(found);
    }
  }
  static void Copy(Ref<T>& to, const Ref<T>& from) {
    // The copy leads to the same object as the original at first. It is turned only if Counterpart
    // knows another object for that one; otherwise both go on sharing it.
    to = from;
    T* original = from.Get();
    if (!original) return;
    Object* object;
    // A T that derives from Object converts by itself. For another class, such as an interface,
    // the Object has to be found at run time, which needs T to have a virtual function.
    if constexpr (std::is_base_of_v<Object, T>) {
      object = original;
    } else {
      object = dynamic_cast<Object*>(original);
    }
    if (Object* copy = engine::Copying::Counterpart(object); copy && copy != object) to = dynamic_cast<T*>(copy);
  }
};

namespace engine {

// Has no fields, so one object serves all values of T. The casts from void are unchecked: callers
// must pass pointers to a T and to nothing else.
template <class T>
class ValueTypeFor final : public ValueType {
 public:
  const std::type_info& Type() const override { return typeid(T); }
  void Write(const void* value, Json& to, const WriteRules& rules) const override {
    Codec<T>::Write(*static_cast<const T*>(value), to, rules);
  }
  void Read(void* value, const Json& from, ReadScope& scope) const override {
    Codec<T>::Read(*static_cast<T*>(value), from, scope);
  }
  void Copy(void* to, const void* from) const override {
    CopyValue(*static_cast<T*>(to), *static_cast<const T*>(from));
  }
  std::shared_ptr<void> Make() const override { return engine::MakeAny<T>(); }
  bool IsZero(const void* value) const override {
    const T& own = *static_cast<const T*>(value);
    // The first question that T can answer decides. An optional that holds 0 is therefore not
    // zero, nor is a std::array of three zeros, whose empty() looks only at its length. Numbers
    // and flags are compared with T{}, and a type without == never counts as zero.
    if constexpr (requires { own.empty(); }) {
      return own.empty();
    } else if constexpr (requires { own.IsEmpty(); }) {
      return own.IsEmpty();
    } else if constexpr (requires { own.has_value(); }) {
      return !own.has_value();
    } else if constexpr (std::equality_comparable<T>) {
      return own == T{};
    } else {
      return false;
    }
  }
  const ValueType* Inner() const override {
    // ListCodec names an Inner, so a vector or List gives the type of its items. Codecs without
    // that name, such as those of Dictionary and std::array, give null.
    if constexpr (requires { typename Codec<T>::Inner; }) {
      return &ValueTypeOf<typename Codec<T>::Inner>();
    } else {
      return nullptr;
    }
  }
};

}  // namespace engine

template <class T>
const ValueType& ValueTypeOf() {
  // Made at the first call and kept until the program ends, so pointers to it, such as those that
  // Inner returns, may be stored.
  static const engine::ValueTypeFor<T> type;
  return type;
}
