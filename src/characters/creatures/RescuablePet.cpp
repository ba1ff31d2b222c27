/*
 * Lists the pet's template fields; it adds no behaviour.
 */
#include "characters/creatures/RescuablePet.h"

COMPONENT(RescuablePet, Component) { FIELDS(me, faceFlyDirection, flyAwayBird); }
