/*
 * Fills the popup with the coins collected against the target, keeps its countdown current, and
 * leaves it by one of two ways. Close() goes on to the play dialog of the newest level, while
 * ClosePopUp() just closes. Both pass through CloseThen(), whose flag is cleared by Show().
 */
#include "events/bonanza/CoinBonanzaPopUp.h"

#include "config/UnlockManager.h"
#include "engine/text/Text.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/timed/Countdown.h"
#include "map/world/LevelSelectController.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/progress/ProgressBar_Controller.h"
#include "ui/texts/QivText.h"

COMPONENT(CoinBonanzaPopUp, QivUpdater) {
  FIELDS(progressText, progressBarController, timerText);
  OPERATIONS(ClosePopUp, OnPlayBtnClick);
}

void CoinBonanzaPopUp::Show() {
  const auto bonanza = CoinBonanzaManager::Instance();
  const int paid = bonanza->TotalCoinsCollected, target = bonanza->TargetCoins;
  closing = false;
  gameObject->Get<PlaneTweener>()->Show();
  progressText->text = std::to_string(paid) + "/" + std::to_string(target);
  // Both casts matter: 30 of 120 coins fill 0.25 of the bar, where integer division would give 0.
  progressBarController->SetCurValue(static_cast<float>(paid) / static_cast<float>(target));
  Countdown::Show(timerText, bonanza->GetTimeRemaining());
}

void CoinBonanzaPopUp::QivUpdate() {
  const TimeSpan left = CoinBonanzaManager::Instance()->GetTimeRemaining();
  Countdown::Show(timerText, left);
  if (left.TotalSeconds() <= 1) Close();
}

void CoinBonanzaPopUp::Close() {
  CloseThen([] { LevelSelectController::ShowPlayDialog(UnlockManager::MaxLevelUnlocked()); });
}

void CoinBonanzaPopUp::ClosePopUp() { CloseThen({}); }

void CoinBonanzaPopUp::CloseThen(const Action<>& then) {
  // The first close wins, so the countdown can't start a second one while the popup goes.
  if (!std::exchange(closing, true)) gameObject->Get<PlaneTweener>()->CloseDestroy(then);
}
