/*
 * Decides, when an ad between screens or a banner is due, whether one appears and in which form. A
 * delayed attempt goes through ShowInterstitialNow, which refuses, plays a rewarded video instead,
 * shows the loaded interstitial or asks for a new load. The handlers for closing and failing then
 * end the covering state and clear the location. The banner part checks its conditions again at
 * the moment of showing, then hides, shows or loads.
 */
#include "analytics/LocalAnalytics.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/storage/QivPlayerPrefs.h"
#include "engine/culture/Culture.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/BannerAds.h"
#include "monetization/ads/InterstitialAds.h"
#include "monetization/ads/UMPManager.h"
#include "passes/subscriptions/SubscriptionManager.h"

namespace {

// Compared with >=, so a player whose highest unlocked level is 50 gets no converted video and one
// at 51 can.
constexpr int firstLevelWithVideosInstead = 51;

float RealTime() { return static_cast<float>(Time::Real()); }

}  // namespace

// --- ads between screens

// The gap to the next one is measured from here, whether anything was shown or not.
void AdvManager::ShowInterstitial(const AdPlacement& location, float delay, const Action<bool>& callback) {
  // Location and callback are captured by value because the attempt runs after the caller's
  // references may have gone.
  const auto attempt = [=, this] {
    const bool shown = ShowInterstitialNow(location);
    // The counters and the time are updated after the callback, so inside it
    // GetLastAdShownDeltaSec still measures from the attempt before.
    callback(shown);
    ++(shown ? AdShownCounter : AdSkipCounter);
    QivPlayerPrefs::SetInt(AD_SHOWN_COUNTER, AdShownCounter);
    lastInterstitialShown = RealTime();
  };
  Tween::Call(delay, attempt, gameObject).RealTime();
}

// Without a manager instance the player counts as having no subscription.
bool AdvManager::HasUserPurchasedSubscription() {
  using Subscriptions::SubscriptionManager;
  return SubscriptionManager::HasInstance() && SubscriptionManager::Instance()->IsHolder();
}

bool AdvManager::ShowInterstitialNow(const AdPlacement& location) {
  using Reasons = Constants::Analytics::Ads;
  // Leaves before anything is changed, since the location still belongs to the ad that is running.
  if (isAdRequestInProgress || IsAdRunning()) return false;
  interstitialLastLocation = location;
  if (HasUserPurchasedSubscription() || AreAdsDisabled()) return false;
  // The flag makes conversions alternate at most: the first attempt sets it, the second may become
  // a video and clears it, and the third is an ordinary one again. It is set below even when no
  // interstitial appears.
  if (interstitialShown && ShallConvertToRewarded()) {
    interstitialShown = false;
    ShowVideoInstead(location, Reasons::REWARDED_FROM_INTER_CONDITIONAL);
    return true;
  }
  interstitialShown = true;
  LastAdNetwork = AdNetwork::None;
  if (IsPremiumUser()) return false;
  if (InterstitialAds::IsAdReady()) {
    ShowInterstitialAd();
    return true;
  }
  // Kept in a variable because the answer is needed after the video has been started. The
  // interstitial is requested in both cases, so that a later attempt can find one.
  const bool hasVideo = HasRewardedVideo();
  if (hasVideo) ShowVideoInstead(location, Reasons::REWARDED_FROM_INTER_FAILURE);
  CacheInterstitial(0);
  return hasVideo;
}

void AdvManager::ShowInterstitialAd() {
  // Set before the ad is asked for, so that a handler running during ShowAd already finds it.
  openingSince = Time::Real();
  LetGoInTime();
  if (IsInited) return InterstitialAds::ShowAd();
  QivLog::Warn("ShowInterstitialAd should be called only after Init and once loaded function. Call ignored");
}

// At most every second time, for players who know the game and haven't just earned something with a video.
bool AdvManager::ShallConvertToRewarded() {
  // HasRewardedVideo starts a load when nothing is ready, and it runs before the level check. The
  // gap must be exceeded: with 30 seconds and a video noted at second 100, conversion is possible
  // only after second 130.
  return QivFireConfig::FORCE_CONVERT_INTERSTITIAL() && HasRewardedVideo() &&
         UnlockManager::MaxLevelUnlocked() >= firstLevelWithVideosInstead &&
         RealTime() - lastRewardedShown > static_cast<float>(QivFireConfig::REWARDED_VIDEO_EXPECTED_GAP());
}

// The location is a copy because its type gets the reason as a prefix. No claim or callback is
// passed, so this video pays nothing.
void AdvManager::ShowVideoInstead(AdPlacement location, const std::string& reason) {
  location.Type = reason + location.Type;
  ShowRewardedVideo(location);
}

void AdvManager::OnInterstitialClosed() {
  QivLog::Info("OnInterstisialsClosed");
  AdClosed();
  interstitialLastLocation = {};
  CacheInterstitial(5);
}

// Unlike after a normal close, no new load is scheduled here.
void AdvManager::OnInterstitialFailedToShow(const std::string&) {
  AdClosed();
  interstitialLastLocation = {};
}

// The field starts at -100, so before the first attempt a clock of 5 seconds gives 105.
float AdvManager::GetLastAdShownDeltaSec() const { return RealTime() - lastInterstitialShown; }

void AdvManager::DestroyInterstitialAd() { InterstitialAds::DestroyAd(); }

// Both places are written because the next attempt saves the value in memory over the stored one.
void AdvManager::TesterSetAdShownCounter(int count) {
  AdShownCounter = count;
  QivPlayerPrefs::SetInt(AD_SHOWN_COUNTER, count);
  QivLog::Info(Format("AdShownCounter : {0}", count));
}

// --- the banner below a level

bool AdvManager::CanShowBannerAd() const {
  if (HasUserPurchasedSubscription()) return false;
  const bool isLowMemory = AreAdsDisabled();
  const bool isAdBlocker = *IsAnyAdBlocker;
  const bool isUnlocked = UnlockManager::MaxLevelUnlocked() >= UnlockManager::BANNER_AD();
  const bool isNonPaidUser = LocalAnalytics::Instance()->GetDollarsInAppPurchase() < 1;
  const bool canShowInGame = QivFireConfig::ENABLE_GAME_BANNER_ADS() && Constants::Levels::IsGame() &&
                             !UnlockManager::Instance()->IsBallTutorialLevel();
  // The consent check is not part of this log line, so a banner can be refused although all the
  // values here look favourable.
  QivLog::Dbg(
      Format("isLowMemory:{0},isAdBlocker:{1}, isUnlocked:{2}, isNonPaidUser: {3}, canShowInGame: {4}, "
             "isValidLongDevice: {5}",
             isLowMemory, isAdBlocker, isUnlocked, isNonPaidUser, canShowInGame, true));
  return !isLowMemory && !isAdBlocker && isUnlocked && isNonPaidUser && canShowInGame && UMPManager::CanRequestAds();
}

void AdvManager::ShowBanner(float delay) { Tween::Call(delay, {this, &AdvManager::ShowBannerAd}, gameObject); }

// A banner that is not ready is only loaded here; a load already in progress is left alone by
// LoadAd.
void AdvManager::ShowBannerAd() {
  if (!CanShowBannerAd()) return HideBanner();
  if (BannerAds::IsAdReady()) return BannerAds::ShowAd();
  if (IsInited) return BannerAds::LoadAd();
  QivLog::Warn("LoadBannerAd should be called only after Init function. Call ignored");
}

void AdvManager::HideBanner() { BannerAds::HideAd(); }
void AdvManager::DestroyBannerAd() { BannerAds::DestroyAd(); }
bool AdvManager::IsBannerAdActive() const { return BannerAds::IsAdReady(); }

void AdvManager::RefreshBannerAd(float gap) {
  // Drops a refresh that still waits, so the latest gap counts. With a gap of 30 the banner is
  // hidden at second 30 and shown or reloaded at 32, if it is still allowed then.
  Tween::Cancel(refreshBanner);
  const auto refresh = [this] {
    HideBanner();
    ShowBanner(2);
  };
  refreshBanner = Tween::Call(gap, refresh, gameObject);
}
