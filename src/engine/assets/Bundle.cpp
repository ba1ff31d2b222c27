/*
 * Turns a bundle's name into the place "bundles/" plus that name and passes lookups, listings and
 * drops to the one AssetStore.
 */
#include "engine/assets/Bundle.h"

#include "engine/world/Time.h"

using engine::AssetStore;

Ref<Bundle> Bundle::Open(const std::string& name) {
  return AssetStore::Get().HasFolder("bundles/" + name) ? new Bundle(name) : nullptr;
}

Bundle::Opening Bundle::OpenLater(const std::string& name) { return Opening(name); }

Bundle::Opening::Opening(std::string name) : state(std::make_shared<State>(std::move(name), Time::Steps())) {}

bool Bundle::Opening::IsDone() const { return Time::Steps() > state->since; }

Ref<Bundle> Bundle::Opening::Result() const {
  // The first call after the step has passed opens the bundle. The flag is set even when there is
  // none, so a missing folder is not tried again.
  if (!state->taken && IsDone()) {
    state->bundle = Open(state->name);
    state->taken = true;
  }
  return state->bundle;
}

Object* Bundle::Find(const std::string& asset, const AssetStore::Wanted& wanted) const {
  return AssetStore::Get().Find("bundles/" + name + "/" + asset, wanted);
}

std::vector<Object*> Bundle::FindAll(const AssetStore::Wanted& wanted) const {
  return AssetStore::Get().FindAll("bundles/" + name, wanted);
}

void Bundle::Release(Taken taken) {
  if (taken == Taken::Drop) AssetStore::Get().Drop("bundles/" + name);
  // Comes last because Drop still needs the name.
  delete this;
}
