#pragma once

#include "engine/assets/Asset.h"

// A text file (.txt, .csv) of a bundle or of the built-in resources.
class TextAsset : public Asset {
 public:
  std::string text;
};
