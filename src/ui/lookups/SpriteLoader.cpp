/*
 * Keeps icons in groups and finds the one that belongs to an enum value. The Describe methods and
 * the FIELDS list name the members; constant tables then pair enum values with a member of a
 * group, and the getters search a table with Find and Has and read the sprite from one of the
 * component's groups. The getters differ in how they treat an unknown value: null, null with a log
 * entry, or a substitute. Two of them also ask other managers, so their answers can change during
 * play.
 */
#include "ui/lookups/SpriteLoader.h"

#include "characters/themes/BubbleThemeManager.h"
#include "config/UnlockManager.h"
#include "engine/base/Random.h"
#include "engine/records/EnumNames.h"

// Id is what GetAvtarFromId searches by; the sprite and the colour come back with it.
void SpriteLoader::PlayerAvtaar::Describe(Members<PlayerAvtaar>& members) {
  members("Sprite", &PlayerAvtaar::Sprite);
  members("Color", &PlayerAvtaar::Color);
  members("Id", &PlayerAvtaar::Id);
}

// Each text repeats the spelling of its field, such as pluballs, so a renamed field needs its text
// looked at too.
void SpriteLoader::BoostButtonSprites::Describe(Members<BoostButtonSprites>& members) {
  // No row of boostButtons points to this member, so GetBoostButtonSprite does not choose it.
  members("locked", &BoostButtonSprites::locked);
  members("arrow", &BoostButtonSprites::arrow);
  members("color", &BoostButtonSprites::color);
  members("bomb", &BoostButtonSprites::bomb);
  members("pluballs", &BoostButtonSprites::pluballs);
  members("snake", &BoostButtonSprites::snake);
  members("fireball", &BoostButtonSprites::fireball);
  members("splash", &BoostButtonSprites::splash);
  members("thunderBubble", &BoostButtonSprites::thunderBubble);
}

// Has the same eight boosts as the buttons and three members more. Of those three, only
// inifiniteLife has a row in boostIcons.
void SpriteLoader::BoostIconSprites::Describe(Members<BoostIconSprites>& members) {
  members("arrow", &BoostIconSprites::arrow);
  members("color", &BoostIconSprites::color);
  members("bomb", &BoostIconSprites::bomb);
  members("pluballs", &BoostIconSprites::pluballs);
  members("snake", &BoostIconSprites::snake);
  members("fireball", &BoostIconSprites::fireball);
  members("splash", &BoostIconSprites::splash);
  members("thunderBubble", &BoostIconSprites::thunderBubble);
  members("plusThreeBubbles", &BoostIconSprites::plusThreeBubbles);
  members("inifiniteLife", &BoostIconSprites::inifiniteLife);
  members("plusTenBubbles", &BoostIconSprites::plusTenBubbles);
}

void SpriteLoader::GemSprites::Describe(Members<GemSprites>& members) {
  members("goldIcon", &GemSprites::goldIcon);
  members("goldSmall", &GemSprites::goldSmall);
  members("goldMedium", &GemSprites::goldMedium);
  members("goldLarge", &GemSprites::goldLarge);
  members("goldExtraLarge", &GemSprites::goldExtraLarge);
  members("goldExtraExtraLarge", &GemSprites::goldExtraExtraLarge);
  members("miniBundleChest", &GemSprites::miniBundleChest);
  members("megaBundleChest", &GemSprites::megaBundleChest);
  members("proBundleChest", &GemSprites::proBundleChest);
}

void SpriteLoader::PackSprites::Describe(Members<PackSprites>& members) {
  members("welcome", &PackSprites::welcome);
  members("premium", &PackSprites::premium);
  members("christmas", &PackSprites::christmas);
}

void SpriteLoader::ItemSprites::Describe(Members<ItemSprites>& members) {
  members("life", &ItemSprites::life);
  // Holds several sprites under one name. GetLevelUpIcon reads entries 0 to 2 without a check, so
  // at least three are needed.
  members("levelUp", &ItemSprites::levelUp);
}

void SpriteLoader::BubbleHelpSprites::Describe(Members<BubbleHelpSprites>& members) {
  members("thunderBall", &BubbleHelpSprites::thunderBall);
  members("blackStone", &BubbleHelpSprites::blackStone);
  members("frostBubble", &BubbleHelpSprites::frostBubble);
  members("starBubble", &BubbleHelpSprites::starBubble);
  members("skeletonBubble", &BubbleHelpSprites::skeletonBubble);
  members("stoneBubble", &BubbleHelpSprites::stoneBubble);
  members("mushroom", &BubbleHelpSprites::mushroom);
  members("smileyBubble", &BubbleHelpSprites::smileyBubble);
  members("spiderBubble", &BubbleHelpSprites::spiderBubble);
  members("sixwheelBubble", &BubbleHelpSprites::sixwheelBubble);
  members("horiozntalscrollerBubble", &BubbleHelpSprites::horiozntalscrollerBubble);
  members("bigbirdBubble", &BubbleHelpSprites::bigbirdBubble);
  members("rocketBubble", &BubbleHelpSprites::rocketBubble);
  members("meteorBubble", &BubbleHelpSprites::meteorBubble);
}

// One type serves two groups, characterIcon and characterCryingIcon, which is why the faces table
// works for both.
void SpriteLoader::CharacterIcons::Describe(Members<CharacterIcons>& members) {
  members("ply_Character_1", &CharacterIcons::ply_Character_1);
  members("ply_Character_2", &CharacterIcons::ply_Character_2);
}

void SpriteLoader::EnemyIcons::Describe(Members<EnemyIcons>& members) {
  members("minionFirst", &EnemyIcons::minionFirst);
  members("minionSecond", &EnemyIcons::minionSecond);
  members("minionThird", &EnemyIcons::minionThird);
  members("miniBoss", &EnemyIcons::miniBoss);
  members("boss", &EnemyIcons::boss);
}

void SpriteLoader::MapButtonIcons::Describe(Members<MapButtonIcons>& members) {
  members("spinWheel", &MapButtonIcons::spinWheel);
}

void SpriteLoader::QuestBoostIconSprites::Describe(Members<QuestBoostIconSprites>& members) {
  members("arrow", &QuestBoostIconSprites::arrow);
  members("color", &QuestBoostIconSprites::color);
  members("bomb", &QuestBoostIconSprites::bomb);
  // Spelled plusballs here but pluballs in the boost groups.
  members("plusballs", &QuestBoostIconSprites::plusballs);
  members("snake", &QuestBoostIconSprites::snake);
  members("fireball", &QuestBoostIconSprites::fireball);
  members("goldGems", &QuestBoostIconSprites::goldGems);
  members("life", &QuestBoostIconSprites::life);
  // What GetQuestGiftIcon falls back on for a gift without a row.
  members("locked", &QuestBoostIconSprites::locked);
}

void SpriteLoader::OtherSprites::Describe(Members<OtherSprites>& members) {
  members("giftBox", &OtherSprites::giftBox);
  members("adminGift", &OtherSprites::adminGift);
  members("warningIcon", &OtherSprites::warningIcon);
  members("questStar", &OtherSprites::questStar);
  members("winnerCrown", &OtherSprites::winnerCrown);
  members("comingSoon", &OtherSprites::comingSoon);
  members("purchaseFailed", &OtherSprites::purchaseFailed);
  members("bubbleHeart", &OtherSprites::bubbleHeart);
  members("jackPot", &OtherSprites::jackPot);
  members("inviteFriends", &OtherSprites::inviteFriends);
  members("bonusLevelCoin", &OtherSprites::bonusLevelCoin);
  members("bonusLevelTimer", &OtherSprites::bonusLevelTimer);
  members("rightAngleCoinIcon", &OtherSprites::rightAngleCoinIcon);
}

// PlayerAvtaars is searched by id. The groups that enum values lead into are boostButton,
// boostIcon, bubbleSprites, the two character groups, dragonIcon and questBoostIcon.
COMPONENT(SpriteLoader, Component) {
  FIELDS(PlayerAvtaars, boostButton, boostIcon, inAppItems, packSprites, itemSprites, bubbleSprites, characterIcon,
         characterCryingIcon, dragonIcon, mapIcon, questBoostIcon, others, iconStarPopUp);
}

namespace {

// One line of a lookup table. It holds a pointer to a member instead of a sprite, as the sprites
// belong to a SpriteLoader object; so a table can be constexpr and work for any group of its type.
template <class Kind, class Group>
struct IconRow {
  Kind kind;
  Ref<Sprite> Group::*icon;
};

// Walks the rows from the top, so the first row of a kind wins and order matters only for
// duplicates. Taking the array by reference lets the compiler work out count, and it rejects a
// group that does not fit the table.
template <class Kind, class Group, size_t count>
Ref<Sprite> Find(const IconRow<Kind, Group> (&rows)[count], Kind kind, const Group& icons) {
  for (const auto& row : rows) {
    // The dot binds tighter than .*, so row.icon is read first and then that member of icons. The
    // result is null if that member holds no sprite.
    if (row.kind == kind) return icons.*row.icon;
  }
  // A kind without a row passes silently here; getters that want a log entry ask Has first.
  return nullptr;
}

using Buttons = SpriteLoader::BoostButtonSprites;
// Kinds and members do not always share a name: Magic leads to color. A boost left out here gives
// null without a log entry.
constexpr IconRow<BoostType, Buttons> boostButtons[] = {
    {BoostType::Arrow, &Buttons::arrow},       {BoostType::PlusBalls, &Buttons::pluballs},
    {BoostType::Splash, &Buttons::splash},     {BoostType::ThunderBubble, &Buttons::thunderBubble},
    {BoostType::Bomb, &Buttons::bomb},         {BoostType::Magic, &Buttons::color},
    {BoostType::Fireball, &Buttons::fireball}, {BoostType::Snake, &Buttons::snake}};

using Icons = SpriteLoader::BoostIconSprites;
// Has the same kinds as the button table plus inifiniteLife. The two cannot be merged as they
// stand, because their pointers belong to different structs.
constexpr IconRow<BoostType, Icons> boostIcons[] = {{BoostType::Arrow, &Icons::arrow},
                                                    {BoostType::PlusBalls, &Icons::pluballs},
                                                    {BoostType::Splash, &Icons::splash},
                                                    {BoostType::ThunderBubble, &Icons::thunderBubble},
                                                    {BoostType::Bomb, &Icons::bomb},
                                                    {BoostType::Magic, &Icons::color},
                                                    {BoostType::Fireball, &Icons::fireball},
                                                    {BoostType::Snake, &Icons::snake},
                                                    {BoostType::inifiniteLife, &Icons::inifiniteLife}};

using Help = SpriteLoader::BubbleHelpSprites;
// A new bubble type needs a member in BubbleHelpSprites and a row here; without the row
// GetBubbleSprite logs an error and gives null.
constexpr IconRow<BubbleType, Help> bubbles[] = {
    {BubbleType::THUNDERBALL, &Help::thunderBall},
    {BubbleType::BLACK_STONE, &Help::blackStone},
    {BubbleType::FROST_BUBBLE, &Help::frostBubble},
    {BubbleType::STAR_BUBBLE, &Help::starBubble},
    {BubbleType::SKELETON_BUBBLE, &Help::skeletonBubble},
    {BubbleType::STONE_BUBBLE, &Help::stoneBubble},
    {BubbleType::MUSHROOM, &Help::mushroom},
    {BubbleType::SMILEY_BUBBLE, &Help::smileyBubble},
    {BubbleType::SPIDER_BUBBLE, &Help::spiderBubble},
    {BubbleType::HORIZONTAL_SCROLLER, &Help::horiozntalscrollerBubble},
    {BubbleType::SIXWHEEL, &Help::sixwheelBubble},
    {BubbleType::BIGBIRD, &Help::bigbirdBubble},
    {BubbleType::ROCKETBUBBLE, &Help::rocketBubble},
    {BubbleType::METEORBUBBLE, &Help::meteorBubble},
};

using Faces = SpriteLoader::CharacterIcons;
// There is no row for CharacterTheme::Random, which UpdateCharacterIcon settles before it looks
// here.
constexpr IconRow<CharacterTheme, Faces> faces[] = {{CharacterTheme::PlrCharacter_1, &Faces::ply_Character_1},
                                                    {CharacterTheme::PlrCharacter_2, &Faces::ply_Character_2}};

using Enemies = SpriteLoader::EnemyIcons;
// The one pairing that the names do not suggest is Giant with minionThird.
constexpr IconRow<EnemyTheme, Enemies> enemies[] = {{EnemyTheme::Minion_First, &Enemies::minionFirst},
                                                    {EnemyTheme::Minion_Second, &Enemies::minionSecond},
                                                    {EnemyTheme::MiniBoss, &Enemies::miniBoss},
                                                    {EnemyTheme::Boss, &Enemies::boss},
                                                    {EnemyTheme::Giant, &Enemies::minionThird}};

using Quest = SpriteLoader::QuestBoostIconSprites;
// Two kinds may share an icon: LIFE and INFINITE_LIFE both lead to life.
constexpr IconRow<GiftType, Quest> questGifts[] = {
    {GiftType::GEMS, &Quest::goldGems},  {GiftType::LIFE, &Quest::life},         {GiftType::BOMB, &Quest::bomb},
    {GiftType::COLORFUL, &Quest::color}, {GiftType::ARROW, &Quest::arrow},       {GiftType::FIREBALL, &Quest::fireball},
    {GiftType::SNAKE, &Quest::snake},    {GiftType::INFINITE_LIFE, &Quest::life}};

// Tells a missing row from a row whose sprite is null, which the result of Find alone cannot do.
// It must be given the same table as the Find it goes with.
template <class Kind, class Group, size_t count>
bool Has(const IconRow<Kind, Group> (&rows)[count], Kind kind) {
  return std::ranges::any_of(rows, [kind](const auto& row) { return row.kind == kind; });
}

}  // namespace

// This getter and the next two return null for an unknown value and log nothing.
Ref<Sprite> SpriteLoader::GetBoostButtonSprite(BoostType boost) const { return Find(boostButtons, boost, boostButton); }
Ref<Sprite> SpriteLoader::GetBoostIconSprite(BoostType boost) const { return Find(boostIcons, boost, boostIcon); }
Ref<Sprite> SpriteLoader::GetDragonIcon(EnemyTheme enemy) const { return Find(enemies, enemy, dragonIcon); }

Ref<Sprite> SpriteLoader::GetBubbleSprite(BubbleType bubble) const {
  // Logging does not end the call: Find still runs and returns null.
  if (!Has(bubbles, bubble)) QivLog::Error("Unknown bubble type: " + EnumName(bubble));
  return Find(bubbles, bubble, bubbleSprites);
}

Ref<Sprite> SpriteLoader::GetCharacterIcon(CharacterTheme character) const {
  // Logged as information only, while GetCharacterCryingIcon logs an error for the same case. Both
  // then return null.
  if (!Has(faces, character)) QivLog::Info("GetCharacterIcon: Invalid character: " + EnumName(character));
  return Find(faces, character, characterIcon);
}

// Changes nothing in the loader; it only returns the icon for the current theme, for the caller to
// use.
Ref<Sprite> SpriteLoader::UpdateCharacterIcon() const {
  const CharacterTheme theme = BubbleThemeManager::Instance()->charTheme;
  // Random is replaced by a drawn character first. The draw is made on each call, so two calls can
  // give different icons while the theme stays Random.
  return GetCharacterIcon(theme == CharacterTheme::Random ? UnlockManager::Instance()->GetRandomUnlockedCharacter()
                                                          : theme);
}

// Uses the same rows as GetCharacterIcon, but reads the sprite from the other group.
Ref<Sprite> SpriteLoader::GetCharacterCryingIcon(CharacterTheme character) const {
  if (!Has(faces, character)) QivLog::Error("GetCharacterCryingIcon: Invalid character: " + EnumName(character));
  return Find(faces, character, characterCryingIcon);
}

Ref<Sprite> SpriteLoader::GetLevelUpIcon() const {
  const auto unlocked = UnlockManager::Instance();
  // Snake is asked first and decides alone: once it is unlocked the result is entry 2, even if
  // Fireball is not. Fireball without Snake gives entry 1, and neither gives entry 0.
  if (unlocked->IsUnlocked(BoostType::Snake)) return itemSprites.levelUp[2];
  return itemSprites.levelUp[unlocked->IsUnlocked(BoostType::Fireball) ? 1 : 0];
}

Ref<Sprite> SpriteLoader::GetQuestGiftIcon(GiftType gift) const {
  // Only a missing row leads to the locked icon; a row whose sprite is empty still returns null.
  if (Has(questGifts, gift)) return Find(questGifts, gift, questBoostIcon);
  QivLog::Error("GiftManager.GetQuestGiftIcon: Unknown gift Icon : " + EnumName(gift));
  return questBoostIcon.locked;
}

SpriteLoader::PlayerAvtaar SpriteLoader::GetAvtarFromId(int id) const {
  for (const PlayerAvtaar& avatar : PlayerAvtaars) {
    // With duplicate ids the first entry wins. The avatar is returned by value, so replacing its
    // colour or id does not reach the list.
    if (avatar.Id == id) return avatar;
  }
  // An unknown id gets a random avatar, so repeated calls can differ and the Id returned need not
  // be the one asked for. An empty list gives a default avatar, as there is no entry to pick.
  return PlayerAvtaars.empty() ? PlayerAvtaar() : PlayerAvtaars[Random::Range(0, PlayerAvtaars.Count())];
}
