/*
 * Keeps the last direction given to Set, and straight down until the first one.
 */
#include "engine/input/Tilt.h"

#include "engine/base/ProcessState.h"

namespace {

struct Direction {
  Vector3 value{0, -1, 0};
};

Static<Direction> direction;

}  // namespace

Vector3 Tilt::Get() { return direction->value; }
void Tilt::Set(Vector3 changed) { direction->value = changed; }
