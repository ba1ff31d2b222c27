/*
 * Records each event as its name and one JSON object made of its parameters.
 */
#include "services/analytics/LocalEventCollector.h"

STAND_IN(EventCollector, LocalEventCollector);

Json ParametersAsJson(const std::vector<EventParameter>& parameters) {
  Json::Members values;
  values.reserve(parameters.size());
  for (const EventParameter& parameter : parameters) {
    // The visit converts whichever type is held, and appending keeps the order and repeated names.
    values.emplace_back(parameter.name, std::visit([](const auto& value) { return Json(value); }, parameter.value));
  }
  return values;
}

void LocalEventCollector::LogEvent(const std::string& name, const std::vector<EventParameter>& parameters) {
  Record("LogEvent", name, ParametersAsJson(parameters));
}
