#pragma once

class GameObject;

// Panels that come or go. Until such a movement has ended, touches on and below the panel reach nothing, nor what lies
// behind it: a second tap would meet a button that has only just appeared, or buy from a shop that is closing.
class MovingPanels {
 public:
  // The movement is a tween, by its id.
  static void Add(GameObject* panel, int movement);
  static bool Hold(const GameObject& object);
};
