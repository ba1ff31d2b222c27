#pragma once

#include <functional>
#include <string>

// What the phone's own system knows about itself and the apps on it.
class Phone {
 public:
  struct AdvertisingId {
    std::string id;
    bool isTrackingEnabled = false;
    std::string error;  // empty when there is an id
  };

  virtual ~Phone() = default;
  // False where the device knows no such identifier; else the answer comes later, on the main thread.
  virtual bool RequestAdvertisingId(std::function<void(const AdvertisingId&)> answer) = 0;
  virtual std::string AndroidId() = 0;
  // Whether the system tells something about the package. Throws std::runtime_error for one that isn't installed.
  virtual bool HasPackageInfo(const std::string& packageName) = 0;
  // What the tapped message said that has started the game; empty when the player opened it by itself.
  virtual Dictionary<std::string, std::string> LaunchExtras() = 0;
};
