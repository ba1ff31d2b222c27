#pragma once

#include "engine/base/Math.h"

// The axes along which something grows when it appears.
enum class ScaleDimension { ALL, X, Y, Z };

// The scale that it grows from; the other axes have their full size from the start.
constexpr Vector3 StartScale(ScaleDimension dimension) {
  switch (dimension) {
    case ScaleDimension::ALL:
      return {0, 0, 0};
    case ScaleDimension::X:
      return {0, 1, 1};
    case ScaleDimension::Y:
      return {1, 0, 1};
    case ScaleDimension::Z:
      return {1, 1, 0};
  }
  return {1, 1, 1};
}
