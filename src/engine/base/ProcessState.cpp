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

ProcessState::Lock::Lock() { Guard().lock(); }
ProcessState::Lock::~Lock() { Guard().unlock(); }

void ProcessState::Register(ProcessState* state) { Made().push_back(state); }

void ProcessState::Reset() {
  while (true) {  // a value that goes may touch another one and so make it again
    ProcessState* youngest = nullptr;
    {
      const Lock lock;
      if (Made().empty()) return;
      youngest = Made().back();
      Made().pop_back();
    }
    youngest->Forget();
  }
}

}  // namespace engine
