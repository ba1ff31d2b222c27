#pragma once

#include <string>
#include <vector>

#include "levels/Board.h"

namespace levels {

// A picture for the lowest rows of a board, which a player sees first.
struct Stencil {
  static constexpr int rows = 9;
  static constexpr int zones = 3;

  std::string name;
  int world = 0;       // the only one that it is for, if any
  Board zoneOf{rows};  // from 1 on; 0 is a gap
};

// Those of a file, and the order in which the levels take them.
class Stencils {
 public:
  explicit Stencils(const std::string& path);

  const std::vector<Stencil>& All() const { return all; }
  const Stencil& For(int level) const { return all[order.at(static_cast<size_t>(level))]; }

 private:
  void Deal();

  std::vector<Stencil> all;
  std::vector<size_t> order;  // by level
};

}  // namespace levels
