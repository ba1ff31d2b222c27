#pragma once

#include <optional>

#include "core/QivSingleton.h"
#include "services/config/RemoteConfig.h"

// Brings the remote settings up to date: once when the services have started, and again when the player comes back to
// the game an hour or more later.
class QivFireConfigManager : public QivSingleton<QivFireConfigManager> {
 public:
  static constexpr const char* EVENT_FETCH_CONFIG_KEY = "QivFireConfigManager.EVENT_FETCH_CONFIG_KEY";
  static constexpr float EVENT_FETCH_CONFIG_FAIL_HOURS = 1;
  static constexpr float EVENT_FETCH_CONFIG_HOURS = 6;

  // New values have been activated. They can be read a moment later.
  static inline Static<Event<>> ConfigUpdated;

  void Initialize();
  void FetchDataAsync();
  void QivFireConfigFetched();
  void RefreshPause() override;

 private:
  void ActOn(const RemoteConfig::FetchInfo& fetch);
  void Activated(const RemoteConfig::Outcome& outcome);

  std::optional<RemoteConfig::Outcome> fetchTask;  // how the last fetch ended; none while one runs
};
