/*
 * Keeps a single banner view and follows it from load to destruction. LoadAd makes the view,
 * connects the handlers and starts loading; the handlers then update the two flags that decide
 * whether a banner can be shown or a new load may begin. They also remember the adapter's name,
 * which later events pass on to analytics and listeners.
 */
#include "monetization/ads/BannerAds.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/QivLog.h"
#include "engine/culture/Culture.h"
#include "engine/records/EnumNames.h"
#include "monetization/ads/QivGoogleMobileAdsSettings.h"
#include "services/Services.h"
#include "services/ads/Ads.h"

namespace {

constexpr const char* type = "Banner";

void Trace(const std::string& event) { Log::Message("[Banner Ads] " + event); }

}  // namespace

void BannerAds::LoadAd() {
  if (IsAdReady()) return QivLog::Warn("[Banner Ads] LoadAd Call ignored as banner is already loaded");
  if (*isAdLoading) return QivLog::Warn("[Banner Ads] LoadAd Call ignored as banner loading is already in progress");
  // A view can be left over from a failed load or a closed ad. DestroyAd also resets the loading
  // flag, so it has to run before that is set below.
  if (*bannerView) DestroyAd();
  isAdLoaded = false;
  isAdLoading = true;
  QivFirebaseAnalytics::SendAdLoading(type);
  bannerView = Service<Ads>::Get()->MakeBanner(QivGoogleMobileAdsSettings::Instance()->GetBannerID());
  // Connected before loading starts, so that no early result is missed.
  RegisterEventHandlers(**bannerView);
  (*bannerView)->Load();
}

void BannerAds::ShowAd() {
  if (*bannerView) (*bannerView)->Show();
}

void BannerAds::HideAd() {
  if (*bannerView) (*bannerView)->Hide();
}

// The flags are reset even without a view, but OnAdDestroy is raised only if there was one.
void BannerAds::DestroyAd() {
  isAdLoaded = false;
  isAdLoading = false;
  if (!*bannerView) return;
  // Taken out of the field first, so listeners to OnAdDestroy find no banner and may load a new
  // one. The handlers go before Destroy, so that it triggers none of them.
  const Shared<BannerView> destroyed = std::exchange(*bannerView, nullptr);
  RemoveEventHandlers(*destroyed);
  destroyed->Destroy();
  OnAdDestroy->Raise();
}

void BannerAds::RegisterEventHandlers(BannerView& view) {
  view.Loaded.Add(OnMain(&Loaded));
  view.LoadFailed.Add(OnMain(&LoadFailed));
  view.Opened.Add(OnMain(&Opened));
  view.Closed.Add(OnMain(&Closed));
  view.Paid.Add(OnMain(&Paid));
  view.Clicked.Add(OnMain(&Clicked));
}

// Clear drops all handlers of an event, so every event connected in RegisterEventHandlers needs
// its line here.
void BannerAds::RemoveEventHandlers(BannerView& view) {
  view.Loaded.Clear();
  view.LoadFailed.Clear();
  view.Opened.Clear();
  view.Closed.Clear();
  view.Paid.Clear();
  view.Clicked.Clear();
}

void BannerAds::Loaded() {
  isAdLoaded = true;
  isAdLoading = false;
  // The view is checked because it may have been destroyed before this runs; the adapter then
  // keeps its former name.
  if (*bannerView) {
    (*bannerView)->MoveToBottom();
    adapter->CacheAdapterName((*bannerView)->adapter);
  }
  Trace(adapter->NetworkName() + " HandleAdLoaded event received");
  OnAdLoaded->Raise();
  QivFirebaseAnalytics::SendAdLoaded(type, adapter->NetworkName());
}

// The failed view stays in place, not ready, until the next LoadAd replaces it.
void BannerAds::LoadFailed(const AdError& error) {
  isAdLoaded = false;
  isAdLoading = false;
  adapter->CacheAdapterName(error.adapter);
  Trace(adapter->NetworkName() + " HandleAdFailedToLoad event received with message: " + error.message);
  QivFirebaseAnalytics::SendAdLoadError(type, adapter->NetworkName(), error.message);
}

void BannerAds::Opened() {
  isAdLoaded = true;
  Trace("HandleAdOpened event received");
  OnAdOpened->Raise(GetAdNetwork());
  QivFirebaseAnalytics::SendAdOpened(type, adapter->NetworkName());
}

// Only the flag changes: the view remains, IsAdReady turns false, and the next ShowBannerAd that
// is allowed loads a fresh one.
void BannerAds::Closed() {
  isAdLoaded = false;
  Trace("HandleAdClosed event received");
  QivFirebaseAnalytics::SendAdClosed(type, adapter->NetworkName());
}

void BannerAds::Paid(const AdValue& value) {
  // Amounts come in millionths of the currency unit: 2500 micros become 0.0025.
  const float revenue = static_cast<float>(value.micros) / 1000000;
  Trace("HandleAdPaidEvent. CurrencyCode :" + value.currency + " Value:" + Format("{0}", revenue));
  OnAdRevenuePaidEvent->Raise(adapter->NetworkName(), revenue, EnumName(value.precision));
}

void BannerAds::Clicked() {
  Trace(adapter->NetworkName() + " HandleAdClicked event received");
  OnAdClicked->Raise(GetAdNetwork());
  QivFirebaseAnalytics::SendAdClicked(type, adapter->NetworkName());
}
