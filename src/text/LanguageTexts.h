#pragma once

#include <string>

#include "engine/assets/Asset.h"
#include "engine/base/Lists.h"

// The texts of one language: a file of content/resources/Texts, named after the language's code.
class LanguageTexts : public Asset {
 public:
  struct Cell {
    std::string row;
    std::string text;
  };

  explicit LanguageTexts(const AssetFile& file);

  // In the order of the English file. A text that the file lacks is empty, and an error in the log.
  List<Cell> cells;
};
