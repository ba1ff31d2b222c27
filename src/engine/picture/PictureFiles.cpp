/*
 * Registers, by the endings of files, how textures, colour tables, sprites, sprite shapes and
 * materials are made from them. A picture file is registered twice: as a texture, and as a sprite
 * that looks up this texture and, if there is one, the shape under the same place. The JSON files
 * go through Read, which fills a new object by way of its type's description.
 */
#include <cmath>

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

// What each channel of a changed colour takes from the channels of the old one. Grey stays grey where each row adds up
// to 1.
struct ColorMix {
  static void Describe(Members<ColorMix>& members) {
    members("red", &ColorMix::red);
    members("green", &ColorMix::green);
    members("blue", &ColorMix::blue);
  }
  Vector3 red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};
};

// Channels of pixels follow the eye; light adds up otherwise.
float Light(int step, int steps) { return std::pow(static_cast<float>(step) / static_cast<float>(steps - 1), 2.2f); }
// Shares may be negative or add up to more than 1, hence the clamp. With an unchanged mix, step 3
// of 16 stands for 0.2 and comes out as 51.
uint8_t Channel(float light) { return static_cast<uint8_t>(std::lround(std::pow(Clamp01(light), 1 / 2.2f) * 255)); }

// The table of colours that a ColorFilter goes by.
Texture* TableOf(const ColorMix& mix) {
  constexpr int side = 16;
  std::vector<uint8_t> pixels;
  // Red runs fastest, then blue, then green: red 3, green 5, blue 2 stand in column 2 * 16 + 3 =
  // 35 of row 5.
  for (int green = 0; green < side; green++) {
    for (int blue = 0; blue < side; blue++) {
      for (int red = 0; red < side; red++) {
        const Vector3 light{Light(red, side), Light(green, side), Light(blue, side)};
        for (const Vector3& share : {mix.red, mix.green, mix.blue}) pixels.push_back(Channel(Dot(share, light)));
        pixels.push_back(255);
      }
    }
  }
  return new Texture(side * side, side, pixels);
}

template <class T>
T* Read(const AssetFile& file) {
  // Held this way so that the object is freed if reading throws.
  auto made = std::make_unique<T>();
  engine::AssetScope scope;
  TypeOf<T>().Read(made.get(), file.AsJson(), scope);
  return made.release();
}

const AssetRegistration<Texture> textures({".png", ".jpg", ".svg"}, [](const AssetFile& file) {
  return Texture::Decode(file.Bytes(), file.place);
});

const AssetRegistration<Texture> colorTables({".colors.json"}, [](const AssetFile& file) {
  // The mix is needed just until the table is made, and is freed then.
  return TableOf(*std::unique_ptr<ColorMix>(Read<ColorMix>(file)));
});

const AssetRegistration<Sprite> sprites({".png", ".jpg", ".svg"}, [](const AssetFile& file) -> Sprite* {
  AssetStore& store = AssetStore::Get();
  auto* texture = static_cast<Texture*>(store.FindNamed(file.place, AssetStore::Type<Texture>()));
  if (!texture) return nullptr;  // the log has said why
  auto* sprite = new Sprite;
  sprite->texture = texture;
  sprite->area = {0, 0, texture->Size().x, texture->Size().y};
  const auto* shape = store.FindNamed(file.place, AssetStore::Type<SpriteShapeFile>());
  // Assigns the shape alone, so texture and area stay as set above. Without a shape file the
  // defaults of SpriteShape hold.
  if (shape) static_cast<SpriteShape&>(*sprite) = *static_cast<const SpriteShapeFile*>(shape);
  return sprite;
});

const AssetRegistration<SpriteShapeFile> shapes({".sprite.json"}, Read<SpriteShapeFile>);
const AssetRegistration<Material> materials({".material.json"}, Read<Material>);

}  // namespace
