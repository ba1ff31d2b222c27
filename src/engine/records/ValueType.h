#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/base/Object.h"
#include "engine/records/Json.h"

// How records are written; each member may have a rule of its own besides.
struct WriteRules {
  bool nulls = true;       // false leaves out members that are none
  bool enumNames = false;  // enumerations as their names, not as numbers; map keys are names always
  bool indented = false;   // over several lines, for people
};

// Says what could not be read and where: "Panel/Title/G2UText.prefix: a text was expected".
class ReadError : public std::runtime_error {
 public:
  explicit ReadError(std::string what) : std::runtime_error(what), message(std::move(what)) {}
  const char* what() const noexcept override { return message.c_str(); }
  void Inside(std::string_view place);

 private:
  std::string message;
  bool placed = false;
};

namespace engine {

std::shared_ptr<void> Own(void* made, void (*destroy)(void*));

// What make_shared gives, at a fraction of the compiler's work for each type.
template <class T>
std::shared_ptr<void> MakeAny() {
  return Own(new T(), [](void* made) { delete static_cast<T*>(made); });
}

class Copying {
 public:
  // What a reference inside a copied tree has to point to: the copy of its object, or the same object when that one was
  // not copied.
  static Object* Counterpart(Object* original);

 protected:
  static void Pair(Object* original, Object* copy) { original->counterpart = copy; }
  static void Forget(Object* original) { original->counterpart = nullptr; }
};

}  // namespace engine

// Where the references in a file lead: objects and components of the same file by path, assets by name.
class ReadScope {
 public:
  virtual ~ReadScope() = default;
  // The object or component that the reference names and that fits; throws ReadError when there is none.
  virtual Object* Find(const std::string& reference, bool (*fits)(Object*), const std::type_info& wanted);
  // Files written by hand: a name that the record doesn't have is an error there, and a list takes the place of what
  // construction has filled.
  virtual bool IsStrict() const { return false; }
  // XML knows only texts: numbers and flags have to be read from them.
  virtual bool HasOnlyTexts() const { return false; }
  // The scope for texts that hold no references, such as saved records.
  static ReadScope& None();
};

// How the values of one type are read, written, copied and compared, whatever holds them.
class ValueType {
 public:
  virtual ~ValueType() = default;
  virtual const std::type_info& Type() const = 0;
  virtual void Write(const void* value, Json& to, const WriteRules& rules) const = 0;
  virtual void Read(void* value, const Json& from, ReadScope& scope) const = 0;  // throws ReadError
  virtual void Copy(void* to, const void* from) const = 0;
  virtual std::shared_ptr<void> Make() const = 0;
  // Whether the value is what Make gives: zero, false, none, empty.
  virtual bool IsZero(const void* value) const = 0;
  // What a list holds or a shared record is; none for all else.
  virtual const ValueType* Inner() const = 0;
};
