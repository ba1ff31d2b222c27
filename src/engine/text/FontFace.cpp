/*
 * Opens fonts of the machine by name and draws their letters as coverage values. Find keeps one
 * face per name, or a null where opening failed; Open lets fontconfig choose the file and FreeType
 * load it. The faces share one library and one stroker, and Draw changes the size set in its face.
 * No lock guards any of this, so calls must not overlap.
 */
#include "engine/text/FontFace.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>

#include <map>
#include <memory>

#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"

namespace engine {

namespace {

constexpr double penForWeight = 0.0016;  // from bold (200) to black (210)

using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;
using Characters = std::unique_ptr<FcCharSet, decltype(&FcCharSetDestroy)>;

struct Machine {
  Machine() {
    if (FT_Init_FreeType(&library) != 0) throw std::runtime_error("no fonts can be drawn");
    FT_Stroker_New(library, &pen);
  }
  ~Machine() {
    // Faces need a living library to be freed, and FT_Done_FreeType would free those still open,
    // which the map would then free again.
    faces.clear();
    FT_Stroker_Done(pen);
    FT_Done_FreeType(library);
  }

  FT_Library library = nullptr;
  FT_Stroker pen = nullptr;
  std::map<std::string, std::unique_ptr<FontFace>> faces;
};

Static<Machine> machine;

std::string Family(FcPattern* pattern, int index) {
  FcChar8* family = nullptr;
  if (FcPatternGetString(pattern, FC_FAMILY, index, &family) != FcResultMatch) return {};
  return reinterpret_cast<const char*>(family);
}

// Fontconfig always offers some font; only one of the family that was asked for will do.
bool IsOfFamily(FcPattern* found, const std::string& family) {
  // A font may carry several family names; Family gives an empty one past the last, which ends the
  // loop.
  for (int i = 0; !Family(found, i).empty(); i++) {
    if (Family(found, i) == family) return true;
  }
  return false;
}

double Weight(FcPattern* pattern) {
  double weight = FC_WEIGHT_REGULAR;
  FcPatternGetDouble(pattern, FC_WEIGHT, 0, &weight);
  return weight;
}

std::unique_ptr<FontFace> Open(const std::string& name) {
  const Pattern wanted(FcNameParse(reinterpret_cast<const FcChar8*>(name.c_str())), FcPatternDestroy);
  if (!wanted) return nullptr;
  Characters only(nullptr, FcCharSetDestroy);
  // The characters leave the pattern so that they limit Glyph without swaying the match. They are
  // copied first, because deleting the entry lets go of the pattern's own set.
  if (FcCharSet* named = nullptr; FcPatternGetCharSet(wanted.get(), FC_CHARSET, 0, &named) == FcResultMatch) {
    only.reset(FcCharSetCopy(named));
    FcPatternDel(wanted.get(), FC_CHARSET);
  }
  // Read before the substitution, which may add other families to the pattern.
  const std::string family = Family(wanted.get(), 0);
  FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
  FcDefaultSubstitute(wanted.get());
  FcResult result = FcResultMatch;
  const Pattern found(FcFontMatch(nullptr, wanted.get(), &result), FcPatternDestroy);
  if (!found || !IsOfFamily(found.get(), family)) return nullptr;

  FcChar8* path = nullptr;
  int index = 0;
  FcPatternGetString(found.get(), FC_FILE, 0, &path);
  FcPatternGetInteger(found.get(), FC_INDEX, 0, &index);
  FT_Face face = nullptr;
  if (!path || FT_New_Face(machine->library, reinterpret_cast<const char*>(path), index, &face) != 0) return nullptr;
  // Advance divides by this number, so it must not be 0.
  if (face->units_per_EM == 0) return FT_Done_Face(face), nullptr;  // made of pixels
  // Black (210) wanted and bold (200) found lack 10, which gives a pen of 0.016: 0.8 pixels at
  // size 50. A font that is too heavy gets 0, since the pen can't thin it.
  const double lacking = std::max(0.0, Weight(wanted.get()) - Weight(found.get()));
  return std::make_unique<FontFace>(face, only.release(), static_cast<float>(lacking * penForWeight));
}

}  // namespace

FontFace* FontFace::Find(const std::string& name) {
  // A name that fails keeps its null entry, so it is neither searched nor logged again.
  const auto [place, isNew] = machine->faces.try_emplace(name);
  if (isNew) {
    place->second = Open(name);
    if (!place->second) Log::Warning("This machine has no font \"" + name + "\"");
  }
  return place->second.get();
}

FontFace::~FontFace() {
  FT_Done_Face(face);
  if (only) FcCharSetDestroy(only);
}

uint32_t FontFace::Glyph(char32_t code) const {
  return only && !FcCharSetHasChar(only, code) ? 0 : FT_Get_Char_Index(face, code);
}

float FontFace::Advance(uint32_t glyph) const {
  FT_Fixed advance = 0;
  FT_Get_Advance(face, glyph, FT_LOAD_NO_SCALE, &advance);
  // Signs without a width, such as combining marks, stay so; the pen widens only the others.
  if (advance == 0) return 0;
  return static_cast<float>(advance) / static_cast<float>(face->units_per_EM) + pen;
}

GlyphPixels FontFace::Draw(uint32_t glyph, const GlyphShape& shape) const {
  constexpr float inUnits = 64;
  // FreeType counts in 64ths of a point, and at 72 dpi a point is a pixel: size 20.5 becomes 1312.
  FT_Set_Char_Size(face, 0, static_cast<FT_F26Dot6>(shape.size * inUnits), 72, 72);
  FT_Glyph drawn = nullptr;
  if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
  if (FT_Get_Glyph(face->glyph, &drawn) != 0) return {};
  if (shape.slanted) {
    // In 16.16 numbers 0x3800 is 0.21875, so a point 32 pixels above the line moves 7 to the
    // right. Slanting comes before the stroke, which keeps the pen round.
    FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
    FT_Glyph_Transform(drawn, &slant, nullptr);
  }
  // The face's own pen isn't added here; it is a share of the size and must already be in
  // shape.pen, in pixels.
  if (shape.pen > 0) {
    FT_Stroker_Set(machine->pen, static_cast<FT_Fixed>(shape.pen * inUnits), FT_STROKER_LINECAP_ROUND,
                   FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&drawn, machine->pen, false, true);
  }
  GlyphPixels pixels;
  // On success the bitmap takes the place of the outline in drawn, so the one FT_Done_Glyph below
  // frees whichever is left.
  if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
    const auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(drawn);
    pixels = {
        static_cast<int>(bitmap->bitmap.width), static_cast<int>(bitmap->bitmap.rows), bitmap->left, bitmap->top, {}};
    for (int y = 0; y < pixels.height; y++) {
      // Rows in the bitmap lie pitch bytes apart, which may be more than the width; cover holds
      // them without gaps.
      const uint8_t* row = bitmap->bitmap.buffer + static_cast<ptrdiff_t>(y) * bitmap->bitmap.pitch;
      pixels.cover.insert(pixels.cover.end(), row, row + pixels.width);
    }
  }
  FT_Done_Glyph(drawn);
  return pixels;
}

}  // namespace engine
