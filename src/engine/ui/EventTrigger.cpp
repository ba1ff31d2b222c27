#include "engine/ui/EventTrigger.h"

COMPONENT(EventTrigger, Component) {
  FIELDS(onPointerDown, onPointerUp, onPointerClick, onPointerEnter, onPointerExit);
}
