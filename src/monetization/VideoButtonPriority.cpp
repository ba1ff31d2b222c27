/*
 * Shows or hides the gift for watching a video by the player's progress and spending. It decides
 * on enabling and again when a video has loaded, though whether one is ready plays no part in the
 * choice.
 */
#include "monetization/VideoButtonPriority.h"

#include "analytics/LocalAnalytics.h"
#include "config/UnlockManager.h"
#include "monetization/RewardedVideoAds.h"

COMPONENT(VideoButtonPriority, Component) {
  members("RewardedVideoGiftObject", &VideoButtonPriority::RewardedVideoGiftObject);
}

void VideoButtonPriority::OnEnabled() {
  RewardedVideoAds::OnAdLoaded->AddOnce({this, &VideoButtonPriority::SetButtonPriority});
  RewardedVideoAds::OnAdClosed->AddOnce({this, &VideoButtonPriority::OnRewardedVideoAdClosed});
  SetButtonPriority();
}

void VideoButtonPriority::OnDisabled() {
  RewardedVideoAds::OnAdLoaded->Remove(this, &VideoButtonPriority::SetButtonPriority);
  RewardedVideoAds::OnAdClosed->Remove(this, &VideoButtonPriority::OnRewardedVideoAdClosed);
}

void VideoButtonPriority::SetButtonPriority() {
  constexpr int mostSpentForVideos = 500;
  // The level must lie above the limit, not on it. Spending of exactly 500 still shows the gift,
  // 501 hides it.
  const bool watchesVideos = UnlockManager::MaxLevelUnlocked() > UnlockManager::REWARDED_VIDEO_BUTTON_LEVEL() &&
                             LocalAnalytics::Instance()->GetDollarsInAppPurchase() <= mostSpentForVideos;
  RewardedVideoGiftObject->SetActive(watchesVideos);
}
