#pragma once

// What Facebook learns of the player's progress and purchases.
class SocialEvents {
 public:
  virtual ~SocialEvents() = default;
  virtual void LogEvent(const std::string& name) = 0;
  virtual void LogPurchase(double amount, const std::string& currency,
                           const Dictionary<std::string, std::string>& parameters) = 0;
};
