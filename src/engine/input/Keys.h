#pragma once

// The keys that the game itself listens to; what is typed goes to Typing. Escape is the back key of a phone.
enum class Key { Back, H, V };

// A key that came and went between two steps was held in the first of them.
class Keys {
 public:
  static bool IsHeld(Key key);
  static bool WasPressed(Key key);  // in this step
  // Nobody else hears of this press, however long it lasts.
  static void Use(Key key);

  // What the window or a test reports.
  static void Press(Key key);
  static void Release(Key key);
  static void ReleaseAll();

  // For the step.
  static void Sample();
};
