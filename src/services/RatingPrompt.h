#pragma once

// Asks players to rate the game in the store, and knows whether they still should be asked.
class RatingPrompt {
 public:
  virtual ~RatingPrompt() = default;
  virtual bool IsDue() = 0;
  // The small dialog over the game; false when the device can't open it.
  virtual bool OpenDialog() = 0;
  virtual void OpenStorePage() = 0;
};
