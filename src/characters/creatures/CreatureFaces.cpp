#include "characters/creatures/CreatureFaces.h"

COMPONENT(BabyBirdItem, Component) {
  members("me", &BabyBirdItem::me);
  members("faceFlyDirection", &BabyBirdItem::faceFlyDirection);
  members("flyAwayBird", &BabyBirdItem::flyAwayBird);
}

COMPONENT(FrootyItem, Component) {
  members("me", &FrootyItem::me);
  members("faceFlyDirection", &FrootyItem::faceFlyDirection);
  members("flyAwayBird", &FrootyItem::flyAwayBird);
}
