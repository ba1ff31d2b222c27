/*
 * Shows the lives that are left after a level and leads back to the event's map. Next, close and
 * restart all end in OnNextPressed, so a restart from the loss popup doesn't start the level
 * itself; the player picks it on the map again.
 */
#include "events/lovetale/LoveTaleResultPopups.h"

#include "engine/ui/Image.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleLives.h"
#include "map/MapGameSceneTransitioner.h"
#include "monetization/ads/AdvManager.h"
#include "ui/texts/QivText.h"

COMPONENT(LoveTaleResultPopup, LoveTalePopup) {
  FIELDS(lifeIndecators, crossSigns, lifeUsedColor);
  OPERATIONS(OnNextPressed, OnClosePressed);
}

COMPONENT(LoveTaleWinPopup, LoveTaleResultPopup) { FIELDS(levelText); }

COMPONENT(LoveTaleLossPopup, LoveTaleResultPopup) { OPERATIONS(OnRestartPressed); }

void LoveTaleResultPopup::OnEnabled() { LoveTaleLives::Show(lifeIndecators, crossSigns, lifeUsedColor); }

void LoveTaleResultPopup::OnNextPressed() {
  HidePopup();
  MapGameSceneTransitioner::Instance()->GoToMapFromLovetaleScene();
}

void LoveTaleWinPopup::OnEnabled() {
  // The override replaces the base method, so without this call the win popup would not mark its
  // used lives.
  LoveTaleResultPopup::OnEnabled();
  AdvManager::Instance()->HideBanner();
  levelText->Set(LoveTaleHandler::Instance()->GetLevelString());
}
