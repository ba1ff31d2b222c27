#pragma once

#include "engine/animation/ParticleSystem.h"

// Puts short-lived effects below objects. Nothing in the game uses it yet.
class ParticleController : public Component {
 public:
  static void Describe(Members<ParticleController>& members);
  static Ref<ParticleController> Instance();
  void CreateParticle(GameObject* parent, const Ref<ParticleSystem>& original);

 private:
  void OnCreated() override;
  static inline Static<Ref<ParticleController>> instance;
};

// The particle systems below follow their own scale alone.
class ParticalScaler : public Component {
 public:
  static void Describe(Members<ParticalScaler>& members);

 private:
  void OnStarted() override;
};

// Keeps its particles moving while game time stands still.
class UnscaledParticleSystem : public Component {
 public:
  static void Describe(Members<UnscaledParticleSystem>& members);

 private:
  void OnCreated() override;
  void OnFrame() override;
  Ref<ParticleSystem> ps;
};

// Particles that cross the screen live longer on a wide one than on a tall one.
class StreamController : public Component {
 public:
  static void Describe(Members<StreamController>& members);
  float maxStartLifeTime = 0;  // at 4:3
  float minStartLifeTime = 0;  // at 16:9

 private:
  void OnCreated() override;
};

// Game time stands still while its object is shown.
class StopTime : public Component {
 public:
  static void Describe(Members<StopTime>& members);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
};
