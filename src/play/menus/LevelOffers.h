#pragma once

// What is sold or given for a video in the middle of a level.
class LevelOffers {
 public:
  // For a level that is won: nothing more can help it, and nothing hides the win.
  static void Close();
};
