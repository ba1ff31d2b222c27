/*
 * Describes a component without fields; the header does the work.
 */
#include "ui/panels/DisableQivEscape.h"

COMPONENT(DisableQivEscape, Component) {}
