#include "engine/base/Event.h"

#include <mutex>

namespace {

std::recursive_mutex& Guard() {
  static auto* guard = new std::recursive_mutex;
  return *guard;
}

}  // namespace

engine::EventLock::EventLock() { Guard().lock(); }
engine::EventLock::~EventLock() { Guard().unlock(); }
