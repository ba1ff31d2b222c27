#pragma once

#include "engine/world/Component.h"

class Camera;
class LevelSelectController;
class QivButtonInteractable;
class TweenMe;

// While the player's indicator is out of the picture, a copy of it waits at the edge of the screen. A tap on the copy
// leads back.
class MapCameraControl : public Component {
 public:
  static void Describe(Members<MapCameraControl>& members);

  Ref<LevelSelectController> levelSelectController;
  Vector3 offset;  // from the indicator to where the player looks for it
  Ref<GameObject> playerIndicator;
  Ref<Camera> targetCamera;
  Ref<GameObject> iconPosition;  // where the copy rests
  Ref<TweenMe> movingPlayerIndicator;
  Ref<QivButtonInteractable> buttonInteractable;

  void OnClickMovingIcon();

 private:
  void OnStarted() override;
  void OnFrame() override;
  void OnDisabled() override { CancelTweens(); }

  bool IsTooFar() const;
  void MoveOut();
  void MoveIn();
  int MoveTo(Ref<GameObject> destination);
  void CancelTweens();

  static constexpr float TWEEN_TIME = 0.5f;

  bool isOutOfView = false;
  int outTween = 0, inTween = 0;
  Vector3 oldPosition;
};
