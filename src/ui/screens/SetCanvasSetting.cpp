/*
 * Chooses by the screen's height divided by its width whether the canvas scales with the width, at
 * match 0, or with the height, at match 1.
 */
#include "ui/screens/SetCanvasSetting.h"

#include "engine/picture/Screen.h"
#include "engine/ui/Canvas.h"
#include "social/Communicator.h"

COMPONENT(SetCanvasSetting, Component) { FIELDS(enablePixelPerfect, changeRefResolution, renderMode); }

void SetCanvasSetting::OnEnabled() {
  const Ref<Canvas> c = gameObject->Get<Canvas>();
  const float shape = static_cast<float>(Screen::Height()) / static_cast<float>(Screen::Width());
  // Between the two limits neither line applies, and the canvas keeps the match it has.
  if (shape >= Communicator::SupportedAspectRatio::CANVAS_SCALOR_MAX_AR) c->match = 0;
  if (shape <= Communicator::SupportedAspectRatio::CANVAS_SCALOR_MIN_AR) c->match = 1;
}
