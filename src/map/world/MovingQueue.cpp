/*
 * Moves its object in straight lines, hops and arcs. Straight moves and jumps are tweens, and each
 * cancels the object's earlier tweens before it starts. Arcs are stepped frame by frame in Travel,
 * which the tween tasks await before they call nextAction.
 */
#include "map/world/MovingQueue.h"

#include "engine/world/GameObject.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "ui/audio/QivAudioSource.h"

COMPONENT(MovingQueue, Component) {}

void MovingQueue::OnDisabled() { Tween::Cancel(gameObject); }

void MovingQueue::moveTo(Vector3 destination, float duration, bool rotateX, Action<> onComplete) {
  Tween::Cancel(gameObject);
  // The turn is around the vertical axis: 180 degrees for a destination to the right or straight
  // above, 0 for one to the left.
  if (rotateX) gameObject->SetLocalEuler({0, destination.x >= gameObject->Position().x ? 180.0f : 0.0f, 0});
  Tween::Move(gameObject, destination, duration)
      .OnStep([this, duration](float share) { TimeMoved += duration * share; })
      .OnComplete(onComplete);
}

// --- jumps

void MovingQueue::Jump(float jumpTime, float displacement) { Hop(jumpTime, displacement, {{1, 0.5f}, {-1, 0.5f}}); }

void MovingQueue::DoubleJump(float jumpTime, float displacement, float) {
  // Each pair is a share of the height and a share of the time. With a displacement of 10 the
  // object passes 10, 7 and 18 and ends at 0; the time shares add up to 1.
  Hop(jumpTime, displacement, {{1, 0.3f}, {-0.3f, 0.1f}, {1.1f, 0.3f}, {-1.8f, 0.3f}});
}

void MovingQueue::Hop(float time, float height, std::vector<std::pair<float, float>> steps) {
  Tween::Cancel(gameObject);
  NextHop(time, height, std::move(steps), gameObject->LocalPosition());
}

void MovingQueue::NextHop(float time, float height, std::vector<std::pair<float, float>> steps, Vector3 rest) {
  // Setting the starting place again removes the rounding errors that the added steps leave, so
  // repeated jumps do not drift.
  if (steps.empty()) return gameObject->SetLocalPosition(rest);
  const auto [share, duration] = steps.front();
  steps.erase(steps.begin());
  const Vector3 to = gameObject->LocalPosition() + Vector3{0, share * height, 0};
  Tween::MoveLocal(gameObject, to, duration * time).Ease(Easing::InOutQuad).OnComplete([=, this] {
    NextHop(time, height, steps, rest);
  });
}

void MovingQueue::JumpTo(float jumpTime, float jumpHeight, Vector3 finalPos) {
  Tween::Cancel(gameObject);
  const Vector3 from = gameObject->Position();
  // The top lies halfway across, with its height measured from the start: from (2, 1) to x = 6
  // with a jumpHeight of 3 it is (4, 4). Rising takes 70% of the time.
  const Vector3 top{from.x + (finalPos.x - from.x) / 2, from.y + jumpHeight, 0};
  Tween::Move(gameObject, top, 0.7f * jumpTime).Ease(Easing::InQuad).OnComplete([=, this] {
    Tween::Move(gameObject, finalPos, 0.3f * jumpTime).Ease(Easing::OutQuad);
  });
}

// --- arcs

Task<> MovingQueue::Travel(bool local, Vector3 destination, float duration, Vector3 manipulate) {
  const auto place = [this, local] { return local ? gameObject->LocalPosition() : gameObject->Position(); };
  const auto put = [this, local](Vector3 to) {
    local ? gameObject->SetLocalPosition(to) : gameObject->SetPosition(to);
  };
  const Vector3 from = place();
  for (float time = 0; Distance(place(), destination) >= 0.05f && time < duration;) {
    time += Time::Delta();
    TimeMoved += Time::Delta();
    const float half = duration / 2;
    // Rises evenly to the middle of the way and falls back to 0, but never exceeds 1. A duration
    // of 1 peaks at 0.5; a duration of 4 reaches 1 after one second and holds it until the third.
    const float arc = Clamp01(half - std::abs(std::fmod(time, duration) - half));
    put(from + (destination - from) * Clamp01(time / duration) + manipulate * arc);
    co_await NextFrame();
  }
  // The loop may stop up to 0.05 short or at the end of its time, so the exact place is set here.
  put(destination);
}

Task<> MovingQueue::tweenTo(Vector3 destination, float duration, Vector3 manipulate, Action<> nextAction) {
  co_await Travel(false, destination, duration, manipulate);
  nextAction();
}

void MovingQueue::moveToLocal(Vector3 destination, float duration, Vector3 manipulate, Action<> nextAction) {
  // An arc still under way would write its own position each frame, so it is stopped first.
  StopTasks();
  StartTask(tweenToLocal(destination, duration, manipulate, nextAction));
}

Task<> MovingQueue::tweenToLocal(Vector3 destination, float duration, Vector3 manipulate, Action<> nextAction) {
  co_await Travel(true, destination, duration, manipulate);
  if (const auto sound = gameObject->Get<QivAudioSource>()) sound->Play();
  nextAction();
}
