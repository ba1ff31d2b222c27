/*
 * Fetches a JSON object of settings from the web and answers lookups from the activated values,
 * then from the defaults. A fetch replaces only kept.fetched; Activate copies that to kept.active,
 * which Value reads first. New settings therefore count once Fetch has ended and Activate has run
 * after it. The mutex covers the values and the fetch info, and is released before a caller's
 * callback runs.
 */
#include "services/config/LocalRemoteConfig.h"

#include "engine/culture/Culture.h"
#include "engine/net/WebRequest.h"
#include "services/web/WebServers.h"

STAND_IN(RemoteConfig, LocalRemoteConfig);

namespace {

constexpr int tooManyRequests = 429;

std::string TextOf(const Json& value) { return value.IsText() ? value.AsText() : value.ToText(); }

}  // namespace

void LocalRemoteConfig::Kept::Describe(Members<Kept>& members) {
  members("fetched", &Kept::fetched);
  members("active", &Kept::active);
}

LocalRemoteConfig::LocalRemoteConfig() : StandIn("RemoteConfig") { Recall(kept); }

void LocalRemoteConfig::SetDefaults(Dictionary<std::string, RemoteValue> values, Ended ended) {
  Record("SetDefaults", values.Count());
  Begin("SetDefaults", 0.1, [=, this] {
    {
      // The lock ends with this block, so that the callback can call Value, which takes the same
      // non-recursive mutex.
      const std::lock_guard lock(guard);
      for (const auto& [key, value] : values) {
        defaults.Set(key, std::visit([](const auto& held) { return Format("{0}", held); }, value));
      }
    }
    ended(breaksOff);
  });
}

void LocalRemoteConfig::Fetch(Ended ended) {
  Record("Fetch");
  {
    const std::lock_guard lock(guard);
    // Back to Pending, so that LastFetch doesn't show the previous result while the new request
    // runs.
    info = {};
  }
  // The task gets a shared pointer to this object, which keeps it alive until the answer has been
  // taken.
  StartFreeTask(Ask(std::static_pointer_cast<LocalRemoteConfig>(shared_from_this()), std::move(ended)));
}

Task<> LocalRemoteConfig::Ask(std::shared_ptr<LocalRemoteConfig> self, Ended ended) {
  WebRequest request({.url = Service<WebServers>::Get()->DataSite() + PATH, .timeOut = 60});
  co_await request;
  const Outcome outcome = self->TakeAnswer(request);
  self->Begin("Fetch", 0, [=] { ended(outcome); });
}

RemoteConfig::Outcome LocalRemoteConfig::TakeAnswer(const WebRequest& request) {
  const std::lock_guard lock(guard);
  // Failure is set first, so that each early return below leaves it standing.
  info = {FetchStatus::Failure, FetchFailure::Error, {}};
  if (breaksOff.end != End::Completed) return breaksOff;
  if (request.Status() == tooManyRequests) {
    // An answer at 10:00 UTC gives a throttledUntil of 11:00 UTC.
    info = {FetchStatus::Failure, FetchFailure::Throttled, DateTime::UtcNow().AddHours(1)};
  }
  if (!request.IsSuccess()) return {End::Failed, request.Error()};
  try {
    const Json answer = Json::Parse(request.Body());
    // Filled aside, so that an error halfway through leaves the earlier fetched values whole.
    Texts fetched;
    for (const auto& [key, value] : answer.Entries()) fetched.Set(key, TextOf(value));
    kept.fetched = std::move(fetched);
  } catch (const JsonError& error) {
    return {End::Failed, error.what()};
  }
  Remember(kept);
  info = {FetchStatus::Success, FetchFailure::Invalid, {}};
  return {};
}

void LocalRemoteConfig::Activate(Ended ended) {
  Record("Activate");
  Begin("Activate", 0.1, [=, this] {
    if (breaksOff.end == End::Completed) {
      const std::lock_guard lock(guard);
      // A copy, so that activating again without a new fetch gives the same values.
      kept.active = kept.fetched;
      Remember(kept);
    }
    ended(breaksOff);
  });
}

RemoteConfig::FetchInfo LocalRemoteConfig::LastFetch() const {
  const std::lock_guard lock(guard);
  return info;
}

std::string LocalRemoteConfig::Value(const std::string& key) const {
  const std::lock_guard lock(guard);
  const std::string* active = kept.active.Find(key);
  // The pointer decides, not the text: an activated value that is empty still goes before the
  // default.
  return active ? *active : defaults.Get(key);
}
