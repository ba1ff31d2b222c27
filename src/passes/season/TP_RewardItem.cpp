/*
 * Shows one reward of a tier, free or paid, and hands it out when collected. SetData works out the
 * state from the pass, and each collecting method checks again, gives the gifts, marks them as
 * taken, perhaps unlocks the next tier and has the row drawn anew. The last part fills the panel
 * that lists what a chest holds. Both read their gifts from TP_Constants, so what is shown matches
 * what is given.
 */
#include "passes/season/TP_RewardItem.h"

#include "analytics/QivFirebaseCrashlytics.h"
#include "core/helpers/QivExtensions.h"
#include "engine/ui/Image.h"
#include "passes/season/TP_Constants.h"
#include "passes/season/TP_TierRow.h"
#include "passes/season/TP_TiersPopUp.h"
#include "passes/season/TundrelPassManager.h"
#include "rewards/GiftManager.h"
#include "rewards/QivGiftExtensions.h"
#include "text/TextStrings.h"
#include "ui/panels/TweenMe.h"
#include "ui/texts/QivText.h"

namespace {

// Elsewhere an "m" stands for metres.
std::string MinutesText(int minutes) {
  return TextStrings::Instance()->IsEnglish() ? std::to_string(minutes) + "m"
                                              : TextStrings::GetFmt(Localization::ID_MINUTES, minutes);
}

}  // namespace

COMPONENT(TP_RewardItem, Component) {
  FIELDS(isPaid, parentRow, collectGO, lockGO, checkMarkGO, emptyReward, chestReward, closedChest, rewardsCount,
         infinityGO, rewardsImages, counts);
  OPERATIONS(CollectFreeReward, CollectPaidReward, ShowTundrelPassPurchasePopUp, FreeTierRewardInfo,
             PaidTierRewardInfo);
}

void TP_RewardItem::SetData(int tier) {
  currentTier = tier;
  const auto pass = TundrelPassManager::Instance();
  // Draws the gifts as well as counting them, and reads currentTier, which must be set before.
  const bool isEmpty = ShowReward() == 0;
  const bool isAhead = tier > pass->CurrentTier();
  const bool needsPass = isPaid && !pass->IsPassPurchased();
  // The paid reward of tier 0 has no mark of its own to check: it counts as taken as soon as the
  // pass is owned.
  const bool isTaken = isPaid ? !needsPass && (tier == 0 || pass->IsPaidRewardCollectedForTier(tier))
                              : pass->IsFreeRewardCollectedForTier(tier);
  // Nothing can be collected while TP_TiersPopUp is asking.
  const bool canCollect = !isTaken && !TP_TiersPopUp::isAsking && pass->CanCollect(tier, isPaid);
  checkMarkGO->SetActive(isTaken);
  lockGO->SetActive(isAhead || needsPass);
  collectGO->SetActive(canCollect && !isEmpty);
  for (const auto& count : counts) count->gameObject->SetActive(!isTaken);
  chestReward->sprite = !isTaken ? closedChest : isPaid ? pass->chestBoxOpenPaid : pass->chestBoxOpenFree;

  // The card itself keeps its colour.
  const auto images = gameObject->GetAllBelow<Image>(Search::InactiveToo);
  for (size_t i = 1; i < images.size(); i++) images[i]->material = isAhead ? pass->grayMat : nullptr;

  // A call still waiting from an earlier SetData would otherwise act on the tier set now.
  CancelCalls();
  // An empty tier has no button to press, so it collects itself, or the player would be stuck
  // there. In the present table only free rewards are empty, tier 2 for instance, hence the free
  // method.
  if (canCollect && isEmpty) CallLater(this, &TP_RewardItem::CollectFreeReward, 1);
}

int TP_RewardItem::ShowReward() {
  const auto gifts = TP_Constants::Rewards(currentTier, isPaid);
  // More gifts than slots turn into a chest, and the single slots are all hidden. With two slots,
  // the two free gifts of tier 12 show singly and the four of tier 20 as a chest.
  const bool isChest = gifts.size() > rewardsCount.size();
  emptyReward->SetActive(gifts.empty());
  chestReward->gameObject->SetActive(isChest);
  for (size_t slot = 0; slot < rewardsCount.size(); slot++) {
    const bool isUsed = !isChest && slot < gifts.size();
    rewardsCount[slot]->SetActive(isUsed);
    if (!isUsed) continue;
    const GiftReward& gift = *gifts[slot];
    const bool isTimed = QivGiftExtensions::IsInfiniteTypeGift(gift.type);
    rewardsImages[slot]->sprite = QivGiftExtensions::GiftIcon(gift.type);
    infinityGO[slot]->SetActive(isTimed);
    counts[slot]->Set(isTimed ? TextStrings::GetFmt(Localization::ID_MINUTES, gift.quantity)
                              : std::to_string(gift.quantity));
  }
  return gifts.Count();
}

void TP_RewardItem::CollectFreeReward() {
  if (currentTier == 0) return CollectFirstFreeReward();
  try {
    TakeFreeReward();
  } catch (const std::exception&) {
    ReportFailure();
  }
}

// A holder of the pass moves on by the paid reward.
void TP_RewardItem::TakeFreeReward() {
  const auto pass = TundrelPassManager::Instance();
  // The state may have changed since the item was drawn, above all for a delayed call.
  if (!pass->CanCollect(currentTier, false)) return;
  const auto gifts = TP_Constants::FreeRewards(currentTier);
  // An empty tier skips the burst but is still marked and may unlock the next.
  if (!gifts.empty()) GiftManager::Instance()->GiveGiftsInBurst(gifts, gameObject->Position());
  pass->CollectFreeReward(currentTier);
  const bool isAllTaken = !pass->IsPassPurchased() || pass->IsPaidRewardCollectedForTier(currentTier);
  // Only the tier the player stands on unlocks another. A reward left behind and taken later must
  // not move the pass on a second time.
  if (currentTier == pass->CurrentTier() && isAllTaken) pass->UnlockNewTier();
  parentRow->SetData(currentTier);
}

// Kept apart because tier 0 moves on at once even for a holder of the pass, whose paid reward
// there came with the purchase. Its free row must hold at least one gift, as only the first is
// given.
void TP_RewardItem::CollectFirstFreeReward() {
  const auto pass = TundrelPassManager::Instance();
  if (!pass->CanCollect(0, false)) return;
  pass->CollectFreeReward(0);
  GiftManager::Instance()->GiveTundrelPassGift(TP_Constants::FreeRewards(0)[0], gameObject->Position());
  if (pass->CurrentTier() == 0) pass->UnlockNewTier();
  parentRow->SetData(0);
}

void TP_RewardItem::CollectPaidReward() {
  const auto pass = TundrelPassManager::Instance();
  if (currentTier == 0 || !pass->CanCollect(currentTier, true)) return;
  GiftManager::Instance()->GiveGiftsInBurst(TP_Constants::PaidRewards(currentTier), gameObject->Position());
  pass->CollectPaidReward(currentTier);
  // Doesn't ask whether the free reward is taken. If that one is collected afterwards, the tier is
  // no longer the current one and nothing more is unlocked.
  if (currentTier == pass->CurrentTier()) pass->UnlockNewTier();
  parentRow->SetData(currentTier);
}

void TP_RewardItem::ReportFailure() const {
  // Takes the read as a function, so that it runs inside GetSafeValue and not while the report is
  // being put together here.
  const auto safe = [](auto read) { return QivExtensions::GetSafeValue(read); };
  QivFirebaseCrashlytics::SendErrorReport(
      "tp_rewarditem.collectfreereward",
      "collectGO==null: " + safe([&] { return !collectGO; }) + ", parentRow==null: " +
          safe([&] { return !parentRow; }) + ", currentTier: " + safe([&] { return currentTier; }) +
          ", rewards==null: " + safe([&] { return TP_Constants::FreeRewards(currentTier).empty(); }) +
          ", TundrelPassManager.HasInstance: " + safe(&TundrelPassManager::HasInstance));
}

void TP_RewardItem::ShowTundrelPassPurchasePopUp() { TundrelPassManager::Instance()->ShowTundrelPassPurchasePopUp(); }
void TP_RewardItem::FreeTierRewardInfo() { TundrelPassManager::OnClickChestInfo->Raise(currentTier, false); }
void TP_RewardItem::PaidTierRewardInfo() { TundrelPassManager::OnClickChestInfo->Raise(currentTier, true); }

COMPONENT(TP_ChestUI, Component) {
  FIELDS(tweenMe, infoObjRewards, infinteObjRewards, infoObjRewardsTxt, infoObjRewardsIcon);
}

// Slots beyond the gifts are hidden, and gifts beyond the slots are left out, so the panel needs
// as many slots as the fullest chest has gifts.
void TP_ChestUI::SetData(int tier, bool paid) {
  gameObject->SetActive(true);
  tweenMe->Show();
  const auto gifts = TP_Constants::Rewards(tier, paid);
  for (size_t slot = 0; slot < infoObjRewards.size(); slot++) {
    infoObjRewards[slot]->SetActive(slot < gifts.size());
    if (slot >= gifts.size()) continue;
    const bool isTimed = QivGiftExtensions::IsInfiniteTypeGift(gifts[slot]->type);
    infoObjRewardsIcon[slot]->sprite = GiftManager::Instance()->GetGiftIcon(gifts[slot]->type);
    // In English a timed gift of 30 reads "30m"; a counted gift of 2 reads "2x".
    infoObjRewardsTxt[slot]->Set(isTimed ? MinutesText(gifts[slot]->quantity)
                                         : std::to_string(gifts[slot]->quantity) + "x");
    infinteObjRewards[slot]->SetActive(isTimed);
  }
}
