/*
 * Drives the hamster's cage animations, or the flight of a freed copy. isDeath picks the role
 * once, in OnStarted: a caged one starts fidgeting at once and picks a new fidget with each
 * BubbleAdded, while a freed one goes straight to FlyAway and never listens.
 */
#include "characters/creatures/HamsterBigBirdHandler.h"

#include "board/BubbleBoard.h"
#include "characters/AnimCtrl.h"
#include "characters/GameplayAnimReporter.h"
#include "core/helpers/QivRandom.h"
#include "engine/animation/SkeletonView.h"
#include "engine/world/Tween.h"

COMPONENT(HamsterBigBirdHandler, Component) { FIELDS(figure, isDeath); }

void HamsterBigBirdHandler::OnStarted() {
  if (isDeath) return FlyAway();
  BubbleBoard::BubbleAdded->AddOnce(this, &HamsterBigBirdHandler::PlayAnimation);
  PlayAnimation();
}

void HamsterBigBirdHandler::OnDestroyed() {
  BubbleBoard::BubbleAdded->Remove(this, &HamsterBigBirdHandler::PlayAnimation);
}

void HamsterBigBirdHandler::PlayAnimation() {
  figure->Play(QivRandom::getRandomBool() ? "Hamster Cage Action" : "Hamster Cage Action1", true);
}

void HamsterBigBirdHandler::BreakTheCage() { AnimCtrl::Play(figure, "Hamster Cage Break", false, 0.5f); }

void HamsterBigBirdHandler::FlyAway() {
  // Leaves to the left or right at random, at its present depth.
  const Vector3 to{QivRandom::getRandomBool() ? 4.0f : -4.0f, -4, gameObject->Position().z};
  const auto land = [this] {
    if (GameplayAnimReporter::HasInstance()) GameplayAnimReporter::Instance()->BirdLanded();
    gameObject->Destroy();
  };
  // InBack draws it back a little before it speeds off. The landing is reported before the object
  // destroys itself.
  Tween::MoveAlong(gameObject, to, to, to, 4).Ease(Easing::InBack).OnComplete(land);
}
