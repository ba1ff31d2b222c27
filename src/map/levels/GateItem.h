#pragma once

#include "engine/world/Component.h"

class Animator;
class ParticleAttractorLinear;
class PrefabSpawner;
class QivAudioSource;

// A gate at the border of two worlds. Its wall names the level to beat and opens when the one behind it is reached. No
// world has one yet.
class GateItem : public Component {
 public:
  static void Describe(Members<GateItem>& members);
  static constexpr int LAST_GATE = 5003;  // nothing lies behind it yet

  int myIndex = -1;  // from 0 on, behind the first world
  Action<> onUnlock;
  Ref<ParticleAttractorLinear> newRegionStars;

  void SetMyIndex(int index);
  void OpenGate(int animIndex);
  void OpenGateContinue();

 private:
  void OnDisabled() override;
  void SetClosedGateWall();
  void BeginOpening();
  Task<> OpenWall();

  Ref<GameObject> wall;
};

// Light falls on a gate, and it opens by itself.
class GateOpening : public Component {
 public:
  static void Describe(Members<GateOpening>& members);
  static constexpr float OPEN_TIME = 2, LIGHT_MAGIC_TIME = 1.2f;

  Ref<PrefabSpawner> lightSpawner, childSpawner;
  Ref<QivAudioSource> unlock;
  Ref<Animator> anim;

 private:
  void OnStarted() override { StartOwnedTask(Open()); }
  Task<> Open();
};
