/*
 * Independent helpers for particles and game time. ParticleController keeps one instance across
 * scene loads and spawns copies that remove themselves after playing. The others need no calls:
 * they act from their own start, frame or enabling events.
 */
#include "ui/effects/ParticleHelpers.h"

#include "core/helpers/QivUILib.h"
#include "core/time/TimeScalor.h"
#include "engine/world/GameObject.h"
#include "engine/world/Scenes.h"
#include "engine/world/Time.h"

COMPONENT(ParticleController, Component) {}

Ref<ParticleController> ParticleController::Instance() {
  // Searches the scenes when no controller has registered yet. The result is null when there is
  // none.
  if (!*instance) {
    *instance = Scenes::FindFirst<ParticleController>();
    if (*instance) (*instance)->gameObject->SurviveSceneLoads();
  }
  return *instance;
}

void ParticleController::OnCreated() {
  // A second controller takes its whole object with it, and the registered one stays.
  if (*instance && *instance != Ref<ParticleController>(this)) return gameObject->Destroy();
  *instance = this;
  gameObject->SurviveSceneLoads();
}

void ParticleController::CreateParticle(GameObject* parent, const Ref<ParticleSystem>& original) {
  if (!original) return;
  GameObject* copy = GameObject::Copy(*original->gameObject);
  copy->SetParent(parent);
  copy->SetLocalPosition({0, 0, -1});
  const Ref<ParticleSystem> effect = copy->Get<ParticleSystem>();
  if (!effect->playOnEnable) effect->Play();
  // An effect with a duration of 2 seconds is destroyed after 3.5, which leaves time for its last
  // particles.
  copy->Destroy(effect->duration + 1.5f);
}

COMPONENT(ParticalScaler, Component) {}

void ParticalScaler::OnStarted() {
  for (const auto& system : gameObject->GetAllBelow<ParticleSystem>()) {
    system->scaleWithParents = false;
    system->gameObject->SetLocalScale({1, 1, 1});
  }
}

COMPONENT(UnscaledParticleSystem, Component) {}

void UnscaledParticleSystem::OnCreated() {
  ps = gameObject->Get<ParticleSystem>();
  if (Time::Scale() == 0) ps->Restart();
}

void UnscaledParticleSystem::OnFrame() {
  // Real time is fed in at a scale of exactly 0; a merely slowed game gets no extra push.
  if (Time::Scale() == 0) ps->Advance(Time::RealDelta());
}

COMPONENT(StreamController, Component) { FIELDS(maxStartLifeTime, minStartLifeTime); }

void StreamController::OnCreated() {
  // The clamp keeps the lifetime between the two limits: with 8 as maximum and 4 as minimum, 0.5
  // gives 6.
  const float tall = std::clamp(QivUILib::GetMyLerpResolution(false), 0.0f, 1.0f);
  gameObject->Get<ParticleSystem>()->startLifetime = maxStartLifeTime + (minStartLifeTime - maxStartLifeTime) * tall;
}

COMPONENT(StopTime, Component) {}

void StopTime::OnEnabled() { TimeScalor::Instance()->StopTime(); }

void StopTime::OnDisabled() {
  // Asked first so that disabling does not reach for a scalor that is already gone.
  if (TimeScalor::HasInstance()) TimeScalor::Instance()->StartTime();
}
