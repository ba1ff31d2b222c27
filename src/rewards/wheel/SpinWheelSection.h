/*
 * Ties a gift type to a part number and lets derived sections choose their own picture.
 */
#pragma once

#include "engine/world/Component.h"
#include "rewards/GiftReward.h"

class Image;
class QivText;
class Sprite;

// The prize on one part of the wheel.
class SpinWheelSection : public Component {
 public:
  static void Describe(Members<SpinWheelSection>& members);

  Ref<Image> _boostSprite;
  Ref<QivText> quantity;
  // Stays UNKNOWN until SetSprite runs, which has to come before a search by type.
  GiftType _giftType = GiftType::UNKNOWN;
  int _section = 0;

  void SetSprite(const GiftReward& reward, int section);

 protected:
  virtual Ref<Sprite> PictureOf(const GiftReward& reward) const;
};
