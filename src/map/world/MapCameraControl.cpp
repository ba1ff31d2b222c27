/*
 * Watches the distance between this object and the player's indicator, and sends a copy of the
 * indicator to its resting place when the indicator leaves the picture and back when it returns.
 * OnFrame is the only trigger: it acts on a change of isOutOfView, not on the state itself.
 * outTween and inTween double as flags for the move made last, so the two directions exclude each
 * other.
 */
#include "map/world/MapCameraControl.h"

#include "engine/picture/Camera.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "map/world/LevelSelectController.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/panels/TweenMe.h"

COMPONENT(MapCameraControl, Component) {
  FIELDS(levelSelectController, offset, playerIndicator, targetCamera, iconPosition, movingPlayerIndicator,
         buttonInteractable);
}

void MapCameraControl::OnStarted() {
  movingPlayerIndicator->gameObject->SetActive(false);
  if (buttonInteractable) buttonInteractable->AddOnClick({this, &MapCameraControl::OnClickMovingIcon});
  oldPosition = gameObject->Position();
  isOutOfView = IsTooFar();
}

void MapCameraControl::OnFrame() {
  const Vector3 position = gameObject->Position();
  if (position == oldPosition) return;
  oldPosition = position;
  const bool wasOutOfView = std::exchange(isOutOfView, IsTooFar());
  if (isOutOfView == wasOutOfView) return;
  if (isOutOfView) {
    MoveOut();
  } else {
    MoveIn();
  }
}

// In worlds that the player has left behind the indicator is hidden, and there is nothing to lead back to.
bool MapCameraControl::IsTooFar() const {
  if (!playerIndicator || !playerIndicator->GetBelow<Image>()) return false;
  const Vector3 way = playerIndicator->Position() + offset - gameObject->Position();
  // Depth is left out of the distance. The comparison is strict: with a size of 5, a way of (3, 4)
  // has length 5 and still counts as in view.
  return Vector2(way).Length() > targetCamera->orthographicSize;
}

void MapCameraControl::OnClickMovingIcon() { levelSelectController->MoveCameraToIndicator(); }

void MapCameraControl::MoveOut() {
  if (outTween) return;
  CancelTweens();
  movingPlayerIndicator->gameObject->SetPosition(playerIndicator->Position());
  movingPlayerIndicator->Show();
  outTween = MoveTo(iconPosition);
}

void MapCameraControl::MoveIn() {
  if (inTween) return;
  CancelTweens();
  if (playerIndicator) inTween = MoveTo(playerIndicator);
  movingPlayerIndicator->CloseDisable();
}

// Each step covers a share of what is left, so that the copy also reaches what moves meanwhile.
int MapCameraControl::MoveTo(Ref<GameObject> destination) {
  // With 10 units to go, a share of 0.2 leaves 8 and a following share of 0.5 leaves 4; a share of
  // 1 lands exactly on the destination. Both references are checked at each step, since either
  // object may be gone before the tween ends.
  const auto approach = [icon = movingPlayerIndicator, destination](float share) {
    if (!icon || !destination) return;
    GameObject& copy = *icon->gameObject;
    copy.SetPosition(copy.Position() + (destination->Position() - copy.Position()) * std::clamp(share, 0.0f, 1.0f));
  };
  return Tween::Value(0, 1, TWEEN_TIME, approach, gameObject).RealTime();
}

void MapCameraControl::CancelTweens() {
  Tween::Cancel(outTween);
  Tween::Cancel(inTween);
  // The ids must return to 0, or the first test in MoveOut and MoveIn would turn away the next
  // move.
  outTween = inTween = 0;
}
