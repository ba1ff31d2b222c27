/*
 * Simulates the loading, showing and paying of ads, with outcomes set by the service's public
 * fields. A full-screen ad goes from Show through Play to End, and its listeners hear Opened,
 * ImpressionRecorded, Paid and Closed, or just FailedToShow. A banner passes the same WhyNotLoaded
 * check and then draws its strip on the main thread. Waits that concern an ad or banner hold a
 * shared pointer to it.
 */
#include "services/ads/LocalAds.h"

#include "engine/app/App.h"
#include "engine/base/Threads.h"
#include "engine/net/Reachability.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Cover.h"
#include "engine/ui/Overlay.h"

STAND_IN(Ads, LocalAds);

using engine::Overlay;

namespace {

constexpr float interstitialSeconds = 5;
constexpr float videoSeconds = 8;

}  // namespace

class LocalFullScreenAd : public FullScreenAd, public std::enable_shared_from_this<LocalFullScreenAd> {
 public:
  LocalFullScreenAd(LocalAds& service, AdFormat format) : service(service), format(format) {}
  bool CanShow() const override { return !isUsed; }
  void Show(Action<> onReward) override {
    // CanShow turns false before the ad opens and stays so even if showError stops it, so another
    // showing needs another Load.
    isUsed = true;
    service.hasReward = static_cast<bool>(onReward);
    service.Show(shared_from_this(), format, onReward);
  }
  void Destroy() override { isUsed = true; }

 private:
  LocalAds& service;
  const AdFormat format;
  bool isUsed = false;
};

class LocalBanner : public BannerView, public std::enable_shared_from_this<LocalBanner> {
 public:
  explicit LocalBanner(LocalAds& service) : service(service) {}

  void Load() override {
    service.Begin("LoadBanner", 1, [self = shared_from_this()] { self->EndLoad(); });
  }
  void Show() override { SetHidden(false); }
  void Hide() override { SetHidden(true); }
  void MoveToBottom() override {}  // it is always there
  void Destroy() override {
    service.Record("DestroyBanner");
    isDestroyed = true;
    // There is no strip until Appear has run. A Destroy that comes earlier works through
    // isDestroyed, which keeps Appear from drawing.
    if (strip) strip->Destroy();
  }

 private:
  void EndLoad() {
    // A failed load raises LoadFailed alone, with no strip and no payment.
    if (const auto error = service.WhyNotLoaded()) return LoadFailed.Raise(*error);
    adapter = service.adapter;
    Threads::OnMain([self = shared_from_this()] { self->Appear(); });
    Loaded.Raise();
    Paid.Raise(service.value);
  }
  void SetHidden(bool hidden) {
    service.Record(hidden ? "HideBanner" : "ShowBanner");
    isHidden = hidden;
    if (strip) strip->SetActive(!hidden);
  }
  void Appear();
  void Tapped();

  LocalAds& service;
  Ref<GameObject> strip;
  bool isHidden = false;
  bool isDestroyed = false;
};

void LocalBanner::Appear() {
  if (isDestroyed || strip) return;
  const auto width = static_cast<float>(Screen::Width());
  const auto height = static_cast<float>(Screen::Height());
  // The smaller ratio wins. At 1080 by 1920 both give 15, so the strip is 150 high and starts at
  // 1770; at 1440 by 1920 the width would give 20, but the height keeps it at 15.
  const float unit = std::min(width / 72, height / 128);
  const Rect place{0, height - unit * 10, width, unit * 10};
  strip = Overlay::AddBox(Overlay::Root(), place, Overlay::paper, false)->gameObject;
  Overlay::AddText(strip.Get(), {unit * 8, unit, width - unit * 10, unit * 8}, "Pippa's Pies: still warm tonight",
                   unit * 3.6f, Overlay::ink);
  // A strong pointer here would let the button keep its own banner alive. With a weak one, a tap
  // after the banner is gone does nothing.
  Overlay::AddButton(strip.Get(), {unit, unit * 3, unit * 6, unit * 4}, "Ad", unit * 3)
      ->onClick.Add([self = weak_from_this()] {
        if (const auto banner = self.lock()) banner->Tapped();
      });
  // Hide may have come before there was a strip; SetHidden remembered it, and it takes effect
  // here.
  strip->SetActive(!isHidden);
}

void LocalBanner::Tapped() {
  Clicked.Raise();
  Opened.Raise();
  // This pointer is strong, so Closed is still raised if the owner drops the banner while the
  // cover shows.
  const auto back = [self = shared_from_this()](int) { self->Closed.Raise(); };
  Cover::Show({"Pippa's Pies", "Nobody has baked them yet.", {"Back to the game"}}, back);
}

void LocalAds::OpenInspector(std::function<void(const std::string&)> onClosed) {
  Record("OpenInspector");
  const std::string counts =
      std::to_string(Calls("Load").size()) + " ads were asked for, " + std::to_string(Calls("Show").size()) + " shown.";
  Cover::Show({"Ad inspector", counts, {"Close"}}, [onClosed](int) { onClosed({}); });
}

void LocalAds::Start(const Settings& settings, Started onStarted) {
  Record("Start", settings.eventsOnMainThread, settings.pausesAppInBackground, settings.isForChildren);
  // The field is read when the wait ends, not when Start is called, so a change made meanwhile
  // still counts.
  Begin("Start", 0.5, [=, this] { onStarted(adapters); });
}

std::optional<AdError> LocalAds::WhyNotLoaded() const {
  if (loadError) return loadError;
  if (Reachability::Get() == NetworkKind::None) return AdError{2, "There is no network.", {}};
  return std::nullopt;
}

void LocalAds::Load(AdFormat format, const std::string& unitId, LoadDone onDone) {
  Record("Load", format, unitId);
  Begin("Load", 1.5, [=, this] {
    if (const auto error = WhyNotLoaded()) return onDone(nullptr, error);
    const auto ad = MakeShared<LocalFullScreenAd>(*this, format);
    ad->adapter = adapter;
    onDone(ad, std::nullopt);
  });
}

Shared<BannerView> LocalAds::MakeBanner(const std::string& unitId) {
  Record("MakeBanner", unitId);
  return MakeShared<LocalBanner>(*this);
}

// The game goes on until the ad covers it.
void LocalAds::Show(const Shared<FullScreenAd>& ad, AdFormat format, const Action<>& onReward) {
  Record("Show", format);
  Begin("Open", 0.5, [=, this] {
    // Neither Opened nor Closed follows a failure, and there is no reward.
    if (showError) return ad->FailedToShow.Raise(*showError);
    ad->Opened.Raise();
    // Play and End get a callable in any case, so a missing onReward is caught here and no reward
    // is recorded for it.
    Play(ad, format, [=, this] {
      if (!onReward) return;
      Record("Reward", format);
      onReward();
    });
  });
}

void LocalAds::Play(const Shared<FullScreenAd>& ad, AdFormat format, const Action<>& onReward) {
  if (App::HasWindow()) {
    const bool isVideo = format == AdFormat::RewardedVideo;
    // Only a countdown that has run out counts as watched.
    Cover::Show({.title = isVideo ? "Pippa's Pies: the film" : "Pippa's Pies",
                 .message = hasReward ? "Watch to the end for your reward." : "Still warm when you win.",
                 .buttons = {},
                 .countdown = isVideo ? videoSeconds : interstitialSeconds,
                 .fillsScreen = true},
                [=, this](int button) { End(ad, onReward, button == Cover::timeUp); });
    return;
  }
  Begin("Show", 0, [=, this] {
    Threads::OnMain([=, this] {
      // The game goes through a pause and a resume before it hears that the ad has closed.
      if (pausesGame) {
        App::Pause(App::ACover);
        App::Resume(App::ACover);
      }
      End(ad, onReward, isWatchedToTheEnd);
    });
  });
}

void LocalAds::End(const Shared<FullScreenAd>& ad, const Action<>& onReward, bool isWatched) {
  ad->ImpressionRecorded.Raise();
  ad->Paid.Raise(value);
  // With rewardsLater the reward comes after Closed instead of before it. An ad left early gives
  // none.
  if (isWatched && !rewardsLater) onReward();
  ad->Closed.Raise();
  if (isWatched && rewardsLater) Begin("Reward", 0, [=] { onReward(); });
}
