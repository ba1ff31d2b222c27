/*
 * Demonstrates aiming with a hand that sweeps back and forth while the aim follows it. The
 * StartTutorial methods choose hint, path and speed, and Begin sets them up and starts the sweep.
 * OnFrame then moves the hand and the aim until the first press, which ends the lesson and leaves
 * the aim to the player.
 */
#include "play/lessons/InGameOverlayTutorial.h"

#include "board/ArrowController.h"
#include "engine/input/Touches.h"
#include "engine/physics/Collider.h"
#include "engine/picture/Camera.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Time.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "text/TextStrings.h"
#include "ui/texts/QivText.h"

COMPONENT(InGameOverlayTutorial, Component) {
  FIELDS(upperTouchArea, infoHolderGo, infoText, gameplayController, dummyTouch);
}

void InGameOverlayTutorial::StartTutorial_Aim() {
  Begin(TextStrings::Get(Localization::ID_TUTORIAL_SHOOT), {0, -0.5f, 0}, true, -1.7f, 1.7f, 1);
}

void InGameOverlayTutorial::StartTutorial_Aim2() {
  Begin(TextStrings::Get(Localization::ID_RESCUE_BIRDS), {0, -0.5f, 0}, true, -1.7f, 1.7f, 1);
}

void InGameOverlayTutorial::StartTutorial_Wall() {
  // A vertical sweep between -0.68 and 0.12. At 0.5 units a second, one way takes 1.6 s.
  Begin(TextStrings::Get(Localization::ID_TUTORIAL_BOUNCE), {1.5f, -0.28f, 0}, false, -0.68f, 0.12f, 0.5f);
}

void InGameOverlayTutorial::Begin(const std::string& hint, Vector3 from, bool horizontal, float lowest, float highest,
                                  float pace) {
  infoText->gameObject->Get<QivText>()->Set(hint);
  isHorizontal = horizontal;
  minEdge = lowest;
  maxEdge = highest;
  speed = pace;
  dummyTouch->SetPosition(from);
  ShowTutorial();
  TouchBegan(from);
  // Set last, so OnFrame begins with the edges, the speed and the hand already in place.
  start = true;
}

void InGameOverlayTutorial::SetShown(bool shown) {
  dummyTouch->SetActive(shown);
  infoHolderGo->SetActive(shown);
  gameplayController->gameSceneController->boostCanvasGroup->alpha = shown ? 0 : 1;  // the hint stands in their place
}

void InGameOverlayTutorial::TouchBegan(Vector3 position) {
  ShowAim();
  gameplayController->AimAt(position);
}

void InGameOverlayTutorial::TouchEnded() {
  start = false;
  HideTutorial();
}

void InGameOverlayTutorial::ShowAim() {
  // The arrow is reset before it is shown, so it does not appear with its earlier state.
  gameplayController->ResetArrow();
  gameplayController->_shootArrow->gameObject->SetActive(true);
}

void InGameOverlayTutorial::HideAim() { gameplayController->_shootArrow->gameObject->SetActive(false); }

void InGameOverlayTutorial::AimAt(Vector3 position) {
  gameplayController->UpdateAim(position);
  gameplayController->_shootArrow->UpdateArrow();
}

void InGameOverlayTutorial::OnFrame() {
  // A pause freezes the hand where it is, and presses made during it do not end the lesson.
  if (!start || gameplayController->gamePaused) return;
  gameplayController->_shootArrow->gameObject->SetActive(true);
  UpdateDummyTouchMovement(isHorizontal);
  AimAt(dummyTouch->Position());
  if (!Touches::WasPressed()) return;

  // The hand goes away wherever the player pressed. Only a press in the upper touch area becomes
  // an aim; any other hides the arrow.
  TouchEnded();
  const Vector3 touch = Camera::Main()->ScreenToWorld(Touches::Pointer());
  if (Collider::At(Vector2(touch)) == upperTouchArea) {
    AimAt(touch);
  } else {
    HideAim();
  }
}

// --- the hand

void InGameOverlayTutorial::UpdateDummyTouchMovement(bool horizontal) {
  // direction is 1 or -1. At speed 1 and a frame of 0.02 s the hand moves by 0.02 units.
  const float movement = speed * direction * Time::Delta();
  if (horizontal) {
    MoveHorizontal(movement);
  } else {
    MoveVertical(movement);
  }
}

void InGameOverlayTutorial::MoveHorizontal(float movement) {
  // The hand moves along its own right axis, but the edges are compared with its world x.
  dummyTouch->SetPosition(dummyTouch->Position() + dummyTouch->Right() * movement);
  TurnBackAt(dummyTouch->Position().x);
}

void InGameOverlayTutorial::MoveVertical(float movement) {
  dummyTouch->SetPosition(dummyTouch->Position() + dummyTouch->Up() * movement);
  TurnBackAt(dummyTouch->Position().y);
}

// The direction is set, not flipped, so a hand that is still past an edge in the next frame keeps
// heading back. The lower edge is negative whatever the sign of minEdge: -1.7 and 1.7 both give
// -1.7.
void InGameOverlayTutorial::TurnBackAt(float place) {
  if (place >= maxEdge) {
    direction = -1;
  } else if (place <= -std::abs(minEdge)) {
    direction = 1;
  }
}
