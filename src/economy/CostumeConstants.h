#pragma once

#include <array>

#include "characters/themes/Themes.h"

// What is fixed about the costumes.
struct CostumeConstants {
  // So many levels won for the first time earn a costume's perk; 0 has none.
  static constexpr std::array GrindLevels = {0, 0, 0, 0, 20, 20, 20, 20, 35, 35, 35, 35, 35, 35, 35};

  static constexpr int GrindLevel(CharacterSkin skin) {
    const auto index = static_cast<size_t>(skin);
    return index < GrindLevels.size() ? GrindLevels[index] : 0;
  }
};
