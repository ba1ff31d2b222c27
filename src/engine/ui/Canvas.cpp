/*
 * Fits root canvases to their camera or the screen, finds the canvas of a widget, and combines the
 * switches of canvas groups. A canvas makes itself the driver of its object's rectangle; the same
 * link is the mark by which the walks up the parents recognise canvases. Enabled groups stand in
 * one shared list, which is searched for those around a widget.
 */
#include "engine/ui/Canvas.h"

#include "engine/picture/Camera.h"
#include "engine/picture/DrawingWalk.h"
#include "engine/picture/Screen.h"

namespace {

// What a canvas sees of its camera.
struct View {
  Affine place;
  float height;    // in units of the world
  Vector2 pixels;  // of the part of the screen that it fills
};

// Without a camera a canvas keeps its size on the screen, a hundred pixels to a unit of the world.
View ViewOf(const Camera* camera) {
  if (!camera) {
    const Vector2 screen(static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height()));
    return {{}, screen.y / 100, screen};
  }
  const GameObject& object = *camera->gameObject;
  // The scale of the camera's object is left out, so it doesn't change the size of the canvas.
  return {Affine::Of(object.Position(), object.Rotation(), Vector3::One()), camera->ViewSize().y,
          camera->PixelRect().Size()};
}

// A camera that hangs on the canvas itself can't carry it.
const Camera* Carrier(const Canvas& canvas) {
  const Camera* camera = canvas.ShownBy();
  // The canvas would otherwise take its place from a camera that takes its own from the canvas.
  // ShownBy still returns such a camera, so drawing goes through it.
  return camera && camera->gameObject->IsBelow(*canvas.gameObject) ? nullptr : camera;
}

// Screen pixels for one unit of the canvas.
float PixelsPerUnit(const Canvas& canvas, Vector2 pixels) {
  // Blended as logarithms so that opposite ratios cancel out: twice the width and half the height
  // give 1 at match 0.5, where a plain mean would give 1.25.
  const float byWidth = std::log2(pixels.x / canvas.referenceResolution.x);
  const float byHeight = std::log2(pixels.y / canvas.referenceResolution.y);
  return std::exp2(Lerp(byWidth, byHeight, canvas.match));
}

}  // namespace

COMPONENT(Canvas, Component) {
  FIELDS(inWorld, worldCamera, distance, referenceResolution, match, sortingLayer, order, overrideSorting,
         catchesTouches);
}

void Canvas::OnCreated() {
  gameObject->MakeRect();
  gameObject->DriveBy(this);
}

void Canvas::OnDestroyed() { gameObject->DriveBy(nullptr); }

Ref<Canvas> Canvas::Of(const Transform& widget) {
  for (const Transform* at = &widget; at; at = at->Parent()) {
    // The cast holds only as long as nothing but a canvas is passed to DriveBy. The walk starts at
    // the widget itself, so a canvas is its own.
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

Camera* Canvas::ShownBy() const {
  const Ref<Canvas> root = RootOf(*gameObject);
  // A canvas below another one follows the root's camera; its own `worldCamera` is ignored.
  const Ref<Camera> asked = root ? root->worldCamera : worldCamera;
  return asked ? asked.Get() : Camera::Main().Get();
}

void Canvas::Appear(engine::DrawingWalk& walk) {
  // A nested canvas without its own sorting starts nothing here and stays in the drawing order
  // around it.
  if (!overrideSorting && !IsRoot()) return;
  if (Camera* camera = ShownBy()) {
    walk.StartCanvas(sortingLayer, order, camera);
  } else {
    walk.Hide();
  }
}

bool Canvas::IsDriving() const { return !inWorld && IsRoot(); }

Vector2 Canvas::DrivenSize() const {
  const View view = ViewOf(Carrier(*this));
  // With the default reference and match 0, a screen of 1080 by 2400 has 1.5 pixels to a unit,
  // which gives 720 by 1600.
  return view.pixels / PixelsPerUnit(*this, view.pixels);
}

Affine Canvas::DrivenPlace() const {
  const View view = ViewOf(Carrier(*this));
  // World units per pixel times pixels per canvas unit: a view 10 high on 1920 pixels, at 1.5
  // pixels to a unit, gives a scale of 0.0078125.
  const float unit = view.height / view.pixels.y * PixelsPerUnit(*this, view.pixels);
  return view.place * Affine::Of({0, 0, distance}, {}, {unit, unit, unit});
}

// --- groups

namespace {

// Holds plain pointers, so a group must be disabled before it goes away.
Static<std::vector<CanvasGroup*>> groups;

bool AllSay(const Transform& widget, bool CanvasGroup::*what) {
  // One group that says no decides, and a group further in can't overrule it. Without groups the
  // answer is yes. The switch is tested first, which spares the walk up the parents for groups
  // that say yes.
  return std::none_of(groups->begin(), groups->end(),
                      [&](const CanvasGroup* group) { return !(group->*what) && widget.IsBelow(*group->gameObject); });
}

}  // namespace

COMPONENT(CanvasGroup, Component) {
  FIELDS(alpha, interactable, blocksRaycasts);
  OPERATIONS(SetAlpha, SetInteractable, SetBlocksRaycasts);
}

void CanvasGroup::OnEnabled() { groups->push_back(this); }
void CanvasGroup::OnDisabled() { std::erase(*groups, this); }
void CanvasGroup::Appear(engine::DrawingWalk& walk) { walk.Fade(alpha); }

bool CanvasGroup::IsInteractable(const Transform& widget) { return AllSay(widget, &CanvasGroup::interactable); }
bool CanvasGroup::IsBlocking(const Transform& widget) { return AllSay(widget, &CanvasGroup::blocksRaycasts); }
