/*
 * Sends its parent object, the bird, on straight moves between points of a rectangle. Initialize
 * starts the round: RestThenGoOn waits 1 to 3 seconds and picks Idle or Move, a finished move
 * comes back to RestThenGoOn, and OnFrame ends an Idle by moving again. The end of the game breaks
 * the round in ChangeState. A separate helper names the theme of the chosen bird.
 */
#include "characters/birds/BabyBirdMovementController.h"

#include "characters/AnimCtrl.h"
#include "characters/AnimName.h"
#include "characters/cast/LevelCharacterManager.h"
#include "characters/creatures/CreatureFaces.h"
#include "engine/animation/SkeletonView.h"
#include "engine/base/Random.h"
#include "engine/records/EnumNames.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(BabyBirdMovementController, Component) {
  FIELDS(minX, maxX, minY, maxY, speed);
  OPERATIONS(Initialize, StopMovement);
}

void BabyBirdMovementController::OnStarted() {
  skeleton = gameObject->Get<SkeletonView>();
  idleDuration = Random::Range(2.0f, 6.0f);
}

void BabyBirdMovementController::Initialize() {
  GameObject* bird = gameObject->Parent();
  const Vector3 place = bird->LocalPosition();
  bird->SetLocalPosition({place.x, place.y, -std::abs(place.y)});
  RestThenGoOn();
}

void BabyBirdMovementController::StopMovement() {
  // Before the first move there is nothing to pause. A paused move doesn't complete, so it starts
  // no new rest.
  if (ltDescr) Tween::Pause(*ltDescr);
}

void BabyBirdMovementController::RestThenGoOn() {
  const auto goOn = [this] { ChangeState(Random::Value() > 0.5f ? RescueBirdStates::Idle : RescueBirdStates::Move); };
  Tween::Call(Random::Range(1.0f, 3.0f), goOn, gameObject);
}

// Nobody sets out any more once the level has ended.
void BabyBirdMovementController::ChangeState(RescueBirdStates newState) {
  const bool isRestless = newState == RescueBirdStates::Idle || newState == RescueBirdStates::Move;
  // Returns before currentState is set, so the bird keeps its last state; other states still pass.
  if (isRestless && GameplayController::Instance()->gameEnded) return;
  if (newState == RescueBirdStates::Move) {
    const char* walk = AnimName::BirdAnimation::Walk;
    if (AnimCtrl::IsValidAnimation(skeleton, walk)) AnimCtrl::Play(skeleton, walk, true, 1);
    OnMove();
  }
  currentState = newState;
}

void BabyBirdMovementController::OnFrame() {
  if (GameplayController::Instance()->gamePaused || currentState != RescueBirdStates::Idle) return;
  tempCounter += Time::Delta();
  if (tempCounter <= idleDuration) return;
  ChangeState(RescueBirdStates::Move);
  idleDuration = Random::Range(2.0f, 6.0f);
  tempCounter = 0;
}

void BabyBirdMovementController::OnMove() {
  GameObject* bird = gameObject->Parent();
  const float x = Random::Range(minX, maxX), y = Random::Range(minY, maxY);
  const Vector3 from = bird->Position(), to{x, y, -std::abs(y)};
  bird->SetLocalEuler({0, x > from.x ? 0 : -180.0f, 0});
  // The time follows from the distance for a steady pace: 1.5 units at a speed of 0.5 take 3
  // seconds. The speed must not be 0.
  ltDescr = Tween::Move(bird, to, (to - from).Length() / speed)
                .OnComplete({this, &BabyBirdMovementController::RestThenGoOn})
                .Id();
}

COMPONENT(BabyBirdThemeAnimator, Component) {}

std::string BabyBirdThemeAnimator::GetThemeSuffix() {
  const auto selected =
      LevelCharacterManager::HasInstance() ? LevelCharacterManager::Instance()->selectedBabyBird : Ref<BabyBirdItem>();
  // Falls back to the purple bird when there is no manager, no selection or a selection without a
  // theme.
  const bool isChosen = selected && selected->me != RescueBirdTheme::None;
  return EnumName(isChosen ? selected->me : RescueBirdTheme::FlyAway_Bird_Purple);
}

COMPONENT(AutoAudio, Component) {}
