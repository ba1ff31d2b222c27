#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct FT_FaceRec_;
struct _FcCharSet;

namespace engine {

// A letter in its size on the screen: how much of each pixel it covers, from the top row down.
struct GlyphPixels {
  int width = 0, height = 0;
  int left = 0, top = 0;  // of the upper left corner, seen from the letter's place on the line
  std::vector<uint8_t> cover;
};

// How a letter is drawn; widths are pixels.
struct GlyphShape {
  float size = 0;
  float pen = 0;  // a round pen of this radius goes along the edge and makes the letter fatter
  bool slanted = false;
  bool operator==(const GlyphShape&) const = default;
};

// One font of the machine.
class FontFace {
 public:
  // By family and style as fontconfig names them, such as "Loma:bold" or, for some characters only,
  // "NanumSquareRound:bold:charset=400-4ff". None when the machine lacks it; the log then says so once.
  static FontFace* Find(const std::string& name);

  FontFace(FT_FaceRec_* face, _FcCharSet* only, float pen) : pen(pen), face(face), only(only) {}
  ~FontFace();
  FontFace(const FontFace&) = delete;

  // A style that is blacker than any the family has, such as "Comfortaa:black", is made with a round pen; its radius is
  // a share of the font size.
  const float pen;

  uint32_t Glyph(char32_t code) const;  // 0 when there is none
  float Advance(uint32_t glyph) const;  // in shares of the font size
  GlyphPixels Draw(uint32_t glyph, const GlyphShape& shape) const;

 private:
  FT_FaceRec_* face;
  _FcCharSet* only;  // none is all characters
};

}  // namespace engine
