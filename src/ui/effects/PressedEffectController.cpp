/*
 * Sets up the sprites of the selectable and listens to the pointer from the start on; without a
 * selectable it only logs a message. Pressing and clicking hide the listed objects, releasing
 * shows them.
 */
#include "ui/effects/PressedEffectController.h"

#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventTrigger.h"

COMPONENT(PressedEffectController, Component) { FIELDS(disableObjects, normalSprite, pressedSprite, selectable); }

void PressedEffectController::OnStarted() {
  if (!selectable) return Log::Message("Error not able to intract with it");
  selectable->transition = Selectable::Transition::SpriteSwap;
  selectable->sprites = {pressedSprite, normalSprite};
  // A tap raises all three, so what it hid stays hidden.
  auto* trigger = gameObject->Add<EventTrigger>();
  trigger->onPointerDown.Add(this, &PressedEffectController::Hide);
  trigger->onPointerUp.Add(this, &PressedEffectController::ShowAgain);
  trigger->onPointerClick.Add(this, &PressedEffectController::Hide);
}

void PressedEffectController::Show(bool shown) {
  // Entries are used without a check, so the list must not hold empty ones.
  for (const auto& object : disableObjects) object->SetActive(shown);
}
