/*
 * Gives each Object a life slot from a locked free list and takes it back when the object goes
 * missing. A Ref remembers the slot and its number, so raising the number cuts off the references
 * made before.
 */
#include "engine/base/Object.h"

#include <mutex>

#include "engine/base/TypeName.h"

namespace {

std::mutex guard;
engine::LifeSlot* freeSlots = nullptr;

engine::LifeSlot* TakeSlot() {
  const std::lock_guard lock(guard);
  if (!freeSlots) {
    constexpr int chunk = 1024;
    auto* fresh = new engine::LifeSlot[chunk];  // never given back: old references still look at it
    for (int i = 0; i < chunk; i++) {
      fresh[i].nextFree = freeSlots;
      freeSlots = &fresh[i];
    }
  }
  engine::LifeSlot* taken = freeSlots;
  freeSlots = taken->nextFree;
  return taken;
}

}  // namespace

MissingReference::MissingReference(const std::type_info& type)
    : std::runtime_error("MissingReference: the " + engine::TypeName(type) + " is missing") {}

Object::Object() : slot(TakeSlot()), life(slot->life.load(std::memory_order_relaxed)) {}

Object::~Object() { BecomeMissing(); }

void Object::BecomeMissing() {
  if (!slot) return;
  // The number must rise before the slot returns to the list; otherwise the next object could take
  // the old number and old references would lead on.
  slot->life.fetch_add(1, std::memory_order_acq_rel);
  const std::lock_guard lock(guard);
  slot->nextFree = freeSlots;
  freeSlots = slot;
  // Makes a second call, such as the destructor's after an earlier BecomeMissing, do nothing.
  slot = nullptr;
}
