#pragma once

#include <string>

#include "characters/themes/Themes.h"
#include "economy/BoostType.h"

// What boosts, creatures and figures are called in the player's language, and the groups that they belong to.
class Extensions {
 public:
  // Empty for what has no name.
  static std::string GetName(BoostType boost);
  static std::string GetDescription(BoostType boost);
  static std::string GetName(Animals me);
  static std::string GetName(EnemyTheme theme);
  static std::string GetName(CharacterTheme theme);
  static std::string GetName(RescueBirdTheme me);
  static std::string GetSkinName(CharacterSkin me);  // the same in every language

  // One of its kind: neither none nor a random one nor one that is no longer used.
  static bool IsSpecific(CharacterTheme character);
  static bool IsSpecific(EnemyTheme dragon);
  static bool IsSpecific(Animals anim);
  static bool IsSpecific(BoostType boost);

  static bool IsFlyBird(Animals bird) { return IsSpecific(bird); }
  static bool IsFlyBird(RescueBirdTheme bird);
  static bool IsDragonBird(RescueBirdTheme bird);

  static bool IsPreLevelBoost(BoostType boost);   // chosen before a level
  static bool IsGameplayBoost(BoostType boost);   // used in a level
  static bool IsDavaduzavBoost(BoostType boost);  // of the bonus levels
  static bool IsCrownRushBoost(BoostType boost);

  // It comes with the present level; with unlockOneTimeOnly only while that is the highest unlocked one.
  static bool IsUnlocked(BoostType boost, bool unlockOneTimeOnly);
  // It came with an earlier level than the highest unlocked one.
  static bool IsUnlockAndActive(BoostType boost);

  // Nothing in the game calls this yet.
  static bool IsWalkAnimal(Animals) { return false; }
};
