#pragma once

#include <string>

#include "engine/assets/AssetStore.h"
#include "engine/base/Lists.h"

// What is built into the game: the files of content/resources, by their path without ending.
class Resources {
 public:
  // None when there is no such file.
  template <class T>
  static Ref<T> Get(const std::string& path) {
    return dynamic_cast<T*>(engine::AssetStore::Get().Find("resources/" + path, engine::AssetStore::Type<T>()));
  }
  // All of a folder and the folders in it, in the order of their names.
  template <class T>
  static List<Ref<T>> GetAll(const std::string& folder) {
    List<Ref<T>> all;
    const std::string place = folder.empty() ? "resources" : "resources/" + folder;
    for (Object* found : engine::AssetStore::Get().FindAll(place, engine::AssetStore::Type<T>())) {
      all.push_back(dynamic_cast<T*>(found));
    }
    return all;
  }

  // Frees what can be made again unnoticed. Whatever anyone holds stays.
  static void FreeUnused();
};
