#pragma once

#include <array>

#include "rewards/GiftManager.h"

// What lies in the three boxes of the love tale.
class LoveTaleRewards {
 public:
  using Gifts = List<GiftManager::Gift>;

  static std::array<Gifts, 3> GetLoveTaleGifts();
  // All gifts of a box fly out of it together, past the second position.
  static void GiveStageClearGifts(int level, Vector3 pos, Vector3 secPos, const Action<>& onComplete);
};
