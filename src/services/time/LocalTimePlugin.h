#pragma once

#include <optional>

#include "services/StandIn.h"
#include "services/time/TimePlugin.h"

// It tells the same time as the stand-ins of the time sites, unless told otherwise: 0 is a phone that was restarted.
class LocalTimePlugin : public TimePlugin, public StandIn {
 public:
  LocalTimePlugin() : StandIn("TimePlugin") {}
  void SessionStart() override { Record("SessionStart"); }
  void SessionEnd() override { Record("SessionEnd"); }
  int64_t TimestampOffset() override;

  std::optional<int64_t> offset;
};
