/*
 * Keeps the list of running cameras and converts points between world, viewport and screen. Both
 * ways between world and screen go through the viewport, and the sizes are worked out from the
 * screen's present size on each call.
 */
#include "engine/picture/Camera.h"

#include "engine/picture/Screen.h"

namespace {

Static<std::vector<Camera*>> cameras;

}  // namespace

COMPONENT(Camera, Component) { FIELDS(orthographicSize, viewport, depth, layers, clearColor); }

COMPONENT(ColorFilter, Component) { FIELDS(table); }

void Camera::OnEnabled() { cameras->push_back(this); }
void Camera::OnDisabled() { std::erase(*cameras, this); }

Ref<Camera> Camera::Main() {
  for (Camera* camera : *cameras) {
    if (camera->gameObject->tag == "MainCamera") return camera;
  }
  return nullptr;
}

std::vector<Camera*> Camera::InOrder() {
  std::vector<Camera*> all = *cameras;
  // Stable, so that cameras of equal depth draw in the order in which they were enabled.
  std::stable_sort(all.begin(), all.end(), [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
  return all;
}

Rect Camera::PixelRect() const {
  const auto width = static_cast<float>(Screen::Width());
  const auto height = static_cast<float>(Screen::Height());
  return {viewport.x * width, viewport.y * height, viewport.width * width, viewport.height * height};
}

Vector2 Camera::ViewSize() const {
  const Rect pixels = PixelRect();
  const float height = 2 * orthographicSize;
  // The width follows from the shape of the pixels: size 5 on 1920 by 1080 shows about 17.78 by 10
  // units. A height of 0 gives a width of 0 instead of a division by zero.
  return {pixels.height > 0 ? height * pixels.width / pixels.height : 0, height};
}

Vector3 Camera::WorldToViewport(Vector3 point) const {
  const Vector3 seen = gameObject->Rotation().Inverse() * (point - gameObject->Position());
  const Vector2 view = ViewSize();
  // The camera looks at the middle, hence the half: with size 5, a point 5 units above it lands at
  // 5 / 10 + 0.5 = 1, the upper edge.
  return {seen.x / view.x + 0.5f, seen.y / view.y + 0.5f, seen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 point) const {
  const Vector2 view = ViewSize();
  const Vector3 seen{(point.x - 0.5f) * view.x, (point.y - 0.5f) * view.y, point.z};
  return gameObject->Position() + gameObject->Rotation() * seen;
}

Vector3 Camera::WorldToScreen(Vector3 point) const {
  const Rect pixels = PixelRect();
  const Vector3 share = WorldToViewport(point);
  return {pixels.x + share.x * pixels.width, pixels.y + share.y * pixels.height, share.z};
}

Vector3 Camera::ScreenToWorld(Vector3 point) const {
  const Rect pixels = PixelRect();
  return ViewportToWorld({(point.x - pixels.x) / pixels.width, (point.y - pixels.y) / pixels.height, point.z});
}
