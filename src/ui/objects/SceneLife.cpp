/*
 * Describes a component without fields; its work is inline in the header.
 */
#include "ui/objects/SceneLife.h"

COMPONENT(DoNotDestroy, Component) {}
