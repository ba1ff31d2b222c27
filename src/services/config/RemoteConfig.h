#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <variant>

#include "engine/base/Lists.h"
#include "engine/culture/DateTime.h"

// A setting that the makers may change for all devices without a new release.
using RemoteValue = std::variant<bool, int64_t, std::string>;

// The service that keeps such settings. What it fetches counts only once it is activated, and then also after a
// restart.
class RemoteConfig {
 public:
  enum class End { Completed, Canceled, Failed };
  struct Outcome {
    End end = End::Completed;
    std::string error = {};
  };
  using Ended = std::function<void(const Outcome&)>;  // on any thread

  enum class FetchStatus { Success = 0, Failure = 1, Pending = 2 };
  enum class FetchFailure { Invalid = 0, Throttled = 1, Error = 2 };
  struct FetchInfo {
    FetchStatus status = FetchStatus::Pending;
    FetchFailure failure = FetchFailure::Invalid;
    DateTime throttledUntil = {};
  };

  virtual ~RemoteConfig() = default;
  virtual void SetDefaults(Dictionary<std::string, RemoteValue> defaults, Ended ended) = 0;
  // Asks the server, however fresh the last answer is.
  virtual void Fetch(Ended ended) = 0;
  virtual void Activate(Ended ended) = 0;
  virtual FetchInfo LastFetch() const = 0;
  // The activated value as text, else the default, else nothing. Safe from any thread.
  virtual std::string Value(const std::string& key) const = 0;
};
