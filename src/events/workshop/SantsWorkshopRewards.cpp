/*
 * Books the presents' gifts when the popup opens and lets them fly a second later. Show fills the
 * bar, has each present book and schedules UnLockRewards, which opens and sends them. The prize
 * links these steps: while it is empty, the later ones pass the present over.
 */
#include "events/workshop/SantsWorkshopRewards.h"

#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "rewards/GiftManager.h"

COMPONENT(SW_TierReward, Component) { FIELDS(shinyBg, collectedMark, rewardTier); }

COMPONENT(SantsWorkshopRewards, Component) {
  FIELDS(greenImg, yellowImg, orangeImg, redImg, greenTxt, yellowTxt, orangeTxt, redTxt, totalTxt, lockedRewards);
  OPERATIONS(OnClickCloseBtn, OnClickInfo, OnTestButtonClicked);
}

// --- a present

void SW_TierReward::UnLockReward() {
  if (prize.empty()) return;
  shinyBg->gameObject->SetActive(true);
  isUnlocked = true;
  QivLog::Dbg("Unlocked " + gameObject->Name());
}

void SW_TierReward::LockReward() {
  shinyBg->gameObject->SetActive(false);
  isUnlocked = false;
  // A booked prize that hasn't flown yet keeps the mark off, even if the manager already counts
  // the tier as collected.
  collectedMark->SetActive(prize.empty() && SantaWorkshopManager::Instance()->IsRewardCollectedAtTier(rewardTier));
}

// A second Show before the flight, as from the test button, keeps the prize already booked.
void SW_TierReward::BookReward() {
  if (!prize.empty()) return;
  prize = OwedGifts::Book([tier = rewardTier] { return SantaWorkshopManager::Instance()->CollectReward(tier); });
}

void SW_TierReward::CollectReward() {
  if (!isUnlocked || prize.empty()) return;
  // The prize is emptied before the gifts start, so a second timed call finds nothing to give, and
  // LockReward can show the mark afterwards.
  GiftManager::Instance()->GiveGiftsInBurst(std::exchange(prize, {}), gameObject->Position(),
                                            {this, &SW_TierReward::LockReward});
}

// --- the popup

void SantsWorkshopRewards::Show() {
  SetProgressBar();
  for (const auto& present : lockedRewards) present->BookReward();
  Tween::Call(1, {this, &SantsWorkshopRewards::UnLockRewards}, gameObject);
}

// An empty part shows as much as one snowball would.
void SantsWorkshopRewards::SetProgressBar() {
  totalSnowBalles = SantaWorkshopManager::Instance()->TotalSnowBallsCollected();
  totalTxt->text = std::to_string(totalSnowBalles) + "/" + std::to_string(SantaWorkshopManager::MaxSnowBalls);
  const Ref<Image> fills[] = {greenImg, yellowImg, orangeImg, redImg};
  const Ref<RichText> labels[] = {greenTxt, yellowTxt, orangeTxt, redTxt};
  int from = 0;
  for (size_t tier = 0; const int to : SantaWorkshopManager::rewardTiers) {
    const int span = to - from;
    // With 35 snowballs a part from 20 to 50 is filled to 15/30, or half. The clamp needs a span
    // of at least 1, so the tiers must rise.
    fills[tier]->fillAmount =
        static_cast<float>(std::clamp(totalSnowBalles - from, 1, span)) / static_cast<float>(span);
    labels[tier++]->text = std::to_string(to);
    from = to;
  }
}

void SantsWorkshopRewards::UnLockRewards() {
  for (const auto& present : lockedRewards) {
    present->UnLockReward();
    present->CollectReward();
  }
}

void SantsWorkshopRewards::OnClickCloseBtn() { gameObject->SetActive(false); }

void SantsWorkshopRewards::OnClickInfo() { SantaWorkshopManager::Instance()->ShowSantaWorkshopHowToPlay(); }

void SantsWorkshopRewards::OnTestButtonClicked() {
  SantaWorkshopManager::Instance()->CollectSnowBalls(10);
  Show();
}
