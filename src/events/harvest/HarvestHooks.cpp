/*
 * Connects the harvest to map arrivals and levels. The four bool functions ask the manager whether
 * their step is due, carry it out and return true, or return false having shown nothing. A loss
 * needs no coins left and a win some, so at most one of the two is due.
 */
#include "events/harvest/HarvestHooks.h"

#include "events/harvest/FlowerHarvestManager.h"
#include "events/harvest/FlowerHarvestMapButton.h"
#include "map/arrival/ShowAdPopup.h"

bool HarvestHooks::StartEvent() {
  const auto harvest = FlowerHarvestManager::Instance();
  if (!harvest->CanStartEvent()) return false;
  harvest->StartEvent();
  ShowAdPopup::Instance()->flowerHarvestButton->ShowBtn();
  return true;
}

bool HarvestHooks::WelcomeBack() {
  const auto harvest = FlowerHarvestManager::Instance();
  // Asking uses up the one yes for this absence, so the popup has to follow at once.
  if (!harvest->CanShowWelcomeBackPopup()) return false;
  harvest->ShowWelcomeBackPopup();
  return true;
}

bool HarvestHooks::ShowLoss() {
  const auto harvest = FlowerHarvestManager::Instance();
  if (!harvest->CanShowFailPopup()) return false;
  harvest->ShowFailPopup();
  return true;
}

bool HarvestHooks::ShowWin() {
  const auto harvest = FlowerHarvestManager::Instance();
  if (!harvest->CanShowWinPopup()) return false;
  harvest->ShowWinPopup();
  return true;
}

void HarvestHooks::ForgetLastWater(const LevelNews&) { FlowerHarvestManager::Instance()->WaterEarnedInLastMatch = 0; }

void HarvestHooks::WaterFlowers(const LevelNews&) {
  const auto harvest = FlowerHarvestManager::Instance();
  if (harvest->IsEventLive()) harvest->OnLevelCompleted();
}
