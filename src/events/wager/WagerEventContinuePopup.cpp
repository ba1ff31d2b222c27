/*
 * Names the stake and takes it on confirmation. Paying marks the run as entered, picks its levels
 * and saves, then closes; the caller's action follows through the tweener.
 */
#include "events/wager/WagerEventContinuePopup.h"

#include "economy/ItemManager.h"
#include "events/timed/Countdown.h"
#include "events/wager/WagerEventManager.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

COMPONENT(WagerEventContinuePopup, QivUpdater) {
  FIELDS(wagerConfirmation, timer, tweener);
  OPERATIONS(OnContinueBtnClick, Close);
}

void WagerEventContinuePopup::Show(const Action<>& onClose) {
  onComplete = onClose;
  const int stake = WagerEventManager::Instance()->EventData->EntryCost;
  wagerConfirmation->Set(TextStrings::GetFmt(Localization::ID_WAGER_CONFIRMATION, stake));
  // Fills the timer at once, before the first regular update.
  QivUpdate();
  tweener->Show();
}

void WagerEventContinuePopup::QivUpdate() {
  Countdown::Show(timer, WagerEventManager::Instance()->TimeLeft(), Countdown::Finished);
}

// Stake and record are stored together: neither a crash nor the event's end may take gems for nothing.
void WagerEventContinuePopup::OnContinueBtnClick() {
  const auto wager = WagerEventManager::Instance();
  // The event can run out while the question is open; then it closes without taking gems.
  if (!wager->IsEventLive()) return Close();
  const auto run = wager->EventData;
  // A second tap during the closing animation must not pay twice.
  if (run->Entered || !ItemManager::HasInstance()) return;
  // If the gems can't be spent, the record stays untouched and the popup stays open.
  if (!ItemManager::Instance()->TrySpendGems(run->EntryCost, ReasonLabel::WagerEvent)) return;
  run->Entered = true;
  wager->SetWagerLevels(true);
  WagerEventManager::IsWagerFirstTime = false;
  wager->SaveData();
  QivToast::Instance()->Show(TextStrings::Get(Localization::ID_WAGER_PLACED), 3);
  Close();
}

void WagerEventContinuePopup::Close() { tweener->CloseDestroy(onComplete); }
