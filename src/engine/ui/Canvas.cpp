#include "engine/ui/Canvas.h"

#include "engine/app/App.h"

namespace {

// What a canvas sees of its camera.
struct View {
  Affine place;
  float height;    // in units of the world
  Vector2 pixels;  // of the part of the screen that it fills
};

View ViewOf(const Camera*) {
  const Vector2 screen(static_cast<float>(App::Options().width), static_cast<float>(App::Options().height));
  return {{}, screen.y / 100, screen};
}

// Screen pixels for one unit of the canvas.
float PixelsPerUnit(const Canvas& canvas, Vector2 pixels) {
  const float byWidth = std::log2(pixels.x / canvas.referenceResolution.x);
  const float byHeight = std::log2(pixels.y / canvas.referenceResolution.y);
  return std::exp2(Lerp(byWidth, byHeight, canvas.match));
}

}  // namespace

COMPONENT(Canvas, Component) {
  members("inWorld", &Canvas::inWorld);
  members("distance", &Canvas::distance);
  members("referenceResolution", &Canvas::referenceResolution);
  members("match", &Canvas::match);
  members("sortingLayer", &Canvas::sortingLayer);
  members("order", &Canvas::order);
  members("overrideSorting", &Canvas::overrideSorting);
  members("catchesTouches", &Canvas::catchesTouches);
}

void Canvas::OnCreated() {
  gameObject->MakeRect();
  gameObject->DriveBy(this);
}

void Canvas::OnDestroyed() { gameObject->DriveBy(nullptr); }

Ref<Canvas> Canvas::Of(const Transform& widget) {
  for (const Transform* at = &widget; at; at = at->Parent()) {
    if (engine::RectDriver* canvas = at->DrivenBy()) return static_cast<Canvas*>(canvas);
  }
  return nullptr;
}

Ref<Canvas> Canvas::RootOf(const Transform& widget) {
  Ref<Canvas> root;
  for (const Transform* at = &widget; at; at = at->Parent()) {
    if (engine::RectDriver* canvas = at->DrivenBy()) root = static_cast<Canvas*>(canvas);
  }
  return root;
}

bool Canvas::IsRoot() const {
  for (const Transform* above = gameObject->Parent(); above; above = above->Parent()) {
    if (above->DrivenBy()) return false;
  }
  return true;
}

Camera* Canvas::ShownBy() const { return worldCamera.Get(); }

bool Canvas::IsDriving() const { return !inWorld && IsRoot(); }

Vector2 Canvas::DrivenSize() const {
  const View view = ViewOf(ShownBy());
  return view.pixels / PixelsPerUnit(*this, view.pixels);
}

Affine Canvas::DrivenPlace() const {
  const View view = ViewOf(ShownBy());
  const float unit = view.height / view.pixels.y * PixelsPerUnit(*this, view.pixels);
  return view.place * Affine::Of({0, 0, distance}, {}, {unit, unit, unit});
}

COMPONENT(CanvasGroup, Component) {
  members("alpha", &CanvasGroup::alpha);
  members("interactable", &CanvasGroup::interactable);
  members("blocksRaycasts", &CanvasGroup::blocksRaycasts);
  members("ignoreParentGroups", &CanvasGroup::ignoreParentGroups);
}
