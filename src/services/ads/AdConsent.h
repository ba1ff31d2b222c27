#pragma once

#include <functional>
#include <optional>
#include <string>

// Knows whether players have to be asked before they see ads, asks them, and keeps their answer.
class AdConsent {
 public:
  using Done = std::function<void(const std::optional<std::string>& error)>;

  virtual ~AdConsent() = default;
  virtual void Update(bool isUnderAge, Done onDone) = 0;
  virtual void ShowFormIfRequired(Done onDone) = 0;
  virtual bool CanRequestAds() = 0;
};
