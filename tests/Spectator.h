#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/world/Task.h"

// Draws a picture in every step, as a window does, and notes what each has cost:
//   Spectator spectator;
//   Player game({.prepare = [&] { spectator.Watch(); }});
class Spectator {
 public:
  // In milliseconds.
  struct Cost {
    int pictures = 0;
    double median = 0, ninetyNinth = 0, worst = 0;
    double processor = 0;  // of all threads together, on average
  };

  // Once for each start of the game. The spectator must outlive it.
  void Watch();
  // By what was on the screen: "title", "map", "level", or "curtain" while that is not open.
  std::map<std::string, Cost> Costs() const;
  std::string Table() const;

 private:
  struct Times {
    std::vector<double> pictures;
    double processor = 0;
  };
  static Task<> DrawEveryStep(Spectator* spectator);

  std::map<std::string, Times> screens;
};
