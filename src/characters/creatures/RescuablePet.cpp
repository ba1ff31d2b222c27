#include "characters/creatures/RescuablePet.h"

COMPONENT(RescuablePet, Component) {
  members("me", &RescuablePet::me);
  members("faceFlyDirection", &RescuablePet::faceFlyDirection);
  members("flyAwayBird", &RescuablePet::flyAwayBird);
}
