#pragma once

#include "Driver.h"

// The game from its title to the map, played with one finger.
class PlayedMap : public Driver {
 public:
  using Driver::Driver;

  void WaitForTitle();
  void WaitForCurtain();
  // Popups grow under the finger, so it waits a moment more.
  void TapWhenShown(const std::string& path, std::source_location from = std::source_location::current());
  // From the title straight to the map, however far the player has come. He has seen what greets him there.
  void GoToMap();
  // The same with all records as they are.
  void ReturnToMap();
  // Like GoToMap, with a tap on Play, as a player of some days who has come so far.
  void OpenMap(int reached);
  // From the map into a level that the player wins, and back.
  void ComeBackFrom(int level);
};
