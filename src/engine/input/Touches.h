#pragma once

#include "engine/base/Lists.h"
#include "engine/base/Math.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

// One finger on the screen, as it stands in this step. A mouse is one finger while its button is held.
struct Touch {
  int index = 0;     // the finger's, the same from its first phase to its last
  Vector2 position;  // in pixels from the picture's lower left corner
  Vector2 movement;  // since the step before
  TouchPhase phase = TouchPhase::Began;
  // Decided once a step, before the frame hooks; what they change on the screen counts from the next step on.
  bool overWidget = false;
};

// The fingers on the screen. Each phase of a touch lasts at least one step: a finger that came and went between two
// steps has begun in the first and ended in the second.
class Touches {
 public:
  static const List<Touch>& All();
  static int Count() { return All().Count(); }
  static bool IsAny() { return Count() > 0; }
  // Without it only the first finger counts until it leaves.
  static void SetMultiTouch(bool on);

  // The first finger or the mouse, whose place stays known after it has left.
  static bool WasPressed();   // in this step
  static bool WasReleased();  // in this step
  static Vector2 Pointer();

  // What the window or a test reports, in pixels from the picture's lower left corner.
  static void Press(Vector2 position, int finger = 0);
  static void Move(Vector2 position, int finger = 0);
  static void Release(int finger = 0);
  static void Cancel();  // all fingers, as when the game loses the screen

  // For the step: takes over what was reported since the one before.
  static void Sample();
  static Touch& Change(int place);
};
