/*
 * Lets the player pull the rope to turn the wheel. A press is taken only while the wheel can spin;
 * OnFrame then makes the rope follow the pointer, and the release hands its length to the wheel as
 * power and lets the rope shrink back step by step.
 */
#include "rewards/wheel/Rope.h"

#include "engine/animation/Animator.h"
#include "engine/input/Touches.h"
#include "engine/ui/ScreenPoints.h"
#include "rewards/wheel/LuckyWheel.h"
#include "ui/buttons/QivButtonBase.h"

COMPONENT(Rope, Component) { FIELDS(ropeRect, ropeAnimator, pullHelp, spinWheel, ropeHeightDelta); }

void Rope::OnEnabled() {
  SetHeight(ropeInitHeight);
  Rest();
}

void Rope::Rest() {
  ropeAnimator->SetEnabled(true);
  ropeAnimator->Play("Rope_Idle");
}

void Rope::SetHeight(float height) {
  ropeCurrentHeight = std::clamp(height, ropeInitHeight, ropeMaxHeight);
  ropeRect->SetSize({ropeRect->Width(), ropeCurrentHeight});
}

// In units of the canvas, whatever the screen's size.
float Rope::PointerHeight() const {
  const auto at = camera ? LocalPointAt(*gameObject, Touches::Pointer(), *camera) : std::nullopt;
  return at ? at->y : prevPosition;
}

void Rope::OnPointerDown(PointerEvent& event) {
  if (!spinWheel->CanSpin) return;
  spinWheel->closeButton->SetInteractable(false);
  ropeAnimator->SetEnabled(false);
  camera = event.camera;
  prevPosition = PointerHeight();
  touchDown = true;
}

void Rope::OnPointerUp(PointerEvent&) {
  // A press that was refused has no release to act on.
  if (!std::exchange(touchDown, false)) return;
  // Between 530 / 700 = 0.76 and 1, which the wheel turns into about 227 to 300 degrees a second.
  spinWheel->SetHeightDelta(ropeCurrentHeight / ropeMaxHeight);
  Rest();
}

void Rope::OnFrame() {
  if (touchDown) {
    const float now = PointerHeight();
    // A falling y makes the rope longer: from 200 to 190 it grows by 10.
    SetHeight(ropeCurrentHeight - (now - prevPosition));
    prevPosition = now;
  } else if (ropeCurrentHeight > ropeInitHeight) {
    SetHeight(ropeCurrentHeight - ropeHeightDelta);
  }
  pullHelp->SetActive(spinWheel->CanSpin && !touchDown);
}
