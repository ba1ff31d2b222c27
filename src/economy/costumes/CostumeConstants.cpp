/*
 * Looks up perks and cooldowns by skin and converts between a costume's single index and its skin
 * and character.
 */
#include "economy/costumes/CostumeConstants.h"

#include "characters/themes/BubbleThemeManager.h"
#include "rewards/GiftReward.h"
#include "rewards/ReasonLabel.h"

Shared<GiftReward> CostumeConstants::Perk(int skin) {
  // From the first rare skin on. Timed ones count minutes.
  constexpr std::pair<GiftType, int> perks[] = {
      {GiftType::COLORFUL, 1},
      {GiftType::BOMB, 1},
      {GiftType::FIREBALL, 1},
      {GiftType::SNAKE, 1},
      {GiftType::BOMB, 2},
      {GiftType::INFINITE_ARROW, 30},
      {GiftType::COLORFUL, 2},
      {GiftType::THUNDER_BUBBLE, 2},
      {GiftType::INFINITE_SPLASH, 30},
      {GiftType::INFINITE_THUNDER_BOOST, 30},
      {GiftType::SNAKE, 1},
  };
  // The table has eleven entries for skins 4 to 14, so this check keeps the index inside it. Skin
  // 9 reads entry 5, 30 minutes of INFINITE_ARROW.
  if (skin < StartingIndexForRareCostume || skin >= CostumeCountPerCharacter) return nullptr;
  const auto [type, quantity] = perks[skin - StartingIndexForRareCostume];
  return MakeShared<GiftReward>(type, quantity, ReasonLabel::CostumePerkReward);
}

int CostumeConstants::GetCoolDownTime(int skin, CharacterTheme character) {
  // The one case that differs by character: skin 14 takes 48 hours here and 24 for the other.
  if (skin == 14 && character == CharacterTheme::PlrCharacter_1) return 48;
  return skin >= 6 && skin <= 14 ? 24 : 0;
}

Costume Costume::FromIndex(int index) {
  // Index 17 gives skin 2 of PlrCharacter_2, and Index() turns that back into 17.
  constexpr int each = CostumeConstants::CostumeCountPerCharacter;
  return {index % each, index < each ? CharacterTheme::PlrCharacter_1 : CharacterTheme::PlrCharacter_2};
}

Costume Costume::Worn() {
  const auto chosen = BubbleThemeManager::Instance();
  const int last = CostumeConstants::CostumeCountPerCharacter - 1;
  // The stored skin is clamped to 0 to 14, so it fits the tables.
  return {std::clamp(static_cast<int>(chosen->characterSkinIndex), 0, last), chosen->DressedCharacter()};
}
