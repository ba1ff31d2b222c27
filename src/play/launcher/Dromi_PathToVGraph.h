#pragma once

#include "core/QivSingleton.h"
#include "engine/base/Easing.h"

class ParticleSystem;

// Lets particles fly along a line of points, one part of it after the other.
class Dromi_PathToVGraph : public QivSingletonScene<Dromi_PathToVGraph> {
 public:
  static void Describe(Members<Dromi_PathToVGraph>& members);

  Curve x, y, z;  // the direction of flight over a particle's life
  float travelSpeed = 1;
  float timeTaken = 1;
  float totalDisctance = 9;
  Vector3 maxVal{1, 1, 1};
  List<Vector3> wayPoints;
  List<Ref<ParticleSystem>> particleSys;

  void StartFollowingPath(const List<Vector3>& path, Ref<GameObject> t, float sec);
  void UpdateParticleSystem();
  // The first child stays with an object for so many seconds, and shows meanwhile.
  Task<> FollowTransform(Ref<GameObject> t, float sec);

  // Nothing in the game calls this yet.
  static int Dir(float n) { return (n > 0) - (n < 0); }
};
