#pragma once

#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "engine/picture/Pixels.h"

namespace engine {

// The size that an SVG file names for itself, without drawing it; zero when it names none.
Vector2 SizeOfCurves(const std::string& file);

// Begins to draw an SVG file into the whole width of the pixels. A large picture is cut into strips, which the
// painter's threads draw side by side. The name is for the log.
void BeginToDrawCurves(const std::string& file, const std::string& name, Pixels& to);

}  // namespace engine
