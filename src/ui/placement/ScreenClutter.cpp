/*
 * Measures how much a widget covers of what the player should see. The constructor records the
 * screen rectangles of the visible graphics on the canvases in sight, leaving out the widget's own
 * parts and large backdrops. Hidden then adds up the overlaps for the widget's present position,
 * so one record serves for comparing many places.
 */
#include "ui/placement/ScreenClutter.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "engine/world/Scenes.h"

namespace {

// Covering words counts four times: 100 pixels of a text weigh as much as 400 of a picture.
constexpr float weightOfWords = 4;
constexpr float shareOfBackdrop = 0.2f;  // of the screen; what is larger is only a board or a shade

Rect PixelsOf(const GameObject& widget, const Camera& camera) {
  Vector3 corners[4];
  widget.WorldCorners(corners);
  const Vector3 from = camera.WorldToScreen(corners[0]), to = camera.WorldToScreen(corners[2]);
  // Takes the smaller coordinate and the absolute distance, so a widget that is mirrored still
  // gives a positive size.
  return {std::min(from.x, to.x), std::min(from.y, to.y), std::abs(to.x - from.x), std::abs(to.y - from.y)};
}

float SharedArea(const Rect& a, const Rect& b) {
  const float width = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x);
  const float height = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
  // Each side is cut off at 0 on its own. Two rectangles apart in both directions, by -10 and -5,
  // would otherwise share an area of 50.
  return std::max(width, 0.0f) * std::max(height, 0.0f);
}

std::pair<int, int> DepthOf(const Canvas& canvas) {
  // Pairs compare the layer first, and the order only within the same layer.
  return {SortingLayers::PlaceOf(canvas.sortingLayer), canvas.order};
}

// What takes a touch in the middle of the screen is a popup, and all behind it is out of mind.
List<Ref<Canvas>> CanvasesInSight(Vector2 middle) {
  const Ref<GameObject> touched = Pointer::ObjectAt(middle);
  const Ref<Canvas> popups = touched ? Canvas::RootOf(*touched) : nullptr;
  List<Ref<Canvas>> inSight;
  for (const auto& canvas : Scenes::FindAll<Canvas>()) {
    // Equal depth is not behind, so the popup's own canvas stays in the list. If nothing is
    // touched, none is left out for its depth.
    const bool isBehind = popups && !popups->inWorld && DepthOf(*canvas) < DepthOf(*popups);
    if (canvas->IsRoot() && !canvas->inWorld && !isBehind) inSight.push_back(canvas);
  }
  return inSight;
}

}  // namespace

ScreenClutter::ScreenClutter(const GameObject& moved) : widget(moved) {
  const Vector2 screen(static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height()));
  for (const auto& canvas : CanvasesInSight(screen / 2)) {
    const Camera* camera = canvas->ShownBy();
    if (!camera) continue;
    for (const auto& graphic : canvas->gameObject->GetAllBelow<Graphic>()) {
      // The widget would otherwise always be found to hide itself.
      if (graphic->color.a == 0 || graphic->gameObject->IsBelow(widget)) continue;
      const Rect place = PixelsOf(*graphic->gameObject, *camera);
      // On a screen of 1000 by 2000 pixels, whatever covers more than 400,000 is left out.
      if (place.width * place.height > screen.x * screen.y * shareOfBackdrop) continue;
      things.push_back({place, graphic->gameObject->Get<RichText>() ? weightOfWords : 1});
    }
  }
}

float ScreenClutter::Hidden() const {
  const Camera* camera = Canvas::RootOf(widget)->ShownBy();
  if (!camera) return 0;
  const Rect place = PixelsOf(widget, *camera);
  float hidden = 0;
  // Things that lie over each other are each counted, so the sum can exceed the widget's own area.
  for (const Thing& thing : things) hidden += SharedArea(place, thing.place) * thing.weight;
  return hidden;
}
