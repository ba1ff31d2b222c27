/*
 * Makes the island's screens when they are asked for and places them under their parents in the
 * scene. The Generate methods hand MakePopup the kept Ref, the asset and the parent, and show the
 * result at once, except that the gameplay popup is only made. Greet is the entry at an arrival,
 * and the questions about the board go through the gameplay popup, so they answer no until it
 * exists.
 */
#include "events/island/CupidIslandUIManager.h"

#include "events/island/CupidGameplayManager.h"
#include "events/island/CupidIslandGameplayPopup.h"
#include "events/island/CupidIslandManager.h"
#include "events/island/CupidIslandMapButton.h"
#include "events/island/CupidIslandPopups.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/popups/MakePopup.h"

namespace {

template <class T>
Ref<T> IslandScreen(Ref<T>& kept, const char* name, const Ref<GameObject>& parent) {
  return MakePopup(kept, PopUpAssetLoader::GetEventPopUp(name), parent);
}

}  // namespace

COMPONENT(CupidIslandUIManager, Component) {
  FIELDS(cupidIslandMapButton, parentScenery, parentGameplay, parentPopups, raycastBlocker);
}

void CupidIslandUIManager::OnStarted() { cupidIslandMapButton->Init(); }

bool CupidIslandUIManager::Greet() {
  const auto island = CupidIslandManager::Instance();
  if (!HasInstance() || !island->CanStartEvent()) return false;
  island->StartNewEvent();
  Instance()->cupidIslandMapButton->Init();
  // By now the event has started and the map button is set up again, even if false is returned.
  // The flag only keeps the popups from opening a second time in a session.
  if (island->isEventOpenedInSession) return false;
  Instance()->GenerateGameplayPopup();
  Instance()->GenerateStartPopup();
  return true;
}

void CupidIslandUIManager::GenerateStartPopup() {
  CupidIslandManager::Instance()->isEventOpenedInSession = true;
  IslandScreen(cupidIslandStartPopup, "CupidIslandEventStartPopup", parentPopups)->Show();
}

void CupidIslandUIManager::GenerateGameplayPopup() {
  IslandScreen(cupidIslandGameplayPopup, "CupidIslandEventGameplayPopup", parentScenery);
}

void CupidIslandUIManager::ShowGameplayPopup() {
  GenerateGameplayPopup();
  cupidIslandGameplayPopup->Show();
}

void CupidIslandUIManager::GenerateInfoPopup() {
  IslandScreen(cupidIslandInfoPopup, "CupidIslandEventInfoPopup", parentPopups)->Show();
}

void CupidIslandUIManager::GenerateIapPopup() {
  if (IsBoardOpen()) IslandScreen(cupidIslandIapPopup, "CupidIslandEventIAPPopup", parentPopups)->Show();
}

bool CupidIslandUIManager::HasBoard() const { return cupidIslandGameplayPopup && cupidIslandGameplayPopup->board; }

bool CupidIslandUIManager::IsBoardOpen() const {
  // A popup that was made but is inactive, itself or through a parent, doesn't count as open.
  return cupidIslandGameplayPopup && cupidIslandGameplayPopup->gameObject->IsActiveInTree();
}

void CupidIslandUIManager::DropBoard() {
  // The field is emptied before Drop runs, so HasBoard already says no during the drop and a
  // second call does nothing.
  if (HasBoard()) std::exchange(cupidIslandGameplayPopup->board, nullptr)->Drop();
}
