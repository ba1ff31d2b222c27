#pragma once

#include <random>

#include "Driver.h"

// Plays the game as its players do: goes on from whatever screen shows, chooses boosts, and aims with the game's own
// prediction of where a shot will land.
class Player : public Driver {
 public:
  using Driver::Driver;

  // Does what comes next on the screen, and lets some time pass.
  void GoOn();
  // Goes on until it is so.
  void PlayUntil(const std::function<bool()>& condition, double atMostSeconds);
  // Taps and drags anywhere, with a liking for buttons, presses back, and leaves the game for a moment.
  void ActWildly(std::mt19937& chance);

  static bool IsLevelRunning();
  // Whether the player has any choice now: a shot or a button.
  bool CanGoOn() const;
  // What shows, for whoever wonders why nothing goes on.
  std::string Situation() const;

 private:
  bool TapFirst();
  bool WaitForLives();
  bool ChooseBoost();
  bool EnterLevelOnMap();
  void Shoot();

  int dialogs = 0;
  bool isBoostChosen = false;  // in the dialog that is open
  bool hasSwapped = false;     // since the last shot
};
