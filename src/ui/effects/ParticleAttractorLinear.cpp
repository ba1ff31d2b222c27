/*
 * Once started, moves every living particle a step towards the target each frame. Nothing here
 * switches it off again.
 */
#include "ui/effects/ParticleAttractorLinear.h"

#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

COMPONENT(ParticleAttractorLinear, Component) { FIELDS(ps, target, offset, speed); }

void ParticleAttractorLinear::StartParticleAttractor(const Ref<GameObject>& towards) {
  target = towards;
  StartParticleAttractor();
}

void ParticleAttractorLinear::StartParticleAttractor() {
  ps->gameObject->SetActive(true);
  startAttractor = true;
}

void ParticleAttractorLinear::OnFrame() {
  if (!startAttractor) return;
  const Vector3 goal = target->Position() + offset;
  const float step = speed * Time::Delta();
  for (ParticleSystem::Particle& particle : ps->Particles()) {
    const Vector3 way = goal - particle.position;
    const float length = way.Length();
    // At speed 5 a frame of 0.02 seconds gives a step of 0.1. A particle 0.05 away lands on the
    // goal, which prevents overshooting and dividing by a length of zero.
    particle.position = length <= step ? goal : particle.position + way * (step / length);
  }
}
