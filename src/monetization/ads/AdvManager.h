#pragma once

#include "core/QivSingleton.h"
#include "monetization/ads/AdPlacement.h"
#include "rewards/OwedGifts.h"
#include "services/ads/Ads.h"

// Everything that the game does with ads: who sees which and when, the ones that are loaded ahead, the silence while
// one covers the game, and what they earn. Who has bought something sees no ads but the videos they ask for. Nothing in
// the game calls RefreshBannerAd, FakeVideoAdOpen or FakeAdClose yet.
class AdvManager : public QivSingleton<AdvManager> {
 public:
  static inline Static<Event<>> OnRewardedVideoAdSeen;

  // An ad failed to load in the way in which an ad blocker makes it fail. Nothing more is loaded until the app resumes.
  static inline Static<std::atomic<bool>> IsAnyAdBlocker;

  // Through which the last ad came that covered the game; none from the next try on until that opens.
  static inline Static<AdNetwork> LastAdNetwork;

  bool IsInited = false;               // the ads service has started
  bool isAdRequestInProgress = false;  // a video was started and is not settled yet
  AdPlacement interstitialLastLocation, rewardedVideoLastLocation;
  float lastInterstitialShown = -100;  // the last attempt in real time, whatever it showed
  float lastRewardedShown = 0;
  int RewardedVideoAdCounter = 0;  // started in this session
  int AdSkipCounter = 0;           // attempts without an ad since the last one opened
  int AdShownCounter = 0;          // in the whole life of the game

  // --- the service

  void InitAdmob();
  void SetAppMuted(bool muted);
  bool IsAnyAdLoading() const;
  // One that covers the game was asked for and has neither closed nor failed.
  static bool IsAdRunning();
  // It should have opened some seconds ago.
  bool IsAdOverdue() const;
  std::string RewardedLoadingError() const;

  // --- videos that the player asks for

  // Whether one is ready. If not, it is loaded now.
  bool HasRewardedVideo();
  // The claim runs in the step in which the network reports the reward, and what it returns is owed from then on. A
  // second after the video was closed `show` gets that prize to give it, or the failure comes; this comes at once when
  // there is nothing to play, and after ten seconds when nothing opens. That one may still pay, and then `show` gets
  // the prize after all. A prize whose screen has gone meanwhile is given without it.
  void ShowRewardedVideo(const AdPlacement& location, const OwedGifts::Claim& claim = {},
                         const Action<const OwedGifts::Prize&>& show = {}, const Action<>& failure = {},
                         bool loadAdWithoutDelay = false);
  // For a video that the game shows itself.
  void FakeVideoAdOpen() { AdOpen(); }
  void FakeAdClose();

  // --- ads between screens

  bool HasInterstitial();
  // Never before the call has returned, also with a delay of 0. The callback learns whether an ad was shown.
  void ShowInterstitial(const AdPlacement& location, float delay, const Action<bool>& callback = {});
  void DestroyInterstitialAd();
  static bool HasUserPurchasedSubscription();  // the weekly pass, which keeps banners and interstitials away
  float GetLastAdShownDeltaSec() const;
  void TesterSetAdShownCounter(int count);

  // --- the banner below a level

  bool CanShowBannerAd() const;
  // Hides it when it may not be there.
  void ShowBanner(float delay);
  void HideBanner();
  void DestroyBannerAd();
  void RefreshBannerAd(float gap);

  // --- the player

  bool IsPremiumUser() const;  // has paid
  bool CanShowAds() const { return !IsPremiumUser(); }
  // From 0 for those who never paid to 1.
  float GetPremimumFactor() const;
  // What the player has bought so far, as the backend adds it up; 0 until it has told.
  static float GlobalTierValue();
  // The player's two-letter country in lower case, or "default".
  static std::string GetCountryNameOfLength2();
  // The device once ran short of memory, and that was not just now.
  bool AreAdsDisabled() const;

  // By the class name of the adapter through which the ad came.
  static AdNetwork GetAdNetwork(const std::string& adapter);

  void Init() override;
  void RefreshPause() override;

  // Nothing in the game calls these yet.
  bool IsAdShowing() const { return isAdShowing; }
  std::string InterstitialLoadingError() const;
  static int LastWatchedVideoLevel();
  bool IsBannerAdActive() const;
  bool IsUserHasPurchasedAnything(int level) const;
  bool CanShowNoAdsConfirmPopup() const;
  std::string GetSecondsRemainingForTest() const;

 private:
  void OnDestroyed() override;
  static void AdmobStarted(const std::optional<List<Ads::Adapter>>& adapters);
  Task<> FinishStart();
  void OnInitialized(bool forceRefresh);
  void DisableInterstitialAndBannerAds();
  void OnPurchaseSuccess(const std::string& sku);
  void OnSceneChangeRequested(int scene);

  // What is loaded ahead.
  void CacheInterstitial(float delay);
  void CacheVideo(float delay);
  void LoadLater(int& call, float delay, void (AdvManager::*load)());
  void LoadInterstitialAd();
  void LoadRewardedAd();

  // What covers the game.
  void AdOpen();
  void AdClosed();
  void FullScreenAdOpened(AdNetwork network);
  void LetGoInTime();
  void Forget();

  void OnInterstitialClosed();
  void OnInterstitialFailedToShow(const std::string& error);
  bool ShowInterstitialNow(const AdPlacement& location);
  void ShowInterstitialAd();
  bool ShallConvertToRewarded();
  void ShowVideoInstead(AdPlacement location, const std::string& reason);

  void ShowBannerAd();

  void OnRewardedVideoAdClosed(const std::string& network);
  void OnRewardedVideoAdFailedToShow(const std::string& network, const std::string& error);
  void CheckRewardStatusWithDelay(const std::string& network);
  void Settle(const std::string& network, const AdPlacement& location);
  void SetLastPlayedLevel();

  // One that the player asked for. Its reward holds it, too, since that may come after all else.
  struct Video {
    OwedGifts::Claim claim;
    Action<const OwedGifts::Prize&> show;
    Action<> adCloseWithoutReward;
    OwedGifts::Prize prize;
    bool awardReward = false;
    bool isSettled = false;
  };
  static void OnRewarded(Video& watched);
  static void GivePrize(const Video& watched);

  static constexpr const char* AD_SHOWN_COUNTER = "AdvManager.AdShownCounter";

  bool isAdShowing = false;
  std::optional<double> openingSince;  // in real time, of an ad that will cover the game
  bool interstitialShown = false;      // the next attempt may become a video
  std::shared_ptr<Video> video;        // until it is settled
  bool loadAdWithoutDelay = false;
  int cacheInterstitial = 0, cacheVideo = 0, rewardTween = 0, letGoTween = 0, refreshBanner = 0;  // calls that wait
  bool isInterstitialWanted = false;
};
