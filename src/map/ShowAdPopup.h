#pragma once

#include "map/MapGameSceneTransitioner.h"

// What happens when the player arrives at the map: gifts that are still owed, then gates and boxes that open. Only
// after that the level indicator may move.
class ShowAdPopup : public QivSingletonScene<ShowAdPopup> {
 public:
  static void Describe(Members<ShowAdPopup>& members);

  Ref<GameObject> UIParent;     // of popups on the map
  Ref<GameObject> ThiefParent;  // of what flies over it

  bool CanMoveLevelIndicator() const { return popupShowed && !isUnlockGateOrAchievement; }
  // Takes the opening of a gate or a box; what comes back is to be called at its end.
  Action<> SetUnlockingFunction(const Action<>& action);
  bool CallUnlockingFunction();
  void OnUnlockingComplete();
  Ref<GameObject> GetUIParent() const { return UIParent; }

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnDisabled() override { StopTasks(); }
  void OnSceneSwitched(ActiveScene);
  Task<> ShowPopupCoroutine();

  Action<> unlockingFunction;
  bool popupShowed = false;
  bool isUnlockGateOrAchievement = false;
};
