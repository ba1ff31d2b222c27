#pragma once

#include "map/MapGameSceneTransitioner.h"

class MapEventButton;
enum class EventButtonType;

// Keeps the two columns of event buttons beside the map from growing too long. Nothing in the game calls
// UpdateIapButton or CheckBtnForCommingSoon yet.
class MapEventButtonHandler : public QivSingletonScene<MapEventButtonHandler> {
 public:
  static void Describe(Members<MapEventButtonHandler>& members);

  int ExtraCount = 0;  // places on the right that other buttons take
  List<Ref<MapEventButton>> leftRowBtns, rightRowBtns;
  List<Ref<MapEventButton>> allButtons;                     // whatever stands in the two columns
  Ref<GameObject> lowPriorityBtnLeft, lowPriorityBtnRight;  // these give way
  Ref<GameObject> crosspromoObj;
  Ref<GameObject> darkTowerBtn;  // changes the column
  Ref<GameObject> leftRowBtnsParent, rightRowBtnsParent;
  Ref<MapEventButton> canShowBeforeUnlockBtn;  // the one locked button that shows, greyed out

  int LeftBtnCount() const { return leftRowBtns.Count(); }
  int RightBtnCount() const { return rightRowBtns.Count() + ExtraCount; }
  static bool CanShowButtonBeforeUnlock();

  void RefreshAllButtons();
  void Refresh();
  void ShowBtn(const Ref<MapEventButton>& button, const Ref<GameObject>& object);
  void HideBtn(const Ref<MapEventButton>& button, const Ref<GameObject>& object);
  void UpdateIapButton();
  // Offer a locked button: the one that unlocks first wins, of those that are still to come the one that asked first.
  void CheckBtn(const Ref<MapEventButton>& button);
  void CheckBtnForCommingSoon(const Ref<MapEventButton>& button);
  bool IsGreyedOut(const Ref<MapEventButton>& button) const;
  void MoveDarkTowerBtnBackToOriginalPosition();

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override { RefreshAllButtons(); }
  void OnDisabled() override;
  void OnSceneSwitched(ActiveScene scene);
  void MoveDarkTowerBtn(EventButtonType side);
};
