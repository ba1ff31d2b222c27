/*
 * Hands a click on the tray to the gameplay controller's PowerEffectEvent.
 */
#include "play/hud/PaintTray.h"

#include "play/gameplay/GameplayController.h"

COMPONENT(PaintTray, Component) {}

void PaintTray::OnPointerClick(PointerEvent& event) { GameplayController::Instance()->PowerEffectEvent(event); }
