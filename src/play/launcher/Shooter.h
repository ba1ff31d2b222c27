#pragma once

#include "engine/world/Component.h"

class BubbleBoard;

// Turns the round board of circular levels by one step after each shot. What the turn carries off the board falls.
class Shooter : public Component {
 public:
  static void Describe(Members<Shooter>& members);

  static constexpr float WALL_OFFSET = 0.1f;
  static constexpr float BOTTOM_PADDING = 2.8f;

  float rotationUnit = 15;  // degrees in one step
  bool leftHit = false;
  bool rightHit = false;
  bool rotationTriggered = false;
  float angle = 0;  // 1 to the left, -1 to the right
  Quaternion newRotation;
  float t = 0;  // seconds since the step began

  void OnLeftShoot();
  void OnRightShoot();
  void Rotate();
  void CheckBubbleBounds();
  Ref<BubbleBoard> bubbleBoard();

 private:
  void OnFrame() override;

  Ref<BubbleBoard> _BubbleBoard;
};
