#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/picture/Picture.h"
#include "engine/text/Font.h"
#include "engine/text/FontFace.h"

namespace engine {

// Where the picture of a letter lies in a texture.
struct GlyphPicture {
  const Texture* page = nullptr;  // none for white space
  Rect area;                      // in shares of the page
  Rect place;                     // in pixels, seen from the letter's place on the line
};

// Keeps the letters that were drawn, each in the very size in which it is shown, in a few large textures.
class GlyphAtlas {
 public:
  static GlyphAtlas& Get();

  const GlyphPicture& Find(const FontGlyph& glyph, const GlyphShape& shape);

  // Begins with empty pages when there are too many, but never in the middle of a picture. What was found before is
  // then void, and the generation is another.
  void MakeRoom();
  int Generation() const { return generation; }

 private:
  struct Key {
    FontGlyph glyph;
    GlyphShape shape;
    bool operator==(const Key& other) const;
  };
  struct Hash {
    size_t operator()(const Key& key) const;
  };
  GlyphPicture Add(const GlyphPixels& pixels);
  void Reserve(int width, int height);

  std::unordered_map<Key, GlyphPicture, Hash> pictures;
  std::vector<std::unique_ptr<Texture>> pages;
  int column = 0, row = 0, rowHeight = 0;  // where the next letter goes on the last page
  int generation = 1;
  int64_t step = 0;  // in which room was last made or asked for
};

}  // namespace engine
