#pragma once

#include <functional>
#include <string>

// The services that come from one maker and start together: events, crash reports, remote settings, push messages and
// accounts.
class ServiceSuite {
 public:
  enum class Status { Available, Missing, Outdated, Disabled, Forbidden, Unknown };

  virtual ~ServiceSuite() = default;
  // Looks for what the suite needs on this device and mends what it can. The answer may come on another thread.
  virtual void CheckAndFix(std::function<void(Status)> done) = 0;
  virtual std::string AppName() const = 0;
};
