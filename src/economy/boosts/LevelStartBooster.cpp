/*
 * Offers extra shots for a rewarded video while its object is enabled. CheckVisibility is the one
 * place that shows or hides the offer; it runs on enabling, when an ad has loaded and when one has
 * closed, since the answer of CanShowFreeButton may have changed by then.
 */
#include "economy/boosts/LevelStartBooster.h"

#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "economy/BoostManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/videos/VideoOffer.h"
#include "play/launcher/PrelevelBallReward.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/TweenMe.h"

COMPONENT(LevelStartBooster, Component) {}

namespace {

constexpr int firstLevel = 12;

}  // namespace

void LevelStartBooster::OnEnabled() {
  RewardedVideoAds::OnAdLoaded->AddOnce({this, &LevelStartBooster::CheckVisibility});
  RewardedVideoAds::OnAdClosed->AddOnce({this, &LevelStartBooster::OnVideoClosed});
  CheckVisibility();
}

void LevelStartBooster::OnDisabled() {
  // Takes off what OnEnabled registered, so that a disabled component no longer reacts to ads.
  RewardedVideoAds::OnAdLoaded->Remove(this, &LevelStartBooster::CheckVisibility);
  RewardedVideoAds::OnAdClosed->Remove(this, &LevelStartBooster::OnVideoClosed);
}

bool LevelStartBooster::CanShowFreeButton() const {
  // All of these must hold, so activating PlusBalls, for example, withdraws the offer at the next
  // check.
  return UnlockManager::MaxLevelUnlocked() >= firstLevel && VideoOffer::IsWelcome() &&
         !LiveEventManager::Instance()->CanShowEventrushUI() && AdvManager::Instance()->HasRewardedVideo() &&
         !BoostManager::Instance()->IsPreLevelBoostActivated(BoostType::PlusBalls);
}

void LevelStartBooster::CheckVisibility() {
  if (CanShowFreeButton()) {
    // Built at the first showing only, so hiding and showing it again doesn't draw a new number of
    // shots.
    if (!rewardedContent) MakeOffer();
    rewardedContent->SetActive(true);
    rewardedContent->Get<TweenMe>()->Show();
  } else if (rewardedContent) {
    rewardedContent->Get<TweenMe>()->CloseDisable();
  }
}

void LevelStartBooster::MakeOffer() {
  moves = QivRandom::pickRandom(AppConfig::LEVELSTART_REWARDED_VIDEO_BALLS);
  const int id = QivRandom::pickRandom(1, 2, 3, 4, 5);
  rewardedContent = GameObject::Copy(*PopUpAssetLoader::GetPreLevelBallReward(id), gameObject);
  rewardedContent->Get<PrelevelBallReward>()->Set(id, moves, PrelevelBallReward::BEFORE_LEVEL);
}
