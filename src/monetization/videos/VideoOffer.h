#pragma once

// What every button has in common that offers a reward for a video.
class VideoOffer {
 public:
  // Players who have paid a lot are left in peace.
  static bool IsWelcome();
  // Whether a video can start now. If not, the player is told why, unless another ad is about to open or has yet to
  // pay. Ask this before anything on the screen changes.
  static bool CanStart();
};
