/*
 * Looks up the texts for boosts, creatures and figures in constant tables and sorts their kinds
 * into groups. The name methods search a table for the kind and fetch the row's text in the
 * player's language; a kind without a row gives an empty text. The groups are ranges of enum
 * values, so they depend on the order in which the enums are declared. The unlock questions at the
 * end go to UnlockManager instead.
 */
#include "core/helpers/Extensions.h"

#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/QivLog.h"
#include "map/MapFlow.h"
#include "text/TextStrings.h"

namespace {

using Row = Localization::rowIds;

// One row of the boost table. A number of 0 means that the text has no place for a count and is
// fetched as it is.
struct BoostTexts {
  BoostType boost;
  Row name;
  Row description;
  int nameNumber = 0;  // what the text counts, where it does
  int descriptionNumber = 0;
};

// A boost missing here gets an empty name and description and an error in the log. Freeze has a
// plain name, but its description is filled with 10.
constexpr BoostTexts boosts[] = {
    {BoostType::Arrow, Localization::ID_ARROW, Localization::ID_ARROW_DETAILS},
    {BoostType::DoubleScore, Localization::ID_DOUBLE_SCORE, Localization::ID_DOUBLE_SCORE_DETAILS},
    {BoostType::ThreeBubbles, Localization::ID_THREE_BUBBLE, Localization::ID_THREE_BUBBLE_DETAILS},
    {BoostType::PlusBalls, Localization::ID_PLUS_BALLS, Localization::ID_PLUS_BALLS_DETAILS, 5, 5},
    {BoostType::Splash, Localization::ID_SPLASH, Localization::ID_SPLASH_DETAILS},
    {BoostType::ThunderBubble, Localization::ID_THUNDER_BOOST, Localization::ID_THUNDER_BOOST_DETAILS},
    {BoostType::Bomb, Localization::ID_BOMB, Localization::ID_BOMB_DETAILS},
    {BoostType::Magic, Localization::ID_MAGIC, Localization::ID_MAGIC_DETAILS},
    {BoostType::PeekUp, Localization::ID_PEEK, Localization::ID_PEEK_DESCRIPTION},
    {BoostType::Fireball, Localization::ID_FIREBALL, Localization::ID_FIREBALL_DETAILS},
    {BoostType::Snake, Localization::ID_SNAKE, Localization::ID_SNAKE_DETAILS},
    {BoostType::Freeze, Localization::ID_FREEZE, Localization::ID_FREEZE_DETAILS, 0, 10},
    {BoostType::Parachute, Localization::ID_PARACHUTE, Localization::ID_PARACHUTE_DETAILS},
    {BoostType::SuperBomb, Localization::ID_SUPER_BOMB, Localization::ID_SUPER_BOMB_DETAILS, 0, 5},
    {BoostType::Sheild, Localization::ID_SHIELD, Localization::ID_SHIELD_DETAILS},
    {BoostType::DoubleCollectiable, Localization::ID_DOUBLE_KEYS, Localization::ID_DOUBLE_KEYS_DETAILS},
};

// The same idea for kinds that have only a name without a count.
template <class Kind>
struct KindText {
  Kind kind;
  Row name;
};

constexpr KindText<Animals> animals[] = {
    {Animals::Bg_Creature_1, Localization::ID_BIRDY_BLUE_ANI},
    {Animals::Bg_Creature_2, Localization::ID_BIRDY_BLUE_DRAWING_ANI},
    {Animals::Bg_Creature_3, Localization::ID_BIRDY_GREEN_ANI},
    {Animals::Bg_Creature_4, Localization::ID_BIRDY_RED_ANI},
};
// Random has a name here and in the next table although IsSpecific turns it down: having a name
// does not make it one of its kind.
constexpr KindText<EnemyTheme> enemies[] = {
    {EnemyTheme::Minion_First, Localization::ID_MINION1}, {EnemyTheme::Minion_Second, Localization::ID_MINION2},
    {EnemyTheme::MiniBoss, Localization::ID_MINI_BOSS},   {EnemyTheme::Boss, Localization::ID_DRAGON_BOSS},
    {EnemyTheme::Giant, Localization::ID_GIANT},          {EnemyTheme::Random, Localization::ID_RANDOM},
};
constexpr KindText<CharacterTheme> players[] = {
    {CharacterTheme::PlrCharacter_1, Localization::ID_DUVESSA_YLVIE},
    {CharacterTheme::PlrCharacter_2, Localization::ID_PRINCE_OSRIN},
    {CharacterTheme::Random, Localization::ID_RANDOM},
};
constexpr KindText<RescueBirdTheme> birds[] = {
    {RescueBirdTheme::FlyAway_Bird_Pink, Localization::ID_RESCUE_PINK},
    {RescueBirdTheme::FlyAway_Bird_Green, Localization::ID_RESCUE_GREEN},
    {RescueBirdTheme::FlyAway_Bird_Purple, Localization::ID_RESCUE_PURPLE},
    {RescueBirdTheme::FlyAway_Bird_Red, Localization::ID_RESCUE_RED},
    {RescueBirdTheme::FlyAway_Bird_Yellow, Localization::ID_RESCUE_YELLOW},
    {RescueBirdTheme::FlyAway_Bird_Blue, Localization::ID_RESCUE_BLUE},
    {RescueBirdTheme::Attacking_Bird_First, Localization::ID_RESCUE_ATTACK_ONE},
    {RescueBirdTheme::Attacking_Bird_Second, Localization::ID_RESCUE_ATTACK_TWO},
};

// Searches from the front and returns at the first match. Without a complaint a missing kind is
// passed over in silence, as for enemies and players; animals and birds log an error.
template <class Kind, size_t count>
std::string NameIn(const KindText<Kind> (&texts)[count], Kind kind, const char* complaint = nullptr) {
  for (const auto& text : texts) {
    if (text.kind == kind) return TextStrings::Get(text.name);
  }
  if (complaint) QivLog::Error(complaint + EnumName(kind));
  return "";
}

// The pointer leads into the constant table, so it stays valid. It is null for an unknown boost,
// which callers must test.
const BoostTexts* TextsOf(BoostType boost, const char* complaint) {
  for (const BoostTexts& texts : boosts) {
    if (texts.boost == boost) return &texts;
  }
  QivLog::Error(complaint + EnumName(boost));
  return nullptr;
}

// PlusBalls passes 5 and gets it put into the text; Bomb passes 0 and takes the text unformatted.
std::string TextWith(Row row, int number) { return number ? TextStrings::GetFmt(row, number) : TextStrings::Get(row); }

// Both ends belong to the range. A value added to an enum between two ends joins that group by
// itself, and moving an end changes who belongs.
template <class Kind>
bool IsWithin(Kind kind, Kind first, Kind last) {
  return kind >= first && kind <= last;
}

}  // namespace

std::string Extensions::GetName(BoostType boost) {
  const BoostTexts* texts = TextsOf(boost, "Unknown Boost Get Name: ");
  return texts ? TextWith(texts->name, texts->nameNumber) : "";
}

std::string Extensions::GetDescription(BoostType boost) {
  const BoostTexts* texts = TextsOf(boost, "Unknown Boost Get Description: ");
  return texts ? TextWith(texts->description, texts->descriptionNumber) : "";
}

std::string Extensions::GetName(Animals me) { return NameIn(animals, me, "GetName Animal item theme: "); }
std::string Extensions::GetName(EnemyTheme theme) { return NameIn(enemies, theme); }
std::string Extensions::GetName(CharacterTheme theme) { return NameIn(players, theme); }
std::string Extensions::GetName(RescueBirdTheme me) { return NameIn(birds, me, "GetName baby bird theme: "); }

// Only the first four letters are replaced: an enum name Skin3 becomes "Dress-3", and a name that
// starts otherwise is returned unchanged.
std::string Extensions::GetSkinName(CharacterSkin me) {
  const std::string name = EnumName(me);
  return name.starts_with("Skin") ? "Dress-" + name.substr(4) : name;
}

bool Extensions::IsSpecific(CharacterTheme character) {
  return IsWithin(character, CharacterTheme::PlrCharacter_1, CharacterTheme::PlrCharacter_2);
}

bool Extensions::IsSpecific(EnemyTheme dragon) { return IsWithin(dragon, EnemyTheme::Minion_First, EnemyTheme::Giant); }

bool Extensions::IsSpecific(Animals anim) { return IsWithin(anim, Animals::Bg_Creature_1, Animals::Bg_Creature_4); }

// The board boosts count through the pre-level range. What lies outside both groups, such as a
// value before the first range, is not specific.
bool Extensions::IsSpecific(BoostType boost) { return IsPreLevelBoost(boost) || IsGameplayBoost(boost); }

bool Extensions::IsFlyBird(RescueBirdTheme bird) {
  return IsWithin(bird, RescueBirdTheme::FlyAway_Bird_Pink, RescueBirdTheme::FlyAway_Bird_Blue);
}

bool Extensions::IsDragonBird(RescueBirdTheme bird) {
  return IsWithin(bird, RescueBirdTheme::Attacking_Bird_First, RescueBirdTheme::Attacking_Bird_Second);
}

// Two ranges, because the boosts used in a level are tested separately. The groups may overlap:
// Freeze is both here and in IsDavaduzavBoost, ThunderBubble both here and in IsCrownRushBoost.
bool Extensions::IsPreLevelBoost(BoostType boost) {
  return IsWithin(boost, BoostType::Arrow, BoostType::ThunderBubble) ||
         IsWithin(boost, BoostType::Freeze, BoostType::Bomb_Board);
}

bool Extensions::IsGameplayBoost(BoostType boost) { return IsWithin(boost, BoostType::Bomb, BoostType::Snake); }

bool Extensions::IsDavaduzavBoost(BoostType boost) {
  return IsWithin(boost, BoostType::Freeze, BoostType::DoubleCollectiable);
}

// ThunderBubble lies apart from the board boosts in the enum and is therefore tested alone.
bool Extensions::IsCrownRushBoost(BoostType boost) {
  return boost == BoostType::ThunderBubble || IsWithin(boost, BoostType::BigBomb_Board, BoostType::Bomb_Board);
}

bool Extensions::IsUnlocked(BoostType boost, bool unlockOneTimeOnly) {
  // Within a level the running one counts, elsewhere the one that is queued on the map.
  const int level = Constants::Levels::IsGame() ? GlobalData::Level : MapFlow::QueuedLevel;
  // UnlockManager names one boost for a level, so for the same level and flag at most one boost
  // gets a yes.
  return boost == UnlockManager::Instance()->ToUnlockBoost(level, unlockOneTimeOnly);
}

bool Extensions::IsUnlockAndActive(BoostType boost) {
  // Find gives null for a boost without an unlock level, and the answer is then no.
  const int* level = UnlockManager::Instance()->boostUnlockMap.Find(boost);
  // The comparison is strict: a boost of level 12 gets a no while 12 is the highest unlocked
  // level, and a yes from 13 on.
  return level && *level < UnlockManager::MaxLevelUnlocked();
}
