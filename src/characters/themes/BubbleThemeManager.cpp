/*
 * Holds the chosen character, enemy and costume, and writes each choice to the preferences as it
 * is made. Init loads them through the same setters that later changes use, so defaults are
 * applied in one place. Progress is kept per costume, and a won level adds to the worn one.
 */
#include "characters/themes/BubbleThemeManager.h"

#include "core/storage/QivJsonConvert.h"
#include "economy/costumes/CostumeConstants.h"

COMPONENT(BubbleThemeManager, Component) {}

void BubbleThemeManager::Init() {
  QivSingleton::Init();
  // Must be loaded before SetSkin, which would find no entry for the costume and save a zero over
  // its progress.
  skinGrindData = QivJsonConvert::DeserializePlayerPrefs<Dictionary<int, int>>(PP_KEY_CHARACTER_SKIN_GRIND_STATUS);
  // Read before SetTheme, which turns an enemy of None into Random.
  dragTheme = static_cast<EnemyTheme>(Preferences::GetInt(PP_KEY_DRAGON_THEME));
  // A damaged or newer save may name a character that isn't there.
  const auto stored = static_cast<CharacterTheme>(Preferences::GetInt(PP_KEY_CHARACTER_THEME, 1));
  const bool isKnown = stored == CharacterTheme::PlrCharacter_2 || stored == CharacterTheme::Random;
  SetTheme(isKnown ? stored : CharacterTheme::PlrCharacter_1);
  SetSkin(static_cast<CharacterSkin>(Preferences::GetInt(PP_KEY_CHARACTER_SKIN)));
}

void BubbleThemeManager::SetTheme(CharacterTheme theme) {
  charTheme = theme == CharacterTheme::None ? CharacterTheme::PlrCharacter_1 : theme;
  if (dragTheme == EnemyTheme::None) dragTheme = EnemyTheme::Random;
  Preferences::SetInt(PP_KEY_CHARACTER_THEME, static_cast<int>(charTheme));
  ThemeChanged->Raise();
}

void BubbleThemeManager::SetTheme(EnemyTheme theme) {
  dragTheme = theme == EnemyTheme::None ? EnemyTheme::Random : theme;
  if (charTheme == CharacterTheme::None) charTheme = CharacterTheme::PlrCharacter_1;
  Preferences::SetInt(PP_KEY_DRAGON_THEME, static_cast<int>(dragTheme));
  ThemeChanged->Raise();
}

void BubbleThemeManager::SetSkin(CharacterSkin skin) {
  characterSkinIndex = skin;
  Preferences::SetInt(PP_KEY_CHARACTER_SKIN, static_cast<int>(skin));
  // characterSkinIndex is already the new costume here, so ResetGrind writes to the right entry.
  if (!skinGrindData.Contains(static_cast<int>(skin))) ResetGrind();
}

void BubbleThemeManager::SetCharacterSkin(CharacterTheme theme, CharacterSkin skin) {
  SetTheme(theme);
  SetSkin(skin);
}

void BubbleThemeManager::OnNewLevelCompleted() { TesterAddGrind(GetGrindProgress() + 1); }

// Costumes without a perk count nothing.
void BubbleThemeManager::TesterAddGrind(int value) {
  const int target = CostumeConstants::GrindLevel(characterSkinIndex);
  // Progress stops at the target: with a target of 10, a win at 10 stays 10.
  if (target > 0) SetGrind(std::min(value, target));
}

void BubbleThemeManager::SetGrind(int count) {
  skinGrindData.Set(static_cast<int>(characterSkinIndex), count);
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY_CHARACTER_SKIN_GRIND_STATUS, skinGrindData);
}
