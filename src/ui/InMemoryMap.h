#pragma once

#include <any>
#include <string>
#include <unordered_map>

#include "core/QivSingleton.h"

// Small values that screens hand to one another until the game ends. Read each as the type it was written with.
class InMemoryMap : public QivSingleton<InMemoryMap> {
 public:
  void Init() override { map.clear(); }

  template <class T>
  void Set(const std::string& key, T value) {
    map[key] = std::move(value);
  }
  void Set(const std::string& key, const char* text) { map[key] = std::string(text); }
  void Set(const std::string& key, std::nullptr_t) { map[key].reset(); }

  // The fallback when there is no value, or none of this type.
  template <class T>
  T Get(const std::string& key, T fallback = {}) const {
    const auto found = map.find(key);
    const T* value = found == map.end() ? nullptr : std::any_cast<T>(&found->second);
    return value ? *value : fallback;
  }

 private:
  std::unordered_map<std::string, std::any> map;
};
