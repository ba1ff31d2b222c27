/*
 * Turns each social event or purchase into a recorded call with its arguments, so that whoever
 * reads the calls can see what was logged.
 */
#pragma once

#include "services/StandIn.h"
#include "services/analytics/SocialEvents.h"

class LocalSocialEvents : public SocialEvents, public StandIn {
 public:
  LocalSocialEvents() : StandIn("SocialEvents") {}
  void LogEvent(const std::string& name) override { Record("LogEvent", name); }
  void LogPurchase(double amount, const std::string& currency,
                   const Dictionary<std::string, std::string>& parameters) override {
    Record("LogPurchase", amount, currency, parameters);
  }
};
