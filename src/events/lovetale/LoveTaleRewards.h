#pragma once

#include <array>

#include "rewards/GiftManager.h"

// What lies in the three boxes of the love tale.
class LoveTaleRewards {
 public:
  using Gifts = List<GiftManager::Gift>;

  static std::array<Gifts, 3> GetLoveTaleGifts();
  // They fly out of their box together, past the second position.
  static void GiveStageClearGifts(const Gifts& gifts, Vector3 pos, Vector3 secPos, const Action<>& onComplete);
};
