/*
 * Fills one box of the treasure ladder, unlocks it after a short delay and answers its taps.
 * SetData chooses between two contents panels by whether the box is free, and keeps the row for
 * the tap: a free box gives its rewards, a sold one starts a purchase. Both panels share the code
 * that spreads rewards over slots, texts and icons.
 */
#include "events/treasure/ET_Box.h"

#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "monetization/store/BillingManager.h"
#include "monetization/store/BuyDialog.h"
#include "rewards/GiftManager.h"
#include "text/TextStrings.h"
#include "ui/panels/QivToast.h"
#include "ui/texts/QivText.h"

// Both panels describe the same three inherited lists, each under names of its own.
COMPONENT(ET_Box_OpenRewardsUI, Component) {
  members("rewardObj", &ET_Box_OpenRewardsUI::slots);
  members("rewardsTxt", &ET_Box_OpenRewardsUI::amounts);
  members("rewardsIcon", &ET_Box_OpenRewardsUI::icons);
}

COMPONENT(ET_Box_ChestUI, Component) {
  members("infoObjRewards", &ET_Box_ChestUI::slots);
  members("infoObjRewardsTxt", &ET_Box_ChestUI::amounts);
  members("infoObjRewardsIcon", &ET_Box_ChestUI::icons);
}

void ET_BoxContents::SetData(const ET_Constants::TreasureBoxData& box) {
  // Slots left over from a fuller box must go first. The three lists run in parallel and need at
  // least as many entries as the box has rewards: a fourth reward uses index 3 in each.
  Reset();
  for (size_t i = 0; i < box.Rewards.size(); i++) {
    slots[i]->SetActive(true);
    amounts[i]->Set(std::to_string(box.Rewards[i].quantity) + "x");
    icons[i]->sprite = GiftManager::Instance()->GetGiftIcon(box.Rewards[i].type);
  }
}

void ET_BoxContents::Reset() {
  for (const auto& slot : slots) slot->SetActive(false);
}

COMPONENT(ET_Box, Component) {
  FIELDS(chestPanel, openRewardsPanel, OuterBg, giftImg, paidRewardOuterBg, freeRewardOuterBg, giftSprites, priceTxt,
         lockedBtn, unlockedBtn, unlockBurst);
  OPERATIONS(OnClaimBtnClick, ShowLockedToast);
}

void ET_Box::SetData(const ET_Constants::TreasureBoxData& data, bool locked) {
  // The address is kept, not a copy, and a tap compares it. So data must be the row of the ladder
  // itself; a copy would never open.
  rewardData = &data;
  gameObject->SetActive(true);
  openRewardsPanel->gameObject->SetActive(data.IsFree);
  chestPanel->gameObject->SetActive(!data.IsFree);
  data.IsFree ? openRewardsPanel->SetData(data) : chestPanel->SetData(data);
  // The box may be filled again while an earlier Unlock still waits; left running, that one would
  // put the old lock state over the new.
  StopTasks();
  StartOwnedTask(Unlock(locked));
  OuterBg->sprite = data.IsFree ? freeRewardOuterBg : paidRewardOuterBg;
  if (data.IsFree) giftImg->sprite = giftSprites[static_cast<size_t>(data.BgId)];
  // After a purchase this button may still be scaling away. The same object now shows another
  // tier, so the tween is ended and the size set back.
  Tween::Cancel(unlockedBtn.Get());
  unlockedBtn->SetLocalScale({0.8f, 0.8f, 1});
  // A sold box that is still locked reads as a claim too; its price appears only when it is filled
  // again as unlocked.
  if (locked || data.IsFree) return priceTxt->Set(TextStrings::Get(Localization::ID_CLAIM));
  priceTxt->Set(BillingManager::IsBillingConnected() ? BillingManager::GetPrice(data.IAP_Id)
                                                     : TextStrings::Get(Localization::ID_BUY));
}

// Both cases show the lock for 0.34 seconds. An unlocked box has the burst on meanwhile and then
// swaps to the open button; a locked one ends as it began.
Task<> ET_Box::Unlock(bool locked) {
  lockedBtn->SetActive(true);
  unlockedBtn->SetActive(false);
  unlockBurst->SetActive(!locked);
  co_await Seconds(0.34);
  unlockBurst->SetActive(false);
  lockedBtn->SetActive(locked);
  unlockedBtn->SetActive(!locked);
}

void ET_Box::Hide() { gameObject->SetActive(false); }
void ET_Box::OnBuySuccessfull() { Tween::Scale(unlockedBtn.Get(), {}, 0.3f); }
void ET_Box::ShowLockedToast() {
  QivToast::Instance()->Show(TextStrings::Get(Localization::ID_ENDLESS_LOCKED_INFO), 4);
}

// A box opens only while the ladder stands at it, so a second tap can't open the next one.
void ET_Box::OnClaimBtnClick() {
  const auto treasure = EndlessTreasureManager::Instance();
  // Comparing addresses works because Box returns a reference into one static list.
  if (!treasure->IsEventLive() || rewardData != &ET_Constants::Box(treasure->CurrentTier())) return;
  if (rewardData->IsFree) return treasure->GiveRewards();
  if (BuyDialog::ShowEnableBilling(false) || !BillingManager::IsBillingConnected()) return;
  BillingManager::Instance()->Purchase(rewardData->IAP_Id, "Endless Treasure");
}
