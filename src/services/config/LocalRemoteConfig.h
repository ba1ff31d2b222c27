#pragma once

#include <mutex>

#include "engine/world/Task.h"
#include "services/StandIn.h"
#include "services/config/RemoteConfig.h"

// Fetches content/web/data/blossara/remote-config.json from the data site: its members are the settings, and whoever
// edits the file changes them for all players. An answer with status 429 tells the game to come back in an hour.
class LocalRemoteConfig : public RemoteConfig, public StandIn {
 public:
  static constexpr const char* PATH = "/blossara/remote-config.json";

  LocalRemoteConfig();
  void SetDefaults(Dictionary<std::string, RemoteValue> defaults, Ended ended) override;
  void Fetch(Ended ended) override;
  void Activate(Ended ended) override;
  FetchInfo LastFetch() const override;
  std::string Value(const std::string& key) const override;

  // Other than completed, the device breaks off whatever is asked for.
  Outcome breaksOff;

 private:
  using Texts = Dictionary<std::string, std::string>;
  struct Kept {
    Texts fetched;
    Texts active;
    static void Describe(Members<Kept>& members);
  };

  static Task<> Ask(std::shared_ptr<LocalRemoteConfig> self, Ended ended);
  Outcome TakeAnswer(const class WebRequest& request);

  mutable std::mutex guard;  // of all below
  Texts defaults;
  Kept kept;
  FetchInfo info;
};
