#include "engine/base/ProcessState.h"

#include <mutex>
#include <vector>

namespace engine {
namespace {

std::recursive_mutex& Guard() {
  static auto* guard = new std::recursive_mutex;  // outlives every other static object
  return *guard;
}

std::vector<ProcessState*>& Made() {
  static auto* made = new std::vector<ProcessState*>;
  return *made;
}

}  // namespace

void* ProcessState::Create(void* (*make)(), void (*destroy)(void*)) {
  const std::lock_guard lock(Guard());
  if (void* made = value.load(std::memory_order_acquire)) return made;
  void* made = make();
  forget = destroy;
  value.store(made, std::memory_order_release);
  Made().push_back(this);
  return made;
}

void ProcessState::Reset() {
  while (true) {  // a value that goes may touch another one and so make it again
    ProcessState* youngest = nullptr;
    {
      const std::lock_guard lock(Guard());
      if (Made().empty()) return;
      youngest = Made().back();
      Made().pop_back();
    }
    youngest->forget(youngest->value.exchange(nullptr));
  }
}

}  // namespace engine
