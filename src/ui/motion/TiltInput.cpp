/*
 * Smooths the tilt sensor's reading each frame and turns an object towards the lean that follows
 * from it.
 */
#include "ui/motion/TiltInput.h"

#include "engine/input/Tilt.h"
#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

COMPONENT(TiltInput, Component) { FIELDS(LowPassKernelWidthInSeconds, androidSpeedMultiplier, ySpeedMultiplier); }

// Starting from a real reading keeps the filter from drifting in from zero.
void TiltInput::OnStarted() { lowPassValue = Tilt::Get(); }

void TiltInput::OnFrame() {
  // At 60 frames a second the default width gives a share of 0.5, so half of the difference is
  // taken over each frame.
  lowPassValue = Lerp(lowPassValue, Tilt::Get(), Time::Delta() / LowPassKernelWidthInSeconds);
}

COMPONENT(RotateOnPlayerMoment, Component) { FIELDS(smooth, tiltAngle); }

// The TiltInput has to sit on the same object.
void RotateOnPlayerMoment::OnCreated() { input = gameObject->Get<TiltInput>(); }

void RotateOnPlayerMoment::OnFrame() {
  const float lean = tiltAngle * std::max(input->GetVertical(), input->GetHorizontal());
  const float share = Clamp01(Time::Delta() * smooth);
  gameObject->SetRotation(Quaternion::Slerp(gameObject->Rotation(), Quaternion::FromEuler({0, 0, lean}), share));
}
