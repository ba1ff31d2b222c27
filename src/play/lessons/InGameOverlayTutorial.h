#pragma once

#include "engine/world/Component.h"

class Collider;
class GameplayController;
class RichText;

// Shows new players how to aim: a hand sweeps over the board and the aim follows it, until the player takes over.
class InGameOverlayTutorial : public Component {
 public:
  static void Describe(Members<InGameOverlayTutorial>& members);

  Ref<Collider> upperTouchArea;
  bool start = false;
  Ref<GameObject> infoHolderGo;
  Ref<RichText> infoText;
  Ref<GameplayController> gameplayController;
  Ref<GameObject> dummyTouch;
  float speed = 1;                 // units in a second
  float minEdge = 1, maxEdge = 0;  // the hand turns back at -|minEdge| and at maxEdge
  bool isHorizontal = false;
  float direction = 1;

  void Init() { TouchEnded(); }
  void StartTutorial_Aim();
  void StartTutorial_Aim2();
  void StartTutorial_Wall();
  void ShowTutorial() { SetShown(true); }
  void HideTutorial() { SetShown(false); }
  void TouchBegan(Vector3 position);
  void TouchEnded();
  void ShowAim();
  void HideAim();
  void MoveHorizontal(float movement);
  void MoveVertical(float movement);
  void UpdateDummyTouchMovement(bool horizontal);

 private:
  void OnFrame() override;
  void Begin(const std::string& hint, Vector3 from, bool horizontal, float lowest, float highest, float pace);
  void SetShown(bool shown);
  void TurnBackAt(float place);
  void AimAt(Vector3 position);
};
