#pragma once

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

// One named value of an event.
struct EventParameter {
  std::string name;
  std::variant<std::string, int64_t, double> value;
};

// Collects what happens in the game, and a few properties that describe the player.
class EventCollector {
 public:
  virtual ~EventCollector() = default;
  // Parameters keep their order, and two may have the same name.
  virtual void LogEvent(const std::string& name, const std::vector<EventParameter>& parameters) = 0;
  virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;
  virtual void SetUserId(const std::string& id) = 0;
  virtual void SetCollection(bool on) = 0;
};
