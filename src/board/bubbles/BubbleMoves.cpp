/*
 * Moves, scales and orders bubbles over time. The moveTo and tweenTo variants end in Fly, which
 * asks for its destination anew in each frame, while shootUp hands the bubble to physics and then
 * bursts it. These run as tasks across frames, so a bubble can be stopped or even start another
 * life while one of them waits.
 */
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "engine/base/Easing.h"
#include "engine/base/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "map/MapFlow.h"
#include "play/gameplay/GameplayController.h"

namespace {

// Up to the length and back again.
float PingPong(float time, float length) { return length - std::abs(std::fmod(time, 2 * length) - length); }

}  // namespace

// Stopping first keeps two flights from setting the position in turn. It stops other tasks of the
// bubble too, so a scaleTo meant to run alongside must be started afterwards.
void Bubble::moveTo(Vector3 destination, float duration, Vector3 manipulate) {
  StopTasks();
  StartTask(tweenTo(destination, duration, manipulate));
}

void Bubble::moveTo(Ref<GameObject> destination, float duration, Vector3 manipulate) {
  StopTasks();
  StartTask(tweenTo(destination, duration, manipulate));
}

Task<> Bubble::tweenTo(Vector3 destination, float duration, Vector3 manipulate) {
  return Fly([destination] { return destination; }, duration, manipulate);
}

Task<> Bubble::tweenTo(Ref<GameObject> destination, float duration, Vector3 manipulate) {
  // Read again in each frame, so a moving target is followed; it has to exist until the flight
  // ends.
  return Fly([destination] { return destination->Position(); }, duration, manipulate);
}

// Ends when the time is up or the bubble is within 0.05 of the destination, then snaps onto it. A
// duration of 0 skips the loop and its division.
Task<> Bubble::Fly(std::function<Vector3()> destination, float duration, Vector3 manipulate) {
  isMoving = true;
  const Vector3 start = gameObject->Position();
  float elapsed = 0;
  while (elapsed < duration && Distance(gameObject->Position(), destination()) >= 0.05f) {
    elapsed += Time::Delta();
    // The sideways push grows with the seconds flown, is capped at 1 and returns to 0. Over 1
    // second it peaks at 0.5; over 4 seconds it stays at 1 from second 1 to second 3.
    const float bulge = Clamp01(PingPong(elapsed, duration / 2));
    gameObject->SetPosition(Lerp(start, destination(), elapsed / duration) + manipulate * bulge);
    co_await NextFrame();
  }
  gameObject->SetPosition(destination());
  isMoving = false;
}

void Bubble::scaleTo(float newScale, float duration) { StartTask(_scaleTo(newScale, duration)); }

Task<> Bubble::_scaleTo(float newScale, float duration) {
  const Vector3 start = gameObject->LocalScale(), end = Vector3::One() * newScale;
  for (float elapsed = 0; elapsed < duration;) {
    elapsed += Time::Delta();
    gameObject->SetLocalScale(Lerp(start, end, elapsed / duration));
    co_await NextFrame();
  }
  // The last frame rarely falls exactly on the duration, so the end scale is set outright.
  gameObject->SetLocalScale(end);
}

void Bubble::HideBubble() {
  if (MapFlow::UsingLevelUp && ID >= 1 && ID <= 6) {
    ShowingPart->Get<SpriteRenderer>()->SetEnabled(false);
  } else {
    moveTo({0, gameObject->Position().y - 0.4f, 0}, 0.2f, {});
  }
}

Task<> Bubble::shootUp(Vector2 direction, Vector2 force, Action<> callback, bool isLoveTale) {
  const Ref<Bubble> self(this);
  // Remembers which life this is. After a wait the object may be gone or serve as another bubble,
  // and then it must not be pushed or burst.
  const int begun = life;
  const auto isOver = [&] { return !self || self->life != begun; };
  isMoving = false;
  gameObject->SetParent(nullptr);
  bodyCollider2D->SetEnabled(true);
  bodyRigidbody2D->SetKinematic(false);
  bodyRigidbody2D->AddForce(direction * 250);
  co_await Seconds(0.12);
  if (isOver()) co_return;

  bodyRigidbody2D->AddForce(force);
  co_await Seconds(1 + 0.5 * Random::Value());
  co_await NextFrame();
  if (isOver()) co_return;

  ShowBubbleBurstEffect();
  if (callback && !isLoveTale) SpawnBubbleScoreEffect();
  callback();
  // Needs the bubble's position, so it comes before DestroyBubble.
  if (special == BubbleSpecialIds::HEART) gameplayController()->SpawnLevelWinHeart(gameObject->Position());
  DestroyBubble();
}

void Bubble::UpdateRenderingOrder(int order) {
  for (const auto& renderer : gameObject->GetAllBelow<Renderer>(Search::InactiveToo)) renderer->order = order;
}

// Siblings share an order and what hangs below a renderer gets one more: with 5, a child gets 5
// and its own child 6. Objects without a renderer pass the number on unchanged, and the root
// itself is not touched.
void Bubble::RecursivceOrder(GameObject& root, int order) {
  for (GameObject* child : root.Children()) {
    const auto renderer = child->Get<Renderer>();
    if (renderer) renderer->order = order;
    RecursivceOrder(*child, renderer ? order + 1 : order);
  }
}

void Bubble::UpdateSortingOrder() {
  // CHANGING is found in special only after InitializeChangingBubble has moved it there.
  const bool hasItem = special == BubbleSpecialIds::PLUS_SHOT || special == BubbleSpecialIds::MINUS_SHOT ||
                       special == BubbleIds::CHANGING;
  SetSortingOrder(hasItem ? -4 : -3);
}

void Bubble::TweenToFinalPos(Vector3 relativePos, const Curve& curve) {
  Tween::Move(gameObject, finalPos + relativePos, 1.5f).Ease(curve).OnComplete([self = Ref<Bubble>(this)] {
    // Reads finalPos on arrival, so a value changed during the 1.5 seconds still counts.
    self->gameObject->SetLocalPosition(self->finalPos);
    self->isTweened = true;
    Tween::Cancel(self->gameObject);
  });
}
