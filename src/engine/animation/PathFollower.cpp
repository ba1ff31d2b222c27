/*
 * Moves an object along the children of a path. StartMove puts it on the first point; OnFrame then
 * spends each frame's distance leg by leg, and ReachNext switches legs and raises the event of a
 * Waypoint. The position is kept as a leg and the share of it that is done.
 */
#include "engine/animation/PathFollower.h"

#include <algorithm>
#include <limits>

#include "engine/base/Easing.h"
#include "engine/world/Time.h"

COMPONENT(Waypoint, Component) { FIELDS(reached); }

COMPONENT(PathFollower, Component) {
  FIELDS(path, speed, reversed, loop, smooth);
  OPERATIONS(StartMove, Stop, Pause, PauseFor, Resume);
}

void PathFollower::StartMove() {
  leg = 0;
  share = 0;
  paused = false;
  moving = Count() > 0;
  if (moving) gameObject->SetPosition(Point(0)->Position());
}

void PathFollower::Pause() { PauseFor(std::numeric_limits<float>::infinity()); }

void PathFollower::PauseFor(float seconds) {
  paused = true;
  pauseLeft = seconds;
}

GameObject* PathFollower::Point(int number) const {
  const int count = Count();
  // Of 5 points, number -1 is 4 in a loop and 0 otherwise, so smooth legs at open ends use the end
  // point twice. There must be at least one point.
  number = loop ? (number % count + count) % count : std::clamp(number, 0, count - 1);
  return path->Child(reversed ? count - 1 - number : number);
}

Vector3 PathFollower::Between(float at) const {
  const Vector3 from = Point(leg)->Position();
  const Vector3 to = Point(leg + 1)->Position();
  if (!smooth) return Lerp(from, to, at);
  const Vector3 before = Point(leg - 1)->Position();
  const Vector3 after = Point(leg + 2)->Position();
  // Neighbouring legs get the same direction at their common point, which leaves no corner there.
  return Bezier(from, from + (to - before) / 6, to - (after - from) / 6, to, at);
}

float PathFollower::LegLength() const {
  if (!smooth) return Distance(Between(0), Between(1));
  // The curve is measured as eight straight pieces, so its length is approximate.
  constexpr int parts = 8;
  float length = 0;
  for (int i = 0; i < parts; i++) {
    length += Distance(Between(static_cast<float>(i) / parts), Between(static_cast<float>(i + 1) / parts));
  }
  return length;
}

void PathFollower::OnFrame() {
  if (!moving || !path) return;
  float left = Time::Delta();
  if (paused) {
    pauseLeft -= left;
    if (pauseLeft > 1e-6) return;
    Resume();
    left = 0;
  }
  left *= speed;
  // The count of legs limits the loop, which would otherwise never end if all points lay in one
  // place.
  for (int legs = Count(); left > 0 && legs > 0; legs--) {
    const float length = LegLength();
    const float rest = (1 - share) * length;
    if (left < rest) {
      share += left / length;
      break;
    }
    left -= rest;
    if (!ReachNext()) return;
  }
  gameObject->SetPosition(Between(share));
}

// Whether the step goes on. What a point calls may pause, stop or begin anew, so the step ends there.
bool PathFollower::ReachNext() {
  share = 0;
  leg++;
  if (loop) leg %= Count();
  moving = loop || leg < Count() - 1;
  GameObject* point = Point(leg);
  gameObject->SetPosition(point->Position());
  const Ref<Waypoint> waypoint = point->Get<Waypoint>();
  if (waypoint) waypoint->reached.Raise();
  return !waypoint && moving;
}
