/*
 * Loads, shows and drops a full-screen ad and passes on what happens to it, with the same code for
 * interstitials and rewarded videos. LoadAd asks the service, and the answer comes to LoadDone,
 * which keeps the ad or hands over to LoadFailed. While an ad is held, its handlers turn the
 * service's signals into events, trace lines and, for some of them, analytics. isAdRunning ties
 * the steps together: Show sets it, Closed and FailedToShow clear it, and in between LoadAd and
 * DestroyAd do nothing.
 */
#include "monetization/ads/FullScreenAds.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/ConfigDownloader.h"
#include "engine/culture/Culture.h"
#include "engine/records/EnumNames.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/InterstitialAds.h"
#include "monetization/ads/QivGoogleMobileAdsSettings.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "services/Asking.h"
#include "services/Services.h"

namespace {

// What isn't known precisely is cut to the most that an ad earns in the player's country. No report is of nothing.
float RevenueOf(const AdValue& value) {
  float revenue = static_cast<float>(value.micros) / 1000000;
  if (value.precision != AdPrecision::Precise) {
    const int most = ConfigDownloader::Instance()->config()->GetAdPrecisionVal(AdvManager::GetCountryNameOfLength2());
    // The cap is a whole number. With a cap of 1, 2500000 micros are 2.5 and count as 1, while 0
    // micros count as 0.0001. With a cap of 0 this gives 0, which the last line lifts to 0.00001.
    revenue = std::min(std::max(revenue, 0.0001f), static_cast<float>(most));
  }
  return std::max(revenue, 0.00001f);
}

}  // namespace

template <class Kind>
void FullScreenAds<Kind>::LoadAd() {
  if (isAdRunning) return;
  if (IsAdReady()) {
    QivLog::Warn(std::string(Kind::title) + "LoadAd Call ignored as " + Kind::thing + " is already loaded");
    return;
  }
  // An ad may still be held that can't be shown any more. It has to go here, because LoadDone
  // overwrites ad without destroying what was there.
  DestroyAd();
  QivFirebaseAnalytics::SendAdLoading(Kind::type);
  isAdLoading = true;
  AskUntilAnswered(OnMain(&LoadDone),
                   [](const auto& answer) { Service<Ads>::Get()->Load(Kind::format, Kind::UnitId(), answer); });
}

template <class Kind>
void FullScreenAds<Kind>::LoadDone(const Shared<FullScreenAd>& loaded, const std::optional<AdError>& error) {
  isAdLoading = false;
  // An answer with neither ad nor error counts as a failure, and so does an ad that comes together
  // with an error.
  if (!loaded || error) return LoadFailed(error);
  // The ad has its handlers and is held before OnAdLoaded is raised, so a listener can already
  // show it.
  RegisterEventHandlers(*loaded);
  ad = loaded;
  adapter->CacheAdapterName(loaded->adapter);
  AdLoadingError = "";
  Trace(adapter->NetworkName() + Kind::loadedEvent);
  OnAdLoaded->Raise();
  QivFirebaseAnalytics::SendAdLoaded(Kind::type, adapter->NetworkName());
}

template <class Kind>
void FullScreenAds<Kind>::LoadFailed(const std::optional<AdError>& error) {
  if (error) adapter->CacheAdapterName(error->adapter);
  // Without an error the adapter keeps the name it had, and the text is "NullError".
  AdLoadingError = error ? error->message : "NullError";
  // Code 0 is taken for an ad blocker or a bad answer: the message "timeout" becomes
  // "[AdBlocker]timeout". The flag in AdvManager is only raised here, not lowered by a later
  // success.
  if (error && error->code == 0) {
    QivLog::Warn("Ad Blocker is On or invalid respose from server.");
    AdLoadingError = "[AdBlocker]" + *AdLoadingError;
    *AdvManager::IsAnyAdBlocker = true;
  }
  Trace(adapter->NetworkName() + " HandleAdFailedToLoad event received with message: " + *AdLoadingError);
  Kind::RaiseLoadFailed();
  QivFirebaseAnalytics::SendAdLoadError(Kind::type, adapter->NetworkName(), *AdLoadingError);
}

template <class Kind>
bool FullScreenAds<Kind>::IsAdReady() {
  return *ad && (*ad)->CanShow();
}

template <class Kind>
void FullScreenAds<Kind>::Show(const Action<>& onReward) {
  QivFirebaseAnalytics::SendAdShow(Kind::type, adapter->NetworkName());
  // The caller must have checked IsAdReady, since ad is used below without a test. The flag is set
  // before the call, so that it can't overwrite what FailedToShow or Closed clears.
  isAdRunning = true;
  (*ad)->Show(onReward);
}

template <class Kind>
void FullScreenAds<Kind>::DestroyAd() {
  if (!*ad || isAdRunning) return;
  // Taken out of ad first, so that IsAdReady is false while it is being destroyed. The handlers go
  // before Destroy, so that what the ad signals from then on raises no event.
  const Shared<FullScreenAd> destroyed = std::exchange(*ad, nullptr);
  RemoveEventHandlers(*destroyed);
  destroyed->Destroy();
}

// A signal that is added here must also be cleared in RemoveEventHandlers.
template <class Kind>
void FullScreenAds<Kind>::RegisterEventHandlers(FullScreenAd& shown) {
  shown.Paid.Add(OnMain(&Paid));
  shown.ImpressionRecorded.Add(OnMain(&ImpressionRecorded));
  shown.Clicked.Add(OnMain(&Clicked));
  shown.Opened.Add(OnMain(&Opened));
  shown.Closed.Add(OnMain(&Closed));
  shown.FailedToShow.Add(OnMain(&FailedToShow));
}

template <class Kind>
void FullScreenAds<Kind>::RemoveEventHandlers(FullScreenAd& shown) {
  shown.Paid.Clear();
  shown.ImpressionRecorded.Clear();
  shown.Clicked.Clear();
  shown.Opened.Clear();
  shown.Closed.Clear();
  shown.FailedToShow.Clear();
}

template <class Kind>
void FullScreenAds<Kind>::Paid(const AdValue& value) {
  // The trace has the amount as reported, the event has it as adjusted by RevenueOf.
  Trace("HandleAdPaidEvent. CurrencyCode :" + value.currency +
        " Value:" + Format("{0}", static_cast<float>(value.micros) / 1000000));
  OnAdRevenuePaidEvent->Raise(adapter->NetworkName(), RevenueOf(value), EnumName(value.precision));
}

template <class Kind>
void FullScreenAds<Kind>::ImpressionRecorded() {
  Trace(adapter->NetworkName() + " HandleAdDidRecordImpression event received");
  OnAdImpressionRecorded->Raise(GetAdNetwork());
}

template <class Kind>
void FullScreenAds<Kind>::Clicked() {
  Trace("HandleAdClicked event received");
  OnAdClicked->Raise();
  QivFirebaseAnalytics::SendAdClicked(Kind::type, adapter->NetworkName());
}

template <class Kind>
void FullScreenAds<Kind>::Opened() {
  Trace(adapter->NetworkName() + " HandleAdOpened event received");
  OnAdOpened->Raise(GetAdNetwork());
  QivFirebaseAnalytics::SendAdOpened(Kind::type, adapter->NetworkName());
}

template <class Kind>
void FullScreenAds<Kind>::Closed() {
  isAdLoading = false;
  isAdRunning = false;
  // Kept as a copy, since a listener of the closing may load the next ad, and its answer gives the
  // adapter another name.
  const std::string network = adapter->NetworkName();
  // isAdRunning must be false by now, or DestroyAd would return at once. A rewarded video stays
  // held until LoadAd or another caller destroys it.
  if (Kind::format == AdFormat::Interstitial) DestroyAd();
  Trace("HandleAdClosed event received");
  Kind::RaiseClosed(network);
  QivFirebaseAnalytics::SendAdClosed(Kind::type, network);
}

// The ad stays held whatever its kind. The next LoadAd replaces it only if CanShow is false by
// then.
template <class Kind>
void FullScreenAds<Kind>::FailedToShow(const AdError& error) {
  isAdLoading = false;
  isAdRunning = false;
  const std::string network = adapter->NetworkName();
  const std::string message = "[" + network + "]" + error.message;
  Trace(network + " HandleAdFailedToShow event received with message: " + error.message);
  Kind::RaiseFailedToShow(network, message);
  QivFirebaseAnalytics::SendAdViewErrorHit(Kind::type, network, message);
}

template <class Kind>
void FullScreenAds<Kind>::Trace(const std::string& event) {
  Log::Message(Kind::title + event);
}

// The bodies of the template are in this source file, so other files can link only against the
// kinds named here. A new kind needs its own line.
template class FullScreenAds<InterstitialAds>;
template class FullScreenAds<RewardedVideoAds>;

void InterstitialAds::ShowAd() {
  if (IsAdReady()) return Show({});
  // Tells an ad that is held but can't be shown from no ad at all.
  QivLog::Warn(std::string(title) +
               (*ad ? "Ad is not ready. Call ignored"
                    : "ShowAd shoudl be called when interstitialAd is not equal to null. Call ignored"));
}

std::string InterstitialAds::UnitId() { return QivGoogleMobileAdsSettings::Instance()->GetInterstitialID(); }

// The service earns its reward on the main thread, and that counts at once.
void RewardedVideoAds::ShowAd(const Action<>& onReward) {
  // If no video is ready, onReward isn't called.
  if (IsAdReady()) return Show(onReward);
  QivLog::Warn(std::string(title) + "ShowAd should be called only when ad is loaded. Call ignored");
}

std::string RewardedVideoAds::UnitId() { return QivGoogleMobileAdsSettings::Instance()->GetRewardedVideoID(); }
