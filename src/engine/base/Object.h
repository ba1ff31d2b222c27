#pragma once

#include <atomic>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>

// Thrown by the use of a reference whose object is gone or was never there.
class MissingReference : public std::runtime_error {
 public:
  explicit MissingReference(const std::type_info& type);
};

namespace engine {

// Slots outlive their objects, so that a reference can ask from any thread whether its object is still there.
struct LifeSlot {
  std::atomic<uint32_t> life{0};
  LifeSlot* nextFree = nullptr;
};

class Copying;
class World;

}  // namespace engine

// Everything that a Ref can point to: objects of the tree, components and assets.
class Object {
 public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  bool IsMissing() const { return slot == nullptr; }

 protected:
  // From here on every reference to this object reads as missing.
  void BecomeMissing();

 private:
  template <class T>
  friend class Ref;
  friend class engine::Copying;
  friend class engine::World;

  engine::LifeSlot* slot;
  uint32_t life;
  Object* counterpart = nullptr;  // this object's copy while a tree is being copied
};

// A checked handle: false once its object is destroyed, and `->` then throws instead of crashing.
// T may also be an interface that objects implement.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* to) : object(to) {
    if (!to) return;
    const Object* counted = Counted(to);
    if (counted && counted->slot) {
      slot = counted->slot;
      life = counted->life;
    }
  }
  template <class U>
  requires(std::convertible_to<U*, T*> && !std::same_as<U, T>) Ref(const Ref<U>& other)
      : object(other.object), slot(other.slot), life(other.life) {}

  explicit operator bool() const { return slot && slot->life.load(std::memory_order_acquire) == life; }
  // It once led somewhere, and that is gone.
  bool IsLost() const { return slot && !*this; }
  T* Get() const { return *this ? object : nullptr; }
  T* operator->() const {
    if (!*this) throw MissingReference(typeid(T));
    return object;
  }
  T& operator*() const { return *operator->(); }

  // For those who know what it leads to.
  template <class U>
  Ref<U> As() const {
    Ref<U> same;
    same.object = static_cast<U*>(object);
    same.slot = slot;
    same.life = life;
    return same;
  }

  // Missing references are all equal.
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }

 private:
  template <class U>
  friend class Ref;

  static const Object* Counted(T* to) {
    if constexpr (std::is_base_of_v<Object, T>) {
      return to;
    } else {
      return dynamic_cast<const Object*>(to);
    }
  }

  T* object = nullptr;
  engine::LifeSlot* slot = nullptr;
  uint32_t life = 0;
};

template <class T, class U>
Ref<T> RefCast(const Ref<U>& from) {
  return Ref<T>(dynamic_cast<T*>(from.Get()));
}

template <class T>
struct std::hash<Ref<T>> {
  size_t operator()(const Ref<T>& ref) const { return std::hash<T*>()(ref.Get()); }
};
