/*
 * Maps a kind of gift to the sprite that stands for it. Both public icon lookups settle the kinds
 * they draw in their own way first and then ask one shared lookup, which tries three fixed icons
 * and a table from gift to boost. Where that finds nothing, both return the adminGift sprite, and
 * the GiftManager one also logs the kind. A kind that needs its own look in one place must be
 * tested ahead of the shared lookup, since a shared icon would win otherwise.
 */
#include "rewards/QivGiftExtensions.h"

#include <optional>

#include "engine/records/EnumNames.h"
#include "rewards/GiftManager.h"
#include "ui/lookups/SpriteLoader.h"

namespace {

// Boosts show their own icon, and timed ones that of the boost itself.
constexpr std::pair<GiftType, BoostType> boostIcons[] = {
    {GiftType::BOMB, BoostType::Bomb},
    {GiftType::COLORFUL, BoostType::Magic},
    {GiftType::ARROW, BoostType::Arrow},
    {GiftType::INFINITE_ARROW, BoostType::Arrow},
    {GiftType::FIREBALL, BoostType::Fireball},
    {GiftType::SNAKE, BoostType::Snake},
    {GiftType::FREEZE, BoostType::Freeze},
    {GiftType::SUPER_BOMB, BoostType::SuperBomb},
    {GiftType::PARACHUTE, BoostType::Parachute},
    {GiftType::SHEILD, BoostType::Sheild},
    {GiftType::DOUBLE_KEY, BoostType::DoubleCollectiable},
    {GiftType::SPLASH, BoostType::Splash},
    {GiftType::INFINITE_SPLASH, BoostType::Splash},
    {GiftType::THUNDER_BUBBLE, BoostType::ThunderBubble},
    {GiftType::INFINITE_THUNDER_BOOST, BoostType::ThunderBubble},
    {GiftType::INFINITE_DOUBLE_SCORE, BoostType::DoubleScore},
};

// The icon that a kind has everywhere; none for those that have no such icon.
std::optional<Ref<Sprite>> CommonIcon(GiftType gift) {
  const auto icons = SpriteLoader::Instance();
  if (gift == GiftType::GEMS) return icons->others.bonusLevelCoin;
  if (gift == GiftType::LIFE) return icons->itemSprites.life;
  if (gift == GiftType::PLUS_THREE_BUBBLES) return icons->boostIcon.plusThreeBubbles;
  for (const auto& [kind, boost] : boostIcons) {
    if (kind == gift) return icons->GetBoostIconSprite(boost);
  }
  // INFINITE_LIFE ends here, for one: the two callers draw it differently, so each tests it before
  // calling.
  return std::nullopt;
}

}  // namespace

bool QivGiftExtensions::IsInfiniteTypeGift(GiftType gift) {
  // Both ranges go by the order of the enum and include their ends. A new timed kind counts only
  // when it is declared inside one of them, and an untimed one must stay outside.
  return (gift >= GiftType::INFINITE_LIFE && gift <= GiftType::INFINITE_ARROW) ||
         (gift >= GiftType::INFINITE_DOUBLE_SCORE && gift <= GiftType::INFINITE_PLUS_FIVE_BUBBLES);
}

Ref<Sprite> QivGiftExtensions::GiftIcon(GiftType gift) {
  const auto icons = SpriteLoader::Instance();
  if (gift == GiftType::INFINITE_LIFE) return icons->others.bubbleHeart;
  if (gift == GiftType::INFINITE_PLUS_THREE_BUBBLES) return icons->boostIcon.plusThreeBubbles;
  return CommonIcon(gift).value_or(icons->others.adminGift);
}

Ref<Sprite> GiftManager::GetGiftIcon(GiftType gift) {
  const auto icons = SpriteLoader::Instance();
  if (gift == GiftType::INFINITE_LIFE) return icons->GetBoostIconSprite(BoostType::inifiniteLife);
  if (gift == GiftType::INFINITE_PLUS_THREE_BUBBLES) return icons->GetBoostIconSprite(BoostType::ThreeBubbles);
  if (gift == GiftType::INFINITE_PLUS_FIVE_BUBBLES) return icons->GetBoostIconSprite(BoostType::PlusBalls);
  if (gift == GiftType::PLUS_TEN_BUBBLES) return icons->boostIcon.plusTenBubbles;
  if (const auto icon = CommonIcon(gift)) return *icon;
  QivLog::Error("GiftManager.GetGiftIcon: Unknown gift Icon : " + EnumName(gift));
  return icons->others.adminGift;
}

// Only GEMS differ; any other kind goes through GetGiftIcon, with its log entry for an unknown
// one.
Ref<Sprite> GiftManager::GetCupidGiftIcon(GiftType gift) {
  return gift == GiftType::GEMS ? SpriteLoader::Instance()->others.rightAngleCoinIcon : GetGiftIcon(gift);
}
