/*
 * Sets sorting layers: one component does it once at the start for its own renderer, the other on
 * request for the sprites below it.
 */
#include "ui/placement/Layers.h"

#include "engine/picture/SpriteRenderer.h"

COMPONENT(SetLayerOrder, Component) {}

void SetLayerOrder::OnStarted() {
  const Ref<Renderer> renderer = gameObject->Get<Renderer>();
  renderer->sortingLayer = "UI";
  renderer->order = 7;
}

COMPONENT(SetSpriterSortingLayer, Component) {
  FIELDS(updateNow, sortingLayer);
  OPERATIONS(Set);
}

void SetSpriterSortingLayer::Set() {
  for (const auto& sprite : gameObject->GetAllBelow<SpriteRenderer>()) sprite->sortingLayer = sortingLayer;
  // Otherwise every frame would set the layers again.
  updateNow = false;
}

void SetSpriterSortingLayer::OnFrame() {
  if (updateNow) Set();
}
