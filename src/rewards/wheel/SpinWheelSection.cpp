/*
 * Shows a prize on its part of the wheel, as a picture and an amount. SetSprite also stores the
 * gift type and the part's number, which SpinWheelUI later searches to turn a prize into a
 * stopping place and back.
 */
#include "rewards/wheel/SpinWheelSection.h"

#include "core/helpers/QivExtensions.h"
#include "engine/ui/Image.h"
#include "rewards/QivGiftExtensions.h"
#include "text/TextStrings.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/texts/QivText.h"

COMPONENT(SpinWheelSection, Component) { FIELDS(_boostSprite, quantity); }

Ref<Sprite> SpinWheelSection::PictureOf(const GiftReward& reward) const {
  const auto sprites = SpriteLoader::Instance();
  switch (reward.type) {
    case GiftType::JACKPOT:
      return sprites->others.jackPot;
    case GiftType::GEMS:
      return sprites->inAppItems.goldSmall;
    case GiftType::LIFE:
    case GiftType::INFINITE_LIFE:
      return sprites->itemSprites.life;
    case GiftType::BOMB:
    case GiftType::COLORFUL:
    case GiftType::ARROW:
    case GiftType::FIREBALL:
    case GiftType::SNAKE:
    case GiftType::SPLASH:
    case GiftType::THUNDER_BUBBLE:
      // ToBoostType is asked only for the types listed above, so a new boost needs its own case.
      return sprites->GetBoostIconSprite(QivExtensions::ToBoostType(reward.type));
    default:
      QivLog::Error("SpinWheelUI.GetSection : Invalid GiftType: " + reward.ToText());
      // The part then gets no picture, while its type and amount are still set.
      return nullptr;
  }
}

void SpinWheelSection::SetSprite(const GiftReward& reward, int section) {
  _giftType = reward.type;
  _section = section;
  const std::string count = std::to_string(reward.quantity);
  const bool isTimed = QivGiftExtensions::IsInfiniteTypeGift(reward.type);
  if (quantity) quantity->Set("X" + (isTimed ? Format(TextStrings::Get(Localization::ID_MINUTES), count) : count));
  _boostSprite->sprite = PictureOf(reward);
}
