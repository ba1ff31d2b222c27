/*
 * Scrolls a renderer's texture, either to a place worked out from game time or by a step added
 * each frame.
 */
#include "ui/images/Offset.h"

#include "engine/picture/Graphic.h"
#include "engine/world/Time.h"

COMPONENT(Offset, QivUpdater) { FIELDS(scrollSpeed); }

void Offset::OnCreated() {
  rend = gameObject->Get<Renderer>();
  SetUpdateConfig(0, false);
}

// Two seconds at speed 0.5 give an offset of 1. Changing the speed makes the picture jump, as the
// whole time counts.
void Offset::QivUpdate() { rend->OwnMaterial().textureOffset = {static_cast<float>(Time::Game()) * scrollSpeed, 0}; }

COMPONENT(OffsetLoop, Component) { FIELDS(loopSpeed); }

void OffsetLoop::OnStarted() { renderer = gameObject->Get<Renderer>(); }

void OffsetLoop::OnFrame() { renderer->OwnMaterial().textureOffset += loopSpeed * Time::Delta(); }
