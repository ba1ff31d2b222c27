#include "events/lovetale/LoveTaleResultPopups.h"

#include "engine/ui/Image.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/lovetale/LoveTaleLives.h"
#include "map/MapGameSceneTransitioner.h"
#include "monetization/ads/AdvManager.h"
#include "ui/texts/QivText.h"

COMPONENT(LoveTaleResultPopup, LoveTalePopup) {
  members("lifeIndecators", &LoveTaleResultPopup::lifeIndecators);
  members("crossSigns", &LoveTaleResultPopup::crossSigns);
  members("lifeUsedColor", &LoveTaleResultPopup::lifeUsedColor);
  members.Operation("OnNextPressed", &LoveTaleResultPopup::OnNextPressed);
  members.Operation("OnClosePressed", &LoveTaleResultPopup::OnClosePressed);
}

COMPONENT(LoveTaleWinPopup, LoveTaleResultPopup) { members("levelText", &LoveTaleWinPopup::levelText); }

COMPONENT(LoveTaleLossPopup, LoveTaleResultPopup) {
  members.Operation("OnRestartPressed", &LoveTaleLossPopup::OnRestartPressed);
}

void LoveTaleResultPopup::OnEnabled() { LoveTaleLives::Show(lifeIndecators, crossSigns, lifeUsedColor); }

void LoveTaleResultPopup::OnNextPressed() {
  HidePopup();
  MapGameSceneTransitioner::Instance()->GoToMapFromLovetaleScene();
}

void LoveTaleWinPopup::OnEnabled() {
  LoveTaleResultPopup::OnEnabled();
  AdvManager::Instance()->HideBanner();
  levelText->Set(LoveTaleHandler::Instance()->GetLevelString());
}
