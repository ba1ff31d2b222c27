/*
 * Keeps at most one of the map's offers active and chooses it afresh when an ad loads, an ad
 * closes or CheckVideoButtonPriority is raised. All three signals end in SetButtonPriority, which
 * hands its choice to ShowOnly. The component listens only while it is enabled, so OnEnabled also
 * chooses once itself to catch up with what it missed.
 */
#include "monetization/videos/VideoButtonPriority.h"

#include "core/time/QivEventManager.h"
#include "engine/world/GameObject.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/RewardedVideoGiftButton.h"
#include "monetization/videos/VideoQuestUI.h"
#include "rewards/roulette/RewardVideoRoulette.h"

COMPONENT(VideoButtonPriority, Component) {
  FIELDS(RewardedVideoGiftObject, VideoQuestObject, RewardRouletteObject, AddFbFriendButton);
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
  if (!RewardedVideoGiftButton::IsForThisPlayer()) return DisableAllButtons();
  if (VideoQuestUI::IsQuestAvailable()) return ShowOnly(VideoQuestObject);
  const bool hasRoulette = QivEventManager::Instance()->IsReady(RewardRouletteButton::EVENT_LAST_SHOWN, true);
  ShowOnly(hasRoulette ? RewardRouletteObject : RewardedVideoGiftObject);
}

void VideoButtonPriority::ShowOnly(const Ref<GameObject>& chosen) {
  // An unset field is skipped. With null as `chosen` no remaining object matches, which is how
  // DisableAllButtons switches them off.
  for (const auto& offer : {RewardedVideoGiftObject, VideoQuestObject, RewardRouletteObject, AddFbFriendButton}) {
    if (offer) offer->SetActive(offer == chosen);
  }
}
