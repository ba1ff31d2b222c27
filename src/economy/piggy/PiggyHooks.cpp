/*
 * Decides what the piggy bank does when the player arrives on the map. Each function returns true
 * when it has started something and false when its conditions aren't met.
 */
#include "economy/piggy/PiggyHooks.h"

#include "economy/piggy/GoldPiggyBankButton.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/world/LevelSelectController.h"

// The map moves again once the free bank is broken.
bool PiggyHooks::WaitForFreeBreak() {
  if (!GoldPiggyBankManager::IsUnlocked() || !GoldPiggyBankManager::Instance()->TutorialAvailable()) return false;
  LevelSelectController::Instance()->EnableMapScrolling(false);
  return true;
}

bool PiggyHooks::ShowLastOffer() {
  const auto piggy = GoldPiggyBankManager::Instance();
  const auto button = ShowAdPopup::Instance()->goldPiggyBankButton;
  if (!button || !piggy->IsUnlocked() || !piggy->IsPiggyBankFull() || !piggy->IsExpired()) return false;
  // A bank whose offer was already turned down isn't offered again, and a vault gets no last offer
  // here.
  if (piggy->IsFinalOfferSaw() || piggy->IsVaultActive()) return false;
  button->ShowPiggyBankUI();
  return true;
}

bool PiggyHooks::ShowVaultIntro() {
  const auto piggy = GoldPiggyBankManager::Instance();
  // Asking uses the answer up, so it is asked once and acted on at once.
  if (!piggy->CanShowVaultIntro()) return false;
  piggy->ShowVaultIntro();
  return true;
}
