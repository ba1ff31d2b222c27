#pragma once

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Action.h"

namespace engine {

// Guards the lists of all events; held only while a list is read or exchanged, never while handlers run.
class EventLock {
 public:
  EventLock();
  ~EventLock();
};

}  // namespace engine

// A list of handlers that are called in the order in which they were added. Adding, removing and raising are safe from
// any thread, and from inside a handler: a raise goes over the handlers that were there when it began.
// An event that outlives its scene is declared as `static inline Static<Event<int>> Changed;`.
template <class... Args>
class Event {
 public:
  using Handler = Action<Args...>;

  Event() = default;
  Event(const Event&) = delete;  // a copied object starts without subscribers
  Event& operator=(const Event&) = delete;

  void Add(Handler handler) {
    Change([&](Handlers& list) { list.push_back(std::move(handler)); });
  }
  // Takes the last equal handler away; does nothing when there is none.
  void Remove(const Handler& handler) {
    Change([&](Handlers& list) {
      const auto last = std::find(list.rbegin(), list.rend(), handler);
      if (last != list.rend()) list.erase(std::next(last).base());
    });
  }
  // Leaves exactly one subscription of this handler, at the end.
  void AddOnce(const Handler& handler) {
    Remove(handler);
    Add(handler);
  }
  void Clear() {
    const engine::EventLock lock;
    handlers.reset();
  }

  template <class T, class Operation>
  void Add(T* object, Operation operation) {
    Add(Handler(object, operation));
  }
  template <class T, class Operation>
  void Remove(T* object, Operation operation) {
    Remove(Handler(object, operation));
  }
  template <class T, class Operation>
  void AddOnce(T* object, Operation operation) {
    AddOnce(Handler(object, operation));
  }

  // An error in a handler skips the later ones and reaches the caller.
  void Raise(Args... args) const {
    const auto now = Snapshot();
    if (!now) return;
    for (const Handler& handler : *now) handler(args...);
  }
  bool IsEmpty() const {
    const auto now = Snapshot();
    return !now || now->empty();
  }

 protected:
  using Handlers = std::vector<Handler>;

  std::shared_ptr<const Handlers> Snapshot() const {
    const engine::EventLock lock;
    return handlers;
  }

 private:
  template <class F>
  void Change(F change) {
    const engine::EventLock lock;
    auto changed = handlers ? std::make_shared<Handlers>(*handlers) : std::make_shared<Handlers>();
    change(*changed);
    handlers = std::move(changed);
  }

  std::shared_ptr<const Handlers> handlers;
};
