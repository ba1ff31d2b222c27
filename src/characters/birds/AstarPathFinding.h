#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Lists.h"

// A cell of the way to the ceiling: row 0 is the ceiling row, the rows below it count up.
struct Node {
  int x = 0, y = 0;
  const Node* parent = nullptr;  // before it on the best way of the last search that came here
  bool IsBlocked = false;
  int GCost = 0;  // from the start
  int HCost = 0;  // to the goal, estimated

  int FCost() const { return GCost + HCost; }
  std::string ToString() const;
};

// The cells of a board that can be walked on. Every second row is shifted right by half a cell.
class Grid {
 public:
  Grid(int columns, int rows, bool oddRowsShifted = false);

  int Rows() const { return static_cast<int>(nodeMap.size()); }
  const int Columns;
  const bool oddRowsShifted;
  List<const Node*> finalPath;  // of the last search, without its start; empty when there was no way

  Node& At(int x, int y) { return *nodeMap[static_cast<size_t>(y)][static_cast<size_t>(x)]; }
  void SetNode(int x, int y, bool isBlocked);
  // A free row; what stood there and below moves one row down.
  void InsertNewRow(int atIndex);
  // First those above, then those beside, then those below it.
  List<Node*> GetHexNeighbor(const Node& node);
  List<Node*> GetSquareNeighbor(const Node& node);
  std::string ToString() const;

 private:
  using Row = List<std::unique_ptr<Node>>;
  Row MakeRow(int y) const;
  void AddIfInside(List<Node*>& neighbours, int x, int y);

  List<Row> nodeMap;
};

class AstarPathFinding {
 public:
  AstarPathFinding(int columns, int rows, bool oddRowsShifted = false) : grid(columns, rows, oddRowsShifted) {}

  Grid grid;

  Node& GetNode(int x, int y) { return grid.At(x, y); }
  bool IsBlocked(int x, int y) { return GetNode(x, y).IsBlocked; }
  void SetIsBlocked(int x, int y, bool blocked) { GetNode(x, y).IsBlocked = blocked; }
  // The cells from the start, which is left out, to the end. Empty when there is no way, or none to go.
  List<const Node*> GetPath(int startX, int startY, int endX, int endY, bool use9Grid = false);
  // Some free cell of the row in another column, or none.
  const Node* GetRandomEmptyNodeInRow(int x, int y);
  static int GetMDistance(const Node& a, const Node& b);

 private:
  void FindPath(Node& start, const Node& end, bool use9Grid);
  void GetFinalPath(const Node& start, const Node& end);
};
