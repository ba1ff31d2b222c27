#pragma once

// Asks players to rate the game in the store, and knows whether they still should be asked.
class RatingPrompt {
 public:
  virtual ~RatingPrompt() = default;
  virtual int DaysOfUse() = 0;
  // The player has used the game for some days, and the last reminder was some days ago.
  virtual bool IsDue() = 0;
  virtual bool IsRated() = 0;
  virtual void SetRated(bool rated) = 0;
  virtual void RemindLater() = 0;
  // The small dialog over the game; false when the device can't open it.
  virtual bool OpenDialog() = 0;
  virtual void OpenStorePage() = 0;
};
