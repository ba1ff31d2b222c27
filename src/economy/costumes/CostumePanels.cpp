/*
 * Picks, fills and times the small panels that the wardrobe shows around a costume. The wardrobe
 * calls in with a price, a perk or a continuation, and these panels ask the costume, gem and theme
 * managers for the rest. The warning and the overlay both watch the remaining time of the perk,
 * and both take a negative value as its end, so zero still counts as running.
 */
#include "economy/costumes/CostumePanels.h"

#include "characters/themes/BubbleThemeManager.h"
#include "economy/ItemManager.h"
#include "economy/costumes/CostumeCard.h"
#include "economy/costumes/CostumePackManager.h"
#include "engine/ui/Button.h"
#include "events/timed/Countdown.h"
#include "rewards/GiftManager.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/progress/QIVprogressBar.h"
#include "ui/texts/QivText.h"

void CostumeBuyPanelData::Describe(Members<CostumeBuyPanelData>& members) {
  members("Parent", &CostumeBuyPanelData::Parent);
  members("BuyButton", &CostumeBuyPanelData::BuyButton);
  members("adButton", &CostumeBuyPanelData::adButton);
  members("BuyButtonTxt", &CostumeBuyPanelData::BuyButtonTxt);
  members("BuyButtonTxtRed", &CostumeBuyPanelData::BuyButtonTxtRed);
  members("adText", &CostumeBuyPanelData::adText);
}

COMPONENT(CostumeBuyPanel, Component) { FIELDS(perkObject, NormalBuyPanel, NoPerkBuyPanel); }

// Both layouts hold the same set of buttons, and whether perkObject is active decides which one is
// used. That object must be set before prices or buttons are touched, or they go to the hidden
// layout.
const CostumeBuyPanelData& CostumeBuyPanel::Current() const {
  return perkObject->IsActive() ? NormalBuyPanel : NoPerkBuyPanel;
}

void CostumeBuyPanel::Show(bool isShown) {
  NormalBuyPanel.Parent->SetActive(isShown && perkObject->IsActive());
  NoPerkBuyPanel.Parent->SetActive(isShown && !perkObject->IsActive());
}

void CostumeBuyPanel::SetPrice(int price) {
  const bool isShort = ItemManager::Gems < price;
  Current().BuyButtonTxt->gameObject->SetActive(!isShort);
  Current().BuyButtonTxtRed->gameObject->SetActive(isShort);
  (isShort ? Current().BuyButtonTxtRed : Current().BuyButtonTxt)->Set(std::to_string(price));
}

COMPONENT(CostumePerkProgressPanel, Component) {
  FIELDS(perkPanel, noPerkPanel, progressBar, progressTxt, perkRewardIcon);
}

void CostumePerkProgressPanel::ShowPerk(bool show) {
  const Costume worn = Costume::Worn();
  // A target below 1 means that no perk can be earned by levels. Returning early then also keeps
  // the division below from meeting a zero.
  const int target = CostumeConstants::GrindLevel(worn.Skin());
  noPerkPanel->SetActive(show && target < 1);
  perkPanel->SetActive(show && target >= 1);
  if (!perkPanel->IsActive()) return;

  perkRewardIcon->Show(worn.skin);
  const auto themes = BubbleThemeManager::Instance();
  // The count is read again after the payout, so text and bar show the state after the reset. With
  // a target of 5, a progress of 2 shows "2/5" and fills 0.4 of the bar.
  if (themes->GetGrindProgress() >= target) {
    themes->ResetGrind();
    GiftManager::Instance()->GiveGift(CostumeConstants::Perk(worn.skin), perkRewardIcon->gameObject->Position());
  }
  const int progress = themes->GetGrindProgress();
  progressTxt->Set(std::to_string(progress) + "/" + std::to_string(target));
  progressBar->SetCurValue(static_cast<float>(progress) / static_cast<float>(target));
}

COMPONENT(CostumeToast, Component) { FIELDS(perk, message); }

void CostumeToast::Show(const GiftReward& reward, const std::string& text) {
  perk->Show(reward);
  message->Set(text);
  gameObject->SetActive(true);
  // A toast that is still up gets its full three seconds again, because the earlier call to Hide
  // is dropped.
  CancelCalls();
  CallLater(this, &CostumeToast::Hide, 3);
}

COMPONENT(CostumeWarningPopUp, Component) {
  FIELDS(tweener, perkGiftIcon, timerText);
  OPERATIONS(Continue, Close);
}

void CostumeWarningPopUp::Show(const Action<>& onContinue) {
  onComplete = onContinue;
  tweener->Show();
  perkGiftIcon->Show(Costume::Worn().skin);
  // Fills in the time at once instead of waiting for the next update.
  QivUpdate();
}

void CostumeWarningPopUp::QivUpdate() {
  const TimeSpan left = CostumePackManager::Instance()->GetTimeRemainingForInfiniteBoost();
  if (left < TimeSpan()) return Close();
  Countdown::Show(timerText, left);
}

void CostumeWarningPopUp::Continue() {
  // A second tap while the popup closes must not change the costume twice.
  if (!isClosing) onComplete();
  Close();
}

void CostumeWarningPopUp::Close() {
  if (!std::exchange(isClosing, true)) tweener->CloseDestroy();
}

COMPONENT(CostumeTimerOverlay, Component) {}

void CostumeTimerOverlay::QivUpdate() {
  using State = CostumePackManager::PerkState;
  const auto costumes = CostumePackManager::Instance();
  // Only an active perk whose time has gone below zero is ended here.
  if (costumes->C_State() != State::Active || costumes->GetTimeRemainingForInfiniteBoost() >= TimeSpan()) return;
  costumes->StopTimer();
  costumes->SetC_State(State::Deactive);
}
