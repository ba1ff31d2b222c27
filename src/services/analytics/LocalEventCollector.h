#pragma once

#include "services/StandIn.h"
#include "services/analytics/EventCollector.h"

// The names with their values, in order.
Json ParametersAsJson(const std::vector<EventParameter>& parameters);

// Keeps the events in its list of calls: LogEvent("Button",{"Name":"Play","Category":"Map"}).
class LocalEventCollector : public EventCollector, public StandIn {
 public:
  LocalEventCollector() : StandIn("EventCollector") {}
  void LogEvent(const std::string& name, const std::vector<EventParameter>& parameters) override;
  void SetUserProperty(const std::string& name, const std::string& value) override {
    Record("SetUserProperty", name, value);
  }
  void SetUserId(const std::string& id) override { Record("SetUserId", id); }
  void SetCollection(bool on) override { Record("SetCollection", on); }
};
