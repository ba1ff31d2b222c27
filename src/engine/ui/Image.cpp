#include "engine/ui/Image.h"

#include <numbers>

namespace {

Vector2 At(const Rect& rect, Vector2 share) { return {rect.x + rect.width * share.x, rect.y + rect.height * share.y}; }

Rect Part(const Rect& rect, const Rect& shares) {
  return {rect.x + rect.width * shares.x, rect.y + rect.height * shares.y, rect.width * shares.width,
          rect.height * shares.height};
}

Vector2 Direction(float degrees) {
  const float radians = degrees * std::numbers::pi_v<float> / 180;
  return {std::cos(radians), std::sin(radians)};
}

// Where the ray leaves the unit square.
Vector2 EdgeOfSquare(Vector2 from, Vector2 direction) {
  float reach = 2;
  const auto limit = [&](float at, float step) {
    if (std::abs(step) > 1e-5f) reach = std::min(reach, (step > 0 ? 1 - at : -at) / step);
  };
  limit(from.x, direction.x);
  limit(from.y, direction.y);
  return from + direction * reach;
}

}  // namespace

COMPONENT(Image, Graphic) {
  FIELDS(sprite, overrideSprite, type, preserveAspect, fillMethod, fillOrigin, fillClockwise, fillAmount);
  OPERATIONS(SetSprite, SetOverrideSprite, SetFillAmount, SetNativeSize);
}

Vector2 Image::NativeSize() const {
  const Sprite* shown = ShownSprite();
  if (!shown) return {};
  const float scale = 100 / shown->pixelsPerUnit;
  if (type != Type::Sliced) return shown->area.Size() * scale;
  return Vector2{shown->border.x + shown->border.width, shown->border.y + shown->border.height} * scale;
}

void Image::SetNativeSize() {
  if (const Sprite* shown = ShownSprite()) gameObject->SetSize(shown->area.Size() * (100 / shown->pixelsPerUnit));
}

Rect Image::ShownRect() const {
  const Rect own = gameObject->OwnRect();
  const Sprite* shown = ShownSprite();
  if (!preserveAspect || !shown || shown->area.height <= 0 || own.height <= 0) return own;
  const float aspect = shown->area.width / shown->area.height;
  Vector2 size = own.Size();
  if (size.x > size.y * aspect) {
    size.x = size.y * aspect;
  } else {
    size.y = size.x / aspect;
  }
  const Vector2 pivot = gameObject->Pivot();
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

void Image::Draw(Painter& painter) {
  const Sprite* shown = ShownSprite();
  if (shown ? !shown->texture : sprite.IsLost()) return;  // not a plain box in place of a picture that is gone
  const Texture* texture = shown ? shown->texture.Get() : nullptr;
  const Rect part = shown ? shown->TextureArea() : Rect{0, 0, 1, 1};
  if (type == Type::Sliced && shown) {
    DrawSliced(painter, *shown);
  } else if (type == Type::Filled && fillAmount < 1) {
    DrawFilled(painter, texture, part);
  } else {
    painter.Quad(texture, material.Get(), ShownRect(), part, color);
  }
}

// Corners keep their size, edges stretch along and the middle both ways. A rectangle smaller than its corners shrinks
// them.
void Image::DrawSliced(Painter& painter, const Sprite& shown) const {
  const Rect own = gameObject->OwnRect();
  const float scale = 100 / shown.pixelsPerUnit;
  const auto cuts = [](float from, float length, float low, float high) {
    const float shrink = std::min(1.0f, length / std::max(low + high, 0.001f));
    return std::array{from, from + low * shrink, from + length - high * shrink, from + length};
  };
  const Rect& border = shown.border;
  const auto xs = cuts(own.x, own.width, border.x * scale, border.width * scale);
  const auto ys = cuts(own.y, own.height, border.y * scale, border.height * scale);
  const auto us = cuts(shown.area.x, shown.area.width, border.x, border.width);
  const auto vs = cuts(shown.area.y, shown.area.height, border.y, border.height);
  const Vector2 size = shown.texture->Size();
  std::array<Vertex, 16> vertices;
  std::vector<int> indices;
  for (size_t i = 0; i < 16; i++) {
    vertices[i] = {{xs[i % 4], ys[i / 4], 0}, {us[i % 4] / size.x, vs[i / 4] / size.y}, color};
    const int corner = static_cast<int>(i);
    if (i % 4 == 3 || i / 4 == 3 || xs[i % 4] == xs[i % 4 + 1] || ys[i / 4] == ys[i / 4 + 1]) continue;
    indices.insert(indices.end(), {corner, corner + 4, corner + 5, corner, corner + 5, corner + 1});
  }
  painter.Triangles(shown.texture.Get(), material.Get(), vertices, indices);
}

void Image::DrawFilled(Painter& painter, const Texture* texture, const Rect& part) const {
  const float amount = Clamp01(fillAmount);
  if (amount <= 0) return;
  if (fillMethod >= Fill::Radial90) return DrawTurn(painter, texture, part);
  Rect shares{0, 0, 1, 1};
  if (fillMethod == Fill::Horizontal) {
    shares.width = amount;
    if (fillOrigin == Origin::Right) shares.x = 1 - amount;
  } else {
    shares.height = amount;
    if (fillOrigin == Origin::Top) shares.y = 1 - amount;
  }
  painter.Quad(texture, material.Get(), Part(ShownRect(), shares), Part(part, shares), color);
}

// A fan about the middle, the middle of a side or a corner, as far as the amount reaches.
void Image::DrawTurn(Painter& painter, const Texture* texture, const Rect& part) const {
  const float turned = -90 * static_cast<float>(fillOrigin);
  const Vector2 toOrigin = Direction(270 + turned) * 0.5f;
  const Vector2 toCorner = Direction(180 + turned) * 0.5f;
  Vector2 middle(0.5f, 0.5f);
  float sweep = 360;
  float start = 270 + turned;
  if (fillMethod == Fill::Radial180) {
    middle += toOrigin;
    sweep = 180;
    start = (fillClockwise ? 180 : 0) + turned;
  } else if (fillMethod == Fill::Radial90) {
    middle += toOrigin + toCorner;
    sweep = 90;
    start = (fillClockwise ? 90 : 0) + turned;
  }
  const float end = sweep * Clamp01(fillAmount);
  const float sign = fillClockwise ? -1.0f : 1.0f;

  std::vector<std::pair<float, Vector2>> edge{{0, EdgeOfSquare(middle, Direction(start))},
                                              {end, EdgeOfSquare(middle, Direction(start + sign * end))}};
  for (const Vector2 corner : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)}) {
    const Vector2 away = corner - middle;
    if (away.SquaredLength() < 1e-6f) continue;
    const float angle = std::atan2(away.y, away.x) * 180 / std::numbers::pi_v<float>;
    const float passed = std::fmod((angle - start) * sign + 720, 360.0f);
    if (passed > 0.01f && passed < end) edge.emplace_back(passed, corner);
  }
  std::sort(edge.begin(), edge.end(), [](const auto& a, const auto& b) { return a.first < b.first; });

  const Rect shown = ShownRect();
  std::vector<Vertex> vertices{{At(shown, middle), At(part, middle), color}};
  std::vector<int> indices;
  for (const auto& [angle, point] : edge) {
    vertices.push_back({At(shown, point), At(part, point), color});
    const int last = static_cast<int>(vertices.size()) - 1;
    if (last > 1) indices.insert(indices.end(), {0, last - 1, last});
  }
  painter.Triangles(texture, material.Get(), vertices, indices);
}

COMPONENT(RawImage, Graphic) { FIELDS(texture, textureArea); }

void RawImage::Draw(Painter& painter) {
  painter.Quad(texture.Get(), material.Get(), gameObject->OwnRect(), textureArea, color);
}
