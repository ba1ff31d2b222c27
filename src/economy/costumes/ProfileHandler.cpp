/*
 * Handles the map's entry to the wardrobe and the display of the player's level, stars and gems.
 * The entry picks its look when it is enabled and hands taps to the costume manager, while the
 * display redraws itself whenever stars or gems change.
 */
#include "economy/costumes/ProfileHandler.h"

#include "config/AppConfig.h"
#include "config/LevelPlayerPrefs.h"
#include "config/UnlockManager.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/QivTesterTool.h"
#include "economy/ItemManager.h"
#include "economy/costumes/CostumePackManager.h"
#include "engine/ui/Image.h"
#include "map/arrival/ShowAdPopup.h"
#include "ui/texts/QivText.h"

COMPONENT(ProfileHandler, QivButtonInteractable) {
  FIELDS(TutorialObj, fastCloseBtn, unlockMaterial, lockMaterial);
  OPERATIONS(FastClose);
}

void ProfileHandler::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  const bool isLocked = !AppConfig::TEST && !CostumePackManager::IsUnlocked();
  // Hidden images are included, so they have the right look when they appear later. The one named
  // "overlay" keeps its own material.
  for (const auto& image : gameObject->GetAllBelow<Image>(Search::InactiveToo)) {
    if (image->gameObject->Name() != "overlay") image->material = isLocked ? lockMaterial : unlockMaterial;
  }
  TutorialObj->SetActive(false);
}

void ProfileHandler::OnClick() {
  QivButtonInteractable::OnClick();
  TutorialObj->SetActive(false);
  CostumePackManager::Instance()->ShowCostumeSelectionUI();
}

void ProfileHandler::ShowCostumeTutorial() {
  TutorialObj->SetActive(true);
  // The tool's instance is asked for only after HasInstance has confirmed it.
  const bool isTester = QivTesterTool::IsTester() && EnhancedDebugTool::HasInstance();
  fastCloseBtn->SetActive(isTester && EnhancedDebugTool::Instance()->ForceClosePopups);
}

void ProfileHandler::FastClose() {
  // Skipping still leaves the player with a costume, skin 0 of the first character.
  CostumePackManager::Instance()->AddCostumeData(0, CharacterTheme::PlrCharacter_1);
  TutorialObj->SetActive(false);
  ShowAdPopup::IsPopUpOpen = false;
}

COMPONENT(PlayerStatsUI, Component) { FIELDS(firstPinCount, starCount, coinsCount); }

void PlayerStatsUI::OnEnabled() {
  LevelPlayerPrefs::TotalStarsUpdated->AddOnce(this, &PlayerStatsUI::SetupDetails);
  ItemManager::GemsChanged->AddOnce(this, &PlayerStatsUI::SetupDetails);
  // The events report only changes, so the first values are filled in here.
  SetupDetails();
}

void PlayerStatsUI::OnDisabled() {
  LevelPlayerPrefs::TotalStarsUpdated->Remove(this, &PlayerStatsUI::SetupDetails);
  ItemManager::GemsChanged->Remove(this, &PlayerStatsUI::SetupDetails);
}

void PlayerStatsUI::SetupDetails() {
  firstPinCount->Set(std::to_string(UnlockManager::MaxLevelUnlocked()));
  starCount->Set(std::to_string(LevelPlayerPrefs::GetTotalStars()));
  coinsCount->Set(std::to_string(ItemManager::Gems));
}
