#pragma once

#include <vector>

#include "engine/world/Component.h"
#include "engine/world/GameObject.h"
#include "engine/world/WidgetEvent.h"

// What happens when a follower comes to this point of its path.
class Waypoint : public Component {
 public:
  static void Describe(Members<Waypoint>& members);
  WidgetEvent<> reached;
};

// Moves its object at an even speed along a path: the children of an object in their order.
class PathFollower : public Component {
 public:
  static void Describe(Members<PathFollower>& members);

  Ref<GameObject> path;
  float speed = 1;        // units of the world a second
  bool reversed = false;  // from the last point to the first
  bool loop = false;      // from the last point on to the first and round again
  bool smooth = false;    // round corners

  void StartMove();  // from the beginning
  void Stop() { moving = false; }
  void Pause();  // until it is resumed
  void PauseFor(float seconds);
  void Resume() { paused = false; }
  bool IsMoving() const { return moving && !paused; }

 private:
  void OnFrame() override;
  int Count() const { return path ? path->ChildCount() : 0; }
  GameObject* Point(int number) const;  // in the order of the way
  Vector3 Between(float share) const;   // on the present leg
  float LegLength() const;
  bool ReachNext();

  int leg = 0;  // from which point it comes
  float share = 0;
  bool moving = false;
  bool paused = false;
  double pauseLeft = 0;  // of a pause that ends by itself
};
