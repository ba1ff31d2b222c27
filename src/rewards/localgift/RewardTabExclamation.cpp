/*
 * At each update, shows the mark if the tab is open, by test mode or unlocked level, and a free
 * gift or at least one spin waits.
 */
#include "rewards/localgift/RewardTabExclamation.h"

#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "economy/ItemManager.h"
#include "rewards/PlayGiftManager.h"

COMPONENT(RewardTabExclamation, QivUpdater) { FIELDS(exclamation); }

void RewardTabExclamation::QivUpdate() {
  const bool isOpen = AppConfig::TEST || UnlockManager::MaxLevelUnlocked() >= UnlockManager::LOCAL_GIFT_UNLOCK_LEVEL();
  exclamation->SetActive(isOpen && (PlayGiftManager::Instance()->IsAvailable() || ItemManager::Spins > 0));
}
