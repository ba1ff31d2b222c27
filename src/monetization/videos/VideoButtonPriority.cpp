#include "monetization/videos/VideoButtonPriority.h"

#include "engine/world/GameObject.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/RewardedVideoGiftButton.h"

COMPONENT(VideoButtonPriority, Component) {
  members("RewardedVideoGiftObject", &VideoButtonPriority::RewardedVideoGiftObject);
  members("AddFbFriendButton", &VideoButtonPriority::AddFbFriendButton);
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
  if (AddFbFriendButton) AddFbFriendButton->SetActive(false);
  RewardedVideoGiftObject->SetActive(RewardedVideoGiftButton::IsForThisPlayer());
}
