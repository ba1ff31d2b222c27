#pragma once

#include "engine/animation/ParticleSystem.h"

// Puts effects on their drawing layer, and can keep them moving while game time stands still.
class SetParticleSortingLayer : public Component {
 public:
  static void Describe(Members<SetParticleSortingLayer>& members);

  std::string sortingLayerName = "ParticleEffects";
  int sortingOrder = 1;
  bool setAllChildRenderer = true;
  bool setAllChildPs = false;
  bool ignoreTimeScale = false;
  Ref<ParticleSystem> myPs;  // the first one on or below the object when none is named

  void Set(Renderer& renderer) const;

 private:
  void OnStarted() override;
  void OnFrame() override;
};
