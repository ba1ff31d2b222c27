#pragma once

#include "engine/animation/ParticleSystem.h"

// Pulls the living particles of a system in straight lines to a target, wherever it moves.
class ParticleAttractorLinear : public Component {
 public:
  static void Describe(Members<ParticleAttractorLinear>& members);
  void StartParticleAttractor(const Ref<GameObject>& towards);
  void StartParticleAttractor();

  Ref<ParticleSystem> ps;
  Ref<GameObject> target;
  Vector3 offset;
  float speed = 5;

 private:
  void OnFrame() override;
  bool startAttractor = false;
};
