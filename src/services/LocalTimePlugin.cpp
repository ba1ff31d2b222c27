/*
 * Lets Service<TimePlugin> make a LocalTimePlugin when it is first asked for.
 */
#include "services/LocalTimePlugin.h"

STAND_IN(TimePlugin, LocalTimePlugin);
