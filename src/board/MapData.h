#pragma once

#include <array>
#include <string>

#include "engine/base/Lists.h"

class IntGrid;

// The grid of one level, as its file lists it.
class MapData {
 public:
  struct Cell {
    int x, y, id;
    bool operator==(const Cell&) const = default;
  };

  bool isStartWithLeft = false;  // which rows are shifted right by half a cell
  int MapSizeY = 0;              // rows, 0 at the ceiling down to 1 - MapSizeY
  List<Cell> BubbleData;         // from the ceiling down, in each row from the left
  std::array<int, 6> Ids{1, 2, 3, 4, 5, 6};
  Dictionary<int, int> idMapping;  // each basic colour and the one that took its place

  // From level 11 on the six basic colours change places with each play.
  void LoadData(int level);
  void LoadDataFromBundle(int levelNum = 0, bool isDavadUzav = false);
  // The same from a text of the built-in resources, with its own colours.
  void LoadData(const std::string& fileName);
  void ShuffleColors();

  // The colour in a bubble's identifier, and the same identifier with another colour.
  static int GetColorId(int bubbleId);
  static int GetReplacedBubbleId(int bubbleId, int newColorId);

  // Nothing in the game calls these yet.
  void LoadDavaduzavLevelData(int level) { LoadDataFromBundle(level, true); }
  void LoadEndlessMapData();

 private:
  void Build(const IntGrid& grid);  // throws when there is nothing to play
};
