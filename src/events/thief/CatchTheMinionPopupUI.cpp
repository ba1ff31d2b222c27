/*
 * Turns one popup into any of four bodies and keeps its clock. The public Show methods prepare
 * their own texts and end in Show, which sets the header, switches the chosen body on and starts
 * the PlaneTweener. QivUpdate refreshes the time left and closes the popup once that time is over.
 * The buttons and the expired clock go through Close, which runs the stored callback after the
 * closing tween.
 */
#include "events/thief/CatchTheMinionPopupUI.h"

#include "config/UnlockManager.h"
#include "events/thief/CatchTheThiefController.h"
#include "events/timed/Countdown.h"
#include "map/world/LevelSelectController.h"
#include "passes/season/TundrelPassManager.h"
#include "ui/buttons/QivEscapeButton.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(CatchTheMinionPopupUI, QivUpdater) {
  FIELDS(header, timeLeftText, levelNum, eventStartPopUp, eventInfoPopUp, thiefCaughtPopup, eventFailedPopUp, countdown,
         playButton, closeButton, tundrelPassObj, extraHourText);
  OPERATIONS(Continue, ClosePopUp, PurchaseTundrelPass);
}

void CatchTheMinionPopupUI::OnDestroyed() {
  TundrelPassManager::OnPassPurchased->Remove(this, &CatchTheMinionPopupUI::OnPassPurchased);
}

void CatchTheMinionPopupUI::ShowEventStartPopUp() { ShowChase(eventStartPopUp); }

void CatchTheMinionPopupUI::ShowEventInfoPopUp() {
  levelNum->Set(
      TextStrings::GetFmt(Localization::ID_REACH_LEVEL, CatchTheThiefController::Instance()->GetTargetLevel()));
  ShowChase(eventInfoPopUp);
}

void CatchTheMinionPopupUI::ShowThiefCaughtPopUp(const Action<>& onClosed) {
  // Kept until Close has finished its tween; for the caught thief it starts his waking and, at the
  // end of that, the chest.
  callback = onClosed;
  Show(Localization::ID_CONGRATS, thiefCaughtPopup);
}

void CatchTheMinionPopupUI::ShowEventFailedPopUp() {
  eventFailPopUpShown = true;
  Show(Localization::ID_SLIPPED, eventFailedPopUp);
}

void CatchTheMinionPopupUI::ShowChase(const Ref<GameObject>& body) {
  playButton->SetActive(true);
  countdown->SetActive(true);
  Countdown::Show(timeLeftText, CatchTheThiefController::Instance()->GetRemainingTime());
  tundrelPassObj->SetActive(TundrelPassManager::CanOfferPass());
  extraHourText->Set(TextStrings::GetFmt(Localization::ID_EXTRA_HOURS, 1));
  // A pass bought while the popup is open takes the offer away at once. OnDestroyed removes the
  // listener, since the popup may go without a purchase.
  TundrelPassManager::OnPassPurchased->AddOnce(this, &CatchTheMinionPopupUI::OnPassPurchased);
  Show(Localization::ID_CATCH_THE_THIEF, body);
}

void CatchTheMinionPopupUI::Show(Localization::rowIds title, const Ref<GameObject>& body) {
  header->Set(TextStrings::Get(title));
  body->SetActive(true);
  gameObject->Get<PlaneTweener>()->Show();
}

void CatchTheMinionPopupUI::AddEscape() {
  if (!closeButton->Get<QivEscapeButton>()) closeButton->Add<QivEscapeButton>();
}

void CatchTheMinionPopupUI::QivUpdate() {
  const auto thief = CatchTheThiefController::Instance();
  // Until the intro has been told the clock doesn't count, so it can't close anything.
  if (thief->EventData && !thief->EventData->IsIntroShown) return;
  const TimeSpan left = thief->GetRemainingTime();
  // Zero still counts as time left. Below zero the popup closes itself, except for the failed
  // body, which is shown just because the time is over.
  if (left >= TimeSpan()) return Countdown::Show(timeLeftText, left);
  if (!eventFailPopUpShown) ClosePopUp();
}

void CatchTheMinionPopupUI::Continue() { Close(true); }

void CatchTheMinionPopupUI::PurchaseTundrelPass() {
  ClosePopUp();
  TundrelPassManager::Instance()->ShowTundrelPassPurchasePopUp();
}

void CatchTheMinionPopupUI::Close(bool thenPlay) {
  // A second tap, or the clock running out during the closing tween, would otherwise run the
  // callback twice.
  if (std::exchange(closing, true)) return;
  // ShowThiefMissSequence waits for this flag, which is raised as the closing starts, not when it
  // ends.
  CatchTheThiefController::eventFailPopUpClosed = true;
  // The lambda holds its own copy of the callback and doesn't touch the popup, which is being
  // destroyed.
  gameObject->Get<PlaneTweener>()->CloseDestroy([then = callback, thenPlay] {
    then();
    if (thenPlay) LevelSelectController::ShowPlayDialog(UnlockManager::MaxLevelUnlocked());
  });
}
