/*
 * Keeps sprite references in one singleton, grouped into small structs, and picks one of them for
 * an enum value or a number. Screens can read the public groups directly or go through the const
 * lookups, which leave the groups as they are. Most lookups give back a bare Ref that may be
 * empty, so a caller has to be ready for that; the one for avatars gives back a whole record
 * instead. The groups are plain data, and a new icon needs a field in its group as well as a case
 * in the lookup that should find it.
 */
#pragma once

#include "board/bubbles/BubbleType.h"
#include "characters/themes/Themes.h"
#include "core/QivSingleton.h"
#include "economy/BoostType.h"
#include "engine/picture/Picture.h"
#include "rewards/GiftReward.h"

// Declaring these two enums without their values is enough here, because the functions that take
// them ignore the argument and return null.
enum class Animals;
enum class RescueBirdTheme;

// The icons that screens ask for by what they stand for.
class SpriteLoader : public QivSingletonSafe<SpriteLoader> {
 public:
  static void Describe(Members<SpriteLoader>& members);
  // GetAvtarFromId returns this by value, so a caller that changes its copy's Color or Id does not
  // change the list.
  struct PlayerAvtaar {
    static void Describe(Members<PlayerAvtaar>& members);
    // The leading :: is needed because the member takes the name of its own type, which it then
    // hides inside this struct.
    Ref<::Sprite> Sprite;
    ::Color Color;
    int Id = 0;
  };
  struct BoostButtonSprites {
    static void Describe(Members<BoostButtonSprites>& members);
    Ref<Sprite> locked, arrow, color, bomb, pluballs, snake, fireball, splash, thunderBubble;
  };
  // Unlike the button group it has no locked picture, but it does have the extra bubbles and the
  // life, which have no button there.
  struct BoostIconSprites {
    static void Describe(Members<BoostIconSprites>& members);
    Ref<Sprite> arrow, color, bomb, pluballs, snake, fireball, splash, thunderBubble, plusThreeBubbles, inifiniteLife,
        plusTenBubbles;
  };
  struct GemSprites {
    static void Describe(Members<GemSprites>& members);
    Ref<Sprite> goldIcon, goldSmall, goldMedium, goldLarge, goldExtraLarge, goldExtraExtraLarge, miniBundleChest,
        megaBundleChest, proBundleChest;
  };
  struct PackSprites {
    static void Describe(Members<PackSprites>& members);
    Ref<Sprite> welcome, premium, christmas;
  };
  struct ItemSprites {
    static void Describe(Members<ItemSprites>& members);
    Ref<Sprite> life;
    List<Ref<Sprite>> levelUp;
  };
  struct BubbleHelpSprites {
    static void Describe(Members<BubbleHelpSprites>& members);
    Ref<Sprite> thunderBall, blackStone, frostBubble, starBubble, skeletonBubble, stoneBubble, mushroom, smileyBubble,
        spiderBubble, sixwheelBubble, horiozntalscrollerBubble, bigbirdBubble, rocketBubble, meteorBubble;
  };
  struct CharacterIcons {
    static void Describe(Members<CharacterIcons>& members);
    Ref<Sprite> ply_Character_1, ply_Character_2;
  };
  struct EnemyIcons {
    static void Describe(Members<EnemyIcons>& members);
    Ref<Sprite> minionFirst, minionSecond, minionThird, miniBoss, boss;
  };
  struct MapButtonIcons {
    static void Describe(Members<MapButtonIcons>& members);
    Ref<Sprite> spinWheel;
  };
  // The field is spelled plusballs here but pluballs in the two boost groups, so code for one does
  // not fit the other unchanged.
  struct QuestBoostIconSprites {
    static void Describe(Members<QuestBoostIconSprites>& members);
    Ref<Sprite> arrow, color, bomb, plusballs, snake, fireball, goldGems, life, locked;
  };
  struct OtherSprites {
    static void Describe(Members<OtherSprites>& members);
    Ref<Sprite> giftBox, adminGift, warningIcon, questStar, winnerCrown, comingSoon, purchaseFailed, bubbleHeart,
        jackPot, inviteFriends, bonusLevelCoin, bonusLevelTimer, rightAngleCoinIcon;
  };

  List<PlayerAvtaar> PlayerAvtaars;
  BoostButtonSprites boostButton;
  BoostIconSprites boostIcon;
  GemSprites inAppItems;
  PackSprites packSprites;
  ItemSprites itemSprites;
  BubbleHelpSprites bubbleSprites;
  // Both sets share one struct, so a further character added there gets a place for its normal and
  // its crying icon at once.
  CharacterIcons characterIcon, characterCryingIcon;
  EnemyIcons dragonIcon;
  MapButtonIcons mapIcon;
  QuestBoostIconSprites questBoostIcon;
  OtherSprites others;
  Ref<Sprite> iconStarPopUp;

  // None for what has no icon.
  Ref<Sprite> GetBoostButtonSprite(BoostType boost) const;
  Ref<Sprite> GetBoostIconSprite(BoostType boost) const;
  Ref<Sprite> GetBubbleSprite(BubbleType bubble) const;
  Ref<Sprite> GetCharacterIcon(CharacterTheme character) const;
  Ref<Sprite> GetCharacterCryingIcon(CharacterTheme character) const;
  // It is const and changes no field here; the icon comes back as the result.
  Ref<Sprite> UpdateCharacterIcon() const;  // of the one that the player has chosen
  Ref<Sprite> GetBabyBirdIcon(RescueBirdTheme) const { return nullptr; }
  Ref<Sprite> GetDragonIcon(EnemyTheme enemy) const;
  // The more boosts the player has, the more are on it.
  Ref<Sprite> GetLevelUpIcon() const;
  Ref<Sprite> GetQuestGiftIcon(GiftType gift) const;
  // Someone else's face when nobody has that number.
  PlayerAvtaar GetAvtarFromId(int id) const;

  // Nothing in the game calls this yet.
  Ref<Sprite> GetAnimalIcon(Animals) const { return nullptr; }
};
