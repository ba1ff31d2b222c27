#pragma once

#include <map>
#include <set>
#include <string>

#include "Player.h"

// Goes everywhere: taps each button, comes back to screens on which some are left, scrolls through lists, and loses
// once before it wins. It takes a picture whenever a button or words show that it has not seen yet.
class Tour {
 public:
  Tour(Player& player, std::string pictureFolder) : game(player), folder(std::move(pictureFolder)) {}

  void GoOn();

 private:
  // What the finger can reach, by paths without their numbers: the rows of a list are all the same.
  using Buttons = std::map<std::string, Ref<GameObject>>;
  struct Door {
    int taps = 0;
    std::set<std::string> behind;  // the buttons that were first seen after a tap on it
  };

  Buttons InReach() const;
  Buttons Look();
  void TakePicture(const std::string& name);
  bool IsWorthATap(const std::string& path) const;
  bool TapNext(const Buttons& buttons);
  bool Scroll();
  void PlayOn(const Buttons& buttons);

  Player& game;
  std::string folder;
  std::map<std::string, Door> doors;
  std::map<std::string, int> drags;  // by list
  std::set<std::string> seen;
  std::string lastDoor;
  Buttons lastButtons;
  int pictures = 0;
  int idleTurns = 0;
};
