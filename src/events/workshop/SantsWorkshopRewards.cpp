#include "events/workshop/SantsWorkshopRewards.h"

#include "engine/text/Text.h"
#include "engine/ui/Image.h"
#include "engine/world/Tween.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "rewards/GiftManager.h"

COMPONENT(SW_TierReward, Component) {
  members("shinyBg", &SW_TierReward::shinyBg);
  members("collectedMark", &SW_TierReward::collectedMark);
  members("rewardTier", &SW_TierReward::rewardTier);
}

COMPONENT(SantsWorkshopRewards, Component) {
  members("greenImg", &SantsWorkshopRewards::greenImg);
  members("yellowImg", &SantsWorkshopRewards::yellowImg);
  members("orangeImg", &SantsWorkshopRewards::orangeImg);
  members("redImg", &SantsWorkshopRewards::redImg);
  members("greenTxt", &SantsWorkshopRewards::greenTxt);
  members("yellowTxt", &SantsWorkshopRewards::yellowTxt);
  members("orangeTxt", &SantsWorkshopRewards::orangeTxt);
  members("redTxt", &SantsWorkshopRewards::redTxt);
  members("totalTxt", &SantsWorkshopRewards::totalTxt);
  members("lockedRewards", &SantsWorkshopRewards::lockedRewards);
  members.Operation("OnClickCloseBtn", &SantsWorkshopRewards::OnClickCloseBtn);
  members.Operation("OnClickInfo", &SantsWorkshopRewards::OnClickInfo);
  members.Operation("OnTestButtonClicked", &SantsWorkshopRewards::OnTestButtonClicked);
}

// --- a present

void SW_TierReward::UnLockReward() {
  shinyBg->gameObject->SetActive(true);
  isUnlocked = true;
  QivLog::Dbg("Unlocked " + gameObject->Name());
}

void SW_TierReward::LockReward() {
  shinyBg->gameObject->SetActive(false);
  isUnlocked = false;
  collectedMark->SetActive(SantaWorkshopManager::Instance()->IsRewardCollectedAtTier(rewardTier));
}

// The tier is collected in the step in which its gifts become owed; the burst only shows them.
void SW_TierReward::CollectReward() {
  const auto workshop = SantaWorkshopManager::Instance();
  if (!isUnlocked || workshop->IsRewardCollectedAtTier(rewardTier)) return;
  workshop->CollectReward(rewardTier);
  GiftManager::Instance()->GiveGiftsInBurst(SW_Constants::SW_Rewards(rewardTier), gameObject->Position(),
                                            {this, &SW_TierReward::LockReward});
}

// --- the popup

void SantsWorkshopRewards::Show() {
  SetProgressBar();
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
    fills[tier]->fillAmount =
        static_cast<float>(std::clamp(totalSnowBalles - from, 1, span)) / static_cast<float>(span);
    labels[tier++]->text = std::to_string(to);
    from = to;
  }
}

void SantsWorkshopRewards::UnLockRewards() {
  const auto workshop = SantaWorkshopManager::Instance();
  for (int tier = 0; tier < lockedRewards.Count(); tier++) {
    if (!workshop->IsRewardUnlockedAtTier(tier) || workshop->IsRewardCollectedAtTier(tier)) continue;
    lockedRewards[tier]->UnLockReward();
    lockedRewards[tier]->CollectReward();
  }
}

void SantsWorkshopRewards::OnClickCloseBtn() { gameObject->SetActive(false); }

void SantsWorkshopRewards::OnClickInfo() { SantaWorkshopManager::Instance()->ShowSantaWorkshopHowToPlay(); }

void SantsWorkshopRewards::OnTestButtonClicked() {
  SantaWorkshopManager::Instance()->CollectSnowBalls(10);
  Show();
}
