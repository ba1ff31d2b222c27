#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/storage/QivPlayerPrefs.h"
#include "core/storage/QivSetting.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/RewardedVideoAds.h"

namespace {

constexpr const char* PP_KEY_LastLevelVideo = "PP_KEY_LastLevelSuccessVideo";

}  // namespace

void AdvManager::ShowRewardedVideo(const AdPlacement& location, const Action<>& reward, const Action<>& failure,
                                   bool withoutDelay) {
  QivLog::Info("--ShowRewardedVideo--:");
  rewardedVideoLastLocation = location;
  rewardedVideoLastLocation.ViewCount = RewardedVideoAdCounter;
  loadAdWithoutDelay = withoutDelay;
  if (QivSetting::HasUserSetting() && !QivSetting::Instance()->userSetting->rewardedVideo) return failure();
  LastAdNetwork = AdNetwork::None;
  if (!RewardedVideoAds::IsAdReady()) {
    isAdRequestInProgress = false;
    failure();
    return CacheVideo(0);
  }
  toReward = reward;
  adCloseWithoutReward = failure;
  awardReward = false;
  RewardedVideoAds::OnRewarded->AddOnce({this, &AdvManager::OnRewarded});
  isAdRequestInProgress = true;
  if (IsInited) {
    RewardedVideoAds::ShowAd();
  } else {
    QivLog::Warn("IsInited:False Or Rewarded video is null or not loaded. Call ignored");
  }
  LocalAnalytics::SetRewardedVideoSeen(true);
  RewardedVideoAdCounter++;
  SetLastPlayedLevel();
}

void AdvManager::OnRewarded() {
  lastRewardedShown = static_cast<float>(Time::Real());
  RewardedVideoAds::OnRewarded->Remove(this, &AdvManager::OnRewarded);
  awardReward = true;
  OnRewardedVideoAdSeen->Raise();
}

void AdvManager::OnRewardedVideoAdClosed(const std::string& network) {
  AdClosed();
  CacheVideo(loadAdWithoutDelay ? 0 : 2);
  CheckRewardStatusWithDelay(network);
  rewardedVideoLastLocation = {};
  loadAdWithoutDelay = false;
}

void AdvManager::OnRewardedVideoAdFailedToShow(const std::string& network, const std::string&) {
  AdClosed();
  isAdRequestInProgress = false;
  EndWithoutReward(network, rewardedVideoLastLocation);
  rewardedVideoLastLocation = {};
}

void AdvManager::FakeAdClose() {
  AdClosed();
  CheckRewardStatusWithDelay("FakeAds");
}

// The reward may be reported shortly after the video was closed.
void AdvManager::CheckRewardStatusWithDelay(const std::string& network) {
  Tween::Cancel(rewardTween);
  const auto settle = [=, this, location = rewardedVideoLastLocation] { Settle(network, location); };
  rewardTween = Tween::Call(1, settle, gameObject);
}

// What is called may start the next video at once.
void AdvManager::Settle(const std::string& network, const AdPlacement& location) {
  isAdRequestInProgress = false;
  if (!awardReward) return EndWithoutReward(network, location);
  if (!toReward) return;
  awardReward = false;
  std::exchange(toReward, {})();
}

void AdvManager::EndWithoutReward(const std::string& network, const AdPlacement& location) {
  if (!adCloseWithoutReward) return;
  std::exchange(adCloseWithoutReward, {})();
  QivFirebaseAnalytics::SendRewardedAdCancelledHit(Constants::Analytics::Ads::VIDEO, network, location);
}

// --- the level at which the player last watched one

int AdvManager::LastWatchedVideoLevel() { return QivPlayerPrefs::GetInt(PP_KEY_LastLevelVideo, 0); }

void AdvManager::SetLastPlayedLevel() {
  const int level = Constants::Levels::IsGame() ? GlobalData::GetCurrentLevel() : UnlockManager::MaxLevelUnlocked();
  QivPlayerPrefs::SetInt(PP_KEY_LastLevelVideo, level);
}
