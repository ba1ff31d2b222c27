/*
 * Fits layout to the shape of the screen, measured as height over width, and turns corners into
 * rectangles. Layout values are either blended between a tablet and a phone shape or picked from
 * tables by how tall the screen is. The blend is remembered between calls, whereas the tables are
 * looked up afresh each time.
 */
#include "core/helpers/QivUILib.h"

#include <array>

#include "core/QivLog.h"
#include "engine/culture/Culture.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Image.h"

namespace {

float ScreenShape() { return static_cast<float>(Screen::Height()) / static_cast<float>(Screen::Width()); }

// How tall a phone is: 0 up to 16:9, then three steps.
int Tallness() {
  const float shape = ScreenShape();
  if (shape < 1.8f || shape > 3) return 0;
  return shape <= 1.9f ? 1 : shape <= 2 ? 2 : 3;
}

using Corners = std::array<Vector3, 4>;

// Only the edges from the bottom left corner are measured, so a turned rectangle does not get its
// bounding box and may come out negative. The y of the result is the top edge; inverted on a
// screen 1000 high, 900 becomes 100.
Rect RectOf(const Corners& corners, bool invertY) {
  const auto& [bottomLeft, topLeft, topRight, bottomRight] = corners;
  float width = bottomRight.x - bottomLeft.x;
  float height = topLeft.y - bottomLeft.y;
  if (width < 0 || height < 0) {
    QivLog::Error(Format("A rectangle has a negative size: {0} x {1}", width, height));
    width = std::abs(width);
    height = std::abs(height);
  }
  const float top = invertY ? static_cast<float>(Screen::Height()) - topLeft.y : topLeft.y;
  return {bottomLeft.x, top, width, height};
}

}  // namespace

float QivUILib::GetMyLerpResolution(bool forceRefresh) {
  // The remembered blend outlives a change of screen size until a call forces a refresh, and so
  // does screenAspectRatio.
  if (*myLerp && !forceRefresh) return **myLerp;
  float shape = ScreenShape();
  screenAspectRatio = ARRange::IPAD_IPHONE;
  if (shape < IPAD_RES - EPSILION) {
    screenAspectRatio = ARRange::LOWER_IPAD;
    shape = IPAD_RES;
  } else if (shape > IPHONE_RES + EPSILION) {
    screenAspectRatio = ARRange::MORE_IPHONE;
    shape = IPHONE_RES;
  }
  // The shape was held to the two limits above, so this runs from 0 at the tablet to 1 at the
  // phone, give or take the tolerance.
  myLerp = (shape - IPAD_RES) / (IPHONE_RES - IPAD_RES);
  return **myLerp;
}

float QivUILib::LerpResolution(float ipadVal, float iphoneVal) {
  return Lerp(ipadVal, iphoneVal, GetMyLerpResolution());
}

Color QivUILib::newColor(int r, int g, int b) {
  return {static_cast<float>(r) / MAX, static_cast<float>(g) / MAX, static_cast<float>(b) / MAX, 1};
}

Sprite* QivUILib::SpriteFromTexture2d(Texture* image) { return Sprite::Whole(image); }

Sprite* QivUILib::SpriteFromTexture2d(Texture* image, const Rect& rect) { return Sprite::Part(image, rect); }

Sprite* QivUILib::GetImageSprite(const Image& img) { return img.ShownSprite(); }

Rect QivUILib::GetWorldRect(const Transform& rt, bool invertY) {
  Corners corners;
  rt.WorldCorners(corners.data());
  return RectOf(corners, invertY);
}

Rect QivUILib::GetScreenRect(const Transform& rt, bool invertY, const Camera* camera) {
  const Camera& through = camera ? *camera : *Camera::Main();
  Corners corners;
  rt.WorldCorners(corners.data());
  for (Vector3& corner : corners) corner = through.WorldToScreen(corner);
  return RectOf(corners, invertY);
}

Quaternion QivUILib::Get2DLookAt(const Transform& transform, Vector3 lookAt) {
  const Vector3 forward = (lookAt - transform.Position()).Normalized();
  const Quaternion turn = Quaternion::FromTo(Vector3::Forward(), forward);
  // The part of the object's up direction that is square to forward. The second turn lines up with
  // it, which settles the roll that the first leaves open.
  const Vector3 up = Cross(forward, Cross(transform.Up(), forward));
  const Quaternion look = Quaternion::FromTo(turn * Vector3::Up(), up) * turn;
  return {0, 0, look.z, look.w};
}

Vector2 QivUILib::MinUIOffset() {
  constexpr float offsets[] = {0, 10, 25, 40};
  return {0, offsets[Tallness()]};
}

float QivUILib::GAMEPLAY_ERRORY() {
  // Indexed by Tallness, so the order must match its steps; the first value serves shapes below
  // 1.8 and above 3.
  constexpr float values[] = {0.355f, 0.044375f, 0.1109375f, 0.1775f};
  return values[Tallness()];
}

float QivUILib::BoardAdjustMentValue() {
  constexpr float values[][2] = {{2.3f, 0.085f},     {2.2f, 0.05939f}, {2.16f, 0.07f}, {2.1f, 0.052948f},
                                 {2.05f, 0.042948f}, {2, 0.14f},       {1.92f, 0.11f}, {1.33f, -0.3f}};
  // The first row whose limit is reached wins, so limits must fall from row to row: a shape of
  // 2.18 passes 2.3 and 2.2 and takes 0.07 from 2.16.
  for (const auto& [from, value] : values) {
    if (ScreenShape() >= from) return value;
  }
  return 0;
}
