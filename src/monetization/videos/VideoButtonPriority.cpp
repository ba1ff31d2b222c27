#include "monetization/videos/VideoButtonPriority.h"

#include "core/time/QivEventManager.h"
#include "engine/world/GameObject.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/RewardedVideoGiftButton.h"
#include "rewards/roulette/RewardVideoRoulette.h"

COMPONENT(VideoButtonPriority, Component) {
  members("RewardedVideoGiftObject", &VideoButtonPriority::RewardedVideoGiftObject);
  members("RewardRouletteObject", &VideoButtonPriority::RewardRouletteObject);
  members("AddFbFriendButton", &VideoButtonPriority::AddFbFriendButton);
}

void VideoButtonPriority::OnEnabled() {
  RewardedVideoAds::OnAdLoaded->AddOnce({this, &VideoButtonPriority::SetButtonPriority});
  RewardedVideoAds::OnAdClosed->AddOnce({this, &VideoButtonPriority::OnRewardedVideoAdClosed});
  Actions::CheckVideoButtonPriority->AddOnce(this, &VideoButtonPriority::SetButtonPriority);
  SetButtonPriority();
}

void VideoButtonPriority::OnDisabled() {
  Actions::CheckVideoButtonPriority->Remove(this, &VideoButtonPriority::SetButtonPriority);
  RewardedVideoAds::OnAdLoaded->Remove(this, &VideoButtonPriority::SetButtonPriority);
  RewardedVideoAds::OnAdClosed->Remove(this, &VideoButtonPriority::OnRewardedVideoAdClosed);
}

void VideoButtonPriority::SetButtonPriority() {
  if (AddFbFriendButton) AddFbFriendButton->SetActive(false);
  const bool isWelcome = RewardedVideoGiftButton::IsForThisPlayer();
  const bool hasRoulette = QivEventManager::Instance()->IsReady(RewardRouletteButton::EVENT_LAST_SHOWN, true);
  RewardRouletteObject->SetActive(isWelcome && hasRoulette);
  RewardedVideoGiftObject->SetActive(isWelcome && !hasRoulette);
}
