/*
 * Brings banners, interstitials and rewarded videos together: it starts the ads service, loads ads
 * ahead, follows a full-screen ad to its end and rates what the player has paid. Init connects the
 * events, and InitAdmob starts the service; until AdmobStarted sets IsInited, nothing is loaded.
 * The Cache methods check the conditions and plan a load, and the Load methods check once more
 * when its time has come. An ad counts as running in its own format and as showing here, and a
 * timer ends both states if no closing is reported.
 */
#include "monetization/ads/AdvManager.h"

#include "analytics/GoalManager.h"
#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseCrashlytics.h"
#include "backend/QivasAPIUserDeviceManager.h"
#include "config/GlobalData.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/device/QivIdentifiers.h"
#include "core/device/QivLowMemoryTrigger.h"
#include "core/helpers/QivStringLib.h"
#include "core/storage/QivPlayerPrefs.h"
#include "core/storage/QivSetting.h"
#include "engine/app/Platform.h"
#include "engine/base/Strings.h"
#include "engine/culture/Culture.h"
#include "engine/records/EnumNames.h"
#include "engine/world/Time.h"
#include "engine/world/Tween.h"
#include "map/QivLoading.h"
#include "monetization/ads/BannerAds.h"
#include "monetization/ads/InterstitialAds.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/ads/UMPManager.h"
#include "monetization/store/BillingManager.h"
#include "services/Asking.h"
#include "services/Services.h"
#include "ui/audio/BgMusicManager.h"

namespace {

constexpr const char* AD_SKIP_COUNTER = "AdvManager.AdSkipCounter";
constexpr const char* NO_ADS_CONFIRMATION_AFTER_PURCHSE = "AdvManager.NoAdsConfirmationAfterPurchase";
constexpr float MAX_ADS_DISABLE_TIME = 600;

void BookRevenue(GoalManager::AdFormat format, const AdPlacement& placement, const std::string& network, double revenue,
                 const std::string& precision) {
  // Only the log uses this name; GoalManager gets the format itself.
  const std::string name = format == GoalManager::AdFormat::Video ? "Rewarded" : EnumName(format);
  QivLog::Warn(Format("{0} Ad : On{0}AdRevenuePaid: adnetwork {1} revenue:{2}", name, network, revenue));
  GoalManager::Instance()->AdPaid(format, network, placement, revenue, precision, "USD");
}

}  // namespace

void AdvManager::Init() {
  QivSingleton::Init();
  AdSkipCounter = QivPlayerPrefs::GetInt(AD_SKIP_COUNTER, 0);
  AdShownCounter = QivPlayerPrefs::GetInt(AD_SHOWN_COUNTER, 0);
  // Counts as if a video had been shown just now.
  lastRewardedShown = static_cast<float>(Time::Real());

  BannerAds::OnAdLoaded->Add([this] { ShowBanner(0); });
  InterstitialAds::OnAdOpened->Add(this, &AdvManager::FullScreenAdOpened);
  InterstitialAds::OnAdClosed->Add(this, &AdvManager::OnInterstitialClosed);
  InterstitialAds::OnAdFailedToShow->Add(this, &AdvManager::OnInterstitialFailedToShow);
  RewardedVideoAds::OnAdOpened->Add(this, &AdvManager::FullScreenAdOpened);
  RewardedVideoAds::OnAdClosed->Add(this, &AdvManager::OnRewardedVideoAdClosed);
  RewardedVideoAds::OnAdFailedToShow->Add(this, &AdvManager::OnRewardedVideoAdFailedToShow);
  using Kind = GoalManager::AdFormat;
  using Text = const std::string&;
  BannerAds::OnAdRevenuePaidEvent->Add([](Text network, double revenue, Text precision) {
    BookRevenue(Kind::Banner, AdPlacement("Game"), network, revenue, precision);
  });
  InterstitialAds::OnAdRevenuePaidEvent->Add([this](Text network, double revenue, Text precision) {
    // The location is read when the revenue is reported, not when the handler is added.
    BookRevenue(Kind::Interstitial, interstitialLastLocation, network, revenue, precision);
  });
  RewardedVideoAds::OnAdRevenuePaidEvent->Add([this](Text network, double revenue, Text precision) {
    BookRevenue(Kind::Video, rewardedVideoLastLocation, network, revenue, precision);
  });
  QivLowMemoryTrigger::OnLowMemoryEvent->Add(this, &AdvManager::DisableInterstitialAndBannerAds);
  BillingManager::OnPurchasedSuccess->AddOnce({this, &AdvManager::OnPurchaseSuccess});
  QivLoading::onSceneChangeRequested->AddOnce(this, &AdvManager::OnSceneChangeRequested);
}

void AdvManager::OnDestroyed() { DestroyBannerAd(); }

void AdvManager::RefreshPause() {
  QivSingleton::RefreshPause();
  QivPlayerPrefs::SetInt(AD_SKIP_COUNTER, AdSkipCounter);
  // Must come before OnInitialized, because CacheVideo gives up while a blocker is noted. So each
  // call here allows a new try.
  IsAnyAdBlocker = false;
  // Asks for a video even if one is ready.
  OnInitialized(true);
  if (!LocalAnalytics::Instance()->IsContinuedSession) RewardedVideoAdCounter = 0;
}

// --- the service

void AdvManager::InitAdmob() {
  if (IsInited) return QivLog::Dbg("Ads SDK is already initialized");
  QivFirebaseCrashlytics::SendLog("Initialize Ads SDK");
  AskUntilAnswered(OnMain(&AdvManager::AdmobStarted), [](const auto& answer) {
    Service<Ads>::Get()->Start({.eventsOnMainThread = true, .pausesAppInBackground = Platform::IsIos()}, answer);
  });
}

void AdvManager::AdmobStarted(const std::optional<List<Ads::Adapter>>& adapters) {
  // The answer may come after the manager is gone.
  if (!HasInstance()) return;
  const auto self = Instance();
  // No list means failure. A list counts as a start even if some adapters in it are not ready;
  // those are only logged.
  self->IsInited = adapters.has_value();
  if (!adapters) return QivLog::Error("Ads SDK could not be initialized");
  for (const Ads::Adapter& adapter : *adapters) {
    if (adapter.isReady) {
      Log::Message("Adapter: " + adapter.name + " is initialized.");
    } else {
      QivLog::Error("Adapter: " + adapter.name + " not ready. Reason :" + adapter.description);
    }
  }
  QivFirebaseCrashlytics::SendLog("Ads SDK are initialized");
  self->StartTask(self->FinishStart());
}

// With the 15 seconds that OnInitialized adds, the first video is asked for about 16 seconds after
// the service has started.
Task<> AdvManager::FinishStart() {
  co_await NextFrame();
  co_await Seconds(1);
  OnInitialized(false);
}

void AdvManager::OnInitialized(bool forceRefresh) {
  // Comes before the check, so it also runs while the ads service hasn't started.
  UMPManager::Initialize();
  if (!IsInited) return;
  // Ads follow the player's setting for music: with music off they are silent too.
  if (QivSetting::HasUserSetting()) SetAppMuted(!QivSetting::Instance()->userSetting->musicOn);
  if (forceRefresh || !RewardedVideoAds::IsAdReady()) CacheVideo(15);
}

void AdvManager::SetAppMuted(bool muted) {
  if (!IsInited) return QivLog::Warn("SetAppMuted should be called only after Init function. Call ignored");
  Service<Ads>::Get()->SetMuted(muted);
}

// --- what is loaded ahead

bool AdvManager::IsAdRunning() { return *InterstitialAds::isAdRunning || *RewardedVideoAds::isAdRunning; }
bool AdvManager::IsAnyAdLoading() const { return *InterstitialAds::isAdLoading || *RewardedVideoAds::isAdLoading; }
bool AdvManager::IsAdOverdue() const {
  constexpr double usual = 3;
  // openingSince is emptied once the ad opens, so only an ad that is still opening after 3 seconds
  // is overdue.
  return IsAdRunning() && openingSince && Time::Real() > *openingSince + usual;
}

std::string AdvManager::InterstitialLoadingError() const { return InterstitialAds::AdLoadingError; }
std::string AdvManager::RewardedLoadingError() const { return RewardedVideoAds::AdLoadingError; }

bool AdvManager::HasInterstitial() {
  if (Platform::IsEditor() || InterstitialAds::IsAdReady()) return true;
  // The question itself plans a load, so a caller who hears no can simply ask again later.
  if (!IsAnyAdLoading()) CacheInterstitial(0);
  return false;
}

bool AdvManager::HasRewardedVideo() {
  if (Platform::IsEditor() || RewardedVideoAds::IsAdReady()) return true;
  if (!IsAnyAdLoading()) CacheVideo(0);
  return false;
}

void AdvManager::CacheInterstitial(float delay) {
  // Low memory stops interstitials here; CacheVideo has no such check.
  if (AreAdsDisabled() || InterstitialAds::IsAdReady() || !UMPManager::CanRequestAds()) return;
  if (!QivFireConfig::ENABLE_INTERSTITIAL_ADS() || IsAnyAdLoading() || *IsAnyAdBlocker) return;
  LoadLater(cacheInterstitial, delay, &AdvManager::LoadInterstitialAd);
}

void AdvManager::CacheVideo(float delay) {
  if (QivSetting::HasUserSetting() && !QivSetting::Instance()->userSetting->rewardedVideo) return;
  const bool isRefused = !UMPManager::CanRequestAds();
  const bool isOff = !QivFireConfig::ENABLE_REWARD_VIDEO_ADS();
  const bool isBlocked = *IsAnyAdBlocker;
  QivLog::Info(Format("{0} : {1} : {2} : {3} : {4}", isRefused, RewardedVideoAds::IsAdReady(), isOff, IsAnyAdLoading(),
                      isBlocked));
  // A video that is ready doesn't stop the load, unlike in CacheInterstitial; OnInitialized relies
  // on this for its forced refresh. Readiness is only logged.
  if (isRefused || isOff || IsAnyAdLoading() || isBlocked) return;
  LoadLater(cacheVideo, delay, &AdvManager::LoadRewardedAd);
}

// The newest wish counts. But those who ask in every step don't put off for ever what is about to begin.
void AdvManager::LoadLater(int& call, float delay, void (AdvManager::*load)()) {
  // A waiting call without delay is left alone, since replacing it in each step would keep it from
  // ever running. A call planned for 15 seconds is replaced by one for 0.
  if (delay <= 0 && Tween::IsRunning(call) && Tween::Duration(call) <= 0) return;
  Tween::Cancel(call);
  call = Tween::Call(delay, {this, load}, gameObject);
}

// While another ad shows or is about to, the wish is kept for when that has gone.
void AdvManager::LoadInterstitialAd() {
  // Asked when the delay is over, because an ad may have opened in the meantime. AdClosed takes up
  // the wish.
  isInterstitialWanted = isAdShowing || IsAdRunning();
  if (isInterstitialWanted) return;
  if (IsInited) return InterstitialAds::LoadAd();
  QivLog::Warn("LoadInterstitialAd shoudl be called only after Init function. Call ignored");
}

void AdvManager::LoadRewardedAd() {
  QivLog::Info("CacheVideo : ");
  // Here the wish is dropped, not kept as for an interstitial.
  if (isAdShowing || IsAdRunning()) return;
  if (IsInited) return RewardedVideoAds::LoadAd();
  QivLog::Warn("LoadRewardedVideo shoudl be called only after Init function. Call ignored");
}

// --- what covers the game

// What is behind a banner doesn't count: the game stands still until the player returns.
void AdvManager::AdOpen() {
  // A second call changes nothing, so that each Mute is matched by one UnMute.
  if (isAdShowing) return;
  if (BgMusicManager::HasInstance()) BgMusicManager::Instance()->Mute();
  isAdShowing = true;
}

void AdvManager::AdClosed() {
  if (!isAdShowing) return;
  if (BgMusicManager::HasInstance()) BgMusicManager::Instance()->UnMute();
  isAdShowing = false;
  // The wish is cleared before the new try, which may set it again if another ad is in the way by
  // then.
  if (std::exchange(isInterstitialWanted, false)) CacheInterstitial(0);
}

void AdvManager::FullScreenAdOpened(AdNetwork network) {
  if (!IsAdRunning()) return;  // told after its end
  AdOpen();
  // Marks the ad as opened. LetGoInTime reads this when its time is up, and the line after starts
  // its count anew.
  openingSince.reset();
  LetGoInTime();
  LastAdNetwork = network;
  AdSkipCounter = 0;
}

// Game time stands still while an ad plays, so this is for one that never opens, or whose end is never told. The latter
// counts as closed. A video that has yet to open lets its screen go on as after a failure, and may still pay; after a
// minute no such ad keeps another away.
void AdvManager::LetGoInTime() {
  constexpr float patience = 10, longest = 60;
  const auto letGo = [this] {
    // An opened ad is given up after 10 seconds of game time. One still opening only releases the
    // waiting screen then and is given up after 50 more, 60 in all.
    if (!openingSince) return Forget();
    // The callback is taken out before it is called, so a later end can't call it a second time.
    if (video) std::exchange(video->adCloseWithoutReward, {})();
    letGoTween = Tween::Call(longest - patience, {this, &AdvManager::Forget}, gameObject);
  };
  // One timer serves both formats, so the earlier count is dropped first.
  Tween::Cancel(letGoTween);
  letGoTween = Tween::Call(patience, letGo, gameObject);
}

void AdvManager::Forget() {
  // The flag falls before the handler runs. An opening reported after this is ignored by
  // FullScreenAdOpened, unless another ad runs by then.
  if (std::exchange(*InterstitialAds::isAdRunning, false)) OnInterstitialClosed();
  if (std::exchange(*RewardedVideoAds::isAdRunning, false)) OnRewardedVideoAdClosed("");
}

// Whatever was bought, the banner goes.
void AdvManager::OnPurchaseSuccess(const std::string&) { HideBanner(); }
void AdvManager::OnSceneChangeRequested(int) { DestroyBannerAd(); }

bool AdvManager::AreAdsDisabled() const {
  return QivFireConfig::DISABLE_ADS_ON_LOW_MEMORY() &&
         QivLowMemoryTrigger::Instance()->IsLowMemory(MAX_ADS_DISABLE_TIME);
}

void AdvManager::DisableInterstitialAndBannerAds() {
  // The memory warning alone isn't enough: with the setting off, ads that are loaded stay.
  if (!AreAdsDisabled()) return;
  DestroyInterstitialAd();
  DestroyBannerAd();
}

std::string AdvManager::GetSecondsRemainingForTest() const {
  const double gap = std::max(QivLowMemoryTrigger::Instance()->GetGapSeconds(), 0.0);
  return Format("LowMemoryGap: [{0}/{1}]", static_cast<int>(gap), MAX_ADS_DISABLE_TIME);
}

// --- the player

bool AdvManager::IsPremiumUser() const { return LocalAnalytics::Instance()->IsPaidUser(); }

// Rates the player from 0 to 1 by money spent or by the backend's tier, whichever gives more. The
// steps run from the highest down, so the first match counts: 6 dollars with tier 0 give 0.5, with
// tier 45 they give 0.9, and 10 dollars give 1. AdvLocationManager shows its ads only at 0.
float AdvManager::GetPremimumFactor() const {
  const int64_t spend = LocalAnalytics::Instance()->GetDollarsInAppPurchase();
  const float tier = GlobalTierValue();
  if (spend > 9 || tier >= 100) return 1;
  if (tier >= 40) return 0.9f;
  if (spend > 4 || tier >= 25) return 0.5f;
  if (spend > 0 || tier >= 5) return 0.2f;
  return tier >= 1 ? 0.1f : 0;
}

bool AdvManager::IsUserHasPurchasedAnything(int level) const {
  return UnlockManager::MaxLevelUnlocked() >= level && LocalAnalytics::Instance()->GetDollarsInAppPurchase() > 0;
}

bool AdvManager::CanShowNoAdsConfirmPopup() const { return !QivPlayerPrefs::HasKey(NO_ADS_CONFIRMATION_AFTER_PURCHSE); }

float AdvManager::GlobalTierValue() {
  // Until the backend has answered, the tier is 0 and GetPremimumFactor goes by the spending
  // alone.
  if (!QivasAPIUserDeviceManager::HasInstance()) return 0;
  const auto purchases = QivasAPIUserDeviceManager::Instance()->lastFetchPurchases;
  return purchases ? purchases->TierValue : 0;
}

AdNetwork AdvManager::GetAdNetwork(const std::string& adapter) {
  static constexpr std::pair<const char*, AdNetwork> networks[] = {
      {"applovin", AdNetwork::Applovin},   {"admob", AdNetwork::Admob},           {"chartboost", AdNetwork::Chartboost},
      {"facebook", AdNetwork::Facebook},   {"ironsource", AdNetwork::Ironsource}, {"vantix", AdNetwork::VantixAds},
      {"mintegral", AdNetwork::Mintegral}, {"vungle", AdNetwork::Vungle},
  };
  // A missing name counts as Admob without an error, while an unknown one is logged first.
  if (adapter.empty()) return AdNetwork::Admob;
  for (const auto& [part, network] : networks) {
    // The order of the table decides if a name holds several parts.
    if (adapter.find(part) != std::string::npos) return network;
  }
  QivLog::Error("Unknown Adapter: " + adapter);
  return AdNetwork::Admob;
}

std::string AdvManager::GetCountryNameOfLength2() {
  std::string unknown = "default";
  const Shared<QivLocale> locale = QivIdentifiers::Instance()->UserLocale;
  if (!locale || locale->CountryCode.empty() || SameIgnoringCase(locale->CountryCode, "Unknown")) return unknown;
  std::string code = locale->CountryCode;
  if (code.size() != 2) code = GlobalData::ISO_MAP().Get(code, code);
  if (code.size() != 2) code = QivStringLib::ConvertToISO2Country(code);
  // What is still not two letters long after both conversions is given up as unknown.
  return code.size() == 2 ? LowerCase(code) : unknown;
}
