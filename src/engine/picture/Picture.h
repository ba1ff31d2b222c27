#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/base/Math.h"

// Pixels, four bytes each (red, green, blue, alpha), from the top row down. The copy on the graphics card is made when
// the texture is first drawn.
class Texture : public Asset {
 public:
  Texture(int width, int height, std::vector<uint8_t> pixels);
  ~Texture() override;

  int Width() const { return width; }
  int Height() const { return height; }
  const std::vector<uint8_t>& Pixels() const { return pixels; }
  void SetPixels(std::vector<uint8_t> changed);  // of the same size

  // None when the bytes are no picture.
  static Texture* Decode(const std::string& bytes, const std::string& name = {});
  std::string EncodePng() const;
  // Frees the pixels at once; what still shows the texture draws nothing.
  void DestroyNow();

  uint32_t Version() const { return version; }  // rises with each change of the pixels

 private:
  int width, height;
  std::vector<uint8_t> pixels;
  uint32_t version = 1;
};

// A part of a texture with a pivot; 100 pixels are one unit of the world.
class Sprite : public Asset {
 public:
  Ref<Texture> texture;
  Rect area;                  // in pixels, from the texture's lower left corner
  Vector2 pivot{0.5f, 0.5f};  // share of the area
  float pixelsPerUnit = 100;
  Rect border;  // widths left, bottom, right, top that do not stretch (as x, y, width, height)

  static Sprite* Whole(Texture* texture);
  Vector2 Size() const { return area.Size() / pixelsPerUnit; }
};

// How pixels meet what is below them.
enum class Look { Normal, Additive, Grey, Locked };

// Shared by all that show it; copy it for a change of one's own.
class Material : public Asset {
 public:
  std::string shader = "Sprite";
  Look look = Look::Normal;
  Color tint;
  Vector2 textureOffset;  // in shares of the texture, wraps round
  Vector2 textureTiling{1, 1};
  // Of texts: a line around the letters, and below them their shadow. Widths and offset are shares of the font size.
  float outline = 0;
  Color outlineColor = Color::Black();
  bool underlay = false;
  Color underlayColor{0, 0, 0, 0.5f};
  Vector2 underlayOffset{0, -0.06f};

  // The names that the game uses: "_Color", "_TintColor" and the like are the tint, "_OutlineColor" and
  // "_UnderlayColor" those of texts.
  void SetColor(const std::string& property, Color color);
  void SetKeyword(const std::string& keyword, bool on);  // "GRAY_OUT", "UNDERLAY_ON"
  Material* Copy() const;
};
