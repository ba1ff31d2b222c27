#pragma once

#include <map>
#include <vector>

#include "engine/input/Touches.h"
#include "engine/ui/Pointer.h"

namespace engine {

// Follows each finger from object to object and tells their handlers.
class TouchDispatcher {
 public:
  // Touches and what was typed reach the game.
  static void RunStep();

  void Run();

 private:
  struct Finger {
    PointerEvent event;
    Ref<GameObject> clicked;
    std::vector<Ref<GameObject>> entered;
    bool dragging = false;
  };
  void Follow(Touch& touch);
  static void Press(Finger& finger);
  static void Drag(Finger& finger, bool moved);
  static void Release(Finger& finger, bool cancelled);
  static void Hover(Finger& finger, GameObject* over);

  std::map<int, Finger> fingers;
};

}  // namespace engine
