#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "config/LevelKinds.h"

namespace levels {

// The bubbles of a level as they hang: ten cells a row, the ceiling first. Every second row begins half a cell to the
// left of the ceiling.
class Board {
 public:
  static constexpr int width = 10;
  struct Cell {
    int x, row;
    bool operator==(const Cell&) const = default;
  };

  explicit Board(int rows) : bubbles(static_cast<size_t>(rows * width)) {}

  int Rows() const { return static_cast<int>(bubbles.size()) / width; }
  bool Has(Cell cell) const { return cell.x >= 0 && cell.x < width && cell.row >= 0 && cell.row < Rows(); }
  int& At(Cell cell) { return bubbles[static_cast<size_t>(cell.row * width + cell.x)]; }
  int At(Cell cell) const { return Has(cell) ? bubbles[static_cast<size_t>(cell.row * width + cell.x)] : 0; }

  std::vector<Cell> Cells() const;  // those with a bubble
  std::vector<Cell> Neighbours(Cell cell) const;
  // All cells that the search reaches by steps onto cells that fit.
  std::vector<Cell> Spread(std::vector<Cell> from, const std::function<bool(Cell)>& fits) const;
  // What hangs on nothing goes.
  void DropLoose();
  // The sizes of all groups of one colour, from this row down.
  std::vector<int> Patches(int fromRow = 0) const;

  // As the game's level files list it.
  std::string ToText() const;

 private:
  std::vector<int> bubbles;
};

struct Level {
  int number = 0;
  Board board{0};
  GameMode mode = GameMode::Rescue;
  LevelType type = LevelType::Normal;
  double hardness = 0;  // from 0 to 1
  bool isWagered = false;

  int Goals() const;
  // Groups that hang below the highest goal: the more, the more shots it takes.
  int Way() const;
  // A level that can't be played throws what is wrong with it.
  void Check() const;
};

bool IsPlainColor(int id);
bool IsGoal(int id);
int ColorOf(int id);  // 0 when it has none

// The levels of a file in which they are drawn by hand, by their numbers.
std::map<int, Level> ReadDrawn(const std::string& path);
// Levels that follow from their number and stencil. Those beyond the last one are boards for second attacks and
// stories.
constexpr int lastLevel = 4000;
constexpr int levelsOfAWorld = 15;      // the last one is a boss level
constexpr int beforeLoveTale = 100000;  // its levels are numbered from there
double PlannedHardness(int number);
bool IsWagered(int number);
struct Stencil;
Level Make(int number, const Stencil& stencil);
Level MakeStory(int number, const Stencil& stencil);  // from 1 on

}  // namespace levels
