/*
 * Keeps all living assets in one locked list, so that those left over can be deleted together.
 */
#include "engine/assets/Asset.h"

#include <mutex>
#include <vector>

namespace {

std::mutex guard;

std::vector<Asset*>& All() {
  static auto* all = new std::vector<Asset*>;  // outlives everything that holds assets
  return *all;
}

}  // namespace

Asset::Asset() {
  const std::lock_guard lock(guard);
  place = All().size();
  All().push_back(this);
}

Asset::~Asset() {
  const std::lock_guard lock(guard);
  // The last asset takes the freed place and learns its new index, so nothing else moves.
  All()[place] = All().back();
  All()[place]->place = place;
  All().pop_back();
}

// Takes no lock here, since each destructor takes it and the mutex can't be locked twice.
void Asset::DeleteAll() {
  while (!All().empty()) delete All().back();
}
