#pragma once

#include "services/StandIn.h"
#include "services/time/TimePlugin.h"

// It agrees with the device's clock unless told otherwise.
class LocalTimePlugin : public TimePlugin, public StandIn {
 public:
  LocalTimePlugin() : StandIn("TimePlugin") {}
  void SessionStart() override { Record("SessionStart"); }
  void SessionEnd() override { Record("SessionEnd"); }
  int64_t TimestampOffset() override { return offset; }

  int64_t offset = 0;
};
