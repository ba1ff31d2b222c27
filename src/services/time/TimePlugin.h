#pragma once

#include <cstdint>

// A clock inside the phone that its owner can't set.
class TimePlugin {
 public:
  virtual ~TimePlugin() = default;
  virtual void SessionStart() = 0;
  virtual void SessionEnd() = 0;
  // Whole seconds by which the device's clock is ahead of it.
  virtual int64_t TimestampOffset() = 0;
};
