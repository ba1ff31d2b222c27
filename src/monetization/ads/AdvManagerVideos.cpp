/*
 * Starts a rewarded video and brings together its end and its reward, which may arrive in either
 * order. ShowRewardedVideo creates a shared record, OnRewarded books the prize in it, and Settle,
 * a second after closing or at once on failure, hands out the prize or reports the failure. Until
 * Settle has run, isAdRequestInProgress keeps further videos and interstitials out.
 */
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
#include "rewards/GiftManager.h"

namespace {

// Saved levels are found by this string, so changing it loses them. The level is written when a
// video starts, not when it pays.
constexpr const char* PP_KEY_LastLevelVideo = "PP_KEY_LastLevelSuccessVideo";

}  // namespace

void AdvManager::ShowRewardedVideo(const AdPlacement& location, const OwedGifts::Claim& claim,
                                   const Action<const OwedGifts::Prize&>& show, const Action<>& failure,
                                   bool withoutDelay) {
  QivLog::Info("--ShowRewardedVideo--:");
  if (isAdRequestInProgress || IsAdRunning()) return failure();  // another has yet to end and to pay
  rewardedVideoLastLocation = location;
  // Taken before the counter goes up, so the first video of a session carries 0.
  rewardedVideoLastLocation.ViewCount = RewardedVideoAdCounter;
  loadAdWithoutDelay = withoutDelay;
  if (QivSetting::HasUserSetting() && !QivSetting::Instance()->userSetting->rewardedVideo) return failure();
  LastAdNetwork = AdNetwork::None;
  if (!RewardedVideoAds::IsAdReady()) {
    failure();
    return CacheVideo(0);
  }
  // Owned by the manager and by the reward callback together, so a reward that comes after
  // settling still finds its claim.
  video = std::make_shared<Video>(Video{claim, show, failure, {}});
  isAdRequestInProgress = true;
  openingSince = Time::Real();
  LetGoInTime();
  if (claim || show) {
    RewardedVideoAds::ShowAd([watched = video] { OnRewarded(*watched); });
  } else {
    // No reward will be listened for, so the time is noted at the start instead of in OnRewarded.
    lastRewardedShown = static_cast<float>(Time::Real());
    RewardedVideoAds::ShowAd({});
  }
  LocalAnalytics::SetRewardedVideoSeen(true);
  RewardedVideoAdCounter++;
  SetLastPlayedLevel();
}

// It may come when the video was settled already. If that has told of a failure, the prize comes at the next arrival on
// the map, else now.
void AdvManager::OnRewarded(Video& watched) {
  // A second report for the same video stops here, so its prize is booked once.
  if (std::exchange(watched.awardReward, true)) return;
  watched.prize = OwedGifts::Book(watched.claim);
  if (HasInstance()) Instance()->lastRewardedShown = static_cast<float>(Time::Real());
  OnRewardedVideoAdSeen->Raise();
  // Before settling, the prize is left for Settle to give. If the video closes at second 0, a
  // reward at 0.4 is given at 1, while one at 3 is given at 3, provided there was no failure
  // callback.
  if (watched.isSettled && !watched.adCloseWithoutReward) GivePrize(watched);
}

void AdvManager::GivePrize(const Video& watched) {
  // A live callback is called even with an empty prize; the fallback skips empty ones.
  if (watched.show.IsAlive()) return watched.show(watched.prize);
  if (!watched.prize.empty()) GiftManager::Instance()->GiveGifts(watched.prize);
}

void AdvManager::OnRewardedVideoAdClosed(const std::string& network) {
  AdClosed();
  CacheVideo(loadAdWithoutDelay ? 0 : 2);
  // Must come before the location is cleared, since the waiting call takes a copy of it.
  CheckRewardStatusWithDelay(network);
  rewardedVideoLastLocation = {};
  loadAdWithoutDelay = false;
}

void AdvManager::OnRewardedVideoAdFailedToShow(const std::string& network, const std::string&) {
  AdClosed();
  // The location is emptied before Settle runs, because a callback in there may start the next
  // video and set its own.
  Settle(network, std::exchange(rewardedVideoLastLocation, {}));
}

void AdvManager::FakeAdClose() {
  AdClosed();
  CheckRewardStatusWithDelay("FakeAds");
}

// The reward may be reported shortly after the video was closed.
void AdvManager::CheckRewardStatusWithDelay(const std::string& network) {
  // A second close restarts the wait instead of settling twice.
  Tween::Cancel(rewardTween);
  const auto settle = [=, this, location = rewardedVideoLastLocation] { Settle(network, location); };
  rewardTween = Tween::Call(1, settle, gameObject);
}

// What is called may start the next video at once.
void AdvManager::Settle(const std::string& network, const AdPlacement& location) {
  // The flag and the member are cleared before any callback, or a video started from one would be
  // refused or its record lost. The local pointer keeps the old record alive meanwhile.
  isAdRequestInProgress = false;
  const auto settled = std::exchange(video, nullptr);
  if (!settled) return;
  settled->isSettled = true;
  if (settled->awardReward) {
    GivePrize(*settled);
  } else if (settled->adCloseWithoutReward) {
    settled->adCloseWithoutReward();
    // Reported only for videos that had a failure callback; those without one end silently.
    QivFirebaseAnalytics::SendRewardedAdCancelledHit(Constants::Analytics::Ads::VIDEO, network, location);
  }
}

// --- the level at which the player last watched one

int AdvManager::LastWatchedVideoLevel() { return QivPlayerPrefs::GetInt(PP_KEY_LastLevelVideo, 0); }

void AdvManager::SetLastPlayedLevel() {
  const int level = Constants::Levels::IsGame() ? GlobalData::GetCurrentLevel() : UnlockManager::MaxLevelUnlocked();
  QivPlayerPrefs::SetInt(PP_KEY_LastLevelVideo, level);
}
