/*
 * Puts the skin for a bubble's colour on the caged creature at the end of the frame, and after
 * that lets the animation queue begin.
 */
#include "characters/birds/CageBirdStyleController.h"

#include "engine/animation/SkeletonView.h"
#include "ui/motion/AnimQueue.h"

COMPONENT(CageBirdStyleController, Component) { FIELDS(skinName, skeleton, animQueue, isInitialized); }

void CageBirdStyleController::OnEnabled() {
  if (isInitialized) StartTask(color());
}

void CageBirdStyleController::InitializedCageBird(int bubbleColorId) {
  colorId = bubbleColorId;
  StartTask(color());
}

Task<> CageBirdStyleController::color() {
  co_await EndOfFrame();
  // colorId must be a valid index into skinName.
  skeleton->SetSkin(skinName[static_cast<size_t>(colorId)]);
  if (animQueue) animQueue->Initialized();
}
