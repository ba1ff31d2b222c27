/*
 * Runs the vault's two panels. PiggyVaultPopup shows the bar, prize and price and starts the
 * purchase; which product it sells depends on whether the vault is full. PiggyVaultTutorial goes
 * in fixed steps: the bar grows, Explain opens the info panel, closing that enables OkayBtn, and
 * OnClickOkay destroys the tutorial and hands over to the manager, which opens the popup.
 */
#include "economy/piggy/PiggyVaultPopup.h"

#include "economy/piggy/BreakPiggy.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "monetization/store/ProductIds.h"
#include "text/TextStrings.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/progress/QIVprogressBar.h"
#include "ui/texts/QivText.h"

COMPONENT(PiggyVaultPopup, Component) {
  FIELDS(btnUnlocked, priceTxt, progressBar, progressTxt, messageTxt, halfPathCoinText, goldButtonSprite);
  OPERATIONS(BreakPiggy, OnClickInfoBtn, ClosePopUp);
}

COMPONENT(PiggyVaultTutorial, Component) {
  FIELDS(OkayBtn, infoPopup, progressRect, highlightRect, countRect, disableEscape);
  OPERATIONS(OnClickInfoClose, OnClickOkay);
}

namespace {

// Price, message and purchase all ask here, so they agree on the product as long as the vault's
// fill doesn't change between them.
const char* Product() { return GoldPiggy()->IsPiggyBankFull() ? ProductIds::PIGGY_VAULT_B : ProductIds::PIGGY_VAULT_A; }

// It pays one of two fixed prizes, whatever the bar shows.
std::string VaultMessage() {
  const std::string prize = TextStrings::GetFmt(Localization::ID_GET_GOLD, GoldPiggy()->Payout(Product()));
  return GoldPiggy()->IsPiggyBankFull() ? prize
                                        : prize + "\n" + TextStrings::Get(Localization::ID_PIGGY_BANK_VAULT_INFO);
}

}  // namespace

void PiggyVaultPopup::OnEnabled() {
  GoldPiggyBankManager::OnPiggyBankPurchasedRewardGiven->AddOnce(this, &PiggyVaultPopup::ClosePopUp);
  SetupUI();
}

void PiggyVaultPopup::OnDisabled() {
  GoldPiggyBankManager::OnPiggyBankPurchasedRewardGiven->Remove(this, &PiggyVaultPopup::ClosePopUp);
}

void PiggyVaultPopup::SetupUI() {
  const int max = GoldPiggy()->MaxCoinToCollect(), collected = GoldPiggy()->CollectedCoin();
  btnUnlocked->gameObject->SetActive(true);
  progressBar->SetCurValue(max > 0 ? static_cast<float>(collected) / static_cast<float>(max) : 0);
  progressTxt->Set(std::to_string(collected));
  messageTxt->Set(VaultMessage());
  priceTxt->Set(BreakText(Product()));
  // SetupUI can run again while the last pulse is still going, so that one ends before a new one
  // starts.
  Tween::Cancel(tweenId);
  if (GoldPiggy()->IsPiggyBankFull()) {
    btnUnlocked->sprite = goldButtonSprite;
    return;
  }
  // A cancelled pulse may have left the text anywhere up to 1.1 times its size.
  halfPathCoinText->SetLocalScale(1);
  tweenId = Tween::Scale(halfPathCoinText.Get(), Vector3::One() * 1.1f, 0.5f).PingPong(-1);
}

void PiggyVaultPopup::BreakPiggy() { BuyBreak(Product(), "Piggy vault Purchase"); }
void PiggyVaultPopup::OnClickInfoBtn() { ShowPiggyHelp(); }
void PiggyVaultPopup::ClosePopUp() { gameObject->Get<PlaneTweener>()->CloseDisable(); }

void PiggyVaultTutorial::Showtutorial() {
  constexpr float startWidth = 270.2945f, endWidth = 530;
  disableEscape->SetActive(true);
  infoPopup->gameObject->SetActive(false);
  countRect->SetActive(false);
  highlightRect->SetActive(true);
  OkayBtn->SetInteractable(false);
  // SetSize takes both sides, so the height is read once and kept while the width grows.
  const float height = progressRect->Height();
  progressRect->SetSize({startWidth, height});
  const auto grow = [this, height](float width) { progressRect->SetSize({width, height}); };
  // Touches stay off for about 3 seconds: 0.5 of delay, 2 of growth and 0.5 more after Explain.
  Tween::Value(startWidth, endWidth, 2, grow, gameObject)
      .Delay(0.5f)
      .Ease(Easing::OutSine)
      .OnComplete({this, &PiggyVaultTutorial::Explain});
}

void PiggyVaultTutorial::Explain() {
  if (highlightRect) highlightRect->SetActive(false);
  infoPopup->gameObject->SetActive(true);
  countRect->SetActive(true);
  Tween::Call(
      0.5f, [this] { disableEscape->SetActive(false); }, gameObject);
}

void PiggyVaultTutorial::OnClickInfoClose() {
  infoPopup->CloseDisable();
  OkayBtn->SetInteractable(true);
}

void PiggyVaultTutorial::OnClickOkay() {
  if (disableEscape->IsActive()) return;
  // The callback captures nothing of this component, which is going away, and reaches the manager
  // through its instance.
  gameObject->Get<PlaneTweener>()->CloseDestroy([] { GoldPiggyBankManager::Instance()->VaultTutorialClosed(); });
}
