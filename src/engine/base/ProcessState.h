#pragma once

#include <atomic>
#include <type_traits>
#include <utility>

namespace engine {

// What Static variables have in common: the list that a new start of the game empties.
class ProcessState {
 public:
  // Every Static forgets its value, the youngest first, so that the game can start again in this process.
  static void Reset();

 protected:
  constexpr ProcessState() = default;
  ~ProcessState() = default;
  void* Create(void* (*make)(), void (*destroy)(void*));

  std::atomic<void*> value{nullptr};

 private:
  void (*forget)(void*) = nullptr;
};

}  // namespace engine

// A variable that lives as long as the process and yet starts afresh with each start of the game.
// All process-wide state is declared through it: `static inline Static<int, 5> lives;`
template <class T, auto... initial>
class Static final : engine::ProcessState {
 public:
  constexpr Static() = default;
  Static(const Static&) = delete;

  T& operator*() { return Get(); }
  T* operator->() { return &Get(); }
  operator T&() { return Get(); }
  explicit operator bool() requires(std::is_convertible_v<T&, bool> && !std::is_same_v<T, bool>) {
    return static_cast<bool>(Get());
  }
  template <class U>
  T& operator=(U&& changed) {
    Get() = std::forward<U>(changed);
    return Get();
  }

 private:
  T& Get() {
    void* made = value.load(std::memory_order_acquire);
    return *static_cast<T*>(made ? made : Create(Make, Destroy));
  }
  static void* Make() {
    if constexpr (sizeof...(initial) == 0)
      return new T();
    else
      return new T{initial...};
  }
  static void Destroy(void* made) { delete static_cast<T*>(made); }
};
