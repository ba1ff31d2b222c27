#pragma once

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/world/GameObject.h"

class Camera;

// What a finger does, as its handlers learn it. Places are pixels from the picture's lower left corner.
struct PointerEvent {
  int finger = 0;
  Vector2 position;
  Vector2 movement;  // since the step before
  Vector2 pressPosition;
  Ref<GameObject> over;     // the topmost widget or world object below the finger
  Ref<GameObject> pressed;  // the object that took the press
  Ref<GameObject> dragged;  // the object being dragged
  Ref<Camera> camera;       // that showed what was pressed
  bool canClick = true;     // not once the finger drags, or has stopped what was running
};

// Any component may take these. Each kind goes to the nearest object, from the touched one upwards, that has a running
// component for it, and there to all of them.
class PressHandler {
 public:
  virtual ~PressHandler() = default;
  virtual void OnPointerDown(PointerEvent&) {}
  virtual void OnPointerUp(PointerEvent&) {}  // wherever the finger has left
};

// A press and its release on the same object, without a drag between them.
class ClickHandler {
 public:
  virtual ~ClickHandler() = default;
  virtual void OnPointerClick(PointerEvent&) = 0;
};

// All objects from the touched one upwards are entered, not only the nearest. A finger that leaves the screen exits.
class HoverHandler {
 public:
  virtual ~HoverHandler() = default;
  virtual void OnPointerEnter(PointerEvent&) {}
  virtual void OnPointerExit(PointerEvent&) {}
};

class DragHandler {
 public:
  virtual ~DragHandler() = default;
  virtual void OnInitializePotentialDrag(PointerEvent&) {}  // before the press is told
  virtual void OnBeginDrag(PointerEvent&) {}
  virtual void OnDrag(PointerEvent&) {}
  virtual void OnEndDrag(PointerEvent&) {}
};

// Something dragged was let go above this object.
class DropHandler {
 public:
  virtual ~DropHandler() = default;
  virtual void OnDrop(PointerEvent&) = 0;
};

class Pointer {
 public:
  // What a touch at this place of the screen reaches now: the topmost widget that catches touches, else the world
  // object with a collider there; missing when there is neither.
  static Ref<GameObject> ObjectAt(Vector2 screen);
  // Taps an object for the player, wherever it is and whatever lies above it.
  static void Click(GameObject* object);
};
