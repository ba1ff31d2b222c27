/*
 * Runs the frame around the board while the island is open. The first enabling creates the board
 * and later ones reuse it; from then on each update refreshes the time, the buttons, the turns and
 * the hint for an idle player. When the time runs out the event isn't ended on the spot, only
 * marked, so that the player can finish. Leaving shrinks the board, and OnLeft then either ends
 * the event or saves it.
 */
#include "events/island/CupidIslandGameplayPopup.h"

#include "core/time/QivUnbiasedTime.h"
#include "engine/ui/Button.h"
#include "engine/world/Tween.h"
#include "events/island/CupidGameplayManager.h"
#include "events/island/CupidIslandManager.h"
#include "events/island/CupidIslandUIManager.h"
#include "events/island/GiftUICupidIsland.h"
#include "events/timed/Countdown.h"
#include "text/TextStrings.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

COMPONENT(CupidIslandGameplayPopup, QivUpdater) {
  FIELDS(planeTweener, timerText, turnsLeftText, tilePickInfoText, tilePickInfoParent, tutorialPromtMessage,
         leaveButton, infoButton);
  OPERATIONS(OnLeaveButton, OnInfoClick);
}

void CupidIslandGameplayPopup::Show() {
  const auto screens = CupidIslandUIManager::Instance();
  screens->ActiveRaycastBlocker();
  planeTweener->Show({screens, &CupidIslandUIManager::HideRaycastBlocker});
}

void CupidIslandGameplayPopup::OnEnabled() {
  QivUpdater::OnEnabled();
  // The popup is enabled again on later visits, so both marks of the previous visit have to go, or
  // QivUpdate would return at once and the leave button would stay dead.
  pendingEndMarked = leaving = false;
  if (!board) {
    const auto prefab = PopUpAssetLoader::GetEventPopUp("CupidGameplay_2_Off");
    board = OpenPopup<CupidGameplayManager>(prefab, CupidIslandUIManager::Instance()->parentGameplay);
    board->gameObject->SetName("CupidGameplay_Off");
    board->gameObject->SetLocalScale(0);
  }
  // Grows from zero on each visit: a new board was just scaled to zero, and a reused one was
  // shrunk to zero by OnLeaveButton.
  Tween::Scale(board->gameObject, Vector3::One(), 0.3f).Ease(Easing::OutBack);
  SetTurnLeftText(board->turnsLeft);
  SetTimerText();
  GiftUICupidIsland::Instance()->SetGiftRewardOff();
  HidePromptMessage();
}

void CupidIslandGameplayPopup::QivUpdate() {
  constexpr double patience = 30;
  if (!board || leaving) return;
  SetTimerText();
  leaveButton->interactable = infoButton->interactable = CanLeave();
  if (!board->isClickable) return;
  board->SetTurnsLeft();  // a payment may come late
  // Counts from the last SetCurrentInteractionTime. Showing or hiding the hint restarts the clock,
  // so after a hint is hidden the next one needs more than another 30 seconds.
  const bool hesitates = (QivUnbiasedTime::UtcNow() - interactionTime).TotalSeconds() > patience;
  if (hesitates && !CupidIslandUIManager::Instance()->isPromptMessageShow) ShowPromptMessage();
}

void CupidIslandGameplayPopup::SetTimerText() {
  const TimeSpan left = CupidIslandManager::Instance()->GetRemainingTimeSpan();
  // Exactly zero still counts as time left; only a negative span goes on to the ending below.
  if (left >= TimeSpan()) return Countdown::Show(timerText, left);
  // This runs with every update, so the exchange lets the ending through once per visit. Without
  // it the hint would be closed and its clock restarted each time.
  if (std::exchange(pendingEndMarked, true)) return;
  CupidIslandManager::Instance()->PendingEventEndWhenPopupClosed = true;
  timerText->Set("00:00:00");
  HidePromptMessage();
}

void CupidIslandGameplayPopup::SetTurnLeftText(int turns) { turnsLeftText->Set(std::to_string(turns)); }

void CupidIslandGameplayPopup::OnInfoClick() {
  if (board && board->isClickable) CupidIslandUIManager::Instance()->GenerateInfoPopup();
}

// --- hints

void CupidIslandGameplayPopup::ShowTutorial() {
  if (!CupidIslandUIManager::IsTutorialPromtMessageShownToUser) tutorialPromtMessage->SetActive(true);
}

void CupidIslandGameplayPopup::HideTutorialPromptMessage() {
  tutorialPromtMessage->SetActive(false);
  CupidIslandUIManager::IsTutorialPromtMessageShownToUser = true;
}

void CupidIslandGameplayPopup::ShowPromptMessage() {
  // Returns before the clock is restarted, so QivUpdate keeps asking, and the hint appears as soon
  // as the tutorial message is gone and turns are left.
  if (tutorialPromtMessage->IsActive() || board->turnsLeft == 0) return;
  CupidIslandUIManager::Instance()->isPromptMessageShow = true;
  SetCurrentInteractionTime();
  tilePickInfoParent->Show();
  tilePickInfoText->Set(TextStrings::Get(Localization::ID_PICK_TILE));
}

// The clock restarts even if no hint was up, but the closing animation runs only if one was.
void CupidIslandGameplayPopup::HidePromptMessage() {
  SetCurrentInteractionTime();
  if (std::exchange(CupidIslandUIManager::Instance()->isPromptMessageShow, false)) tilePickInfoParent->CloseDisable();
}

void CupidIslandGameplayPopup::SetCurrentInteractionTime() { interactionTime = QivUnbiasedTime::UtcNow(); }

// --- leaving

bool CupidIslandGameplayPopup::CanLeave() const { return board && (board->isClickable || pendingEndMarked); }

void CupidIslandGameplayPopup::OnLeaveButton() {
  // The order matters: leaving is set only once CanLeave has agreed, otherwise a press during a
  // reveal would stop QivUpdate with the popup still open. A second press finds leaving set and
  // does nothing.
  if (!CanLeave() || std::exchange(leaving, true)) return;
  const auto screens = CupidIslandUIManager::Instance();
  screens->ActiveRaycastBlocker();
  planeTweener->Close({screens, &CupidIslandUIManager::HideRaycastBlocker});
  // The opening tween may still be running and would work against the shrinking one.
  Tween::Cancel(board->gameObject);
  Tween::Scale(board->gameObject, {}, 0.3f).Ease(Easing::InBack).OnComplete({this, &CupidIslandGameplayPopup::OnLeft});
}

void CupidIslandGameplayPopup::OnLeft() {
  CupidIslandUIManager::Instance()->HideRaycastBlocker();
  GiftUICupidIsland::Instance()->OnCloseCupidIsland();
  const auto island = CupidIslandManager::Instance();
  // The mark is set here or by the map button when the time runs out at the open board. EventOver
  // clears it again along with the record.
  island->PendingEventEndWhenPopupClosed ? island->EventOver() : island->SaveData();
}
