/*
 * Switches two lists of objects against each other, by whether myBoost is unlocked at the moment
 * the component is enabled.
 */
#include "play/menus/BoosterInfoUI.h"

#include "config/UnlockManager.h"

COMPONENT(BoosterInfoUI, Component) { FIELDS(myBoost, enableWithBoost, disableWithBoost); }

void BoosterInfoUI::OnEnabled() {
  const bool isUnlocked = UnlockManager::Instance()->IsUnlocked(myBoost);
  for (const auto& object : enableWithBoost) object->SetActive(isUnlocked);
  for (const auto& object : disableWithBoost) object->SetActive(!isUnlocked);
}
