#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/base/Object.h"
#include "engine/records/Json.h"

// Data that content brings and components share: pictures, sounds, fonts, skeletons. Its name is its file's name
// without folder and ending.
// What the game made itself and nobody has deleted goes when the game ends.
class Asset : public Object {
 public:
  Asset();
  ~Asset() override;
  std::string name;

  // For the end of the game.
  static void DeleteAll();

 private:
  size_t place;  // among all assets
};

// A file of the content folder on its way to becoming an asset.
class AssetFile {
 public:
  std::string name;
  std::string path;    // of the packed file where it lies in one
  std::string place;   // for messages, as in "popups/UnlockUI"
  int64_t offset = 0;  // where it begins in a packed file
  int64_t size = -1;   // the whole file

  std::string Bytes() const;  // throws when the file can't be read
  Json AsJson() const;
};

namespace engine {

struct AssetKind {
  const std::type_info* type;
  std::vector<std::string> endings;
  std::function<Object*(const AssetFile&)> load;
  bool anyClass = false;  // the file itself says what it becomes, as templates and records do

  static void Register(AssetKind kind);
};

}  // namespace engine

// Tells which files become assets of a type and how:
//   static const AssetRegistration<Texture> textures({".png", ".svg"}, [](const AssetFile& file) { ... });
// The function returns a new asset or throws; the layer then logs one clear line and gives none.
// One file may become assets of several types: a picture is a texture and a sprite.
template <class T>
class AssetRegistration {
 public:
  AssetRegistration(std::initializer_list<std::string> endings, T* (*load)(const AssetFile&)) {
    engine::AssetKind::Register(
        {&typeid(T), endings, [load](const AssetFile& file) -> Object* { return load(file); }, false});
  }
};
