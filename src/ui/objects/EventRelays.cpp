#include "ui/objects/EventRelays.h"

COMPONENT(OnEnableEvent, Component) { members("onEvent", &OnEnableEvent::onEvent); }

COMPONENT(OnDisableEvent, Component) { members("onEvent", &OnDisableEvent::onEvent); }

COMPONENT(AnimationEventListener, Component) {
  members("onAnimationEvent", &AnimationEventListener::onAnimationEvent);
  members.Operation("AnimationEvent", &AnimationEventListener::AnimationEvent);
}
