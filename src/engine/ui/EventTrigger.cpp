#include "engine/ui/EventTrigger.h"

COMPONENT(EventTrigger, Component) {
  members("onPointerDown", &EventTrigger::onPointerDown);
  members("onPointerUp", &EventTrigger::onPointerUp);
  members("onPointerClick", &EventTrigger::onPointerClick);
  members("onPointerEnter", &EventTrigger::onPointerEnter);
  members("onPointerExit", &EventTrigger::onPointerExit);
}
