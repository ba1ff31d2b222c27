/*
 * Hands a pointer click on the tray to the gameplay controller as a power effect event.
 */
#include "play/PaintTray.h"

#include "play/GameplayController.h"

COMPONENT(PaintTray, Component) {}

void PaintTray::OnPointerClick(PointerEvent& event) { GameplayController::Instance()->PowerEffectEvent(event); }
