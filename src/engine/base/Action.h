#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "engine/base/Object.h"

namespace engine {

template <class F, class... Args>
concept CalledWith = std::is_invocable_v<F&, Args...>;

}  // namespace engine

// Something to call, kept as a value and compared: an object with its operation, a static function, or a function
// object, which equals only its own copies. An action whose object is destroyed does nothing.
template <class... Args>
class Action {
 public:
  Action() = default;
  Action(std::nullptr_t) {}

  template <class T, class Base, class Result, class... Params>
  requires std::is_base_of_v<Base, T> Action(T* object, Result (Base::*operation)(Params...))
      : call(Own(new OfObject<T, Result (Base::*)(Params...)>(object, operation))) {}
  template <class T, class Base, class Result, class... Params>
  requires std::is_base_of_v<Base, T> Action(T* object, Result (Base::*operation)(Params...) const)
      : call(Own(new OfObject<T, Result (Base::*)(Params...) const>(object, operation))) {}
  template <class T, class Operation>
  requires std::is_member_function_pointer_v<Operation> Action(const Ref<T>& object, Operation operation)
      : Action(object.Get(), operation) {}

  template <class F>
  requires(!std::is_same_v<std::decay_t<F>, Action> && engine::CalledWith<std::decay_t<F>, Args...>)
      Action(F&& function) {
    if constexpr (std::is_pointer_v<std::decay_t<F>>) {
      if (function) call = Own(new OfFunction<std::decay_t<F>>(function));
    } else if constexpr (std::is_constructible_v<bool, F>) {
      if (static_cast<bool>(function)) call = Own(new OfClosure<std::decay_t<F>>(std::forward<F>(function)));
    } else {
      call = Own(new OfClosure<std::decay_t<F>>(std::forward<F>(function)));
    }
  }

  explicit operator bool() const { return call != nullptr; }
  // Empty actions may be called.
  void operator()(Args... args) const {
    if (const auto held = call; held && held->IsAlive()) held->Call(std::forward<Args>(args)...);
  }
  bool IsAlive() const { return call && call->IsAlive(); }

  friend bool operator==(const Action& a, const Action& b) {
    return a.call == b.call || (a.call && b.call && a.call->Equals(*b.call));
  }

 private:
  struct Callable {
    virtual ~Callable() = default;
    virtual void Call(Args... args) = 0;
    virtual bool Equals(const Callable&) const { return false; }
    virtual bool IsAlive() const { return true; }
  };

  template <class T, class Operation>
  struct OfObject final : Callable {
    OfObject(T* object, Operation operation) : object(object), operation(operation) {}
    void Call(Args... args) override { ((*object).*operation)(std::forward<Args>(args)...); }
    bool Equals(const Callable& other) const override {
      const auto* same = dynamic_cast<const OfObject*>(&other);
      return same && same->object == object && same->operation == operation;
    }
    bool IsAlive() const override { return static_cast<bool>(object); }
    Ref<T> object;
    Operation operation;
  };

  template <class F>
  struct OfFunction final : Callable {
    explicit OfFunction(F function) : function(function) {}
    void Call(Args... args) override { function(std::forward<Args>(args)...); }
    bool Equals(const Callable& other) const override {
      const auto* same = dynamic_cast<const OfFunction*>(&other);
      return same && same->function == function;
    }
    F function;
  };

  template <class F>
  struct OfClosure final : Callable {
    template <class G>
    explicit OfClosure(G&& function) : function(std::forward<G>(function)) {}
    void Call(Args... args) override { function(std::forward<Args>(args)...); }
    F function;
  };

  // Not make_shared, which the compiler would build anew for every lambda of the game.
  static std::shared_ptr<Callable> Own(Callable* made) { return std::shared_ptr<Callable>(made); }

  std::shared_ptr<Callable> call;
};
