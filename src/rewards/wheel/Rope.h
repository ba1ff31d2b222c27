#pragma once

#include "engine/ui/Pointer.h"
#include "engine/world/Component.h"

class Animator;
class LuckyWheel;

// Hangs beside the wheel. A pull turns the wheel, the longer the faster.
class Rope : public Component, public PressHandler {
 public:
  static void Describe(Members<Rope>& members);

  static constexpr float ropeInitHeight = 530, ropeMaxHeight = 700;

  Ref<GameObject> ropeRect;  // as long as the rope
  Ref<Animator> ropeAnimator;
  Ref<GameObject> pullHelp;  // a hand that shows how
  Ref<LuckyWheel> spinWheel;
  float ropeHeightDelta = 3.4f;  // drawn in with each step

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;

 private:
  void OnEnabled() override;
  void OnFrame() override;
  void SetHeight(float height);
  void Rest();
  float PointerHeight() const;

  Ref<Camera> camera;
  float ropeCurrentHeight = ropeInitHeight;
  float prevPosition = 0;
  bool touchDown = false;
};
