/*
 * Gives the device's clock minus that of the local web servers in whole seconds, or 0 without
 * those servers, unless `offset` is set.
 */
#include "services/time/LocalTimePlugin.h"

#include "services/web/LocalWebServers.h"

STAND_IN(TimePlugin, LocalTimePlugin);

int64_t LocalTimePlugin::TimestampOffset() {
  if (offset) return *offset;
  const auto web = Service<WebServers>::As<LocalWebServers>();
  return web ? static_cast<int64_t>((DateTime::UtcNow() - web->Now()).TotalSeconds()) : 0;
}
