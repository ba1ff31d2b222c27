/*
 * Searches a board of bubbles for what hangs, what touches and what can be reached, and judges
 * from this whether a level can be played. One flood search, Spread, does the work: held bubbles,
 * groups of one colour and the ways of a shot differ in where it starts and which cells it may
 * enter. Bubble ids can pack a colour and a special kind into one number, which the functions near
 * the top take apart. Check throws on the first rule that is broken.
 */
#include "levels/Board.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "board/bubbles/BubbleIds.h"

namespace levels {

namespace {

// Ten cells take 20 halves, and one more makes room for the shift of half a cell.
constexpr int halfCells = 21;

// Only these hold others.
bool IsAnchor(const Board& board, Board::Cell cell) {
  const int id = board.At(cell);
  // Iron is no anchor even at the ceiling, but the search in Held can still pass through it once a
  // neighbour is held.
  if (id == 0 || id == BubbleIds::IRON) return false;
  return cell.row == 0 || id == BubbleIds::STONE || id == BubbleIds::CIRCULAR_LEVEL_CENTER;
}

std::vector<Board::Cell> Held(const Board& board) {
  std::vector<Board::Cell> anchors;
  for (const Board::Cell cell : board.Cells()) {
    if (IsAnchor(board, cell)) anchors.push_back(cell);
  }
  return board.Spread(anchors, [&](Board::Cell cell) { return board.At(cell) != 0; });
}

}  // namespace

bool IsPlainColor(int id) { return BubbleIds::IsColor(id); }

bool IsGoal(int id) {
  return id == BubbleIds::BIG_BIRD_BUBBLE_PARENT ||
         (id > 100 && id < 1000 && id % 100 == BubbleSpecialIds::GOAL_ITEM) || id / 100 == BubbleIds::BURGER;
}

// From 100 to 999 the colour is the hundreds digit, from 1000 on it is the last digit: 305 gives 3
// and 2304 gives 4.
int ColorOf(int id) {
  if (id < 100) return IsPlainColor(id) ? id : 0;
  return id < 1000 ? id / 100 : id % 10;
}

std::vector<Board::Cell> Board::Cells() const {
  std::vector<Cell> cells;
  for (int row = 0; row < Rows(); row++) {
    for (int x = 0; x < width; x++) {
      if (At({x, row}) != 0) cells.push_back({x, row});
    }
  }
  return cells;
}

std::vector<Board::Cell> Board::Neighbours(Cell cell) const {
  // Even rows lie half a cell further right. Cell 4 of row 2 touches 4 and 5 in row 1, while cell
  // 4 of row 3 touches 3 and 4 in row 2.
  const int left = cell.row % 2 == 0 ? 0 : -1;  // in the rows above and below
  const auto [x, row] = cell;
  std::vector<Cell> all{{x - 1, row},        {x + 1, row},           {x + left, row - 1}, {x + left + 1, row - 1},
                        {x + left, row + 1}, {x + left + 1, row + 1}};
  std::erase_if(all, [&](Cell other) { return !Has(other); });
  return all;
}

std::vector<Board::Cell> Board::Spread(std::vector<Cell> from, const std::function<bool(Cell)>& fits) const {
  std::vector<bool> seen(bubbles.size());
  const auto isNew = [&](Cell cell) {
    const auto index = static_cast<size_t>(cell.row * width + cell.x);
    const bool first = !seen[index];
    seen[index] = true;
    return first;
  };
  std::erase_if(from, [&](Cell cell) { return !isNew(cell); });
  // The list is queue and result at once and grows while it is walked, so it is read by index; an
  // iterator might not survive push_back. The starting cells are kept without asking fits, and
  // they must lie on the board.
  for (size_t i = 0; i < from.size(); i++) {
    for (const Cell next : Neighbours(from[i])) {
      if (fits(next) && isNew(next)) from.push_back(next);
    }
  }
  return from;
}

void Board::DropLoose() {
  const auto held = Held(*this);
  for (const Cell cell : Cells()) {
    if (std::find(held.begin(), held.end(), cell) == held.end()) At(cell) = 0;
  }
}

std::vector<int> Board::Patches(int fromRow) const {
  std::vector<Cell> left = Cells();
  std::erase_if(left, [&](Cell cell) { return cell.row < fromRow; });
  std::vector<int> sizes;
  while (!left.empty()) {
    const int color = ColorOf(At(left[0]));
    // A bubble without a colour is a group of its own, because color != 0 stops the search at its
    // first cell. That cell is taken out below in any case, so the loop ends.
    const auto patch =
        Spread({left[0]}, [&](Cell cell) { return cell.row >= fromRow && color != 0 && ColorOf(At(cell)) == color; });
    std::erase_if(left, [&](Cell cell) { return std::find(patch.begin(), patch.end(), cell) != patch.end(); });
    sizes.push_back(static_cast<int>(patch.size()));
  }
  return sizes;
}

// A line is a row of half cells from right to left, the ceiling comes last. The game tells from the first line which
// rows are shifted, and it takes an odd number of lines for this.
std::string Board::ToText() const {
  std::string text;
  // With 12 rows this starts at row 12, which is off the board and reads as zeros, and gives 13
  // lines; with 11 rows it starts at row 10 and gives 11.
  for (int row = Rows() % 2 == 0 ? Rows() : Rows() - 1; row >= 0; row--) {
    int line[halfCells] = {};
    // In an even row x 0 lands at 19 and x 9 at 1, in an odd row at 20 and 2.
    for (int x = 0; x < width; x++) line[(row % 2 == 0 ? halfCells - 2 : halfCells - 1) - 2 * x] = At({x, row});
    for (int column = 0; column < halfCells; column++) {
      text += std::to_string(line[column]) + (column + 1 < halfCells ? ',' : '\n');
    }
  }
  return text;
}

int Level::Goals() const {
  const auto cells = board.Cells();
  return static_cast<int>(std::count_if(cells.begin(), cells.end(), [&](auto cell) { return IsGoal(board.At(cell)); }));
}

int Level::Way() const {
  const auto cells = board.Cells();  // the highest come first
  const auto goal = std::find_if(cells.begin(), cells.end(), [&](auto cell) { return IsGoal(board.At(cell)); });
  return static_cast<int>(board.Patches(goal == cells.end() ? 0 : goal->row).size());
}

void Level::Check() const {
  const auto demand = [this](bool holds, const char* otherwise) {
    if (!holds) throw std::runtime_error("Level " + std::to_string(number) + " " + otherwise);
  };
  const auto cells = board.Cells();
  demand(!cells.empty(), "is empty");
  const bool isClimb = type == LevelType::LeadTheBird;
  demand(isClimb || Goals() > 0, "has no goal");
  demand(!isClimb || Goals() == 0, "has more to free than its bird");
  demand(mode != GameMode::ChariotMode || Goals() <= 6, "has more bees than their cart takes");
  demand(Held(board).size() == cells.size(), "has bubbles that hang on nothing");

  // Shots come from where nothing hangs and make their way through all that can burst.
  const int last = board.Rows() - 1;
  std::vector<Board::Cell> open;
  for (int x = 0; x < Board::width; x++) {
    if (board.At({x, last}) != BubbleIds::STONE) open.push_back({x, last});
  }
  const auto reached = board.Spread(open, [&](Board::Cell cell) { return board.At(cell) != BubbleIds::STONE; });
  demand(!isClimb || std::any_of(reached.begin(), reached.end(), [](auto cell) { return cell.row == 0; }),
         "has no way up for its bird");
  // The search above needs the bubbles of the lowest row among its starts, while the next one
  // begins in the gaps, so the list is thinned between the two.
  std::erase_if(open, [&](auto cell) { return board.At(cell) != 0; });
  const auto gaps = board.Spread(open, [&](auto cell) { return board.At(cell) == 0; });
  demand(!isClimb || std::none_of(gaps.begin(), gaps.end(), [](auto cell) { return cell.row == 0; }),
         "lets its bird up without a shot");
  for (const auto cell : cells) {
    const bool isReached = std::find(reached.begin(), reached.end(), cell) != reached.end();
    demand(isReached || !IsGoal(board.At(cell)), "has a goal behind stones");
    if (board.At(cell) != BubbleIds::SIX_BUBBLE_WHEEL) continue;
    const auto around = board.Neighbours(cell);
    // A cell at a side, at the ceiling or in the last row has fewer than six neighbours.
    demand(around.size() == 6, "has a wheel at its edge");
    for (const auto other : around) demand(IsPlainColor(board.At(other)), "has a wheel that can't turn");
  }
}

}  // namespace levels
