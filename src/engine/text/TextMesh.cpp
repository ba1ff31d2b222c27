/*
 * Turns a text into quads in three stages, each kept until what it was made from changes: a
 * typesetter for the settings, a layout for the room, and pieces for the colours, the material and
 * the pixel grid. A new typesetter drops the layout and a new layout marks the pieces as unbuilt,
 * so a change runs down the chain. Draw makes neither typesetter nor layout: Layout has to run
 * first, and again after Setter has taken other settings.
 */
#include "engine/text/TextMesh.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/text/GlyphAtlas.h"
#include "engine/world/Time.h"

namespace engine {

namespace {

// In shares of the font size.
constexpr float boldPen = 0.02f;
constexpr float lineThickness = 0.06f;
constexpr float underlineHeight = -0.12f;
constexpr float strikeHeight = 0.27f;

constexpr float largestGlyph = 300;     // pixels; larger letters are stretched
constexpr int mostStepsOfAPicture = 6;  // a window doesn't draw them all

// So that letters of nearly the same size share one picture.
float RoundTo(float value, float step) { return std::round(value / step) * step; }

}  // namespace

// The reference holds until a call with other settings or a new font version, which puts another
// typesetter in the same place.
const Typesetter& TextMesh::Setter(const TextSettings& wanted) {
  if (!setter || !(setter->Settings() == wanted) || fontVersion != Font::Version()) {
    fontVersion = Font::Version();
    setter.emplace(wanted, wanted.font ? *wanted.font : Font::Common());
    layout.reset();
  }
  return *setter;
}

const TextLayout& TextMesh::Layout(const TextSettings& wanted, const TextRoom& given) {
  const Typesetter& measured = Setter(wanted);
  // Setter may just have dropped the layout, so the same room alone is no reason to keep it.
  if (!layout || !(room == given)) {
    room = given;
    layout = measured.LayOut(room.area, room.isThere);
    isBuilt = false;
  }
  return *layout;
}

// While a text moves or grows, its letters stay as they were drawn; when it rests, they are made to fit the pixels.
TextMesh::Grid TextMesh::GridFor(const Painter& painter) {
  const Vector2 origin = painter.OnPicture({});
  // Rounded so that tiny float differences don't count as movement: an origin at 10.26 leaves
  // 0.26, which becomes 17/64.
  const Grid now{
      RoundTo(painter.PixelsPerUnit() * unitsPerPoint, 1.0f / 1024),
      {RoundTo(origin.x - std::floor(origin.x), 1.0f / 64), RoundTo(origin.y - std::floor(origin.y), 1.0f / 64)}};
  const bool wasShown = Time::Steps() - std::exchange(lastStep, Time::Steps()) <= mostStepsOfAPicture;
  // The exchange stands first because it must store the new grid even when the text wasn't shown
  // lately.
  const bool rests = std::exchange(lastGrid, now) == now || !wasShown;
  const float growth = now.density / paint.grid.density;
  // Pieces drawn at density 2 are kept at 2.8 (growth 1.4) but made anew at 3 (growth 1.5). Before
  // the first build the old density is 0; the infinite or undefined growth fails the test and also
  // picks the new grid.
  return rests || !(growth > 0.5f && growth < 1.5f) ? now : paint.grid;
}

void TextMesh::Draw(Painter& painter, Color color, const Material* material) {
  GlyphAtlas::Get().MakeRoom();
  Paint wanted;
  wanted.color = color;
  if (material) {
    wanted.outline = material->outline;
    wanted.outlineColor = material->outlineColor;
    wanted.underlay = material->underlay;
    wanted.underlayColor = material->underlayColor;
    wanted.underlayOffset = material->underlayOffset;
  }
  wanted.grid = GridFor(painter);
  // Read after MakeRoom, so that a generation changed there already leads to new pieces in this
  // call.
  wanted.generation = GlyphAtlas::Get().Generation();
  if (!isBuilt || !(paint == wanted)) {
    paint = wanted;
    Build();
    isBuilt = true;
  }
  for (const Piece& piece : pieces) painter.Quad(piece.page, material, piece.place, piece.area, piece.color);
}

// The order is from back to front: underlay, outline, letters. The underlay takes the outline's
// pen to be as wide as the outlined letter. AddLetter divides by the density, so 0 has to stop
// here.
void TextMesh::Build() {
  pieces.clear();
  if (paint.grid.density <= 0) return;
  if (paint.underlay) AddLayer(paint.outline, paint.underlayOffset, &paint.underlayColor);
  if (paint.outline > 0) AddLayer(paint.outline, {}, &paint.outlineColor);
  AddLayer(0, {}, nullptr);
}

void TextMesh::AddLayer(float pen, Vector2 offset, const Color* color) {
  for (const PlacedLetter& letter : layout->letters) {
    const LetterStyle& style = setter->Text().styles[letter.style];
    // The text's own alpha is taken out here because the next line multiplies it in; at 0.5 it
    // would otherwise count twice and give 0.25.
    Color shown = color ? *color : style.color.value_or(paint.color.WithAlpha(1));
    shown.a *= paint.color.a * style.alpha;
    if (style.underlined) AddLine(letter, underlineHeight, pen, offset, shown);
    AddLetter(letter, style, pen, offset, shown);
    if (style.struck) AddLine(letter, strikeHeight, pen, offset, shown);
  }
}

void TextMesh::AddLetter(const PlacedLetter& letter, const LetterStyle& style, float pen, Vector2 offset, Color color) {
  // A letter of 400 pixels gets a picture of 300, and `pixel` below, the points per pixel of the
  // picture, stretches it to its full size.
  const float pixels = std::min(RoundTo(letter.size * paint.grid.density, 0.125f), largestGlyph);
  if (!letter.glyph.face || pixels <= 0) return;
  // Pens add up in shares of the font size and become pixels only for the atlas: the bold pen is
  // one pixel at 50 pixels.
  pen += letter.glyph.face->pen + (style.bold ? boldPen : 0);
  const GlyphPicture& picture =
      GlyphAtlas::Get().Find(letter.glyph, {pixels, RoundTo(pen * pixels, 1.0f / 16), style.italic});
  if (!picture.page) return;

  // The line stands on whole pixels.
  const auto onPixel = [&](float place, float rest) {
    // Rounds in pixels of the picture, then goes back to points. With density 2 and rest 0.25, 3.2
    // becomes 6.65, rounds to 7 and returns as 3.375. Only the height is treated so; across,
    // letters keep their fractions.
    return (std::round(place * paint.grid.density + rest) - rest) / paint.grid.density;
  };
  const Vector2 place = letter.place + offset * letter.size;
  const Vector2 start{place.x, onPixel(place.y, paint.grid.rest.y)};
  const float pixel = letter.size / pixels;
  pieces.push_back(
      {picture.page,
       {(start.x + picture.place.x * pixel) * unitsPerPoint, (start.y + picture.place.y * pixel) * unitsPerPoint,
        picture.place.width * pixel * unitsPerPoint, picture.place.height * pixel * unitsPerPoint},
       picture.area,
       color});
}

void TextMesh::AddLine(const PlacedLetter& letter, float height, float pen, Vector2 offset, Color color) {
  const Vector2 middle = letter.place + (offset + Vector2(0, height)) * letter.size;
  // The pen widens the line above and below but not at its ends, so the pieces of neighbouring
  // letters meet without overlapping.
  const float half = (lineThickness / 2 + pen) * letter.size;
  pieces.push_back({nullptr,
                    {middle.x * unitsPerPoint, (middle.y - half) * unitsPerPoint, letter.advance * unitsPerPoint,
                     2 * half * unitsPerPoint},
                    {},
                    color});
}

}  // namespace engine
