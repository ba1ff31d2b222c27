#pragma once

#include "core/QivUpdateManager.h"
#include "engine/culture/DateTime.h"

class Button;
class CupidGameplayManager;
class PlaneTweener;
class QivText;
class TweenMe;

// The scenery around the island's board, with its time, its picks and its hints.
class CupidIslandGameplayPopup : public QivUpdater {
 public:
  static void Describe(Members<CupidIslandGameplayPopup>& members);

  Ref<PlaneTweener> planeTweener;
  Ref<QivText> timerText, turnsLeftText, tilePickInfoText;
  Ref<TweenMe> tilePickInfoParent;  // asks whoever hesitates to pick
  Ref<GameObject> tutorialPromtMessage;
  Ref<Button> leaveButton, infoButton;
  Ref<CupidGameplayManager> board;  // from the first opening to the event's end

  void Show();
  void OnLeaveButton();
  void OnInfoClick();
  void ShowTutorial();
  void HideTutorialPromptMessage();
  void ShowPromptMessage();
  void HidePromptMessage();
  void SetTurnLeftText(int turns);
  void SetCurrentInteractionTime();

 private:
  void OnEnabled() override;
  void QivUpdate() override;
  void SetTimerText();
  bool CanLeave() const;
  void OnLeft();

  DateTime interactionTime;
  bool pendingEndMarked = false;
  bool leaving = false;
};
