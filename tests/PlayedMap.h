#pragma once

#include "Driver.h"

// The game from its title to the map, played with one finger.
class PlayedMap : public Driver {
 public:
  using Driver::Driver;

  void WaitForTitle();
  void WaitForCurtain();
  // The daily wheel, which greets players at the map, stays away until its timer is set anew.
  static void KeepWheelAway();
  // From the title, as a player of some days who has come so far.
  void OpenMap(int reached);
  // From the map into a level that the player wins, and back.
  void ComeBackFrom(int level);
};
