/*
 * Fills the panel from the manager's state when it is enabled, and again when the last offer falls
 * due while it is open. The panel keeps no amounts of its own; whether warningPiggyBank is active
 * serves as its memory that the last offer is on show. That flag stops OnFrame from redrawing and
 * lets ClosePopUp tell a refusal from a plain close.
 */
#include "economy/piggy/GoldPiggyBankUI.h"

#include "economy/piggy/BreakPiggy.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "monetization/store/ProductIds.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/progress/ProgressBar_Controller.h"
#include "ui/texts/QivText.h"

COMPONENT(GoldPiggyBankUI, Component) {
  FIELDS(tweenMe, messageTxt, progressBarTxt, priceTxt, badgeCoinCountTxt, fullPiggyBank, emptyPiggyBank,
         warningPiggyBank, progressBarController, btnLocked, btnUnlocked, piggyBankEmpty, piggyBankFull,
         tutorialOverlay, notNow);
  OPERATIONS(ClosePopUp, BreakPiggy, OnClickInfoBtn);
}

namespace {

// The order of the checks matters: a full bank is also half full, and the last chance goes before
// both.
std::string Message(bool isLastChance, bool isFull, bool isHalfFull) {
  if (isLastChance) return TextStrings::Get(Localization::ID_PIGGY_LAST_CHANCE_INFO_1);
  if (isFull) return TextStrings::Get(Localization::ID_PIGGY_BANK_FULL_INFO);
  if (isHalfFull) return TextStrings::Get(Localization::ID_PIGGY_BANK_HALF_INFO);
  return TextStrings::Get(Localization::ID_NOTIFICATION_MESSAGE_COIN_BONANZA) + "\n" +
         TextStrings::Get(Localization::ID_PIGGY_FILL_HALF);
}

}  // namespace

void GoldPiggyBankUI::OnEnabled() {
  GoldPiggyBankManager::OnPiggyBankPurchasedRewardGiven->AddOnce(this, &GoldPiggyBankUI::OpenDoubleUp);
  ShowNewPiggyBankUI();
}

void GoldPiggyBankUI::OnDisabled() {
  GoldPiggyBankManager::OnPiggyBankPurchasedRewardGiven->Remove(this, &GoldPiggyBankUI::OpenDoubleUp);
}

// The bank's hour may end while the player looks at it.
void GoldPiggyBankUI::OnFrame() {
  // ShowNewPiggyBankUI switches warningPiggyBank on under the same condition, so this redraws once
  // and not in each frame.
  if (IsLastOfferDue() && !warningPiggyBank->IsActive()) ShowNewPiggyBankUI();
}

bool GoldPiggyBankUI::IsLastOfferDue() const { return GoldPiggy()->IsExpired() && !GoldPiggy()->IsFinalOfferSaw(); }

void GoldPiggyBankUI::ShowNewPiggyBankUI() {
  const int max = GoldPiggy()->MaxCoinToCollect(), coins = GoldPiggy()->CollectedCoin();
  const bool isFull = GoldPiggy()->IsPiggyBankFull(), isFree = GoldPiggy()->IsFreePiggyBank();
  // The division drops the remainder: with room for 25 gems, 12 are enough.
  const bool isHalfFull = coins >= max / 2;
  const bool isLastChance = IsLastOfferDue();

  piggyBankFull->SetActive(isFull);
  piggyBankEmpty->SetActive(!isFull);
  fullPiggyBank->SetActive(isFull && !isLastChance);
  emptyPiggyBank->SetActive(!isFull && !isLastChance);
  warningPiggyBank->SetActive(isLastChance);
  notNow->SetActive(isLastChance);
  tutorialOverlay->SetActive(isFree);
  btnLocked->SetActive(!isHalfFull && !isLastChance);
  btnUnlocked->SetActive(isHalfFull);

  messageTxt->Set(Message(isLastChance, isFull, isHalfFull));
  // Elsewhere the word's form depends on the number.
  const std::string unit = TextStrings::Instance()->IsEnglish() ? "\n" + TextStrings::Get(Localization::ID_GOLD) : "";
  badgeCoinCountTxt->Set(std::to_string(coins) + unit);
  // A bank without room would divide by zero, so its bar stays empty.
  progressBarController->SetCurValue(max > 0 ? static_cast<float>(coins) / static_cast<float>(max) : 0);
  progressBarTxt->Set(std::to_string(coins) + "/" + std::to_string(max));
  priceTxt->Set(isFree ? FreeBreakText() : BreakText(ProductIds::PIGGY_BANK));
}

void GoldPiggyBankUI::ClosePopUp() {
  if (GoldPiggy()->IsFreePiggyBank()) return;
  tweenMe->CloseDisable();
  if (warningPiggyBank->IsActive() && GoldPiggy()->IsExpired()) GoldPiggy()->CloseBank();  // unless it was bought
}

void GoldPiggyBankUI::BreakPiggy() {
  if (!GoldPiggy()->IsFreePiggyBank()) return BuyBreak(ProductIds::PIGGY_BANK, "Piggy Bank Purchase");
  // The break comes first, because ClosePopUp does nothing while the bank is free.
  BreakFreePiggy();
  ClosePopUp();
}

void GoldPiggyBankUI::OnClickInfoBtn() { ShowPiggyHelp(); }
