/*
 * Keeps the order of the sorting layers and what graphics share: a tint that can fade and a
 * material of their own. A fade runs as a tween whose number stays in fade, so that the next one
 * can stop it. On the walk, a graphic adds itself to be drawn.
 */
#include "engine/picture/Graphic.h"

#include "engine/picture/DrawingWalk.h"
#include "engine/world/Tween.h"

namespace {

struct Layers {
  std::vector<std::string> names{"Default", "UI"};
};

Static<Layers> layers;

}  // namespace

void SortingLayers::Use(std::vector<std::string> lowestFirst) { layers->names = std::move(lowestFirst); }

int SortingLayers::PlaceOf(const std::string& name) {
  const auto& names = layers->names;
  const auto found = std::find(names.begin(), names.end(), name);
  return found == names.end() ? 0 : static_cast<int>(found - names.begin());
}

void Graphic::Describe(Members<Graphic>& members) {
  members.Inherit<Component>();
  FIELDS(color, material, catchesTouches);
}

void Graphic::FadeTint(Color to, float seconds, bool realTime) {
  // Before anything else, or a running fade would go on writing over the tint that is set here.
  Tween::Cancel(std::exchange(fade, 0));
  if (seconds <= 0) {
    tint = to;
  } else if (!(tint == to)) {
    fade = Tween::Value(
               tint, to, seconds,
               [self = Ref<Graphic>(this)](Color now) {
                 if (self) self->tint = now;
               },
               gameObject)
               .RealTime(realTime);
  }
}

void Graphic::FadeAlpha(float to, float seconds, bool realTime) { FadeTint(tint.WithAlpha(to), seconds, realTime); }

Material& Graphic::OwnMaterial() {
  // Also true when another material was assigned since the copy was made; that one is then copied
  // anew.
  if (!own || material != Ref<Material>(own.get())) {
    own.reset(material ? material->Copy() : new Material);
    material = own.get();
  }
  return *own;
}

void Graphic::Appear(engine::DrawingWalk& walk) { walk.Add(*this); }

void Renderer::Describe(Members<Renderer>& members) {
  members.Inherit<Graphic>();
  FIELDS(sortingLayer, order);
}
