#pragma once

#include <bit>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/base/TypeName.h"
#include "engine/records/Codec.h"

#define ENGINE_JOIN_(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN_(a, b)

template <class T>
class Members;

// A record, a value in a template or a component: it lists its own members once, in
//   static void Describe(Members<T>& members);
template <class T>
concept Described = requires {
  &T::Describe;
};

namespace engine {

enum class WhenWritten { Always, NotNull, NotDefault };

struct MemberInfo {
  std::string name;
  const ValueType* type = nullptr;
  std::function<void*(void*)> at;  // none for computed members, which are written and never read
  std::function<void(const void*, Json&, const WriteRules&)> compute;
  WhenWritten when = WhenWritten::Always;
};

struct OperationInfo {
  std::string name;
  const ValueType* argument = nullptr;  // none for operations without one
  std::function<void(void*, const void*)> call;
};

// The one list of what a type has, for files, copies and widget events alike.
class TypeInfo {
 public:
  std::string name;
  std::vector<MemberInfo> members;
  std::vector<OperationInfo> operations;
  std::shared_ptr<void> (*make)() = nullptr;

  // Names are found whatever their case.
  const MemberInfo* FindMember(std::string_view name) const;
  const OperationInfo* FindOperation(std::string_view name) const;

  void Write(const void* record, Json& to, const WriteRules& rules) const;
  // Unknown names are skipped, except where the scope is strict.
  void Read(void* record, const Json& from, ReadScope& scope) const;
  void ReadMember(void* record, const std::string& member, const Json& from, ReadScope& scope) const;
  void Copy(void* to, const void* from) const;

  // A derived record is written whole even where only its base is named.
  static void Remember(std::type_index type, const TypeInfo& info);
  static const TypeInfo* Find(std::type_index type);

  // Members and operations of all types pass through these as those of Any, so that each costs the compiler one small
  // function. A member of a base that is listed again takes the old one's place.
  struct Any {};
  using AnyMember = char Any::*;
  using AnyOperation = void (Any::*)();
  MemberInfo& AddMember(std::string_view memberName, const ValueType& type, AnyMember member,
                        void* (*locate)(void*, AnyMember));
  MemberInfo& AddComputed(std::string_view memberName, AnyOperation getter,
                          void (*write)(const void*, AnyOperation, Json&, const WriteRules&));
  void AddOperation(std::string_view operationName, const ValueType* argument, AnyOperation operation,
                    void (*call)(void*, AnyOperation, const void*));
  void Inherit(const TypeInfo& base, void* (*toBase)(void*));

 private:
  MemberInfo& Add(std::string_view memberName);
};

}  // namespace engine

template <class T>
const engine::TypeInfo& TypeOf();

// What Describe fills:
//   members("lives", &Wallet::lives).NotDefault();
//   members.Operation("Close", &Popup::Close);
template <class T>
class Members {
 public:
  using Listed = T;

  explicit Members(engine::TypeInfo& info) : info(info) {}

  class Rules {
   public:
    explicit Rules(engine::MemberInfo& member) : member(member) {}
    Rules& NotNull() { return member.when = engine::WhenWritten::NotNull, *this; }
    // Left out while it is zero, false, none or empty, whatever construction gives it; left out, it is read as that.
    Rules& NotDefault() { return member.when = engine::WhenWritten::NotDefault, *this; }

   private:
    engine::MemberInfo& member;
  };

  template <class Owner, class Value>
  requires(!std::is_function_v<Value>) Rules operator()(std::string_view name, Value Owner::*member) {
    return Rules(info.AddMember(name, ValueTypeOf<Value>(), reinterpret_cast<AnyMember>(member),
                                [](void* record, AnyMember any) -> void* {
                                  return &(static_cast<T*>(record)->*reinterpret_cast<Value Owner::*>(any));
                                }));
  }

  // Written like a member, ignored on reading.
  template <class Owner, class Value>
  Rules Computed(std::string_view name, Value (Owner::*getter)() const) {
    return Rules(info.AddComputed(name, std::bit_cast<AnyOperation>(getter),
                                  [](const void* record, AnyOperation any, Json& to, const WriteRules& rules) {
                                    const auto get = std::bit_cast<decltype(getter)>(any);
                                    Codec<std::decay_t<Value>>::Write((static_cast<const T*>(record)->*get)(), to,
                                                                      rules);
                                  }));
  }

  // The members and operations of a base come first; one that is listed again replaces the base's.
  template <class Base>
  void Inherit() {
    info.Inherit(TypeOf<Base>(), [](void* record) -> void* { return static_cast<Base*>(static_cast<T*>(record)); });
  }

  // Something that widget events, clips and delayed calls in templates can name.
  template <class Owner, class Result>
  void Operation(std::string_view name, Result (Owner::*operation)()) {
    info.AddOperation(name, nullptr, std::bit_cast<AnyOperation>(operation),
                      [](void* object, AnyOperation any, const void*) {
                        (static_cast<T*>(object)->*std::bit_cast<decltype(operation)>(any))();
                      });
  }
  template <class Owner, class Result, class Argument>
  void Operation(std::string_view name, Result (Owner::*operation)(Argument)) {
    using Value = std::decay_t<Argument>;
    info.AddOperation(
        name, &ValueTypeOf<Value>(), std::bit_cast<AnyOperation>(operation),
        [](void* object, AnyOperation any, const void* argument) {
          (static_cast<T*>(object)->*std::bit_cast<decltype(operation)>(any))(*static_cast<const Value*>(argument));
        });
  }

 private:
  using AnyMember = engine::TypeInfo::AnyMember;
  using AnyOperation = engine::TypeInfo::AnyOperation;

  engine::TypeInfo& info;
};

namespace engine {

template <class Owner>
Owner* DescribedBy(void (*)(Members<Owner>&));

// What a component class has from its base; set where the class is registered.
template <class T>
inline void (*inheritBase)(Members<T>&) = nullptr;

}  // namespace engine

template <class T>
const engine::TypeInfo& TypeOf() {
  using Owner = std::remove_pointer_t<decltype(engine::DescribedBy(&T::Describe))>;
  static const engine::TypeInfo* const info = [] {
    auto* made = new engine::TypeInfo;
    made->name = engine::TypeName(typeid(T));
    if constexpr (std::is_default_constructible_v<T> && !std::is_base_of_v<Object, T>) {
      made->make = engine::MakeAny<T>;
    }
    Members<T> members(*made);
    if constexpr (std::is_same_v<Owner, T>) {
      if (engine::inheritBase<T>) engine::inheritBase<T>(members);
      T::Describe(members);
    } else {  // nothing of its own
      members.template Inherit<Owner>();
    }
    engine::TypeInfo::Remember(typeid(T), *made);
    return made;
  }();
  return *info;
}

template <Described T>
struct Codec<T> {
  static void Write(const T& record, Json& to, const WriteRules& rules) { TypeOf<T>().Write(&record, to, rules); }
  static void Read(T& record, const Json& from, ReadScope& scope) { TypeOf<T>().Read(&record, from, scope); }
  static void Copy(T& to, const T& from) { TypeOf<T>().Copy(&to, &from); }
};

namespace engine {

// Stands while a shared record is written; throws when the record turns out to hold itself.
class BeingWritten {
 public:
  explicit BeingWritten(const void* record);
  ~BeingWritten();
  BeingWritten(const BeingWritten&) = delete;

 private:
  const void* record;
  const BeingWritten* outer;
};

}  // namespace engine

template <class T>
struct SharedCodec {
  using Record = typename T::element_type;
  using Inner = Record;
  static void Write(const T& record, Json& to, const WriteRules& rules) {
    if (!record) {
      to = nullptr;
      return;
    }
    const engine::BeingWritten guard(record.get());
    if constexpr (std::is_polymorphic_v<Record>) {
      if (const auto* derived = engine::TypeInfo::Find(typeid(*record.get()))) {
        return derived->Write(dynamic_cast<const void*>(record.get()), to, rules);
      }
    }
    Codec<Record>::Write(*record.get(), to, rules);
  }
  static void Read(T& record, const Json& from, ReadScope& scope) {
    if (from.IsNull()) {
      record = nullptr;
      return;
    }
    if (!record) record = std::make_shared<Record>();
    Codec<Record>::Read(*record.get(), from, scope);
  }
  // Each copy of a tree has records of its own.
  static void Copy(T& to, const T& from) {
    to = nullptr;
    if (!from) return;
    if constexpr (std::is_polymorphic_v<Record>) {
      const auto* derived = engine::TypeInfo::Find(typeid(*from.get()));
      if (derived && derived->make) {
        const auto* whole = static_cast<const std::byte*>(dynamic_cast<const void*>(from.get()));
        const ptrdiff_t part = reinterpret_cast<const std::byte*>(from.get()) - whole;
        const std::shared_ptr<void> made = derived->make();
        derived->Copy(made.get(), whole);
        to = std::shared_ptr<Record>(made, reinterpret_cast<Record*>(static_cast<std::byte*>(made.get()) + part));
        return;
      }
    }
    to = std::make_shared<Record>();
    engine::CopyValue<Record>(*to.get(), *from.get());
  }
};
template <class T>
struct Codec<std::shared_ptr<T>> : SharedCodec<std::shared_ptr<T>> {};
template <class T>
struct Codec<Shared<T>> : SharedCodec<Shared<T>> {};
