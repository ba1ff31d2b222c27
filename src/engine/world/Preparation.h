#pragma once

#include <functional>
#include <string>

#include "engine/base/ProcessState.h"

namespace engine {

// Makes ahead, piece by piece, what it takes long to build a scene from. A load calls it once in each step until it
// says that all is there.
inline Static<std::function<bool(const std::string& scene)>> prepareScene;

}  // namespace engine
