#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/base/Json.h"
#include "engine/base/Object.h"

// Data that content brings and components share: pictures, sounds, fonts, skeletons. Its name is its file's name without
// folder and ending.
class Asset : public Object {
 public:
  std::string name;
};

// A file of the content folder on its way to becoming an asset.
class AssetFile {
 public:
  std::string name;
  std::string path;
  std::string Bytes() const;  // throws when the file can't be read
  Json AsJson() const;
};

namespace engine {

struct AssetKind {
  const std::type_info* type;
  std::vector<std::string> endings;
  std::function<Object*(const AssetFile&)> load;

  static void Register(AssetKind kind);
};

}  // namespace engine

// Tells which files become assets of a type and how:
//   static const AssetRegistration<Texture> textures({".png", ".svg"}, [](const AssetFile& file) { ... });
// The function returns a new asset or throws; the layer then logs one clear line and gives none.
template <class T>
class AssetRegistration {
 public:
  AssetRegistration(std::initializer_list<std::string> endings, T* (*load)(const AssetFile&)) {
    engine::AssetKind::Register({&typeid(T), endings, [load](const AssetFile& file) -> Object* { return load(file); }});
  }
};
