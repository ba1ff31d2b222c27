#pragma once

#include <string>

#include "engine/assets/AssetStore.h"
#include "engine/base/Lists.h"

// A folder of content/bundles, opened to take assets out by name. What was taken stays valid after the release.
class Bundle : public Asset {
 public:
  // Both give none when there is no such bundle.
  static Ref<Bundle> Open(const std::string& name);
  // Over at least one step:  auto opening = Bundle::OpenLater("popups"); co_await opening; opening.Result()
  class Opening;
  static Opening OpenLater(const std::string& name);

  // T is what the asset is to be: GameObject for a template, a component's class for one on the template's root,
  // Sprite, TextAsset and so on. None when the bundle has no such asset.
  template <class T>
  Ref<T> Get(const std::string& asset) const {
    return dynamic_cast<T*>(Find(asset, engine::AssetStore::Type<T>()));
  }
  template <class T>
  List<Ref<T>> GetAll() const {
    List<Ref<T>> all;
    for (Object* found : FindAll(engine::AssetStore::Type<T>())) all.push_back(dynamic_cast<T*>(found));
    return all;
  }

  enum class Taken { Keep, Drop };
  // With Drop, everything that was ever taken from this bundle is gone too, whoever holds it.
  void Release(Taken taken = Taken::Keep);

 private:
  explicit Bundle(std::string called) { name = std::move(called); }
  Object* Find(const std::string& asset, const engine::AssetStore::Wanted& wanted) const;
  std::vector<Object*> FindAll(const engine::AssetStore::Wanted& wanted) const;
};

class Bundle::Opening {
 public:
  explicit Opening(std::string name);
  bool IsDone() const;
  Ref<Bundle> Result() const;

 private:
  struct State {
    std::string name;
    int64_t since;
    bool taken = false;
    Ref<Bundle> bundle;
  };
  std::shared_ptr<State> state;
};
