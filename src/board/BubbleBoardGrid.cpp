/*
 * Translates between grid cells and positions and maintains the links between neighbouring
 * bubbles. All of it rests on IsShifted, which tells which rows lie half a column further right.
 * SetBubbleLinks reads a bubble's cell and its local position, so both must be set before it runs.
 * Searches then follow linkedBubbles alone and don't look at positions, so a bubble that was never
 * linked isn't reached, however near it lies.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "core/helpers/QivRandom.h"

namespace {

using Link = Ref<Bubble> BubbleLife::*;
using LinkPlace = Vector3 BubbleLife::*;

// The six neighbours in the order in which links are made. The columns are those from a row that isn't shifted; from a
// shifted one the rows above and below are one further to the right.
struct Side {
  // link and place are fields of the bubble being linked, back and placeBack those of its
  // neighbour, so one entry serves both ends.
  int x, y;
  Link link, back;
  LinkPlace place, placeBack;
};

// Each entry must name opposite sides, such as TopLeft with BottomRight. The order also shapes
// linkedBubbles, and with it which neighbour a search tries first.
constexpr Side sides[] = {
    {-1, 0, &BubbleLife::Left, &BubbleLife::Right, &BubbleLife::LeftPos, &BubbleLife::RightPos},
    {-1, 1, &BubbleLife::TopLeft, &BubbleLife::BottomRight, &BubbleLife::TopLeftPos, &BubbleLife::BottomRightPos},
    {0, 1, &BubbleLife::TopRight, &BubbleLife::BottomLeft, &BubbleLife::TopRightPos, &BubbleLife::BottomLeftPos},
    {1, 0, &BubbleLife::Right, &BubbleLife::Left, &BubbleLife::RightPos, &BubbleLife::LeftPos},
    {-1, -1, &BubbleLife::BottomLeft, &BubbleLife::TopRight, &BubbleLife::BottomLeftPos, &BubbleLife::TopRightPos},
    {0, -1, &BubbleLife::BottomRight, &BubbleLife::TopLeft, &BubbleLife::BottomRightPos, &BubbleLife::TopLeftPos},
};

// A pair may be linked again from its other end, and a second entry would make loops over the
// links visit the bubble twice.
void AddOnce(List<Ref<Bubble>>& links, Bubble& bubble) {
  if (!links.Contains(&bubble)) links.push_back(&bubble);
}

}  // namespace

// The lowest bit also works for negative rows, as -3 & 1 is 1. With isStartWithLeft row 0 isn't
// shifted and row -1 is; without it, it is the other way round.
bool BubbleBoard::IsShifted(int y) const { return (y & 1) == (mapData->isStartWithLeft ? 1 : 0); }

bool BubbleBoard::CheckLeftDisplacement(int y) const { return !IsShifted(y); }

// Row 0 is the top and the rows below are negative. With isStartWithLeft, column 2 of row -1 lies
// at 2 * columnPitch + halfColumn and -rowPitch.
Vector3 BubbleBoard::GetBubbleLocalPosition(int x, int y) const {
  const float shift = IsShifted(y) ? halfColumn : 0;
  return {static_cast<float>(x) * columnPitch + shift, static_cast<float>(y) * rowPitch, bubbleDepth};
}

Vector3 BubbleBoard::GetBubbleWorldPosition(int x, int y) const {
  return gameObject->WorldPoint(GetBubbleLocalPosition(x, y));
}

// The reverse of GetBubbleLocalPosition. The row has to be found first, because it decides the
// shift; with the shift left in, a bubble in a shifted row would be half a column off and could
// round to the next cell.
BubbleBoard::Cell BubbleBoard::CellAt(Vector3 localPosition) const {
  const int y = RoundToInt(localPosition.y / rowPitch);
  const float shift = IsShifted(y) ? halfColumn : 0;
  return {RoundToInt((localPosition.x - shift) / columnPitch), y};
}

Vector3 BubbleBoard::FindNearestAvailableGrid(Vector3 position) {
  const int row = RoundToInt(position.y / rowPitch), column = RoundToInt(position.x / columnPitch);
  return {static_cast<float>(column) * columnPitch + static_cast<float>(row % 2) * halfColumn,
          static_cast<float>(row) * rowPitch, bubbleDepth};
}

Ref<Bubble> BubbleBoard::GetBubbleAtGrid(int x, int y) const {
  for (const auto& bubble : _bubbleList) {
    if (bubble && bubble->positionX == x && bubble->positionY == y) return bubble;
  }
  return nullptr;
}

// Only steps to another row need the correction. Up and left (-1, 1) leads from the shifted cell
// (3, -1) to (3, 0), but from the unshifted cell (3, -2) to (2, -1).
BubbleBoard::Cell BubbleBoard::NeighbourCell(Cell cell, int x, int y) const {
  const int shift = y != 0 && IsShifted(cell.y) ? 1 : 0;
  return {cell.x + x + shift, cell.y + y};
}

BubbleBoard::Cell BubbleBoard::NeighbourCell(const Bubble& bubble, int x, int y) const {
  return NeighbourCell(Cell{bubble.positionX, bubble.positionY}, x, y);
}

bool BubbleBoard::HasNeighbour(Cell cell) const {
  return std::ranges::any_of(sides, [&](const Side& side) {
    const Cell next = NeighbourCell(cell, side.x, side.y);
    return static_cast<bool>(GetBubbleAtGrid(next.x, next.y));
  });
}

void BubbleBoard::SetBubbleLinks(Ref<Bubble> bubble) {
  if (!bubble) return;
  // One walk finds all six; where two bubbles claim a cell, the first in the list has it.
  Bubble* neighbours[std::size(sides)] = {};
  Cell cells[std::size(sides)];
  for (size_t i = 0; i < std::size(sides); i++) cells[i] = NeighbourCell(*bubble, sides[i].x, sides[i].y);
  for (const auto& other : _bubbleList) {
    Bubble* found = other.Get();
    // Neighbours are at most one row away, so the others are skipped before the six comparisons.
    if (!found || std::abs(found->positionY - bubble->positionY) > 1) continue;
    for (size_t i = 0; i < std::size(sides); i++) {
      if (!neighbours[i] && cells[i] == Cell{found->positionX, found->positionY}) neighbours[i] = found;
    }
  }

  Bubble& self = *bubble;
  for (size_t i = 0; i < std::size(sides); i++) {
    if (!neighbours[i]) continue;
    Bubble& neighbour = *neighbours[i];
    const Side& side = sides[i];
    // Local positions stay right when the whole board moves or turns.
    self.*side.place = neighbour.gameObject->LocalPosition();
    neighbour.*side.placeBack = self.gameObject->LocalPosition();
    // Both ends are written at once, so linking a newly placed bubble is enough and its neighbours
    // needn't be linked again.
    self.*side.link = &neighbour;
    neighbour.*side.back = &self;
    AddOnce(self.linkedBubbles, neighbour);
    AddOnce(neighbour.linkedBubbles, self);
  }
}

Vector2 BubbleBoard::GetLeftGridPos(const Bubble& bubble) const { return NeighbourCell(bubble, -1, 0); }
Vector2 BubbleBoard::GetRightGridPos(const Bubble& bubble) const { return NeighbourCell(bubble, 1, 0); }
Vector2 BubbleBoard::GetTopLeftGridPos(const Bubble& bubble) const { return NeighbourCell(bubble, -1, 1); }
Vector2 BubbleBoard::GetTopRightGridPos(const Bubble& bubble) const { return NeighbourCell(bubble, 0, 1); }
Vector2 BubbleBoard::GetBottomLeftGridPos(const Bubble& bubble) const { return NeighbourCell(bubble, -1, -1); }
Vector2 BubbleBoard::GetBottomRightGridPos(const Bubble& bubble) const { return NeighbourCell(bubble, 0, -1); }

// What the container holds on entry counts as found and isn't added again, so a caller that wants
// the start bubble counted once puts it in first. Only condition 0 restricts the search to one
// colour.
void BubbleBoard::GetConnectedBubble(Ref<Bubble> bubble, List<Ref<Bubble>>& container, int times, int condition,
                                     int /*counter*/) {
  // Marks on the bubbles tell what the container holds without looking through it.
  searches++;
  // A new number makes all older marks stale without clearing them. Another search must not begin
  // while the marks of this one are still needed.
  for (const auto& known : container) {
    if (known) known->foundInSearch = searches;
  }
  Search(*bubble, container, times, condition == 0);
}

// times is the depth: 1 takes only direct neighbours, and a negative number counts away from 0 and
// so sets no limit.
void BubbleBoard::Search(Bubble& from, List<Ref<Bubble>>& found, int times, bool sameColor) {
  if (times == 0) return;
  for (const auto& link : from.linkedBubbles) {
    Bubble* next = link.Get();
    if (!next || next->foundInSearch == searches) continue;
    // A frozen bubble neither joins a colour group nor lets the search pass through it.
    if (sameColor && (next->ID != from.ID || next->isFreezed)) continue;
    // The delay is the distance from the root in columns plus rows: from (4, -3) to (6, -4) it is
    // 2 + 1 = 3. Where the bubble before has no root, the next one becomes its own and starts at
    // 0.
    if (const Bubble* root = from.rootDelay.Get()) {
      next->rootDelay = from.rootDelay;
      next->dieDelayCount = std::abs(root->positionX - next->positionX) + std::abs(root->positionY - next->positionY);
    } else {
      next->rootDelay = next;
      next->dieDelayCount = 0;
    }
    // The mark must be set before going deeper, or two linked bubbles would send the search back
    // and forth without end.
    next->foundInSearch = searches;
    found.push_back(next);
    Search(*next, found, times - 1, sameColor);
  }
}

Ref<Bubble> BubbleBoard::GetClosestBubble(const Bubble& bubble) const {
  const Vector2 at(bubble.gameObject->Position());
  Ref<Bubble> closest;
  float least = 0;
  for (const auto& neighbour : bubble.linkedBubbles) {
    if (!neighbour) continue;
    const float distance = (Vector2(neighbour->gameObject->Position()) - at).Length();
    // least means something only once there is a closest bubble; of equally near ones the first
    // link stays.
    if (closest && distance >= least) continue;
    closest = neighbour;
    least = distance;
  }
  if (closest || bubble.linkedBubbles.empty()) return closest;
  return QivRandom::pickRandom(bubble.linkedBubbles);
}
