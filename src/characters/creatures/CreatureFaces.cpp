/*
 * Lists the fields of both face templates for the component system.
 */
#include "characters/creatures/CreatureFaces.h"

COMPONENT(BabyBirdItem, Component) { FIELDS(me, faceFlyDirection, flyAwayBird); }

COMPONENT(FrootyItem, Component) { FIELDS(me, faceFlyDirection, flyAwayBird); }
