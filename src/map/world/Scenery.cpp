/*
 * Draws the land of a world as two kinds of large graphic: pictures set down one after another,
 * and bands of triangles along a curve. Each Draw leaves out what lies above or below the screen.
 * One-time work waits for the first Draw: Scenery readies its textures there, and Ribbon computes
 * its edges, which then stay as they are while later draws only choose among them.
 */
#include "map/world/Scenery.h"

#include "engine/picture/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

COMPONENT(Scenery, Graphic) { FIELDS(things); }
COMPONENT(Ribbon, Graphic) { FIELDS(sprite, points, width); }

void Scenery::Thing::Describe(Members<Thing>& members) {
  members("sprite", &Thing::sprite);
  members("at", &Thing::at);
  members("scale", &Thing::scale);
  members("color", &Thing::color);
}

namespace {

// Whether anything between two heights is on the screen.
bool IsSeen(const Painter& painter, float low, float high) {
  // Heights on the screen grow downwards, so the upper end must be below the screen's top and the
  // lower end above its bottom.
  return painter.OnPicture({0, high}).y > 0 && painter.OnPicture({0, low}).y < static_cast<float>(Screen::Height());
}

}  // namespace

// All pictures of the world are begun in their size while the curtain is still closed, so that they are sharp when they
// come into sight.
void Scenery::Prepare(float pixelsPerUnit) const {
  const auto make = [pixelsPerUnit](const Sprite& sprite, float width) {
    // An area 200 wide at scale 0.5 and 2 pixels per unit covers 200 pixels, which gives 200 / 200
    // = 1. The check on the width keeps zero out of the division.
    if (sprite.texture && width > 0) sprite.texture->Fitting(sprite.area.width / (width * pixelsPerUnit));
  };
  for (const Thing& thing : things) {
    if (thing.sprite) make(*thing.sprite, thing.sprite->area.width * std::abs(thing.scale.x));
  }
  const Ref<Canvas> canvas = Canvas::RootOf(*gameObject);
  if (!canvas) return;
  for (const Ref<Image>& image : canvas->gameObject->GetAllBelow<Image>(Search::InactiveToo)) {
    const Sprite* sprite = image->ShownSprite();
    // A sliced image counts with its sprite's own width, however far it is stretched.
    if (sprite) make(*sprite, image->type == Image::Type::Sliced ? sprite->area.width : image->gameObject->Width());
  }
}

void Scenery::Draw(Painter& painter) {
  if (!std::exchange(isPrepared, true)) Prepare(painter.PixelsPerUnit());
  for (const Thing& thing : things) {
    if (!thing.sprite) continue;
    const Vector2 size = thing.sprite->area.Size();
    const float width = size.x * std::abs(thing.scale.x), height = size.y * thing.scale.y;
    if (!IsSeen(painter, thing.at.y, thing.at.y + height)) continue;
    Rect part = thing.sprite->TextureArea();
    // A negative scale mirrors the picture: the part is read from its right edge backwards, while
    // the width on the screen stays positive.
    if (thing.scale.x < 0) part = {part.Right(), part.y, -part.width, part.height};
    painter.Quad(thing.sprite->texture.Get(), material.Get(), {thing.at.x - width / 2, thing.at.y, width, height}, part,
                 thing.color);
  }
}

// A curve through all points that takes its direction from their neighbours.
Vector2 Ribbon::At(int segment, float t) const {
  const auto point = [this](int index) { return points[std::clamp(index, 0, points.Count() - 1)]; };
  const Vector2 a = point(segment - 1), b = point(segment), c = point(segment + 1), d = point(segment + 2);
  // At t = 0 this gives b and at t = 1 it gives c, so neighbouring segments meet. At both ends the
  // clamped index repeats the last point.
  return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
}

void Ribbon::Build() {
  constexpr int pieces = 10;
  // Three points make 20 steps and 21 places. Step 20 is segment 2 with t = 0, the last point
  // itself.
  const int steps = (points.Count() - 1) * pieces;
  const auto place = [&](int step) {
    return At(step / pieces, static_cast<float>(step % pieces) / static_cast<float>(pieces));
  };
  for (int step = 0; step <= steps; step++) {
    const Vector2 forward = (place(std::min(step + 1, steps)) - place(std::max(step - 1, 0))).Normalized();
    const Vector2 side = Vector2(-forward.y, forward.x) * (width / 2), here = place(step);
    edges.push_back({here + side, {0.5f, 1}, color});
    edges.push_back({here - side, {0.5f, 0}, color});
  }
}

void Ribbon::Draw(Painter& painter) {
  if (points.Count() < 2 || !sprite) return;
  if (edges.empty()) Build();
  std::vector<int> indices;
  for (int i = 2; i < static_cast<int>(edges.size()); i += 2) {
    const float y = edges[static_cast<size_t>(i)].place.y;
    // Only the left end is tested; the margin stands for the rest of the strip.
    if (IsSeen(painter, y - 2 * width, y + 2 * width)) {
      indices.insert(indices.end(), {i - 2, i - 1, i + 1, i - 2, i + 1, i});
    }
  }
  painter.Triangles(sprite->texture.Get(), material.Get(), edges, indices);
}
