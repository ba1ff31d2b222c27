/*
 * Makes the local services and servers answer late, wrongly or not at all, and notes which states
 * of the game last too long. `Begin` hands one `Pace` to the services and puts it between the
 * requests and answers of the local servers, then sets up a new `Watch`. A service's request gets
 * its waiting time from `SecondsFor`, and its outcome is drawn there or in `BeforeAnswer`. `Look`
 * then judges the game's flags by the time played outside covers. `Pace` outlives restarts of the
 * game, so its luck goes on instead of beginning again.
 */
#include "SlowServices.h"

#include <array>
#include <cmath>
#include <map>
#include <mutex>
#include <random>
#include <set>

#include "backend/Qivas.h"
#include "engine/ui/Cover.h"
#include "engine/world/Task.h"
#include "engine/world/Time.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/ads/InterstitialAds.h"
#include "monetization/ads/RewardedVideoAds.h"
#include "monetization/store/BillingManager.h"
#include "services/accounts/LocalAuthentication.h"
#include "services/accounts/LocalCloudIdentity.h"
#include "services/accounts/LocalSocialNetwork.h"
#include "services/ads/LocalAdConsent.h"
#include "services/ads/LocalAds.h"
#include "services/backend/LocalBackend.h"
#include "services/store/LocalStore.h"
#include "services/web/LocalWebServers.h"

namespace {

constexpr int oneFails = 10, oneIsSilent = 50;  // one in so many

class Chance {
 public:
  explicit Chance(unsigned seed) : engine(seed) {}
  int Below(int end) { return static_cast<int>(engine() % static_cast<unsigned>(end)); }
  // The product is a double before it is divided, so no fraction is cut off. `most` itself is not
  // reached: Between(5, 30) gives 5 to 29.975 in steps of 0.025.
  double Between(double least, double most) { return least + (most - least) * Below(1000) / 1000; }
  bool Fails() { return Below(oneFails) == 0; }
  bool IsSilent() { return Below(oneIsSilent) == 0; }
  // Most answers are short, a few long.
  double Wait() { return Between(0.3, Below(3) < 2 ? 3 : 30); }

 private:
  std::mt19937 engine;
};

// Both times count from the request, so the countdown is what remains: with 0.02 and 12 the cover
// appears after 0.02 s and counts down 11.98 s.
Task<> CoverLater(double delay, double seconds) {
  co_await RealSeconds(delay);
  Cover::Show({.title = "An ad, the store or a login",
               .message = "",
               .buttons = {},
               .countdown = static_cast<float>(seconds - delay)},
              {});
}

}  // namespace

class SlowServices::Pace : public ServicePace {
 public:
  explicit Pace(unsigned seed) : seed(seed), chance(seed) {}

  double SecondsFor(const std::string& service, const std::string& request) override {
    const std::lock_guard lock(guard);
    SpoilNext(service);
    const std::string name = service + "." + request;
    if (name == "Ads.Open") return chance.Between(0.1, 2);
    if (name == "Ads.Reward") return chance.Between(0, 0.8);
    if (name == "Store.Deliver") return chance.Between(0.1, 3);
    if (name == "Ads.Show") return Covered(0.02, chance.Between(5, 30));
    // Until its window comes, the player can go on.
    if (windows.contains(name)) return Covered(chance.Between(0.02, 0.7), 1 + chance.Wait());
    // Only requests without a cover may stay unanswered, since a cover's countdown needs an end.
    // It also stays above zero: a window opens before 0.7 s and its answer takes at least 1.3 s.
    return chance.IsSilent() ? INFINITY : chance.Wait();
  }

  void BeforeAnswer(const std::string& service, const std::string&) override {
    const std::lock_guard lock(guard);
    // Drawn once for each call, whatever the service. The branches write the good outcome as well
    // as the bad one, so a failure does not linger into the next answer.
    const bool fails = chance.Fails();
    if (service == "Ads") {
      const auto ads = Service<Ads>::As<LocalAds>();
      ads->loadError = fails ? std::optional(AdError{2, "There is no network.", {}}) : std::nullopt;
      ads->showError = fails ? std::optional(AdError{3, "The ad is too old.", {}}) : std::nullopt;
      ads->isWatchedToTheEnd = !fails;
      ads->rewardsLater = chance.Below(3) == 0;
    } else if (service == "AdConsent") {
      Service<AdConsent>::As<LocalAdConsent>()->updateError =
          fails ? std::optional<std::string>("There is no network.") : std::nullopt;
    } else if (service == "Store") {
      using Payment = LocalStore::Payment;
      const auto store = Service<Store>::As<LocalStore>();
      store->settings.isReachable = !fails;
      // The second draw is made only after a failure, so cancelled and declined payments come up
      // about once in 20 answers each.
      store->settings.payment = !fails ? Payment::Paid : chance.Below(2) ? Payment::Cancelled : Payment::Declined;
    }
  }

  // Servers answer on threads of their own, so their luck follows from what is asked and how often.
  LocalReply PassOn(const LocalRequest& request, const std::function<LocalReply()>& answer) {
    unsigned time = 0;
    {
      const std::lock_guard lock(guard);
      // The lock covers only the count. Held during `answer`, it would make the other server
      // threads and the services wait for that work.
      time = ++asked[request.path];
    }
    // A generator for each request keeps the luck independent of the order in which threads ask
    // for different paths. The count gives a repeated request other luck: the third one for a path
    // adds 93 to the seed.
    Chance luck(seed * 7919 + static_cast<unsigned>(std::hash<std::string>()(request.path) % 100000) + time * 31);
    constexpr double forEver = 300;  // nobody waits so long
    if (luck.IsSilent()) return {.delay = forEver};
    const double wait = luck.Wait();
    // One case in 30 each for the 503 and the foreign page. Both return before `answer` runs, so
    // the server does none of the work, unlike with a reply that breaks off below.
    switch (luck.Below(oneFails * 3)) {
      case 0:
        return {.status = 503, .delay = wait};
      case 1:
        return {.body = "<html>Hotel Wifi</html>", .delay = wait};
      default:
        break;
    }
    LocalReply reply = answer();
    reply.delay = wait;
    reply.breaksOff = luck.Below(oneFails * 3) == 0;  // the work was done, and its answer is lost
    return reply;
  }

 private:
  // Returns `seconds` unchanged, so that the answer falls due when the cover's countdown ends.
  double Covered(double delay, double seconds) {
    StartFreeTask(CoverLater(delay, seconds));
    return seconds;
  }

  // These read what they will answer when they are asked.
  void SpoilNext(const std::string& service) {
    // The caller holds `guard`. A failure is queued only if the queue is empty, so outcomes
    // prepared elsewhere keep their turn and failures do not pile up.
    if (service == "Authentication") {
      auto& next = Service<Authentication>::As<LocalAuthentication>()->nextOutcomes;
      if (next.empty() && chance.Fails()) next.push_back({.error = AuthError::Unreachable});
    } else if (service == "CloudIdentity") {
      auto& next = Service<CloudIdentity>::As<LocalCloudIdentity>()->nextAnswers;
      if (next.empty() && chance.Fails()) next.push_back({CloudIdentity::Failure::Client, "There is no network."});
    } else if (service == "SocialNetwork") {
      auto& next = Service<SocialNetwork>::As<LocalSocialNetwork>()->nextReplies;
      if (next.empty() && chance.Fails()) next.push_back({.error = "There is no network."});
    }
  }

  static inline const std::set<std::string> windows{"Store.Purchase", "SocialNetwork.LogIn", "SocialNetwork.ShareLink",
                                                    "SocialNetwork.AppRequest"};
  // Constant, so `PassOn` may read it without the lock.
  const unsigned seed;
  // Protects `chance` and `asked`, as server threads come in besides the services.
  std::mutex guard;
  Chance chance;
  std::map<std::string, unsigned> asked;
};

class SlowServices::Watch {
 public:
  Watch() {
    AdvManager::OnRewardedVideoAdSeen->Add([this] { paidVideos++; });
  }

  void Look() {
    if (Cover::IsOpen() || !AdvManager::HasInstance()) return;
    // Adds one step for each call, so `Look` has to run once a step for the patience to be in
    // seconds of play.
    played += Time::step;
    for (Doubt& doubt : doubts) {
      if (!doubt.IsSet(*this)) {
        // While all is well the start moves along with `played`. Once the condition holds it
        // stands still: with a start of 40 and a patience of 5, the fault is noted as soon as
        // `played` exceeds 45.
        doubt.since = played;
      } else if (played > doubt.since + doubt.patience) {
        faults += std::string(doubt.fault) + "\n";
        // Keeps a lasting fault from being noted at every further step. When the condition clears,
        // the start is set anew and the same fault can be found again.
        doubt.since = INFINITY;
      }
    }
  }

  std::string faults;

 private:
  // What may be so for some seconds of play only.
  struct Doubt {
    const char* fault;
    double patience;
    bool (*IsSet)(const Watch&);
    double since = 0;
  };

  static int WatchedVideos() {
    const auto rewards = Service<Ads>::As<LocalAds>()->Calls("Reward");
    return static_cast<int>(
        std::ranges::count(rewards, "Reward(\"RewardedVideo\")", [](const auto& call) { return call.ToText(); }));
  }

  double played = 0;
  int paidVideos = 0;
  // The size must match the entries: a missing one would leave a null `IsSet`, which `Look` would
  // call.
  std::array<Doubt, 6> doubts{{
      {"a video was watched and not paid", 5, [](const Watch& self) { return WatchedVideos() > self.paidVideos; }},
      {"a video is in progress although none runs", 10,
       [](const Watch&) { return AdvManager::Instance()->isAdRequestInProgress; }},
      // The game asks again each minute, and two answers in a row may stay out.
      {"a video is loading for ever", 200, [](const Watch&) -> bool { return *RewardedVideoAds::isAdLoading; }},
      {"an ad is loading for ever", 200, [](const Watch&) -> bool { return *InterstitialAds::isAdLoading; }},
      {"the backend is not there", 200, [](const Watch&) { return !Qivas::IsInitialized(); }},
      {"a purchase is in progress for ever", 10,
       [](const Watch&) { return BillingManager::HasInstance() && BillingManager::Instance()->IsProcessing; }},
  }};
};

SlowServices::SlowServices(unsigned seed) : pace(std::make_shared<Pace>(seed)) {}

void SlowServices::Begin() {
  StandIn::SetPace(pace);
  // Holds its own share of `pace`, which therefore lives as long as a server keeps this function.
  const auto way = [pace = pace](const auto& request, const auto& answer) { return pace->PassOn(request, answer); };
  if (const auto backend = Service<Backend>::As<LocalBackend>()) backend->server.PutBetween(way);
  if (const auto servers = Service<WebServers>::As<LocalWebServers>()) servers->server.PutBetween(way);
  Service<Ads>::As<LocalAds>()->pausesGame = false;  // the cover does
  // Faults not yet taken must be moved out before the old `Watch` is replaced, or a restart would
  // lose them.
  std::string kept = watch ? std::move(watch->faults) : "";
  watch = std::make_shared<Watch>();
  watch->faults = std::move(kept);
}

// This and `TakeFaults` need an earlier `Begin`, because `watch` is null until then.
void SlowServices::Look() { watch->Look(); }
std::string SlowServices::TakeFaults() { return std::exchange(watch->faults, {}); }
