#pragma once

#include "map/MapGameSceneTransitioner.h"

class CanvasGroup;

// What the player sees at each arrival at the map: gifts and results that are still owed, then at most one event, offer
// or ad. Each popup waits for the one before, and only after the last may the level indicator move. The popups of all
// events hang below the parents here.
class ShowAdPopup : public QivSingletonScene<ShowAdPopup> {
 public:
  static void Describe(Members<ShowAdPopup>& members);

  // The arrival waits while this is set. Whoever opens a popup for it sets it, and the popup clears it when it closes.
  static inline Static<bool> IsPopUpOpen;
  static void SetIsPopUpOpen(bool open) { IsPopUpOpen = open; }

  Ref<GameObject> UIParent;      // of popups on the map
  Ref<GameObject> RootUIParent;  // of effects that fill the screen
  Ref<GameObject> ProfilePopUpParent, WagerPopUpParent, CatchTheThiefPopUpParent, coinBonanzaParent;
  Ref<GameObject> ThiefParent;     // of what flies over the map
  Ref<GameObject> rayCastBlocker;  // keeps touches off while it is active
  Ref<CanvasGroup> bottomPanel;    // takes touches once the arrival is over

  bool popupShowed = false;  // the arrival is over

  // Prepares the footer and begins an arrival once it shows the map.
  void RefreshUI();
  void Refresh();

  // Takes the opening of a gate or a box; what comes back is to be called at its end.
  Action<> SetUnlockingFunction(const Action<>& action);
  bool CallUnlockingFunction();
  void OnUnlockingComplete();
  bool CanMoveLevelIndicator() const { return popupShowed && !isUnlockGateOrAchievement; }

  Ref<GameObject> GetUIParent() const { return UIParent; }
  // An inactive copy of a template of the map.
  Ref<GameObject> SpawnUI(const std::string& name, const Ref<GameObject>& parent) const;
  Ref<GameObject> SpawnUI(const std::string& name) const { return SpawnUI(name, UIParent); }

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnDisabled() override { StopTasks(); }
  void OnSceneSwitched(ActiveScene);

  Task<> OpenMapPage();
  Task<> ShowPopupCoroutine();

  Action<> unlockingFunction;
  bool isUnlockGateOrAchievement = false;
};
