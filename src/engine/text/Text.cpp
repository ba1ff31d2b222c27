/*
 * Joins the text settings to the components that show them, on canvases and in the world. Layout
 * and drawing are left to a TextMesh; this code gives it the room and turns its results from
 * points into the units of the object. Everything passed to the mesh is in points, and everything
 * handed back to callers is multiplied by unitsPerPoint. The queries ask the mesh for the layout
 * first, so they do not depend on the text having been drawn.
 */
#include "engine/text/Text.h"

#include "engine/text/TextMesh.h"

using engine::PlacedLetter;
using engine::TextLayout;
using engine::TextMesh;
using engine::TextRoom;

namespace {

// A point of a text in the world is as large as a pixel of a sprite.
constexpr float worldPoint = 0.01f;

template <class T>
void DescribePlainText(Members<T>& members) {
  members("text", &T::text);
  members("font", &T::font);
  members("fontSize", &T::fontSize);
  members("align", &T::align);
  members("autoSize", &T::autoSize);
  members("minSize", &T::minSize);
  members("maxSize", &T::maxSize);
  members("wrap", &T::wrap);
  members("overflow", &T::overflow);
  members("lineSpacing", &T::lineSpacing);
}

template <class T>
void DescribeRichText(Members<T>& members) {
  DescribePlainText(members);
  members("characterSpacing", &T::characterSpacing);
  members("margins", &T::margins);
  members("rightToLeft", &T::rightToLeft);
  members("markup", &T::markup);
}

}  // namespace

// The plain text does not describe spacing, margins, direction or markup, so these are not among
// its members.
COMPONENT(Text, Graphic) { DescribePlainText(members); }
COMPONENT(RichText, Graphic) { DescribeRichText(members); }
COMPONENT(WorldText, Renderer) { DescribeRichText(members); }

// The graphic comes first among the bases and so exists before AnyText keeps a reference to it.
// Without markup the text is read by ReadPlain.
Text::Text() : AnyText(static_cast<Graphic&>(*this), 1) { markup = false; }
RichText::RichText() : AnyText(static_cast<Graphic&>(*this), 1) {}
WorldText::WorldText() : AnyText(static_cast<Graphic&>(*this), worldPoint) {}

Rect WorldText::Bounds() const {
  // Measuring may have to lay the text out again, which changes the mesh, hence the cast.
  return gameObject->IsRect() ? gameObject->OwnRect() : const_cast<WorldText*>(this)->TextBounds();
}

AnyText::AnyText(Graphic& graphic, float unitsPerPoint)
    : graphic(graphic), unitsPerPoint(unitsPerPoint), mesh(std::make_unique<TextMesh>(unitsPerPoint)) {}

// Stands here because the header only declares TextMesh, and unique_ptr needs the whole type to
// delete it.
AnyText::~AnyText() = default;

TextRoom AnyText::Room() const {
  const GameObject& object = *graphic.gameObject;
  if (!object.IsRect()) return {};
  const Rect own = object.OwnRect();
  // A world rectangle 2 units wide is 200 points; margins of 10 on both sides leave 180.
  const float scale = 1 / unitsPerPoint;
  return {{own.x * scale + margins.left, own.y * scale + margins.bottom,
           own.width * scale - margins.left - margins.right, own.height * scale - margins.top - margins.bottom},
          true};
}

void AnyText::LayOutNow() { mesh->Layout(*this, Room()); }
float AnyText::ShownFontSize() const { return mesh->LastFontSize(); }
int AnyText::LineCount() { return mesh->Layout(*this, Room()).lines; }

float AnyText::PreferredWidth() {
  const float size = autoSize ? maxSize : fontSize;
  // Width 0 asks Measure for lines without limit. With automatic size the largest size is
  // measured, as the chosen one would depend on the very room that is being asked for.
  return (mesh->Setter(*this).Measure(size, 0).x + margins.left + margins.right) * unitsPerPoint;
}

float AnyText::PreferredHeight() {
  const float size = autoSize ? maxSize : fontSize;
  const float width = wrap ? Room().area.width : 0;
  return (mesh->Setter(*this).Measure(size, width).y + margins.top + margins.bottom) * unitsPerPoint;
}

void AnyText::DrawText(Painter& painter) {
  if (text.empty()) return;
  LayOutNow();
  mesh->Draw(painter, graphic.color, graphic.material.Get());
}

Rect AnyText::TextBounds() {
  Rect bounds;
  for (const PlacedLetter& letter : mesh->Layout(*this, Room()).letters) {
    const float left = std::min(bounds.Left(), letter.place.x);
    // Each letter is counted from half its size below the baseline to its full size above,
    // whatever its real shape.
    const float bottom = std::min(bounds.Bottom(), letter.place.y - letter.size / 2);
    bounds = {left, bottom, std::max(bounds.Right(), letter.place.x + letter.advance) - left,
              std::max(bounds.Top(), letter.place.y + letter.size) - bottom};
  }
  return {bounds.x * unitsPerPoint, bounds.y * unitsPerPoint, bounds.width * unitsPerPoint,
          bounds.height * unitsPerPoint};
}

std::string AnyText::LinkAt(Vector3 place) {
  // The layout is in points, so the place is brought into points as well.
  const Vector2 point = Vector2(graphic.gameObject->LocalPoint(place)) / unitsPerPoint;
  const TextLayout& layout = mesh->Layout(*this, Room());
  const engine::Letters& letters = mesh->Setter(*this).Text();
  for (const PlacedLetter& letter : layout.letters) {
    const int link = letters.styles[letter.style].link;
    // At size 20 the area reaches from 6 points below the baseline to 18 above, so the gaps
    // between letters of a link belong to it too.
    const Rect around{letter.place.x, letter.place.y - letter.size * 0.3f, letter.advance, letter.size * 1.2f};
    if (link >= 0 && around.Contains(point)) return letters.links[link];
  }
  return {};
}

Rect AnyText::CaretPlace(int character) {
  const auto& letters = mesh->Layout(*this, Room()).letters;
  // A layout with a size of 0 or less has no entries, not even the closing one.
  if (letters.empty()) return {};
  const auto after =
      std::find_if(letters.begin(), letters.end() - 1, [&](const auto& l) { return l.index >= character; });
  // From right to left, the place before a letter is its right edge.
  const float x = after->place.x + (rightToLeft ? after->advance : 0);
  return {x * unitsPerPoint, (after->place.y - after->size * 0.27f) * unitsPerPoint, 0,
          after->size * 1.2f * unitsPerPoint};
}
