#pragma once

#include "engine/world/Component.h"

// Moves its object: straight, in jumps, or along an arc. A new movement takes the place of the one before. Nothing in
// the game calls Jump, DoubleJump, tweenTo or moveToLocal yet.
class MovingQueue : public Component {
 public:
  static void Describe(Members<MovingQueue>& members);

  float TimeMoved = 0;  // grows with the time spent moving

  // With rotateX the object turns to where it goes.
  void moveTo(Vector3 destination, float duration, bool rotateX, Action<> onComplete = {});
  void Jump(float jumpTime, float displacement);
  void JumpTo(float jumpTime, float jumpHeight, Vector3 finalPos);
  void DoubleJump(float jumpTime, float displacement, float initialDelay = 0);
  // On the way `manipulate` is added, growing towards the middle and fading towards the end.
  Task<> tweenTo(Vector3 destination, float duration, Vector3 manipulate, Action<> nextAction);
  void moveToLocal(Vector3 destination, float duration, Vector3 manipulate, Action<> nextAction);

 private:
  void OnDisabled() override;
  // Up and down in local steps, each a share of the height and of the time, and back to where it stood.
  void Hop(float time, float height, std::vector<std::pair<float, float>> steps);
  void NextHop(float time, float height, std::vector<std::pair<float, float>> steps, Vector3 rest);
  Task<> Travel(bool local, Vector3 destination, float duration, Vector3 manipulate);
  Task<> tweenToLocal(Vector3 destination, float duration, Vector3 manipulate, Action<> nextAction);
};
