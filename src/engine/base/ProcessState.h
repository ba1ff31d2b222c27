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
  template <class Make>
  void* Create(std::atomic<void*>& value, Make make) {
    const Lock lock;
    if (void* made = value.load(std::memory_order_acquire)) return made;
    void* made = make();
    value.store(made, std::memory_order_release);
    Register(this);
    return made;
  }

 private:
  struct Lock {
    Lock();
    ~Lock();
  };
  static void Register(ProcessState* state);
  virtual void Forget() = 0;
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
    return *static_cast<T*>(made ? made : Create(value, [] { return static_cast<void*>(new T{initial...}); }));
  }
  void Forget() override { delete static_cast<T*>(value.exchange(nullptr)); }

  std::atomic<void*> value{nullptr};
};
