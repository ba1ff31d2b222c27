/*
 * Turns a line of points into velocity curves, so that particles fly along it within their
 * lifetime. StartFollowingPath stores the points, builds the curves and then starts a task that
 * keeps this object on another one for a time. The curves hold directions only; the speed is
 * handed over separately as a factor.
 */
#include "play/launcher/Dromi_PathToVGraph.h"

#include <limits>

#include "engine/animation/ParticleSystem.h"
#include "engine/world/Time.h"

COMPONENT(Dromi_PathToVGraph, Component) { FIELDS(travelSpeed, particleSys); }

void Dromi_PathToVGraph::StartFollowingPath(const List<Vector3>& path, Ref<GameObject> t, float sec) {
  wayPoints = path;
  UpdateParticleSystem();
  StartTask(FollowTransform(t, sec));
}

void Dromi_PathToVGraph::UpdateParticleSystem() {
  totalDisctance = 0;
  for (size_t i = 1; i < wayPoints.size(); i++) totalDisctance += Distance(wayPoints[i], wayPoints[i - 1]);
  // A length of 6 at speed 2 takes 3 seconds; travelSpeed must not be zero.
  timeTaken = totalDisctance / travelSpeed;

  // Each part keeps its direction; the next one takes over at once.
  List<Curve::Key> kx{{}}, ky{{}}, kz{{}};
  float time = 0;
  const auto add = [&](Vector3 direction) {
    kx.push_back({time, direction.x});
    ky.push_back({time, direction.y});
    kz.push_back({time, direction.z});
  };
  for (size_t i = 1; i < wayPoints.size(); i++) {
    const Vector3 part = wayPoints[i] - wayPoints[i - 1];
    const Vector3 direction = part.Length() > 0.00001f ? part.Normalized() : Vector3();
    time += std::numeric_limits<float>::denorm_min();
    add(direction);
    // Curve time runs from 0 to 1 by length: parts of 1 and 3 end at 0.25 and 1.
    if (totalDisctance > 0) time += part.Length() / totalDisctance;
    add(direction);
    maxVal = {std::max(maxVal.x, direction.x), std::max(maxVal.y, direction.y), std::max(maxVal.z, direction.z)};
  }
  x = Curve(kx);
  y = Curve(ky);
  z = Curve(kz);

  for (const auto& particles : particleSys) {
    particles->startLifetime = timeTaken;
    particles->velocityX = x;
    particles->velocityY = y;
    particles->velocityZ = z;
    particles->velocityFactor = travelSpeed;
  }
}

Task<> Dromi_PathToVGraph::FollowTransform(Ref<GameObject> t, float sec) {
  const Ref<GameObject> shown = gameObject->Child(0);
  shown->SetActive(true);
  // If the followed object disappears early, the loop ends and the child is hidden at once.
  while (t && sec > 0) {
    gameObject->SetPosition(t->Position());
    sec -= Time::Delta();
    co_await NextFrame();
  }
  shown->SetActive(false);
}
