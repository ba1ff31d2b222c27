/*
 * Finds a way over the free cells of a grid by A* search. Grid owns the nodes, and the costs and
 * parents of a search are kept in the nodes themselves, so each search writes over the last and
 * two can't share a grid at once. GetPath clears the old result, FindPath spreads out from the
 * start, and GetFinalPath follows the parents back from the end.
 */
#include "characters/birds/AstarPathFinding.h"

#include <unordered_set>

#include "core/helpers/QivRandom.h"

std::string Node::ToString() const {
  return std::to_string(x) + ":" + std::to_string(y) + "=>" + (IsBlocked ? "True" : "False");
}

// --- the cells

Grid::Grid(int columns, int rows, bool oddRowsShifted) : Columns(columns), oddRowsShifted(oddRowsShifted) {
  for (int y = 0; y < rows; y++) nodeMap.push_back(MakeRow(y));
}

Grid::Row Grid::MakeRow(int y) const {
  Row row;
  // Nodes live on the heap, so pointers to them, as in parent and finalPath, stay valid when
  // InsertNewRow shifts the rows.
  for (int x = 0; x < Columns; x++) row.push_back(std::make_unique<Node>(Node{.x = x, .y = y}));
  return row;
}

void Grid::SetNode(int x, int y, bool isBlocked) {
  Node& node = At(x, y);
  node.x = x;
  node.y = y;
  node.IsBlocked = isBlocked;
}

void Grid::InsertNewRow(int atIndex) {
  nodeMap.insert(nodeMap.begin() + atIndex, MakeRow(atIndex));
  // The rows that moved down must be renumbered, or their nodes would name the wrong cells. At the
  // end of the grid there are none.
  for (int y = atIndex + 1; y < Rows(); y++) {
    for (const auto& node : nodeMap[static_cast<size_t>(y)]) node->y = y;
  }
}

void Grid::AddIfInside(List<Node*>& neighbours, int x, int y) {
  if (x >= 0 && x < Columns && y >= 0 && y < Rows()) neighbours.push_back(&At(x, y));
}

List<Node*> Grid::GetHexNeighbor(const Node& node) {
  const bool isShifted = (node.y & 1) == (oddRowsShifted ? 1 : 0);
  // A shifted cell in column 4 touches columns 4 and 5 in the rows above and below, an unshifted
  // one 3 and 4.
  const int left = isShifted ? node.x : node.x - 1;  // in the rows above and below
  List<Node*> neighbours;
  for (const int x : {left, left + 1}) AddIfInside(neighbours, x, node.y - 1);
  for (const int x : {node.x - 1, node.x + 1}) AddIfInside(neighbours, x, node.y);
  for (const int x : {left, left + 1}) AddIfInside(neighbours, x, node.y + 1);
  return neighbours;
}

List<Node*> Grid::GetSquareNeighbor(const Node& node) {
  List<Node*> neighbours;
  for (int y = node.y - 1; y <= node.y + 1; y++) {
    for (int x = node.x - 1; x <= node.x + 1; x++) {
      if (x != node.x || y != node.y) AddIfInside(neighbours, x, y);
    }
  }
  return neighbours;
}

std::string Grid::ToString() const {
  std::string text;
  for (const Row& row : nodeMap) {
    for (const auto& node : row) text += node->IsBlocked ? '1' : '0';
    text += '\n';
  }
  return text;
}

// --- the search

int AstarPathFinding::GetMDistance(const Node& a, const Node& b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }

List<const Node*> AstarPathFinding::GetPath(int startX, int startY, int endX, int endY, bool use9Grid) {
  grid.finalPath.clear();
  FindPath(GetNode(startX, startY), GetNode(endX, endY), use9Grid);
  return grid.finalPath;
}

void AstarPathFinding::FindPath(Node& start, const Node& end, bool use9Grid) {
  // The start keeps the GCost of an earlier search. That adds the same amount to every cost in
  // this one, so the order of choice doesn't change.
  List<Node*> open{&start};
  std::unordered_set<const Node*> closed;
  // Of equal nodes the one that waits longest comes first.
  const auto isBetter = [](const Node* a, const Node* b) {
    return a->FCost() < b->FCost() || (a->FCost() == b->FCost() && a->HCost < b->HCost);
  };
  while (!open.empty()) {
    const auto best = std::min_element(open.begin(), open.end(), isBetter);
    Node& current = **best;
    open.erase(best);
    closed.insert(&current);
    if (&current == &end) return GetFinalPath(start, end);

    for (Node* next : use9Grid ? grid.GetSquareNeighbor(current) : grid.GetHexNeighbor(current)) {
      // Only neighbours are tested, so a blocked start is allowed but a blocked end is never
      // reached.
      if (next->IsBlocked || closed.contains(next)) continue;
      // A step within a row or a column costs 1, one that changes both costs 2: from column 4, row
      // 3 to column 5, row 2.
      const int cost = current.GCost + GetMDistance(current, *next);
      // A node that isn't open may hold costs from an earlier search, so they are compared only
      // for open ones.
      const bool isNew = !open.Contains(next);
      if (!isNew && cost >= next->GCost) continue;
      next->GCost = cost;
      next->HCost = GetMDistance(*next, end);
      next->parent = &current;
      if (isNew) open.push_back(next);
    }
  }
}

void AstarPathFinding::GetFinalPath(const Node& start, const Node& end) {
  // Goes backwards and stops before the start, hence the reversal. When start and end are the same
  // cell the result is empty, just as when there is no way.
  for (const Node* at = &end; at != &start; at = at->parent) grid.finalPath.push_back(at);
  std::reverse(grid.finalPath.begin(), grid.finalPath.end());
}

const Node* AstarPathFinding::GetRandomEmptyNodeInRow(int x, int y) {
  List<const Node*> free;
  for (int column = 0; column < grid.Columns; column++) {
    if (column != x && !IsBlocked(column, y)) free.push_back(&GetNode(column, y));
  }
  return free.empty() ? nullptr : QivRandom::pickRandom(free);
}
