/*
 * Drives the popup that sells the supplies and later pays them out in daily claims. RefreshUI
 * paints the panel from AdventureSuppliesManager, so no purchase state is kept here; it runs on
 * enabling, on OnRewardsClaimed and when the countdown has passed. Clicks go on to billing or to
 * the manager. OnEnabled and OnDisabled must stay a pair, since each listener added in one is
 * removed in the other.
 */
#include "passes/offers/AdventureSuppliesPopup.h"

#include "core/time/QivUnbiasedTime.h"
#include "events/timed/Countdown.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "passes/offers/AdventureSuppliesManager.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(AdventureSuppliesPopup, Component) {
  FIELDS(tweener, buyButton, timerButton, collectBtn, priceText, timerText, day1bgs, day2bgs, day3bgs, ticks,
         popupBgSmall, popupBgLarge, buyDescText, rewardPopup, rewardPos);
  OPERATIONS(OnBuyClicked, OnCollectClicked, OnCloseClicked);
}

namespace {

// An index past the end hides all the looks.
void ShowOnlyOf(const List<Ref<GameObject>>& looks, size_t shown) {
  for (size_t i = 0; i < looks.size(); i++) looks[i]->SetActive(i == shown);
}

}  // namespace

void AdventureSuppliesPopup::OnEnabled() {
  AdventureSuppliesManager::OnRewardsClaimed->AddOnce(this, &AdventureSuppliesPopup::OnRewardsClaimed);
  AdventureSuppliesManager::OnEventEnded->AddOnce(this, &AdventureSuppliesPopup::OnCloseClicked);
  rewardPopup->gameObject->SetActive(false);  // a payment may have come while the popup closed
  RefreshUI();
}

void AdventureSuppliesPopup::OnDisabled() {
  AdventureSuppliesManager::OnRewardsClaimed->Remove(this, &AdventureSuppliesPopup::OnRewardsClaimed);
  AdventureSuppliesManager::OnEventEnded->Remove(this, &AdventureSuppliesPopup::OnCloseClicked);
}

void AdventureSuppliesPopup::OnRewardsClaimed() {
  rewardPopup->CloseDisable();
  RefreshUI();
}

void AdventureSuppliesPopup::ShowRewardPopup() { rewardPopup->Show(); }

void AdventureSuppliesPopup::RefreshUI() {
  // While the reward popup is up, the panel beneath stays as it was; OnRewardsClaimed closes that
  // popup and then refreshes.
  if (rewardPopup->IsShow()) return;
  const auto supplies = AdventureSuppliesManager::Instance();
  // Goes through OnCloseClicked and not straight to the tweener, so that a reward still due is
  // claimed even after the event.
  if (!supplies->IsActive()) return OnCloseClicked();
  const bool isBought = supplies->IsPurchased(), isDue = supplies->AnyRewardsAvailable();
  const int pendingClaimDay = supplies->CurrentData().NextDayIndex;
  popupBgSmall->SetActive(isBought);
  popupBgLarge->SetActive(!isBought);
  buyDescText->SetActive(!isBought);
  buyButton->SetActive(!isBought);
  collectBtn->SetActive(isDue);
  timerButton->SetActive(isBought && !isDue);
  const std::string price = BillingManager::GetPrice(ProductIds::ADVENTURE_SUPPLIES);
  priceText->Set(price.empty() ? TextStrings::Get(Localization::ID_BUY) : price);
  // With the pack bought, NextDayIndex 1 and a reward due, day one gets look 2 (taken), day two
  // look 0 (due), day three look 1, and only the first tick shows.
  ShowOnlyOf(day1bgs, !isBought ? 0 : pendingClaimDay == 0 ? 1 : 2);
  ShowOnlyOf(day2bgs, isDue && pendingClaimDay == 1 ? 0 : 1);
  ShowOnlyOf(day3bgs, isDue && pendingClaimDay == 2 ? 0 : 1);
  for (int day = 0; day < ticks.Count(); day++)
    ticks[static_cast<size_t>(day)]->SetActive(isBought && pendingClaimDay > day);
}

void AdventureSuppliesPopup::OnFrame() {
  // RefreshUI turns the timer button on only when the pack is bought and nothing is due, so
  // NextRewardTime is read in that state alone.
  if (!timerButton->IsActive()) return;
  const TimeSpan left = AdventureSuppliesManager::Instance()->CurrentData().NextRewardTime - QivUnbiasedTime::Now();
  left < TimeSpan() ? RefreshUI() : Countdown::Show(timerText, left);
}

void AdventureSuppliesPopup::OnBuyClicked() {
  // A bought pack can't be bought again; the click claims instead.
  if (AdventureSuppliesManager::Instance()->IsPurchased()) return OnCollectClicked();
  if (BuyDialog::ShowEnableBilling(false)) return;
  BillingManager::Instance()->Purchase(ProductIds::ADVENTURE_SUPPLIES, "Adventure Supplies Pack");
}

void AdventureSuppliesPopup::OnCollectClicked() { AdventureSuppliesManager::Instance()->ClaimReward(); }

void AdventureSuppliesPopup::OnCloseClicked() {
  AdventureSuppliesManager::Instance()->AnyRewardsAvailable() ? OnCollectClicked() : tweener->CloseDisable();
}
