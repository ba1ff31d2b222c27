#include "engine/assets/AssetStore.h"
#include "engine/assets/DataAsset.h"
#include "engine/picture/Picture.h"

namespace {

using engine::AssetStore;

class SpriteShapeFile : public Asset, public SpriteShape {
 public:
  static void Describe(Members<SpriteShapeFile>& members) {
    members("pivot", &SpriteShapeFile::pivot);
    members("pixelsPerUnit", &SpriteShapeFile::pixelsPerUnit);
    members("border", &SpriteShapeFile::border);
  }
};

template <class T>
T* Read(const AssetFile& file) {
  auto made = std::make_unique<T>();
  engine::AssetScope scope;
  TypeOf<T>().Read(made.get(), file.AsJson(), scope);
  return made.release();
}

const AssetRegistration<Texture> textures({".png", ".jpg", ".svg"}, [](const AssetFile& file) {
  return Texture::Decode(file.Bytes(), file.place);
});

const AssetRegistration<Sprite> sprites({".png", ".jpg", ".svg"}, [](const AssetFile& file) -> Sprite* {
  AssetStore& store = AssetStore::Get();
  auto* texture = static_cast<Texture*>(store.FindNamed(file.place, AssetStore::Type<Texture>()));
  if (!texture) return nullptr;  // the log has said why
  Sprite* sprite = Sprite::Whole(texture);
  const auto* shape = store.FindNamed(file.place, AssetStore::Type<SpriteShapeFile>());
  if (shape) static_cast<SpriteShape&>(*sprite) = *static_cast<const SpriteShapeFile*>(shape);
  return sprite;
});

const AssetRegistration<SpriteShapeFile> shapes({".sprite.json"}, Read<SpriteShapeFile>);
const AssetRegistration<Material> materials({".material.json"}, Read<Material>);

}  // namespace
