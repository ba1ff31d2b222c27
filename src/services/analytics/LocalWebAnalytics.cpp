/*
 * Recalls the client id, or makes a random one and remembers it for later runs.
 */
#include "services/analytics/LocalWebAnalytics.h"

#include "engine/base/Random.h"

STAND_IN(WebAnalytics, LocalWebAnalytics);

LocalWebAnalytics::LocalWebAnalytics() : StandIn("WebAnalytics") {
  Recall(known);
  if (!known.clientId.empty()) return;
  known.clientId = Random::Guid();
  Remember(known);
}
