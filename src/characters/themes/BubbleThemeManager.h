#pragma once

#include "characters/themes/Themes.h"
#include "core/QivSingleton.h"
#include "engine/base/Event.h"

// Who plays for the player and in which costume, and how far the costume's perk has come.
class BubbleThemeManager : public QivSingleton<BubbleThemeManager> {
 public:
  static void Describe(Members<BubbleThemeManager>& members);

  static constexpr const char* PP_KEY_CHARACTER_THEME = "CharacterTheme";
  static constexpr const char* PP_KEY_CHARACTER_SKIN = "CharacterSkin";
  static constexpr const char* PP_KEY_DRAGON_THEME = "DragonTheme";
  static constexpr const char* PP_KEY_CHARACTER_SKIN_GRIND_STATUS = "CharacterSkinGrindStatus";

  static inline Static<Event<>> ThemeChanged;  // of the character or the enemy

  CharacterTheme charTheme = CharacterTheme::None;
  EnemyTheme dragTheme = EnemyTheme::None;
  CharacterSkin characterSkinIndex = CharacterSkin::Skin01;
  Dictionary<int, int> skinGrindData;  // levels won for the first time in each costume

  void Init() override;
  void SetTheme(CharacterTheme theme);
  void SetTheme(EnemyTheme theme);
  void SetSkin(CharacterSkin skin);
  void SetCharacterSkin(CharacterTheme theme, CharacterSkin skin);

  // Who wears the costume on screens that dress one of the two. The heroine stands in for a random choice.
  CharacterTheme DressedCharacter() const {
    return charTheme == CharacterTheme::PlrCharacter_2 ? charTheme : CharacterTheme::PlrCharacter_1;
  }

  // Of the costume that is worn.
  int GetGrindProgress() const { return skinGrindData.Get(static_cast<int>(characterSkinIndex)); }
  void ResetGrind() { SetGrind(0); }
  void OnNewLevelCompleted();
  void TesterAddGrind(int value);

 private:
  void SetGrind(int count);
};
