#pragma once

#include <array>

#include "characters/themes/Themes.h"

struct GiftReward;

// What is fixed about the costumes, by skin. It is the same for both characters but for one cooldown.
struct CostumeConstants {
  static constexpr int CostumeCountPerCharacter = 15;
  static constexpr int StartingIndexForCommonCostume = 2;
  static constexpr int StartingIndexForRareCostume = 4;  // from here on they have perks
  static constexpr int StartingIndexForSuperRareCostume = 8;
  static constexpr int TotalCostumePurchaseCount = 30;

  // Those without level and price come from the pack alone.
  static constexpr std::array UnlockLevels = {20, 20, 25, 25, 20, 45, 100, 200, 0, 70, 0, 0, 150, 250, 300};
  static constexpr std::array CostumePrices = {1000, 1000,  1000, 1000, 2000,  3000,  4000, 6000,
                                               0,    12000, 0,    0,    18000, 30000, 36000};
  // So many levels won for the first time earn a costume's perk; 0 has none.
  static constexpr std::array GrindLevels = {0, 0, 0, 0, 20, 20, 20, 20, 35, 35, 35, 35, 35, 35, 35};

  static constexpr int GrindLevel(CharacterSkin skin) {
    const auto index = static_cast<size_t>(skin);
    return index < GrindLevels.size() ? GrindLevels[index] : 0;
  }
  // A new record with each call; none for a skin without a perk.
  static Shared<GiftReward> Perk(int skin);
  static int GetCoolDownTime(int skin, CharacterTheme character);  // hours
};

// One of the 30 costumes. As a single number the heroine's come first.
struct Costume {
  int skin = 0;
  CharacterTheme character = CharacterTheme::PlrCharacter_1;

  static Costume FromIndex(int index);
  static Costume Worn();
  bool IsHeroines() const { return character == CharacterTheme::PlrCharacter_1; }
  int Index() const { return skin + (IsHeroines() ? 0 : CostumeConstants::CostumeCountPerCharacter); }
  CharacterSkin Skin() const { return static_cast<CharacterSkin>(skin); }
  bool operator==(const Costume&) const = default;
};
