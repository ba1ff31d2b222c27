/*
 * Reads pictures from a text file and deals one to each level. The constructor takes block after
 * block, a title and then its rows up to an empty line, and checks each while drawing it. Dealing
 * comes last, as it needs all of them. A broken picture throws, so an object that exists has an
 * order for levels 0 to lastLevel.
 */
#include "levels/Stencils.h"

#include <algorithm>
#include <fstream>
#include <random>
#include <stdexcept>

namespace levels {

namespace {

constexpr int worlds = 15;  // they take turns
constexpr int apart = 20;   // so many levels lie between boards that look alike
constexpr uint32_t seed = 38;

// "Ice cream 12": the name and its world.
Stencil ReadTitle(std::string line) {
  Stencil stencil;
  // A title without a number keeps its whole name and world 0, which Deal takes for any world.
  if (const size_t space = line.rfind(' '); space != std::string::npos && isdigit(line[space + 1])) {
    stencil.world = std::stoi(line.substr(space));
    line.resize(space);
  }
  stencil.name = line;
  return stencil;
}

void Draw(Stencil& stencil, const std::vector<std::string>& lines) {
  if (stencil.world > worlds) throw std::runtime_error("is for a world that doesn't exist");
  if (lines.size() != Stencil::rows) throw std::runtime_error("has not nine rows");
  for (int row = 0; row < Stencil::rows; row++) {
    const std::string& line = lines[static_cast<size_t>(row)];
    const size_t indent = row % 2 == 0;
    const size_t last = 2 * (Board::width - 1) + indent;  // editors drop the blank behind it
    // A row of blanks gives npos and fails here too. Whatever passes is long enough for the
    // indexing below, where cell x of a shifted row stands at 2 * x + 1.
    if (line.find_last_not_of(' ') != last || (indent == 1 && line[0] != ' ')) {
      throw std::runtime_error("has a row that isn't ten wide or not shifted by turns: " + line);
    }
    for (int x = 0; x < Board::width; x++) {
      const char zone = line[2 * static_cast<size_t>(x) + indent];
      if (zone != '.' && (zone < '1' || zone > '0' + Stencil::zones)) {
        throw std::runtime_error(std::string("has an unknown zone, \"") + zone + "\", in: " + line);
      }
      stencil.zoneOf.At({x, row}) = zone == '.' ? 0 : zone - '0';
    }
  }
  // Dropped on a copy, so that the stencil stays as drawn.
  Board held = stencil.zoneOf;
  held.DropLoose();
  if (held.Cells().size() != stencil.zoneOf.Cells().size()) throw std::runtime_error("has parts that hang on nothing");
}

// Two pictures of nearly one outline look the same on a board, whatever they show.
bool AreAlike(const Stencil& one, const Stencil& other) {
  // Out of 90 cells. Only gap against bubble counts, not the zone.
  constexpr int fewCells = 18;
  int differ = 0;
  for (int row = 0; row < Stencil::rows; row++) {
    for (int x = 0; x < Board::width; x++) differ += (one.zoneOf.At({x, row}) == 0) != (other.zoneOf.At({x, row}) == 0);
  }
  return differ <= fewCells;
}

}  // namespace

Stencils::Stencils(const std::string& path) {
  std::ifstream in(path);
  if (!in) throw std::runtime_error(path + " can't be read");
  for (std::string line; std::getline(in, line);) {
    if (line.empty() || line[0] == '#') continue;
    Stencil stencil = ReadTitle(line);
    std::vector<std::string> rows;
    while (std::getline(in, line) && !line.empty()) rows.push_back(line);
    try {
      Draw(stencil, rows);
    } catch (const std::exception& error) {
      throw std::runtime_error("The stencil " + stencil.name + " " + error.what());
    }
    all.push_back(stencil);
  }
  Deal();
}

void Stencils::Deal() {
  // The fixed seed gives the same order on each run, as long as the file stays the same.
  std::mt19937 chance(seed);
  std::vector<int> free(all.size());  // the level from which on it may be taken
  const int pause = std::max(apart + 1, static_cast<int>(all.size()) / 2);
  order.resize(lastLevel + 1);
  for (int level = 0; level <= lastLevel; level++) {
    // With 15 levels to a world, level 16 is in world 2 and level 226 in world 1 again.
    const int world = (level - 1) / levelsOfAWorld % worlds + 1;
    std::vector<size_t> fitting;
    const auto collect = [&](int wanted) {
      for (size_t i = 0; i < all.size(); i++) {
        if (all[i].world == wanted && free[i] <= level) fitting.push_back(i);
      }
    };
    // A world shows its own stencils soon.
    if (chance() % 3 == 0) collect(world);
    if (fitting.empty()) collect(0);
    if (fitting.empty()) throw std::runtime_error("There are too few stencils");
    const size_t taken = order[static_cast<size_t>(level)] = fitting[chance() % fitting.size()];
    for (size_t i = 0; i < all.size(); i++) {
      // After level 100 a lookalike waits until 121. The maximum keeps a longer pause that it may
      // already have.
      if (AreAlike(all[i], all[taken])) free[i] = std::max(free[i], level + apart + 1);
    }
    // The loop has set this one as well, being like itself; pause is at least apart + 1, so the
    // wait doesn't get shorter.
    free[taken] = level + pause;
  }
}

}  // namespace levels
