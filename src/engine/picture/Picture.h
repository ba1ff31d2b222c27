#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/base/Math.h"
#include "engine/records/Members.h"

class Sprite;

namespace engine {
struct Pixels;
}

// A picture. One that was drawn as curves is made anew in the size at which it is shown; its width and height stay.
class Texture : public Asset {
 public:
  enum class Filter { Point, Bilinear };
  enum class Wrap { Repeat, Clamp };  // what a material that moves the texture finds beyond its edge
  enum class From { Game, Web };      // the game's own files and site, or anybody's

  // Four bytes for each pixel (red, green, blue, alpha), from the top row down.
  Texture(int width, int height, const std::vector<uint8_t>& pixels);
  ~Texture() override;

  int Width() const { return width; }
  int Height() const { return height; }
  Vector2 Size() const { return {static_cast<float>(width), static_cast<float>(height)}; }
  std::vector<uint8_t> Pixels() const;
  void SetPixels(const std::vector<uint8_t>& changed);  // of the same size
  // A part, by its column and row from the upper left corner.
  void SetPixels(int column, int row, int width, int height, const std::vector<uint8_t>& changed);

  // A PNG, JPEG or SVG file, the last not from the web: a few curves can take minutes to draw. None when the bytes are
  // no such picture; the log then says so once.
  static Texture* Decode(const std::string& bytes, const std::string& name = {}, From from = From::Game);
  std::string EncodePng() const;
  // Reads as missing from here on, and so do its sprites; what still shows them draws nothing.
  void DestroyNow();
  // Frees what all textures have made for drawing and can make again.
  static void ForgetCopies();

  Filter filter = Filter::Bilinear;
  Wrap wrap = Wrap::Repeat;
  int anisotropy = 1;
  float mipMapBias = 0;

  // For the painter. Each change of the pixels gives a version that no texture has had.
  uint32_t Version() const { return version; }
  // The copy that fits best when so many pixels of the texture lie on one of the screen.
  const engine::Pixels& Fitting(float density) const;

 private:
  Texture(int width, int height, std::string curves);
  const engine::Pixels& Copy(int halvings) const;
  void DeleteSprites();
  friend class Sprite;

  int width, height;
  uint32_t version;
  std::string curves;                                             // the SVG file that it is drawn from
  mutable std::map<int, std::unique_ptr<engine::Pixels>> copies;  // by how often they were halved
  mutable bool hasCopies = false;
  std::vector<Ref<Sprite>> sprites;
};

// What a picture's file doesn't say about the sprite that it becomes: "button.sprite.json" lies beside "button.svg".
struct SpriteShape {
  Vector2 pivot{0.5f, 0.5f};  // share of the area
  float pixelsPerUnit = 100;
  Rect border;  // widths left, bottom, right, top that do not stretch (as x, y, width, height)
  bool operator==(const SpriteShape&) const = default;
};

// A part of a texture with a pivot; 100 pixels are one unit of the world.
class Sprite : public Asset, public SpriteShape {
 public:
  Ref<Texture> texture;
  Rect area;  // in pixels, from the texture's lower left corner

  // They belong to the texture.
  static Sprite* Whole(Texture* texture);
  static Sprite* Part(Texture* texture, const Rect& area);
  Vector2 Size() const { return area.Size() / pixelsPerUnit; }
  Rect Bounds() const;       // in units around the pivot
  Rect TextureArea() const;  // in shares of the texture
};

// How pixels meet what is below them.
enum class Look { Normal, Additive, Grey, Locked };

// What a material says, apart from being shared.
struct MaterialValues {
  std::string shader = "Sprite";
  Look look = Look::Normal;
  Color tint;
  Ref<Texture> texture;   // takes the place of the one that is drawn
  Vector2 textureOffset;  // in shares of the texture, wraps round
  Vector2 textureTiling{1, 1};
  // Where this one is opaque, what is drawn has a hole; it lies over the drawn texture by its own offset and tiling.
  Ref<Texture> hole;
  Vector2 holeOffset;
  Vector2 holeTiling{1, 1};
  // Of texts: a line around the letters, and below them their shadow. Widths and offset are shares of the font size.
  float outline = 0;
  Color outlineColor = Color::Black();
  bool underlay = false;
  Color underlayColor{0, 0, 0, 0.5f};
  Vector2 underlayOffset{0, -0.06f};
};

// Shared by all that show it; Graphic::OwnMaterial() gives a copy for changes of one's own.
class Material : public Asset, public MaterialValues {
 public:
  static void Describe(Members<Material>& members);

  // The names that the game uses: "_Color", "_TintColor" and the like are the tint, "_OutlineColor" and
  // "_UnderlayColor" those of texts.
  void SetColor(const std::string& property, Color color);
  void SetKeyword(const std::string& keyword, bool on);  // "GRAY_OUT", "UNDERLAY_ON"
  // "_MainTex" is the texture, "_BlendTex" the hole.
  void SetTexture(const std::string& property, Ref<Texture> changed);
  void SetTextureOffset(const std::string& property, Vector2 offset);
  void SetTextureTiling(const std::string& property, Vector2 tiling);
  Material* Copy() const;
};
