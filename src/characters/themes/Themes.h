/*
 * Plain enumerations of animals, characters, enemies, birds, pets and costumes, used as numbers in
 * saves.
 */
#pragma once

// The looks that can be chosen, unlocked or met. The numbers are stored.
enum class Animals {
  // None is 0 and the creatures 1 to 4; the jump to 11 leaves 5 to 10 unused. A name put in
  // between would shift those after it.
  None,
  Bg_Creature_1,
  Bg_Creature_2,
  Bg_Creature_3,
  Bg_Creature_4,
  AniObsolete1 = 11,
  AniObsolete2,
  AniObsolete3,
  AniObsolete4
};
enum class EnemyTheme { None, Minion_First, Minion_Second, MiniBoss, Boss, Giant, Random = 100 };
enum class CharacterTheme { None, PlrCharacter_1, PlrCharacter_2, Random = 100 };
enum class RescueBirdTheme {
  None,
  FlyAway_Bird_Pink,
  FlyAway_Bird_Green,
  FlyAway_Bird_Purple,
  FlyAway_Bird_Red,
  FlyAway_Bird_Yellow,
  FlyAway_Bird_Blue,
  Bird_DarkGreen_Obsolete,
  Bird_LightGreen_Obsolete,
  Attacking_Bird_First,
  Attacking_Bird_Second
};
// The values 1 to 6 match those of RescueBirdTheme in name and number.
enum class FrootyBirdTheme {
  None,
  FlyAway_Bird_Pink,
  FlyAway_Bird_Green,
  FlyAway_Bird_Purple,
  FlyAway_Bird_Red,
  FlyAway_Bird_Yellow,
  FlyAway_Bird_Blue
};
enum class RescuablePetTheme { None, YELLOW_BUNNY, BLUE_KITTEN, PURPLE_KOALA, GREEN_MONKEY, PINK_PIGLET, RED_PUPPY };
// There is no None: Skin01 is 0 and Skin15 is 14.
enum class CharacterSkin {
  Skin01,
  Skin02,
  Skin03,
  Skin04,
  Skin05,
  Skin06,
  Skin07,
  Skin08,
  Skin09,
  Skin10,
  Skin11,
  Skin12,
  Skin13,
  Skin14,
  Skin15
};
