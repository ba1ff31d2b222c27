#pragma once

#include <string>

#include "sound/Synth.h"

namespace sound {

// As the game keeps music: see engine/sound/PackedMusic.h.
std::string Pack(const Stereo& sound);

}  // namespace sound
