#include "services/time/LocalTimePlugin.h"

STAND_IN(TimePlugin, LocalTimePlugin);
