#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Lists.h"

enum class AdFormat { Interstitial, RewardedVideo };

// How well it is known what an ad has earned.
enum class AdPrecision { Unknown, Estimated, PublisherProvided, Precise };

struct AdValue {
  int64_t micros = 0;
  std::string currency;
  AdPrecision precision = AdPrecision::Unknown;
};

// Why an ad didn't load or show. A load that fails with code 0 was answered by something else than the ad service.
struct AdError {
  int code = 0;
  std::string message;
  std::optional<std::string> adapter;  // the class through which the answer came, when it is known
};

// An ad that covers the game. It is shown once.
class FullScreenAd {
 public:
  virtual ~FullScreenAd() = default;
  virtual bool CanShow() const = 0;
  // The reward is for videos that were watched; it may come up to a second after the end.
  virtual void Show(Action<> onReward) = 0;
  virtual void Destroy() = 0;

  std::optional<std::string> adapter;
  Event<const AdValue&> Paid;
  Event<> ImpressionRecorded;
  Event<> Clicked;
  Event<> Opened;
  Event<> Closed;
  Event<const AdError&> FailedToShow;
};

// A strip at the lower edge of the screen, as wide as that. It is there as soon as it is loaded.
class BannerView {
 public:
  virtual ~BannerView() = default;
  virtual void Load() = 0;
  virtual void Show() = 0;
  virtual void Hide() = 0;
  virtual void MoveToBottom() = 0;
  virtual void Destroy() = 0;

  std::optional<std::string> adapter;
  Event<> Loaded;
  Event<const AdError&> LoadFailed;
  Event<> Opened;  // what is behind the banner, after a tap on it
  Event<> Closed;
  Event<const AdValue&> Paid;
  Event<> Clicked;
};

// The mobile-ads service with the networks that it asks. Loads may be answered on any thread.
class Ads {
 public:
  struct Settings {
    bool eventsOnMainThread = false;
    bool pausesAppInBackground = false;      // iOS
    std::optional<bool> isForChildren = {};  // none leaves it to the service
  };
  struct Adapter {
    std::string name;
    bool isReady = true;
    std::string description;
  };
  using Started = std::function<void(const std::optional<List<Adapter>>& adapters)>;  // none when it failed
  using LoadDone = std::function<void(const Shared<FullScreenAd>& ad, const std::optional<AdError>& error)>;

  virtual ~Ads() = default;
  virtual void Start(const Settings& settings, Started onStarted) = 0;
  virtual void SetMuted(bool muted) = 0;
  virtual void Load(AdFormat format, const std::string& unitId, LoadDone onDone) = 0;
  virtual Shared<BannerView> MakeBanner(const std::string& unitId) = 0;
  // The service's own window for testers. The error is empty when there was none.
  virtual void OpenInspector(std::function<void(const std::string& error)> onClosed) = 0;
};
