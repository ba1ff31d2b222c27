#pragma once

#include <string>
#include <vector>

#include "sound/Recipe.h"

namespace sound {

struct Stereo {
  double rate = 44100;
  std::vector<float> left, right;
};

Stereo Render(const Recipe& recipe);
// A WAV file of 16 bits; with one channel when both are the same.
std::string ToWav(const Stereo& sound);

}  // namespace sound
