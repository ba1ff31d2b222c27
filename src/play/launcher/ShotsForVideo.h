#pragma once

#include "rewards/OwedGifts.h"

// More shots for a video. From its reward on they are owed to the player. The level takes them, and a lost one that
// still offers to go on does so with them. Who has given up, won or left by then gets them in the next level.
class ShotsForVideo {
 public:
  static OwedGifts::Claim Claim(int count);
  // Whether this level got them.
  static bool Give(const OwedGifts::Prize& prize);
  // Those that no level has taken yet.
  static OwedGifts::Prize Owed();
  // For a level that begins: nothing that was earned waits for the map.
  static void TakeOwed();
};
