/*
 * Draws each letter once for its shape and packs the result into large texture pages, so that
 * asking again costs only a look into a map. On a miss Find has the face draw the letter and hands
 * the pixels to Add; Add lets Reserve choose the spot and then moves the cursor on. The pictures
 * hold plain pointers to pages the atlas owns, so both are thrown away together.
 */
#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <utility>

#include "engine/base/ProcessState.h"
#include "engine/world/Time.h"

namespace engine {

namespace {

constexpr int pageSize = 512;
constexpr int gap = 1;
constexpr size_t mostPages = 24;

Static<GlyphAtlas> atlas;

}  // namespace

GlyphAtlas& GlyphAtlas::Get() { return atlas; }

bool GlyphAtlas::Key::operator==(const Key& other) const {
  return glyph.face == other.glyph.face && glyph.glyph == other.glyph.glyph && shape == other.shape;
}

size_t GlyphAtlas::Hash::operator()(const Key& key) const {
  const auto mix = [](size_t all, size_t one) { return (all ^ one) * 0x9e3779b97f4a7c15u; };
  size_t all = mix(std::hash<const void*>()(key.glyph.face), key.glyph.glyph);
  all = mix(all, std::hash<float>()(key.shape.size));
  // Multiplying carries differences upward, so the low bits are mixed worst and are shifted out.
  return mix(all, std::hash<float>()(key.shape.pen) + key.shape.slanted) >> 16;
}

const GlyphPicture& GlyphAtlas::Find(const FontGlyph& glyph, const GlyphShape& shape) {
  const auto [place, isNew] = pictures.try_emplace({glyph, shape});
  // A glyph without a face keeps the empty picture, and that answer is remembered too.
  if (isNew && glyph.face) place->second = Add(glyph.face->Draw(glyph.glyph, shape));
  return place->second;
}

GlyphPicture GlyphAtlas::Add(const GlyphPixels& pixels) {
  const int width = pixels.width + 2 * gap;
  const int height = pixels.height + 2 * gap;
  if (pixels.cover.empty() || width > pageSize || height > pageSize) return {};
  Reserve(width, height);

  // The colour stays white and only the fourth byte holds the coverage.
  std::vector<uint8_t> white(static_cast<size_t>(pixels.width) * pixels.height * 4, 255);
  for (size_t i = 0; i < pixels.cover.size(); i++) white[i * 4 + 3] = pixels.cover[i];
  Texture& page = *pages.back();
  page.SetPixels(column + gap, row + gap, pixels.width, pixels.height, white);

  // One pixel of the empty frame belongs to the picture, so that its edge stays soft wherever it stands.
  constexpr float share = 1.0f / pageSize;
  // Shares count upward while rows count downward: a frame 20 high in row 0 has its y at 1 -
  // 20/512, about 0.961.
  const Rect area{static_cast<float>(column) * share, 1 - static_cast<float>(row + height) * share,
                  static_cast<float>(width) * share, static_cast<float>(height) * share};
  const Rect place{static_cast<float>(pixels.left - gap), static_cast<float>(pixels.top - pixels.height - gap),
                   static_cast<float>(width), static_cast<float>(height)};
  column += width;
  rowHeight = std::max(rowHeight, height);
  return {&page, area, place};
}

void GlyphAtlas::Reserve(int width, int height) {
  // With the column at 500 a frame 20 wide would reach 520, so a new row starts below the tallest
  // frame of this one.
  if (column + width > pageSize) {
    row += rowHeight;
    column = rowHeight = 0;
  }
  // Add has refused larger frames, so an empty page has room for this one.
  if (!pages.empty() && row + height <= pageSize) return;
  pages.push_back(std::make_unique<Texture>(pageSize, pageSize, std::vector<uint8_t>(pageSize * pageSize * 4)));
  column = row = rowHeight = 0;
}

void GlyphAtlas::MakeRoom() {
  const bool isNewPicture = std::exchange(step, Time::Steps()) != step;
  if (!isNewPicture || pages.size() <= mostPages) return;
  pictures.clear();
  pages.clear();
  column = row = rowHeight = 0;
  generation++;
}

}  // namespace engine
