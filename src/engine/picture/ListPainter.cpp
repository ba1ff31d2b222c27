/*
 * Turns the quads and triangles that graphics draw into flat pieces on the picture, with colours
 * and texture places that change evenly, and appends them to a list together with their masks. Use
 * must come first, since it sets up the camera, its mask and the table of masks. Show then sets
 * own, tint and mask for one graphic and lets it draw, and Quad and Triangles read these. Masks
 * are named by their index in the list, -1 being none.
 */
#include "engine/picture/ListPainter.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/Camera.h"
#include "engine/picture/Graphic.h"

namespace engine {
namespace {

// Differs from -1, which is already a finished answer: no mask.
constexpr int notYet = -2;

struct Corner {
  Vector2 place;  // on the picture
  Vector2 texture;
  Color color;
};

// What changes evenly, from its value at three corners.
struct Evenly {
  Evenly(const Corner corners[3]) : a(corners[1].place - corners[0].place), b(corners[2].place - corners[0].place) {
    size = a.x * b.y - a.y * b.x;
  }
  // Solves for the change per pixel to the right and down that fits all three corners. With a =
  // (0, -10), b = (20, -10) and the values 0, 0 and 40, size is 200 and the result is 2 to the
  // right and 0 down.
  Slope operator()(float first, float second, float third) const {
    second -= first;
    third -= first;
    return {first, (second * b.y - third * a.y) / size, (third * a.x - second * b.x) / size};
  }
  Vector2 a, b;
  float size;
};

const Texture* ShownTexture(const Texture* texture, const Material* material) {
  return material && material->texture ? material->texture.Get() : texture;
}

// Its columns and rows are those of the texture until it gets its pixels.
// Without a size it is none and not to be drawn. The fourth corner lies opposite the second; that of a triangle is its
// third. It isn't worked out from the others, because its rounding would leave a seam between neighbours.
bool MakePiece(Piece& piece, const Corner corners[3], Vector2 fourth, const Texture* texture,
               const Material* material) {
  const Evenly evenly(corners);
  // The slopes are divided by size, so a triangle squeezed to a line is turned down. NaN passes
  // the first test and is caught by the second.
  if (std::abs(evenly.size) < 1e-6f || !std::isfinite(evenly.size)) return false;
  piece.corners = {corners[0].place, corners[1].place, corners[2].place, fourth};
  std::array<float, 4> colors[3];
  for (int i = 0; i < 3; i++) {
    const Color c = material ? corners[i].color * material->tint : corners[i].color;
    // Multiplied by alpha, in the order blue, green, red, alpha: red at half alpha becomes 0, 0,
    // 0.5, 0.5.
    colors[i] = {c.b * c.a, c.g * c.a, c.r * c.a, c.a};
  }
  for (int c = 0; c < 4; c++) {
    piece.color[c] = evenly(colors[0][c], colors[1][c], colors[2][c]);
    if (piece.color[c] != Slope{1, 0, 0}) piece.isTinted = true;
  }
  if (material) {
    piece.look = material->look;
    if (material->look == Look::Additive) piece.blend = Piece::Blend::Add;
  }
  if (!texture) return true;
  Vector2 at[3];
  for (int i = 0; i < 3; i++) {
    at[i] = corners[i].texture;
    if (material) {
      at[i] = {at[i].x * material->textureTiling.x + material->textureOffset.x,
               at[i].y * material->textureTiling.y + material->textureOffset.y};
    }
    // Shares count from the lower edge, rows from the top: in a texture 64 high, 0.25 becomes row
    // 48.
    at[i] = {at[i].x * texture->Size().x, (1 - at[i].y) * texture->Size().y};
  }
  piece.column = evenly(at[0].x, at[1].x, at[2].x);
  piece.row = evenly(at[0].y, at[1].y, at[2].y);
  piece.version = texture->Version();
  piece.isRepeated = texture->wrap == Texture::Wrap::Repeat;
  piece.isPoint = texture->filter == Texture::Filter::Point;
  return true;
}

// Pixels of the texture for one of the picture. What is drawn out far in one direction has nothing to show along it.
float DensityOf(const Piece& piece) {
  const auto [least, most] = std::minmax(
      {Vector2(piece.column.right, piece.row.right).Length(), Vector2(piece.column.down, piece.row.down).Length()});
  // Steps of 1 and 2 give 1; steps of 1 and 8 give 2, a compromise between both directions.
  return std::max(least, most / 4);
}

// The pieces of one surface share the copy that fits the first. That of a panel is a corner, which keeps its shape
// however far the middle is stretched or squeezed.
void GivePixels(std::span<Piece> surface, const Texture* texture) {
  if (!texture || surface.empty()) return;
  const Pixels& pixels = texture->Fitting(DensityOf(surface.front()));
  for (Piece& piece : surface) {
    piece.pixels = &pixels;
    // From here on these count in the copy's pixels, so it may happen just once for a piece.
    piece.column = piece.column * pixels.scale;
    piece.row = piece.row * pixels.scale;
  }
}

bool MakeShape(Piece& shape, const Corner corners[3], const Texture* texture) {
  const Vector2 fourth = corners[0].place + corners[2].place - corners[1].place;
  if (!MakePiece(shape, corners, fourth, texture, nullptr)) return false;
  GivePixels({&shape, 1}, texture);
  return true;
}

// The place of the one index that the other triangle lacks; -1 when it lacks more or none.
int OnlyIn(std::span<const int> triangle, std::span<const int> other) {
  int only = -1;
  for (int i = 0; i < 3; i++) {
    if (std::find(other.begin(), other.end(), triangle[static_cast<size_t>(i)]) != other.end()) continue;
    if (only >= 0) return -1;
    only = i;
  }
  return only;
}

// Two triangles that share their longest side are often one rectangle, which is drawn faster.
bool AreRectangle(const Corner& a, const Corner& b, const Corner& c, const Corner& d) {
  const auto isSame = [](Vector2 one, Vector2 other, float tolerance) {
    return std::abs(one.x - other.x) <= tolerance && std::abs(one.y - other.y) <= tolerance;
  };
  // a and c lie opposite each other, as do b and d. Equal sums make a parallelogram, so the slopes
  // from three corners also hold at the fourth.
  return isSame(a.place + c.place, b.place + d.place, 0.01f) &&
         isSame(a.texture + c.texture, b.texture + d.texture, 1e-5f) && a.color == b.color && b.color == c.color &&
         c.color == d.color;
}

}  // namespace

ListPainter::Projection ListPainter::Projection::Of(const Affine& inner) const {
  const auto direction = [&](Vector3 d) { return right * d.x + up * d.y + forward * d.z; };
  return {direction(inner.right), direction(inner.up), direction(inner.forward), Point(inner.origin)};
}

std::array<Vector2, 4> ListPainter::Projection::Corners(const Rect& area) const {
  return {Point({area.Left(), area.Bottom(), 0}), Point({area.Left(), area.Top(), 0}),
          Point({area.Right(), area.Top(), 0}), Point({area.Right(), area.Bottom(), 0})};
}

ListPainter::ListPainter(DrawingList& list, const DrawingWalk& walk, Vector2 size)
    : list(list), walk(walk), size(size) {}

void ListPainter::Use(const Camera& through) {
  const auto onPicture = [&](Vector3 world) {
    const Vector3 point = through.WorldToScreen(world);
    return Vector2{point.x, size.y - point.y};
  };
  // Four points tell the whole mapping as long as the camera shows no perspective: each axis is
  // where its unit point lands, less where the world's origin does.
  const Vector2 origin = onPicture({});
  camera = {onPicture(Vector3::Right()) - origin, onPicture(Vector3::Up()) - origin,
            onPicture(Vector3::Forward()) - origin, origin};
  const Rect pixels = through.PixelRect();
  // y is turned round: on a picture 600 high, a camera whose pixels run from 0 to 300 gets 300 as
  // its y, the lower half.
  seen = {pixels.x, size.y - pixels.Top(), pixels.width, pixels.height};
  // Without a placement, seen can be given to Corners and Quad as it is, in pixels of the picture.
  own = {};
  // Masks lie elsewhere for each camera, so those worked out for the last one don't count.
  masks.assign(walk.Masks().size(), notYet);
  cameraMask = -1;
  if (!(seen == Rect{0, 0, size.x, size.y})) {
    cameraMask = static_cast<int>(list.masks.size());
    list.masks.emplace_back().corners = own.Corners(seen);
  }
  // The clearing Quad reads tint and mask, which may still be those of the last graphic shown.
  tint = Color::White();
  mask = cameraMask;
  if (through.clearColor.a > 0) Quad(nullptr, nullptr, seen, {}, through.clearColor);
}

void ListPainter::Show(const Shown& one) {
  if (one.tint.a <= 0) return;
  own = camera.Of(one.place);
  if (!IsOnPicture(one.graphic->Bounds())) return;
  tint = one.tint;
  mask = MaskOnPicture(one.mask);
  one.graphic->Draw(*this);
}

// Texts and effects may reach beyond the room that they name, but not by more than its size.
bool ListPainter::IsOnPicture(const Rect& bounds) const {
  if (bounds.width <= 0 || bounds.height <= 0) return true;
  const auto corners = own.Corners(bounds);
  const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
  const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
  const float reach = std::max(right - left, bottom - top);
  // seen.Top() is the lower edge here, as y runs down. A box 100 wide and 20 high gets a reach of
  // 100 on each side.
  return left - reach < seen.Right() && right + reach > seen.x && top - reach < seen.Top() && bottom + reach > seen.y;
}

// Puts a mask of the walk into the list the first time a graphic needs it, and from then on
// answers with its index. The chain of masks around it ends at the camera's.
int ListPainter::MaskOnPicture(int wanted) {
  if (wanted < 0) return cameraMask;
  if (masks[wanted] != notYet) return masks[wanted];
  const Mask& from = walk.Masks()[wanted];
  PieceMask made;
  // Goes first, so that outer masks stand in the list before those inside them.
  made.around = MaskOnPicture(from.around);
  made.corners = camera.Of(from.place).Corners(from.area);
  if (from.shape && from.shape->texture) {
    const Rect part = from.shape->TextureArea();
    const Corner corners[3] = {{made.corners[0], {part.Left(), part.Bottom()}, {}},
                               {made.corners[1], {part.Left(), part.Top()}, {}},
                               {made.corners[2], {part.Right(), part.Top()}, {}}};
    made.hasShape = MakeShape(made.shape, corners, from.shape->texture.Get());
  }
  list.masks.push_back(made);
  return masks[wanted] = static_cast<int>(list.masks.size()) - 1;
}

// The hole's texture lies where its own offset and tiling, seen from the drawn texture, run from 0 to 1.
int ListPainter::HoleIn(const Rect& place, const Rect& textureArea, const Material& material) {
  // Turns round share = at * tiling + offset. With a place 100 wide that shows the whole texture,
  // tiling 2 and offset 0, share 1 lies at 0.5 of the drawn texture, thus 50 units from the left.
  const auto along = [](float start, float length, float from, float size, float offset, float tiling, float share) {
    return start + length * ((share - offset) / tiling - from) / size;
  };
  const auto corner = [&](float x, float y) {
    const Vector2 at{
        along(place.x, place.width, textureArea.x, textureArea.width, material.holeOffset.x, material.holeTiling.x, x),
        along(place.y, place.height, textureArea.y, textureArea.height, material.holeOffset.y, material.holeTiling.y,
              y)};
    return Corner{own.Point(at), {x, y}, {}};
  };
  const Corner corners[3] = {corner(0, 0), corner(0, 1), corner(1, 1)};
  PieceMask made;
  // The graphic's mask still holds around the hole. The member mask stays as it is, so the hole
  // counts for this quad alone.
  made.around = mask;
  made.corners = own.Corners(place);
  made.isHole = true;
  made.hasShape = MakeShape(made.shape, corners, material.hole.Get());
  list.masks.push_back(made);
  return static_cast<int>(list.masks.size()) - 1;
}

void ListPainter::Quad(const Texture* texture, const Material* material, const Rect& place, const Rect& textureArea,
                       Color color) {
  color = color * tint;
  if (color.a <= 0) return;
  const Corner corners[3] = {
      {own.Point({place.Left(), place.Bottom(), 0}), {textureArea.Left(), textureArea.Bottom()}, color},
      {own.Point({place.Left(), place.Top(), 0}), {textureArea.Left(), textureArea.Top()}, color},
      {own.Point({place.Right(), place.Top(), 0}), {textureArea.Right(), textureArea.Top()}, color}};
  Piece piece;
  texture = ShownTexture(texture, material);
  if (!MakePiece(piece, corners, own.Point({place.Right(), place.Bottom(), 0}), texture, material)) return;
  GivePixels({&piece, 1}, texture);
  // Comes after MakePiece, so that a quad that isn't drawn leaves no mask in the list.
  piece.mask = material && material->hole ? HoleIn(place, textureArea, *material) : mask;
  list.pieces.push_back(piece);
}

void ListPainter::Triangles(const Texture* texture, const Material* material, std::span<const Vertex> vertices,
                            std::span<const int> indices) {
  const auto corner = [&](size_t i) {
    const Vertex& vertex = vertices[static_cast<size_t>(indices[i])];
    return Corner{own.Point(vertex.place), vertex.texture, vertex.color * tint};
  };
  texture = ShownTexture(texture, material);
  // An index rather than a pointer, since the list may move its pieces when it grows.
  size_t surface = list.pieces.size();
  const auto endSurface = [&] {
    GivePixels(std::span(list.pieces).subspan(std::exchange(surface, list.pieces.size())), texture);
  };
  int highest = -1;  // a triangle of new vertices alone begins another surface
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    // After 0 1 2 and 2 3 0 the highest is 3, so 4 5 6 begins a surface, while 3 2 4 goes on with
    // the old one.
    if (std::ranges::min(indices.subspan(i, 3)) > highest) endSurface();
    Corner corners[3] = {corner(i), corner(i + 1), corner(i + 2)};
    std::optional<Vector2> fourth;
    if (i + 5 < indices.size()) {
      const std::span<const int> now = indices.subspan(i, 3), next = indices.subspan(i + 3, 3);
      const int alone = OnlyIn(now, next), fresh = OnlyIn(next, now);
      if (alone >= 0 && fresh >= 0) {
        // The lone corner goes second, opposite that of the other triangle. With alone = 0 the
        // order becomes 2, 0, 1, which keeps the direction of turning.
        std::rotate(corners, corners + (alone + 2) % 3, corners + 3);  // into the middle
        const Corner other = corner(i + 3 + static_cast<size_t>(fresh));
        if (AreRectangle(corners[0], corners[1], corners[2], other)) fourth = other.place;
      }
    }
    Piece piece;
    piece.mask = mask;
    if (MakePiece(piece, corners, fourth.value_or(corners[2].place), texture, material)) list.pieces.push_back(piece);
    highest = std::max(highest, std::ranges::max(indices.subspan(i, fourth ? 6 : 3)));
    if (fourth) i += 3;
  }
  // The last surface has no triangle after it that would end it.
  endSurface();
}

float ListPainter::PixelsPerUnit() const {
  return std::sqrt(std::max(own.right.SquaredLength(), own.up.SquaredLength()));
}

Vector2 ListPainter::OnPicture(Vector2 place) const {
  const Vector2 point = own.Point(place);
  return {point.x, size.y - point.y};
}

}  // namespace engine
