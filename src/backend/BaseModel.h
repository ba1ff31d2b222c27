#pragma once

#include "core/storage/QivJsonConvert.h"

// The base of what the backend stores.
struct BaseModel {
  static constexpr const char* DELIM = "|||||";  // between the parts of a key
};

// A model that is kept whole in the preferences, under the name of its class. Nothing in the game is kept so yet.
template <class T>
struct BaseModelSingleton : BaseModel {
  static std::string GetKey() { return engine::TypeName(typeid(T)); }
  static bool HasLocal() { return Preferences::Has(GetKey()); }
  static void DeleteLocal() { Preferences::Delete(GetKey()); }
  // Tells whether there was one.
  bool LoadLocal() {
    if (HasLocal()) QivJsonConvert::PopulateObject(Preferences::GetText(GetKey()), static_cast<T&>(*this));
    return HasLocal();
  }
  void SaveLocal() const { QivJsonConvert::SerializeObscuredPrefs(GetKey(), static_cast<const T&>(*this)); }
};
