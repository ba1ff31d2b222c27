#pragma once

#include "engine/base/Object.h"

class Sprite;
enum class GiftType;

// What can be said of a kind of gift.
class QivGiftExtensions {
 public:
  // Kinds that last for a time; their quantity counts minutes.
  static bool IsInfiniteTypeGift(GiftType gift);
  static Ref<Sprite> GiftIcon(GiftType gift);
};
