/*
 * Shows where the loaded bubble will land. UpdatePrediction works in one of two ways: it asks the
 * board for the whole way of the shot at once, or it sets a start point and a direction, which
 * OnFrame then moves on step by step, bouncing off the margins, until a bubble is met. startPos,
 * direction and bubbleHit carry the second way from frame to frame.
 */
#include "board/AimPredictor.h"

#include "board/ArrowController.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "config/GlobalData.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/world/Time.h"
#include "map/MapFlow.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(AimPredictor, Component) {
  FIELDS(predictionType, aimTargetHelper, predictionObj, CircularPredictionObj, normalAimHelper, simulate);
}

COMPONENT(PredictorObj, Component) { FIELDS(spriteRenderer); }

namespace {

void Show(const Ref<GameObject>& marker, bool isShown) {
  if (marker) marker->SetActive(isShown);
}

}  // namespace

Ref<GameplayController> AimPredictor::GameplayCtrl() const { return GameplayController::Instance(); }
Ref<IBubbleBoard> AimPredictor::BubbleBoard() const { return GameplayCtrl()->_bubbleBoard; }
Ref<ArrowController> AimPredictor::Arrow() const { return GameplayCtrl()->_shootArrow; }
bool AimPredictor::HasLoadedBomb() const {
  const Ref<Bubble> loaded = GameplayCtrl()->_loadedBubble;
  return loaded && loaded->ID == BubbleIds::BOMB;
}

void AimPredictor::UpdatePrediction() {
  if (predictionType == PredictionType::Per_Frame) {
    PerFrameSimulation();
  } else if (CanSimulate()) {
    SingleFrameSimulation();
  }
}

void AimPredictor::DisableAssist() {
  Show(predictionObj, false);
  Show(normalAimHelper, false);
}

// Bubbles are asked first, so a point that touches one beyond a margin counts as a hit and not as
// a bounce.
int AimPredictor::CollideWith(Vector3 pos) const {
  if (BubbleBoard()->MeetAnyBubble(pos)) return ABubble;
  if (pos.x < GameplayController::LeftMargin) return LeftMargin;
  return pos.x > GameplayController::RightMargin ? RightMargin : Nothing;
}

// Follows the straight line through pos to the given x: from (1, 2) along (2, 1), x = 3 gives 2 +
// 2 * 1 / 2 = 3. dir.x must not be 0.
float AimPredictor::GetYHit(float x, Vector3 pos, Vector3 dir) { return pos.y + (x - pos.x) * dir.y / dir.x; }

bool AimPredictor::CanSimulate() const {
  const auto level = GameplayCtrl();
  if (!Arrow() || !BubbleBoard() || !level->HasLoadedBubble() || !aimTargetHelper) return false;
  // In level-up play the level must also be able to load a boost bubble.
  return !MapFlow::UsingLevelUp || level->CanLoadBoostBubble();
}

void AimPredictor::SingleFrameSimulation() {
  const auto level = GameplayCtrl();
  // While the board still has to move, a landing place worked out now would soon be wrong.
  if (level->BubbleBoard()->needUpdateMoving) return DisableAssist();
  const Vector2 velocity = Vector2(Arrow()->gameObject->Right()) * level->flyingSpeed;
  const ShotWay way = BubbleBoard()->WayOfShot(level->LoadedBubblePos(), velocity);
  // A shot may have no landing; the target then stays where it was and the bomb's marker is
  // hidden.
  bubbleHit = way.landing.has_value();
  if (bubbleHit) aimTargetHelper->SetPosition(*way.landing);
  // A circular board turns, so the target takes over its rotation to line up with the bubbles.
  if (bubbleHit && GlobalData::IsCircularLevel()) {
    aimTargetHelper->SetLocalRotation(BubbleBoard()->gameObject->Rotation());
  }
  Show(predictionObj, bubbleHit && HasLoadedBomb());
  Show(normalAimHelper, false);
}

void AimPredictor::PerFrameSimulation() {
  // Each new aim starts the flight again from the launcher.
  startPos = GameplayCtrl()->GetLoadedBubblePos();
  direction = Arrow()->gameObject->Right();
}

bool AimPredictor::MeetBubble(int hit) {
  if (hit != ABubble) return false;
  bubbleHit = true;
  aimTargetHelper->SetPosition(BubbleBoard()->GetBubbleMeetPosition(startPos, direction * DELTA));
  return true;
}

// From either wall the flight goes on along the mirrored aim.
void AimPredictor::Bounce(int hit) {
  if (hit != LeftMargin && hit != RightMargin) return;
  const float x = hit == LeftMargin ? GameplayController::LeftMargin : GameplayController::RightMargin;
  // Puts the point back on the margin itself, at the height where the flight crossed it.
  // CollideWith counts only what lies beyond, so the next frame doesn't bounce at the same wall
  // again. The old direction is needed for this and is replaced afterwards.
  startPos = {x, GetYHit(x, startPos, direction) + ERROR, startPos.z};
  const Vector3 aim = Arrow()->gameObject->Right();
  direction = {-aim.x, aim.y, aim.z};
}

void AimPredictor::OnFrame() {
  if (!simulate || !BubbleBoard()) return;
  const int hit = CollideWith(startPos);
  if (!MeetBubble(hit) && hit != Nothing) {
    Bounce(hit);
    aimTargetHelper->SetPosition(startPos);
  }
  // A fixed step keeps the points of the flight the same at any frame rate.
  startPos = startPos + direction * Time::fixedStep;
  const auto level = GameplayCtrl();
  if (!bubbleHit || !level->HasLoadedBubble()) return;
  const bool isCircular = GlobalData::IsCircularLevel();
  // At most one of the three markers is on: the bomb's for a flat or a circular board, or the aim
  // booster's when no bomb is loaded.
  Show(predictionObj, HasLoadedBomb() && !isCircular);
  Show(CircularPredictionObj, HasLoadedBomb() && isCircular);
  Show(normalAimHelper, level->IsUsingAimBooster && !HasLoadedBomb());
}

void PredictorObj::OnFrame() {
  const float x = gameObject->Position().x;
  // Hides the sprite outside the walls; a position exactly on a wall still shows.
  spriteRenderer->gameObject->SetActive(x >= GameplayController::LeftWall && x <= GameplayController::RightWall);
}
