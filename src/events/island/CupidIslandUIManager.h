/*
 * Keeps a Ref to each popup, the parents they are made under and a raycast blocker, all shared
 * through one scene singleton. Two flags are stored values with a default, while the two plain
 * ones start as false with each new manager.
 */
#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"

class CupidIslandGameplayPopup;
class CupidIslandIapPopup;
class CupidIslandInfoPopup;
class CupidIslandMapButton;
class CupidIslandStartPopup;

// Makes and shows the island's screens.
class CupidIslandUIManager : public QivSingletonScene<CupidIslandUIManager> {
 public:
  static void Describe(Members<CupidIslandUIManager>& members);

  // The default is true, so a player with nothing stored counts as a first-time one.
  static constexpr StoredValue<bool> IsEventOpenFirstTime{"IsCupidIslandEventOpenFirstTime", true};
  static constexpr StoredValue<bool> IsTutorialPromtMessageShownToUser{"IsTutorialPromtMessageShownToUser", false};

  Ref<CupidIslandMapButton> cupidIslandMapButton;
  Ref<CupidIslandStartPopup> cupidIslandStartPopup;
  Ref<CupidIslandInfoPopup> cupidIslandInfoPopup;
  Ref<CupidIslandGameplayPopup> cupidIslandGameplayPopup;
  Ref<CupidIslandIapPopup> cupidIslandIapPopup;
  Ref<GameObject> parentScenery, parentGameplay, parentPopups;  // from back to front
  Ref<GameObject> raycastBlocker;
  bool isAnyPopupOpen = false;  // over the board
  bool isPromptMessageShow = false;

  // At an arrival: starts an event that is due, and says whether its popup has opened.
  static bool Greet();

  void GenerateStartPopup();
  void GenerateGameplayPopup();
  void ShowGameplayPopup();
  void GenerateInfoPopup();
  void GenerateIapPopup();
  bool HasBoard() const;
  // Not the same as HasBoard: a hidden popup can hold a board, and an open one can be without.
  bool IsBoardOpen() const;
  void DropBoard();

  void ActiveRaycastBlocker() { raycastBlocker->SetActive(true); }
  void HideRaycastBlocker() { raycastBlocker->SetActive(false); }

 private:
  void OnStarted() override;
  // The blocker goes off with the manager, so that it doesn't stay up after it.
  void OnDisabled() override { HideRaycastBlocker(); }
};
