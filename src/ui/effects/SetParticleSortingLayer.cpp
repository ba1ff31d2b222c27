/*
 * Writes one layer and order to the renderers once at the start, then, if asked to, advances the
 * main system by real time each frame.
 */
#include "ui/effects/SetParticleSortingLayer.h"

#include "engine/world/Time.h"

COMPONENT(SetParticleSortingLayer, Component) {
  FIELDS(sortingLayerName, sortingOrder, setAllChildRenderer, setAllChildPs, ignoreTimeScale, myPs);
}

void SetParticleSortingLayer::Set(Renderer& renderer) const {
  renderer.sortingLayer = sortingLayerName;
  renderer.order = sortingOrder;
}

void SetParticleSortingLayer::OnStarted() {
  if (!myPs) myPs = gameObject->GetBelow<ParticleSystem>();
  if (myPs) Set(*myPs);
  if (setAllChildRenderer) {
    for (const auto& renderer : gameObject->GetAllBelow<Renderer>()) Set(*renderer);
  }
  if (setAllChildPs) {
    // A system may be reached by several of these steps; they write the same values, so repeating
    // does no harm.
    for (const auto& particles : gameObject->GetAllBelow<ParticleSystem>()) Set(*particles);
  }
}

void SetParticleSortingLayer::OnFrame() {
  if (ignoreTimeScale && myPs) myPs->Advance(Time::RealDelta());
}
