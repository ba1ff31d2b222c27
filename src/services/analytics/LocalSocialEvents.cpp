#include "services/analytics/LocalSocialEvents.h"

#include "services/Services.h"

STAND_IN(SocialEvents, LocalSocialEvents);
