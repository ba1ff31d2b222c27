/*
 * Describes three components that have no fields and no operations.
 */
#include "ui/objects/EmptyComponents.h"

COMPONENT(Edito_MapSceneController, Component) {}

COMPONENT(MoveAnimation, Component) {}

COMPONENT(IOSNativeUtility, Component) {}
