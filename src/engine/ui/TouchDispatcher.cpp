/*
 * Turns the touches of a step into calls on handlers, with a record for each finger kept from its
 * press to its release. Follow finds the target under the finger, updates the hover, and then
 * presses, drags or releases according to the phase. Nearest picks the receiving object on the way
 * up from the target, and Tell calls its running handlers. Press fixes who gets the press, click
 * and drag, so later steps go to those objects even when the finger is elsewhere.
 */
#include "engine/ui/TouchDispatcher.h"

#include "engine/physics/Collider.h"
#include "engine/picture/Camera.h"
#include "engine/picture/DrawingWalk.h"
#include "engine/picture/Graphic.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/MovingPanels.h"
#include "engine/ui/ScreenPoints.h"

namespace {

Static<engine::DrawingWalk> shownNow;

struct Target {
  GameObject* object = nullptr;
  Camera* camera = nullptr;
  bool isWidget = false;
};

bool Catches(const engine::DrawingWalk& walk, const engine::Shown& shown, const Camera& camera, Vector2 screen) {
  const Graphic& graphic = *shown.graphic;
  const GameObject& object = *graphic.gameObject;
  // The shift brings the object's layer down to the lowest bit: layers 10 with layer 3 gives 1, so
  // the camera shows it.
  if (!graphic.catchesTouches || !(camera.layers >> object.layer & 1)) return false;
  const Ref<Canvas> canvas = Canvas::Of(object);
  if (!canvas || !canvas->catchesTouches || canvas->ShownBy() != &camera) return false;
  const std::optional<Vector2> point = LocalPointAt(shown.place, screen, camera);
  // Bounds are tested in the graphic's own coordinates, but the mask needs the point taken back
  // through its place.
  return point && graphic.Bounds().Contains(*point) && walk.IsOpen(shown.mask, shown.place.Point(*point)) &&
         CanvasGroup::IsBlocking(object);
}

Target TargetAt(Vector2 screen) {
  engine::DrawingWalk& walk = *shownNow;
  // Walks the scene afresh, so the answer fits what is shown now and not an earlier step.
  walk.Run();
  std::vector<Camera*> cameras = Camera::InOrder();
  std::reverse(cameras.begin(), cameras.end());
  std::erase_if(cameras, [&](const Camera* camera) { return !camera->PixelRect().Contains(screen); });
  for (Camera* camera : cameras) {
    for (auto shown = walk.InOrder().rbegin(); shown != walk.InOrder().rend(); ++shown) {
      if (Catches(walk, *shown, *camera, screen)) return {shown->graphic->gameObject, camera, true};
    }
  }
  // Colliders come after the widgets of all cameras, so a widget wins even over an object seen by
  // a camera nearer the front.
  for (Camera* camera : cameras) {
    const Ref<Collider> collider = Collider::At(Vector2(camera->ScreenToWorld(screen)));
    if (collider && (camera->layers >> collider->gameObject->layer & 1)) return {collider->gameObject, camera, false};
  }
  return {};
}

// The nearest object from this one upwards with a running component that is a Handler.
template <class Handler>
GameObject* Nearest(GameObject* object) {
  for (; object; object = object->Parent()) {
    for (Component* component : object->Components()) {
      if (component->IsRunning() && dynamic_cast<Handler*>(component)) return object;
    }
  }
  return nullptr;
}

template <class Handler>
void Tell(const Ref<GameObject>& object, void (Handler::*what)(PointerEvent&), PointerEvent& event) {
  if (!object) return;
  // Collected before the first call, because a handler may add or remove components and upset a
  // loop over them.
  std::vector<Ref<Component>> told;
  for (Component* component : object->Components()) {
    if (component->IsRunning() && dynamic_cast<Handler*>(component)) told.emplace_back(component);
  }
  for (const Ref<Component>& component : told) {  // one may destroy the next
    if (!component) continue;
    // An error in one handler is logged and the others are still told.
    try {
      (dynamic_cast<Handler&>(*component).*what)(event);
    } catch (const std::exception& error) {
      Log::Exception(error, "a touch on " + (component ? component->gameObject->Path() : "an object that is gone"));
    }
  }
}

Static<engine::TouchDispatcher> game;

}  // namespace

namespace engine {

void TouchDispatcher::RunStep() { game->Run(); }

void TouchDispatcher::Run() {
  for (int i = 0; i < Touches::Count(); i++) Follow(Touches::Change(i));
  // Fingers that vanished without a last phase, as when the game lost the screen.
  for (auto finger = fingers.begin(); finger != fingers.end();) {
    const auto& touches = Touches::All();
    const bool isThere =
        std::any_of(touches.begin(), touches.end(), [&](const Touch& touch) { return touch.index == finger->first; });
    // Released as cancelled: press, drag and hover end, but no click or drop follows.
    if (!isThere) Release(finger->second, true);
    finger = isThere ? std::next(finger) : fingers.erase(finger);
  }
}

void TouchDispatcher::Follow(Touch& touch) {
  const Target target = TargetAt(touch.position);
  touch.overWidget = target.isWidget;
  const bool isNew = touch.phase == TouchPhase::Began;
  if (isNew) {
    // The same index can begin again without an end; the old press must be closed before its
    // record is overwritten.
    if (const auto before = fingers.find(touch.index); before != fingers.end()) Release(before->second, true);
    fingers[touch.index] = {};
  }
  const auto place = fingers.find(touch.index);
  // A finger whose beginning was not followed has no record and is passed over.
  if (place == fingers.end()) return;

  Finger& finger = place->second;
  finger.event.finger = touch.index;
  finger.event.position = touch.position;
  finger.event.movement = touch.movement;
  if (isNew) {
    // Place and camera of the press stay fixed, so a drag is measured through one camera all the
    // way.
    finger.event.pressPosition = touch.position;
    finger.event.camera = target.camera;
  }
  // Must come before Press and Release, which take their object from event.over. What MovingPanels
  // holds counts as nothing below the finger.
  Hover(finger, target.object && MovingPanels::Hold(*target.object) ? nullptr : target.object);
  if (isNew) {
    Press(finger);
  } else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) {
    Release(finger, touch.phase == TouchPhase::Cancelled);
    fingers.erase(touch.index);
  } else {
    Drag(finger, touch.phase == TouchPhase::Moved);
  }
}

void TouchDispatcher::Hover(Finger& finger, GameObject* over) {
  finger.event.over = over;
  std::vector<Ref<GameObject>> now;
  for (GameObject* at = over; at; at = at->Parent()) now.emplace_back(at);
  // Only the difference between the two paths is told. From one button to another in the same
  // list, the first exits, the second enters, and the list hears nothing.
  const std::vector<Ref<GameObject>> before = std::exchange(finger.entered, now);
  const auto tellNew = [&](const auto& from, const auto& than, void (HoverHandler::*what)(PointerEvent&)) {
    for (const Ref<GameObject>& object : from) {
      if (std::find(than.begin(), than.end(), object) == than.end()) Tell(object, what, finger.event);
    }
  };
  tellNew(before, now, &HoverHandler::OnPointerExit);
  tellNew(now, before, &HoverHandler::OnPointerEnter);
}

void TouchDispatcher::Press(Finger& finger) {
  PointerEvent& event = finger.event;
  GameObject* over = event.over.Get();
  // The three may be different objects: a button can take the press and click while the list
  // around it takes the drag.
  event.pressed = Nearest<PressHandler>(over);
  finger.clicked = Nearest<ClickHandler>(over);
  event.dragged = Nearest<DragHandler>(over);
  Tell(event.dragged, &DragHandler::OnInitializePotentialDrag, event);
  // OnInitializePotentialDrag may have cleared canClick; then the press is never told, and Release
  // gives no click.
  if (!event.canClick) event.pressed = nullptr;
  Tell(event.pressed, &PressHandler::OnPointerDown, event);
}

// A drag begins once the finger has left its place by so much that no tap was meant. It ends the press of another
// object, so that a list can be pulled by its buttons.
void TouchDispatcher::Drag(Finger& finger, bool moved) {
  PointerEvent& event = finger.event;
  if (!event.dragged || !moved) return;
  if (!finger.dragging) {
    // On a screen 1080 pixels wide this is 24 pixels.
    const float threshold = static_cast<float>(Screen::Width()) / 45;
    if ((event.position - event.pressPosition).SquaredLength() < threshold * threshold) return;
    finger.dragging = true;
    if (event.pressed != event.dragged) {
      event.canClick = false;
      Tell(event.pressed, &PressHandler::OnPointerUp, event);
      // Cleared so that Release does not tell the same object of a second OnPointerUp.
      event.pressed = nullptr;
    }
    Tell(event.dragged, &DragHandler::OnBeginDrag, event);
  }
  Tell(event.dragged, &DragHandler::OnDrag, event);
}

void TouchDispatcher::Release(Finger& finger, bool cancelled) {
  PointerEvent& event = finger.event;
  // Read first, since the Hover at the end empties event.over.
  GameObject* over = event.over.Get();
  Tell(event.pressed, &PressHandler::OnPointerUp, event);
  if (!cancelled) {
    // Compares handlers, not touched objects: sliding from a button's label to its box still
    // clicks the button.
    if (event.canClick && finger.clicked && Nearest<ClickHandler>(over) == finger.clicked.Get()) {
      Tell(finger.clicked, &ClickHandler::OnPointerClick, event);
    } else if (finger.dragging) {
      // Told before OnEndDrag, so the receiver acts while the drag has not yet been ended.
      Tell<DropHandler>(Nearest<DropHandler>(over), &DropHandler::OnDrop, event);
    }
  }
  if (finger.dragging) Tell(event.dragged, &DragHandler::OnEndDrag, event);
  Hover(finger, nullptr);
}

}  // namespace engine

Ref<GameObject> Pointer::ObjectAt(Vector2 screen) { return TargetAt(screen).object; }

void Pointer::Click(GameObject* object) {
  PointerEvent event;
  event.over = event.pressed = object;
  // Only the click is told, without press or hover, and event.camera stays empty. Without a
  // handler on the way up nothing happens.
  Tell<ClickHandler>(Nearest<ClickHandler>(object), &ClickHandler::OnPointerClick, event);
}
