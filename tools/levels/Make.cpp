#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <random>
#include <set>

#include "board/bubbles/BubbleIds.h"
#include "events/wager/WagerPools.h"
#include "levels/Board.h"
#include "levels/Stencils.h"

// Levels out of motifs: a stencil in the lowest rows, above it an outline and one to three layers with a pattern each,
// goals and special bubbles in mirrored places. All follows from the level's number and its stencil.
namespace levels {

namespace {

using Cell = Board::Cell;

constexpr uint32_t seed = 20260;
constexpr Cell hub{5, 17};
constexpr int fewestRoundPatches = 17;
constexpr int largestPatch = 24;  // of a picture, so that one shot doesn't fell most of it

// A hard level is followed by an easy one.
constexpr std::array<double, levelsOfAWorld> hardness{0.95, 0.1, 0.45, 0.25, 0.65, 0.15, 0.5, 0.75,
                                                      0.2,  0.5, 0.3,  0.7,  0.15, 0.6,  0.3};

// None for a level that is in none of the wager's pools.
std::optional<double> HardnessInWager(int number) {
  const auto isIn = [&](const auto& pool) { return std::ranges::count(pool, number) > 0; };
  using namespace WagerPools;
  if (isIn(meadiumLevelSet)) return 0.15;
  if (isIn(hardLevelSetbelow400) || isIn(hardLevelSetAfter400)) return 0.6;
  if (isIn(veryHardLevelSetbelow400) || isIn(veryHardLevelSetAfter400)) return 1;
  return {};
}

// Hardly anybody got through these when they were played for trial, or everybody with one shot (100001). So they are
// made with other dice, and with others again for each further time that they stand here.
constexpr std::array walls{
    41,   77,   82,   124,  124,  135,  135,    154,    174,    315,    322,    330,   360,  371,  406,  435,  510,
    510,  510,  510,  570,  573,  620,  750,    753,    785,    799,    825,    851,   855,  861,  870,  885,  911,
    935,  960,  965,  982,  1149, 1211, 1215,   1215,   1216,   1282,   1282,   1331,  1363, 1408, 1418, 1440, 1440,
    1440, 1475, 1493, 1536, 1577, 1601, 1646,   1650,   1657,   1695,   1695,   1802,  1815, 1845, 1860, 1860, 1860,
    2010, 2130, 2175, 2201, 2269, 2280, 2338,   2340,   2370,   2370,   2505,   2512,  2520, 2580, 2640, 2745, 2790,
    2850, 2850, 2940, 3127, 3163, 3195, 3303,   3329,   3336,   3388,   3540,   3568,  3630, 3643, 3660, 3673, 3705,
    3705, 3720, 3735, 3786, 3810, 3810, 100001, 153000, 168000, 178500, 199500, 208500};

class Dice {
 public:
  explicit Dice(int number)
      : chance(seed * static_cast<uint32_t>(1 + std::ranges::count(walls, number)) + static_cast<uint32_t>(number)) {}
  int Below(int end) { return end <= 1 ? 0 : static_cast<int>(chance() % static_cast<uint32_t>(end)); }
  int Between(int from, int to) { return from + Below(to - from + 1); }
  bool Chance(double share) { return Below(1000) < static_cast<int>(share * 1000); }
  template <class T>
  void Shuffle(std::vector<T>& all) {
    for (size_t i = all.size(); i > 1; i--) std::swap(all[i - 1], all[static_cast<size_t>(Below(static_cast<int>(i)))]);
  }

 private:
  std::mt19937 chance;
};

// ---- Patterns: which stripe, tile or ring a cell belongs to ----

struct Place {
  int x, row;
  int across() const { return 2 * x + (row % 2 == 0 ? 1 : 0); }         // half cells from the left
  int aside() const { return std::abs(2 * x + 1 - Board::width) / 2; }  // cells from the middle
};

int Distance(Place a, Place b) {
  const int rows = std::abs(a.row - b.row), across = std::abs(a.across() - b.across());
  return rows + std::max(0, (across - rows) / 2);
}

using Pattern = int (*)(Place place, int size);
constexpr Pattern patterns[] = {
    [](Place p, int size) { return p.row / size; },                            // bands
    [](Place p, int size) { return p.aside() / size; },                        // curtains
    [](Place p, int size) { return p.x / 2 + p.row / (size + 1) * 2; },        // bricks
    [](Place p, int size) { return (p.across() + p.row) / (2 * size); },       // slopes to the left
    [](Place p, int size) { return (p.across() - p.row + 40) / (2 * size); },  // slopes to the right
    [](Place p, int size) { return (p.row + p.aside()) / size; },              // roofs
    [](Place p, int size) { return (p.row - p.aside() + 8) / size; },          // valleys
    [](Place p, int size) {
      return Distance(p, {4, p.row / 8 * 8 + 4}) / size;
    },  // rings below each other
    [](Place p, int size) {
      return Distance({p.x % 5, p.row}, {2, p.row / 6 * 6 + 3}) / size;
    },                       // pairs of rings
    [](Place p, int size) {  // waves
      return (p.row + static_cast<int>(std::lround(1.4 * std::sin(p.across() * M_PI / 6))) + 2) / size;
    },
    [](Place p, int size) {
      return (p.across() + p.row) / (2 * size) + (p.across() - p.row + 40) / (2 * size);
    },                       // nets
    [](Place p, int size) {  // a fan
      return static_cast<int>(std::atan2(p.row % 9 + 1, p.across() - 9.5) * (7 - size) / M_PI + 8);
    },
    [](Place p, int size) {
      return (p.row / 2 % 2 == 0 ? p.x : Board::width - 1 - p.x) / (size + 1) + p.row / 2;
    },  // a road
};

// ---- Outlines ----

using Outline = bool (*)(Place place, int rows);
constexpr int necks = 3;  // so many of them have a narrow neck, the last ones
constexpr Outline outlines[] = {
    [](Place, int) { return true; },
    [](Place, int) { return true; },
    [](Place p, int rows) { return p.row < rows - 4 || p.aside() <= rows - p.row; },          // a tip
    [](Place p, int rows) { return p.row < rows - 4 || p.aside() >= p.row - rows + 5; },      // an arch
    [](Place p, int) { return p.aside() > 0 || p.row % 7 < 2; },                              // two towers and bridges
    [](Place p, int) { return p.row % 5 != 2 || p.aside() % 3 != 1; },                        // windows
    [](Place p, int rows) { return p.row < rows - 5 || p.x % 4 != 2; },                       // teeth
    [](Place p, int) { return p.aside() != 3 || p.row % 8 < 3; },                             // a tower and its walls
    [](Place p, int) { return p.row % 6 != 4 || p.x % 3 == 0; },                              // shelves on ropes
    [](Place p, int rows) { return p.aside() <= 1 + std::abs(p.row - rows / 2); },            // an hourglass
    [](Place p, int) { return p.row % 6 != 3 || (p.row / 6 % 2 == 0 ? p.x < 4 : p.x > 5); },  // a winding road
};

// ---- What is special ----

struct Special {
  int from;  // the level that introduces it
  int id;
  enum { Instead, Beside, Above } how;  // it takes the colour's place, or is written behind or before the colour
  int pairs;
};

constexpr Special specials[] = {
    {12, BubbleIds::THUNDER, Special::Instead, 1},
    {14, BubbleIds::IRON, Special::Instead, 4},
    {15, BubbleIds::BOMB, Special::Instead, 1},
    {24, 100 * BubbleIds::CHANGING, Special::Above, 3},
    {28, BubbleIds::BIGBOMB, Special::Instead, 1},
    {32, BubbleSpecialIds::FROZEN, Special::Beside, 4},
    {44, BubbleIds::MUSHROOM, Special::Instead, 1},
    {52, BubbleSpecialIds::MINUS_SHOT, Special::Beside, 2},
    {54, BubbleSpecialIds::PLUS_SHOT, Special::Beside, 2},
    {84, BubbleIds::STONE, Special::Instead, 1},
    {112, BubbleIds::ROCKET_BUBBLE, Special::Instead, 1},
    {132, BubbleIds::SIX_BUBBLE_WHEEL, Special::Instead, 1},
    {186, 100 * BubbleIds::HORIZONTAL_SCROLLER, Special::Above, 2},
    {252, 100 * BubbleIds::SPIDER, Special::Above, 1},
    {302, BubbleIds::METEOR_BUBBLE, Special::Instead, 1},
};

int Apply(const Special& special, int color) {
  switch (special.how) {
    case Special::Beside:
      return 100 * color + special.id;
    case Special::Above:
      return special.id + color;
    default:
      return special.id;
  }
}

class Maker {
 public:
  Maker(int number, const Stencil& stencil) : Maker(number, number, PlannedHardness(number), stencil) {
    level.isWagered = IsWagered(number);
    ChooseKind();
  }
  // For players who know what comes up to that level.
  Maker(int number, int known, double hard, const Stencil& stencil) : number(known), dice(number), stencil(stencil) {
    level.number = number;
    level.hardness = hard;
  }

  Level Make() {
    if (level.type == LevelType::Circular) {
      do FillRound();
      while (std::ssize(level.board.Patches()) < fewestRoundPatches);
    } else {
      // The more boards weren't right, the less is asked of the next.
      int tries = 0;
      do Fill();
      while (!IsRight(tries++ / 20));
    }
    if (level.type == LevelType::BigBird) {
      PlaceBigBird();
    } else if (level.type != LevelType::LeadTheBird) {
      PlaceGoals();
    }
    PlaceSpecials();
    level.board.DropLoose();
    return level;
  }

 private:
  void ChooseKind() {
    if (number % levelsOfAWorld == 0 || number > lastLevel) return;
    constexpr int firstBigBird = 62;
    const int round = number / levelsOfAWorld;
    if (number == firstBigBird) {
      level.type = LevelType::BigBird;
    } else if (number % levelsOfAWorld == 5 && round % 2 == 0) {
      level.type = LevelType::Circular;
    } else if (number % levelsOfAWorld == 11) {
      constexpr LevelType types[] = {LevelType::BigBird, LevelType::FeedTheHamster, LevelType::Normal,
                                     LevelType::LeadTheBird};
      level.type = types[round % std::ssize(types)];
      if (level.type == LevelType::BigBird && number < firstBigBird) level.type = LevelType::Normal;
    } else {
      using enum GameMode;
      constexpr GameMode modes[] = {Rescue, Fruits, Rescue, Jams,        Rescue, FeedTheBaker,
                                    Rescue, Frooty, Rescue, ResuablePet, Rescue, ChariotMode};
      level.mode = modes[(number - round) % std::ssize(modes)];
    }
  }

  // Boards grow over the first 600 levels, and with their hardness.
  double Growth() const { return std::min(1.0, number / 600.0); }

  int Colors() {
    const int most = number < 40 ? 5 : 6;
    return std::min(most, 4 + static_cast<int>(level.hardness + Growth() * 0.8 + dice.Below(100) / 180.0));
  }

  // Whoever leads a bird up needs a full board.
  bool HasStencil() const { return level.type != LevelType::LeadTheBird; }
  // Its row in the stencil, below 0 for what hangs above it.
  int RowInStencil(int row) const { return HasStencil() ? row - level.board.Rows() + Stencil::rows : -1; }
  int ZoneOf(Cell cell) const { return stencil.zoneOf.At({cell.x, RowInStencil(cell.row)}); }

  void Fill() {
    const int rows =
        (HasStencil() ? 15 : 11) + 2 * static_cast<int>(level.hardness * 2 + Growth() * 2 + dice.Below(100) / 100.0);
    level.board = Board(rows);
    colors = Colors();
    palette = {1, 2, 3, 4, 5, 6};
    dice.Shuffle(palette);
    if (HasStencil()) Dye();
    FillAbove(HasStencil() ? rows - Stencil::rows : rows);
    level.board.DropLoose();
  }

  void FillAbove(int rows) {
    // What falls with a picture must not be all.
    const int outline = dice.Below(static_cast<int>(std::ssize(outlines)) - (HasStencil() ? necks : 0));
    // Neither a gap nor a single stripe leads a bird up. What misses far below it is gone at once, so pairs must be
    // there.
    const bool isClimb = level.type == LevelType::LeadTheBird;
    const int layers = isClimb ? 3 : std::min(rows / 2, 1 + dice.Below(3));
    for (int layer = 0, begin = 0; layer < layers; layer++) {
      const int end = rows * (layer + 1) / layers;
      const Pattern pattern = patterns[dice.Below(std::ssize(patterns))];
      const int size = isClimb || level.hardness < 0.4 || dice.Chance(0.4) ? 2 : 1 + dice.Below(2);
      const int first = dice.Below(colors), step = colors == 5 || dice.Chance(0.7) ? 1 : colors - 1;
      // Half of the boards are the same on both sides.
      const bool isMirrored = dice.Chance(0.5);
      for (int row = begin; row < end; row++) {
        const bool carries = HasStencil() && row == rows - 1;
        for (int x = 0; x < Board::width; x++) {
          if (!isClimb && !carries && !outlines[outline]({x, row}, level.board.Rows())) continue;
          const int from = isMirrored ? std::min(x, Mirrored({x, row}).x) : x;
          int stripe = first + pattern({from, row - begin}, size) * step;
          while (carries && Touches({x, row}, ColorAt(stripe))) stripe++;
          level.board.At({x, row}) = ColorAt(stripe);
        }
      }
      begin = end;
    }
  }

  int ColorAt(int stripe) const { return palette[static_cast<size_t>(stripe % colors)]; }
  // Whether the colour would run on into the stencil.
  bool Touches(Cell cell, int color) const {
    const auto around = level.board.Neighbours(cell);
    return std::ranges::any_of(around, [&](Cell c) { return c.row > cell.row && level.board.At(c) == color; });
  }

  // Each large zone of the stencil gets a colour of its own; the small ones share one. The other colours go to what a
  // first shot can reach.
  void Dye() {
    constexpr int large = 8;
    const std::vector<Cell> cells = stencil.zoneOf.Cells();
    std::array<std::vector<int>, Stencil::zones + 1> dyes;
    const auto size = [&](size_t zone) {
      return std::ranges::count_if(cells, [&](Cell cell) { return stencil.zoneOf.At(cell) == static_cast<int>(zone); });
    };
    std::array<size_t, Stencil::zones> zones{1, 2, 3};
    std::ranges::stable_sort(zones, std::greater(), size);
    int used = 0;
    for (const size_t zone : zones) dyes[zone] = {palette[static_cast<size_t>(size(zone) < large ? used : used++)]};
    if (size(zones.back()) < large) used++;
    for (const size_t zone : zones) {
      if (used < colors && size(zone) > largestPatch) dyes[zone].push_back(palette[static_cast<size_t>(used++)]);
    }
    std::array<size_t, Stencil::zones + 1> open{};
    for (const Cell cell : Open(stencil.zoneOf)) open[static_cast<size_t>(stencil.zoneOf.At(cell))]++;
    const auto room = [&](size_t zone) { return open[zone] / dyes[zone].size(); };
    while (used < colors) {
      const size_t widest = *std::ranges::max_element(zones, {}, room);
      if (room(widest) < 3) break;
      dyes[widest].push_back(palette[static_cast<size_t>(used++)]);
    }

    const Pattern pattern = patterns[dice.Below(std::ssize(patterns))];
    const int width = dice.Chance(0.6) ? 2 : 1, repeats = dice.Below(2);
    const int top = level.board.Rows() - Stencil::rows;
    const auto dyesOf = [&](Cell cell) -> const std::vector<int>& {
      return dyes[static_cast<size_t>(stencil.zoneOf.At(cell))];
    };
    // Around eyes and spots there is one colour, so that they are seen.
    const auto isBesideSmall = [&](Cell cell) {
      return std::ranges::any_of(stencil.zoneOf.Neighbours(cell), [&](Cell c) {
        const int zone = stencil.zoneOf.At(c);
        return zone != 0 && zone != stencil.zoneOf.At(cell) && size(static_cast<size_t>(zone)) < large;
      });
    };
    for (const Cell cell : cells) {
      const std::vector<int>& all = dyesOf(cell);
      const auto stripe = static_cast<size_t>(pattern({std::min(cell.x, Mirrored(cell).x), cell.row}, width));
      const size_t dye = isBesideSmall(cell) ? 0 : stripe % (all.size() + static_cast<size_t>(repeats));
      level.board.At({cell.x, cell.row + top}) = all[dye % all.size()];
    }
    // No bubble of a pattern stays alone.
    for (const Cell cell : cells) {
      const auto around = level.board.Neighbours({cell.x, cell.row + top});
      const auto hasLike = [&](int color) {
        return std::ranges::any_of(around, [&](Cell c) { return level.board.At(c) == color; });
      };
      int& color = level.board.At({cell.x, cell.row + top});
      const auto better = std::ranges::find_if(dyesOf(cell), hasLike);
      if (!hasLike(color) && better != dyesOf(cell).end()) color = *better;
    }
  }

  // Boards of few large groups are over at once, those of many small ones never end. And half of the colours find their
  // like at the first shot.
  bool IsRight(int slack) const {
    const std::vector<int> patches = level.board.Patches();
    const auto count = static_cast<double>(patches.size());
    return count >= 24 + 20 * level.hardness - slack && count <= 42 + 30 * level.hardness + slack &&
           (!HasStencil() || (std::ranges::max(patches) <= largestPatch + slack &&
                              FirstColors() >= std::min(3, colors - 2) - slack / 5));
  }

  // The bubbles that a first shot can reach.
  static std::vector<Cell> Open(const Board& board) {
    const int last = board.Rows() - 1;
    std::vector<Cell> gaps;
    for (int x = 0; x < Board::width; x++) {
      if (board.At({x, last}) == 0) gaps.push_back({x, last});
    }
    Board reached(board.Rows());
    for (const Cell gap : board.Spread(gaps, [&](Cell cell) { return board.At(cell) == 0; })) reached.At(gap) = 1;
    std::vector<Cell> open = board.Cells();
    std::erase_if(open, [&](Cell cell) {
      return cell.row < last &&
             std::ranges::none_of(board.Neighbours(cell), [&](Cell c) { return reached.At(c) == 1; });
    });
    return open;
  }

  // Those of which a first shot finds a pair.
  int FirstColors() const {
    std::set<int> found;
    for (const Cell cell : Open(level.board)) {
      const int color = level.board.At(cell);
      const auto around = level.board.Neighbours(cell);
      if (std::ranges::any_of(around, [&](Cell c) { return level.board.At(c) == color; })) found.insert(color);
    }
    return static_cast<int>(found.size());
  }

  // Around a hub, the same from several sides.
  void FillRound() {
    constexpr int radius = 3;
    level.board = Board(hub.row + radius + 1);
    const int colors = std::min(5, Colors()), sides = dice.Chance(0.5) ? 3 : dice.Chance(0.5) ? 2 : 6;
    const int twist = dice.Below(3), first = dice.Below(colors);
    for (int row = hub.row - radius; row <= hub.row + radius; row++) {
      for (int x = 0; x < Board::width; x++) {
        const Place place{x, row}, middle{hub.x, hub.row};
        const int ring = Distance(place, middle);
        if (ring > radius) continue;
        const double turn =
            std::atan2((row - hub.row) * 0.9, (place.across() - middle.across()) / 2.0) / (2 * M_PI) + 1;
        const int part = static_cast<int>(turn * 2 * sides + 0.01 + ring * twist * 0.5);
        level.board.At({x, row}) = 1 + (first + part + (twist == 0 ? ring : 0)) % colors;
      }
    }
    level.board.At(hub) = BubbleIds::CIRCULAR_LEVEL_CENTER;
  }

  bool IsPlain(Cell cell) const { return IsPlainColor(level.board.At(cell)); }
  static Cell Mirrored(Cell cell) {
    return {std::min(Board::width - 1, Board::width - 1 + cell.row % 2 - cell.x), cell.row};
  }

  int Goal(int color) const {
    return level.type == LevelType::FeedTheHamster ? 100 * BubbleIds::BURGER + color
                                                   : 100 * color + BubbleSpecialIds::GOAL_ITEM;
  }

  std::vector<Cell> PlainCells(int fromRow, int toRow) {
    std::vector<Cell> cells = level.board.Cells();
    std::erase_if(cells, [&](Cell cell) { return !IsPlain(cell) || cell.row < fromRow || cell.row > toRow; });
    dice.Shuffle(cells);
    return cells;
  }

  // In pairs. The first hangs the higher the harder the level is, so that the way to it is long.
  void PlaceGoals() {
    const int rows = level.board.Rows();
    if (level.type == LevelType::Circular) return PlaceGoals(3 + dice.Below(4), 0, rows);
    const int most = level.mode == GameMode::ChariotMode ? 6 : 10;
    const int wanted = std::min(most, 3 + dice.Below(4) + static_cast<int>(3 * level.hardness));
    const int highest = static_cast<int>((0.45 - 0.4 * level.hardness) * rows);
    if (!HasStencil()) {
      PlaceGoals(2, highest, highest + 1);
      PlaceGoals(wanted - 2, highest, rows - 3);
      return;
    }
    // Half of them hang above the stencil, which may fall as a whole.
    const int above = rows - Stencil::rows;
    PlaceGoals(2, highest / 2, highest / 2 + 1);
    PlaceGoals(wanted / 2 - 2, highest / 2, above - 1);
    PlaceGoals(wanted - std::max(2, wanted / 2), above, rows - 2);
  }

  void PlaceGoals(int wanted, int fromRow, int toRow) {
    const auto isTaken = [&](Cell cell) {
      const auto around = level.board.Neighbours(cell);
      return std::any_of(around.begin(), around.end(), [&](Cell other) { return IsGoal(level.board.At(other)); });
    };
    for (const Cell cell : PlainCells(fromRow, toRow)) {
      for (const Cell place : {cell, Mirrored(cell)}) {
        if (wanted <= 0 || !IsPlain(place) || isTaken(place)) continue;
        level.board.At(place) = Goal(level.board.At(place));
        wanted--;
      }
    }
  }

  // It takes three cells, and what is around it hangs on, with a row between it and the picture.
  void PlaceBigBird() {
    const int row = (level.board.Rows() - Stencil::rows - 4) / 2 * 2;
    const int x = dice.Between(3, 5);
    for (const Cell cell : {Cell{x, row}, Cell{x, row + 1}, Cell{x + 1, row + 1}}) {
      for (const Cell around : level.board.Neighbours(cell)) {
        if (level.board.At(around) == 0) level.board.At(around) = 1 + dice.Below(4);
      }
    }
    level.board.At({x, row}) = BubbleIds::BIG_BIRD_BUBBLE_PARENT;
    level.board.At({x, row + 1}) = level.board.At({x + 1, row + 1}) = BubbleIds::BIG_BIRD_BUBBLE_CHILD;
    for (int above = row - 1; above >= 0; above--) {  // a rope, where the outline left a gap
      if (level.board.At({x, above}) == 0) level.board.At({x, above}) = 1 + dice.Below(4);
    }
  }

  // The newest kind has the stage for some levels; otherwise one or two kinds, none in most easy levels.
  void PlaceSpecials() {
    if (level.type == LevelType::Circular) return;
    std::vector<Special> known, chosen;
    for (const Special& special : specials) {
      if (special.from <= number) known.push_back(special);
      if (number >= special.from && number < special.from + 4) chosen.push_back(special);
    }
    if (chosen.empty() && !dice.Chance(0.7 - level.hardness)) {
      dice.Shuffle(known);
      for (int i = 0; i < (level.hardness > 0.5 ? 2 : 1); i++) chosen.push_back(known[static_cast<size_t>(i)]);
    }
    for (const Special& special : chosen) Put(special);
  }

  bool Suits(const Special& special, Cell cell) const {
    if (!IsPlain(cell)) return false;
    const auto around = level.board.Neighbours(cell);
    const auto all = [&](auto fits) { return std::all_of(around.begin(), around.end(), fits); };
    // What has no colour stays off the outlines of a stencil.
    if (special.how == Special::Instead && RowInStencil(cell.row) >= 0 &&
        !all([&](Cell c) { return ZoneOf(c) == ZoneOf(cell); })) {
      return false;
    }
    if (special.id == BubbleIds::SIX_BUBBLE_WHEEL) {
      return around.size() == 6 && cell.x > 1 && cell.x < Board::width - 2 && all([&](Cell c) { return IsPlain(c); });
    }
    // Wheels turn plain colours only, and a big bird stands on no stones.
    return all([&](Cell c) {
      const int id = level.board.At(c);
      return id != BubbleIds::SIX_BUBBLE_WHEEL && id != BubbleIds::BIG_BIRD_BUBBLE_PARENT &&
             id != BubbleIds::BIG_BIRD_BUBBLE_CHILD;
    });
  }

  void Put(const Special& special) {
    const int rows = level.board.Rows();
    int pairs = special.pairs;
    // Stones stay for good, and the board comes down no further than its lowest row allows.
    const bool stays = special.id == BubbleIds::STONE;
    for (const Cell cell : stays ? PlainCells(2, 6) : PlainCells(rows / 4, rows - 3)) {
      if (pairs == 0) return;
      const Cell other = Mirrored(cell);
      if (!Suits(special, cell) || !Suits(special, other)) continue;
      const auto around = level.board.Neighbours(cell);
      const bool touch = std::find(around.begin(), around.end(), other) != around.end();
      if (touch && special.id == BubbleIds::SIX_BUBBLE_WHEEL) continue;
      const int left = level.board.At(cell), right = level.board.At(other);
      level.board.At(cell) = Apply(special, left);
      level.board.At(other) = Apply(special, right);
      pairs--;
    }
  }

  int number;
  Dice dice;
  const Stencil& stencil;
  int colors = 0;            // how many are in play
  std::vector<int> palette;  // those come first
  Level level;
};

}  // namespace

double PlannedHardness(int number) {
  return HardnessInWager(number).value_or(hardness[static_cast<size_t>(number % levelsOfAWorld)]);
}

bool IsWagered(int number) { return HardnessInWager(number).has_value(); }

Level Make(int number, const Stencil& stencil) { return Maker(number, stencil).Make(); }

// The love tale comes to all players from level 60 on, and each run has eight of its levels.
Level MakeStory(int number, const Stencil& stencil) {
  constexpr int firstPlayers = 60;
  constexpr std::array hard{0.05, 0.15, 0.1, 0.25, 0.15, 0.3, 0.2, 0.4};
  return Maker(beforeLoveTale + number, firstPlayers, hard[static_cast<size_t>(number - 1) % hard.size()], stencil)
      .Make();
}

}  // namespace levels
