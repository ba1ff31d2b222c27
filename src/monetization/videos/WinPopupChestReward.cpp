/*
 * Turns a watched video into a chest of gems on the win popup. ShowAd starts the video with the
 * gems as its prize, OnVideoSeen keeps that prize and shows the chest, and a tap on the chest pays
 * it out in timed steps. Meanwhile `nextBtn` doubles as the sign that a video is pending: it is
 * disabled from the start of the video until that fails or the chest screen calls back.
 */
#include "monetization/videos/WinPopupChestReward.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/UnlockManager.h"
#include "engine/animation/SkeletonView.h"
#include "engine/ui/Button.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/RewardedVideoGiftButton.h"
#include "monetization/videos/VideoOffer.h"
#include "rewards/GiftManager.h"
#include "rewards/ReasonLabel.h"
#include "ui/audio/BaseManager.h"
#include "ui/panels/PlaneTweener.h"

COMPONENT(WinPopupChestReward, CancelAutoPlayButton) {
  FIELDS(overlayButton, chestScreen, nextBtn, chestOnFullBG, positionToSpawn);
  OPERATIONS(OpenChest);
}

void WinPopupChestReward::OnCreated() {
  CancelAutoPlayButton::OnCreated();
  // Bound to creation and destruction instead of enabling, so that an ad event can still reach the
  // button while it is inactive.
  RewardedVideoAds::OnAdLoaded->AddOnce({this, &WinPopupChestReward::CheckVisibility});
  RewardedVideoAds::OnAdClosed->AddOnce({this, &WinPopupChestReward::OnRewardedVideoAdClosed});
  // Drawn once, so each try at a video offers the same amount.
  gemsToAward = RewardedVideoGiftButton::DrawGems();
  CheckVisibility();
}

void WinPopupChestReward::OnDestroyed() {
  RewardedVideoAds::OnAdLoaded->Remove(this, &WinPopupChestReward::CheckVisibility);
  RewardedVideoAds::OnAdClosed->Remove(this, &WinPopupChestReward::OnRewardedVideoAdClosed);
}

// Everybody sees it. Those who watch videos have one loaded by now.
void WinPopupChestReward::CheckVisibility() {
  // RewardPlayer closes this object for good; without the check the next ad event would bring it
  // back.
  if (IsRewardClaim) return;
  if (RewardedVideoGiftButton::IsForThisPlayer()) AdvManager::Instance()->HasRewardedVideo();
  gameObject->SetActive(true);
}

void WinPopupChestReward::OnClick() {
  CancelAutoPlayButton::OnClick();
  ShowAd();
  if (UnlockManager::MaxLevelUnlocked() == 2) QivFirebaseAnalytics::LogRewardedAdLevel1();
}

void WinPopupChestReward::ShowAd() {
  if (!nextBtn->interactable) return;  // a video has yet to pay, and a second one would take its place
  if (!VideoOffer::CanStart()) return;
  nextBtn->interactable = false;
  const auto gems = MakeShared<GiftReward>(GiftType::GEMS, gemsToAward, ReasonLabel::IngameWinRewardCoins);
  AdvManager::Instance()->ShowRewardedVideo(
      AdPlacement("InGameRewardedVideo"), [gems] { return OwedGifts::Prize{gems}; },
      {this, &WinPopupChestReward::OnVideoSeen}, {this, &WinPopupChestReward::OnVideoFailed});
}

void WinPopupChestReward::OnVideoFailed() { nextBtn->interactable = true; }

void WinPopupChestReward::OnVideoSeen(const OwedGifts::Prize& prize) {
  IsRewardClaim = true;
  // Must be kept before the chest can be tapped, since RewardPlayer reads the first gift from it.
  contents = prize;
  OpenChestScreen();
}

void WinPopupChestReward::OpenChestScreen() {
  chestScreen->Show([this] {
    if (chestOnFullBG) chestOnFullBG->Play("Idle", true);
    nextBtn->interactable = true;
  });
}

void WinPopupChestReward::OpenChest() {
  // A second tap would schedule RewardPlayer again and give the gems twice.
  overlayButton->interactable = false;
  if (chestOnFullBG) chestOnFullBG->Play("Open", false);
  CallLater(this, &WinPopupChestReward::RewardPlayer, 1);
}

void WinPopupChestReward::RewardPlayer() {
  BaseManager::PlayClip(&BaseManager::SFXUI::coinPurchased, 0.25f);
  GiftManager::Instance()->GiveGift(contents[0], positionToSpawn->Position());
  gameObject->Get<TweenMe>()->CloseDisable();
  // The chest screen thus goes about two seconds after the tap: one until the gems, one more until
  // it closes.
  CallLater(this, &WinPopupChestReward::RewardPlayerContinue, 1);
}

void WinPopupChestReward::RewardPlayerContinue() { chestScreen->CloseDisable(); }
