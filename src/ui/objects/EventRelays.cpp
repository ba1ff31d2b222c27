/*
 * Describes the event fields and the operation; the raising is inline in the header.
 */
#include "ui/objects/EventRelays.h"

COMPONENT(OnEnableEvent, Component) { FIELDS(onEvent); }

COMPONENT(OnDisableEvent, Component) { FIELDS(onEvent); }

COMPONENT(AnimationEventListener, Component) {
  FIELDS(onAnimationEvent);
  OPERATIONS(AnimationEvent);
}
