/*
 * Turns what happens in the level into the mother bird's animations and clears her off the nest
 * once it is won. OnEnabled registers her with GameplayAnimReporter, and animations that end come
 * back through OnCompleted to Normal. OnCreated records the starting places and scales, which
 * Reset needs to undo MoveUp. Between those two, isGameEnded keeps the idles from replacing her
 * win animation.
 */
#include "characters/birds/MotherBirdSpine.h"

#include "board/BubbleBoard.h"
#include "characters/AnimCtrl.h"
#include "characters/AnimName.h"
#include "characters/GameplayAnimReporter.h"
#include "characters/birds/AstarAgent.h"
#include "core/Constants.h"
#include "core/helpers/QivRandom.h"
#include "engine/animation/SkeletonView.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"

using MotherMove = AnimName::MotherBirdAnimation;

COMPONENT(MotherBirdSpine, Component) { FIELDS(motherBird, nestImage, flyPosRef); }

void MotherBirdSpine::OnCreated() {
  nestStartPosition = nestImage->LocalPosition();
  nestStartScale = nestImage->LocalScale();
  startPosition = gameObject->LocalPosition();
  startScale = gameObject->LocalScale();
  inited = true;
}

void MotherBirdSpine::OnEnabled() {
  GameplayAnimReporter::Instance()->Add(this);
  PlayAnim(MotherMove::IDLE[0], true);
}

void MotherBirdSpine::PlayAnim(const std::string& name, bool loop, float timeScale) {
  motherBird->Completed.AddOnce(this, &MotherBirdSpine::OnCompleted);
  AnimCtrl::Play(motherBird, name, loop, timeScale);
}

void MotherBirdSpine::OnCompleted(const std::string& animation) {
  // The two rarer idles and the hit lead back to Normal, which draws again. IDLE[0] is absent, so
  // it loops until another call replaces it.
  if (animation == MotherMove::IDLE[1] || animation == MotherMove::IDLE[2] || animation == MotherMove::HIT) Normal();
}

// --- what happens in the level

void MotherBirdSpine::Normal() {
  if (isGameEnded) return;
  const bool isUsual = QivRandom::getRandomWeightageBool(80);
  const std::string idle =
      isUsual ? MotherMove::IDLE[0] : QivRandom::pickRandom(MotherMove::IDLE[1], MotherMove::IDLE[2]);
  // A draw that matches the running idle leaves it alone instead of restarting it.
  if (motherBird->Current() != idle) PlayAnim(idle, true);
}

void MotherBirdSpine::Lose() { PlayAnim(MotherMove::LOSE, true); }

void MotherBirdSpine::Aim() { PlayAnim(MotherMove::AIM, true); }

void MotherBirdSpine::Special(SpecialState specialState) {
  if (specialState == SpecialState::BubbleHit) PlayAnim(MotherMove::HIT, false);
}

// --- the end of a won level

void MotherBirdSpine::MoveUp() {
  constexpr float seconds = 0.7f;
  isGameEnded = true;
  nestImage->SetActive(true);
  // Taken off her object before the tweens start, or the nest would rise and shrink with her.
  nestImage->SetParent(nullptr);
  PlayAnim(MotherMove::WIN, true, 0.8f);
  const Vector3 top = flyPosRef->Position();
  Tween::Move(gameObject, {top.x, top.y, 0}, seconds);
  Tween::Scale(gameObject, gameObject->LocalScale() * 0.8f, seconds);
}

void MotherBirdSpine::FollowDuvessaOut() {
  if (!Constants::Levels::IsGame()) return;
  const Vector3 scale = gameObject->LocalScale();
  // Negating x mirrors her: a scale of 0.8 becomes -0.8.
  gameObject->SetLocalScale({-scale.x, scale.y, scale.z});
  const auto leave = [](GameObject* bird) {
    const Vector3 place = bird->Position();
    Tween::Move(bird, {place.x + 5, place.y, 0}, 5);
  };
  leave(gameObject);
  if (const auto bird = GameplayController::Instance()->BubbleBoard()->babyBird) leave(bird->gameObject);
}

void MotherBirdSpine::Reset() {
  if (!inited) return;
  // A tween still running would go on overwriting the values restored below.
  Tween::Cancel(gameObject);
  // The recorded nest values are local ones, so she has to be its parent again first.
  if (nestImage->Parent() != gameObject) nestImage->SetParent(gameObject);
  nestImage->SetLocalPosition(nestStartPosition);
  nestImage->SetLocalScale(nestStartScale);
  gameObject->SetLocalPosition(startPosition);
  gameObject->SetLocalScale(startScale);
  isGameEnded = false;
}
