/*
 * Turns its object by one step to the left or right and drops the bubbles that the turn carries
 * past the edges. OnLeftShoot and OnRightShoot raise a flag, Rotate makes a target rotation of it,
 * and OnFrame eases towards that target. When the target is close enough, the turn ends and
 * CheckBubbleBounds runs once.
 */
#include "play/launcher/Shooter.h"

#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "engine/world/Scenes.h"
#include "engine/world/Time.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(Shooter, Component) { FIELDS(rotationUnit); }

namespace {

// The straight way between two turns, which is the shorter one.
Quaternion Between(Quaternion from, Quaternion to, float share) {
  // A quaternion and its negative are the same rotation, so the sign is flipped when the dot
  // product is negative.
  const float side = Quaternion::Dot(from, to) < 0 ? -share : share;
  const auto mix = [&](float a, float b) { return a * (1 - share) + b * side; };
  return Quaternion{mix(from.x, to.x), mix(from.y, to.y), mix(from.z, to.z), mix(from.w, to.w)}.Normalized();
}

bool IsOffTheBoard(Vector3 place) {
  return place.y >= GameplayController::TopWall - 0.5f ||
         place.x >= GameplayController::RightWall - Shooter::WALL_OFFSET ||
         place.x <= GameplayController::LeftWall + Shooter::WALL_OFFSET ||
         place.y <= GameplayController::BotWall + Shooter::BOTTOM_PADDING;
}

}  // namespace

Ref<BubbleBoard> Shooter::bubbleBoard() {
  if (!_BubbleBoard) _BubbleBoard = Scenes::FindFirst<BubbleBoard>();
  return _BubbleBoard;
}

void Shooter::OnLeftShoot() {
  t = 0;
  rotationTriggered = leftHit = true;
  Rotate();
}

void Shooter::OnRightShoot() {
  t = 0;
  rotationTriggered = rightHit = true;
  Rotate();
}

void Shooter::Rotate() {
  if (std::exchange(leftHit, false)) {
    angle = 1;
  } else if (std::exchange(rightHit, false)) {
    angle = -1;
  }
  // Measured from the present rotation, so a shot in mid-turn starts a whole step from there. With
  // rotationUnit at 15, left gives 15 degrees and right gives -15.
  newRotation = gameObject->Rotation() * Quaternion::AngleAxis(rotationUnit * angle, -Vector3::Forward());
}

void Shooter::OnFrame() {
  // While a bubble is on the move the step is only held back: rotationTriggered stays set.
  if (!rotationTriggered || !bubbleBoard() || bubbleBoard()->startedmovingbubble) return;
  t += Time::Delta();
  GameplayController::Instance()->needUpdateArrowPosition = true;
  const Quaternion now = gameObject->Rotation();
  // The dot product is the cosine of half the angle that is left, so this limit is about 0.16
  // degrees. Closing a fifth of the gap each frame, a step of 15 degrees takes some 21 frames.
  if (Quaternion::Dot(now, newRotation) > 0.999999f) {
    rotationTriggered = false;
    CheckBubbleBounds();
  }
  gameObject->SetRotation(Between(now, newRotation, 0.2f));
}

void Shooter::CheckBubbleBounds() {
  List<Ref<Bubble>>& all = bubbleBoard()->_bubbleList;
  // Gathered in a list of their own first, because Remove changes the one that is being walked.
  List<Ref<Bubble>> off;
  std::copy_if(all.begin(), all.end(), std::back_inserter(off),
               [](const Ref<Bubble>& bubble) { return bubble && IsOffTheBoard(bubble->gameObject->Position()); });
  for (const Ref<Bubble>& bubble : off) {
    all.Remove(bubble);
    bubble->DisconnectBubble(false);
    GameplayController::Instance()->AddBubbleToDropList(bubble, true);
  }
}
