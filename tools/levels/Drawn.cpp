/*
 * Reads levels drawn as text into a map by their numbers. A block is a title line with number and
 * kind, then the rows of bubbles from the top down, closed by an empty line. The kind sets mode
 * and type, and the type must be known before the rows are drawn, because it decides where a
 * drawing lies on the board and what the mark ! means. Level::Check is not called here.
 */
#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

#include "board/bubbles/BubbleIds.h"
#include "levels/Board.h"

namespace levels {

namespace {

struct Kind {
  GameMode mode = GameMode::Rescue;
  LevelType type = LevelType::Normal;
};

const std::map<std::string, Kind> kinds{
    {"birds", {}},
    {"fruits", {GameMode::Fruits}},
    {"jams", {GameMode::Jams}},
    {"baker", {GameMode::FeedTheBaker}},
    {"frooties", {GameMode::Frooty}},
    {"pets", {GameMode::ResuablePet}},
    {"bees", {GameMode::ChariotMode}},
    {"bigbird", {GameMode::Rescue, LevelType::BigBird}},
    {"ring", {GameMode::Rescue, LevelType::Circular}},
    {"hamster", {GameMode::Rescue, LevelType::FeedTheHamster}},
    {"climb", {GameMode::Rescue, LevelType::LeadTheBird}},
};

const std::map<char, int> bubbles{
    {'.', 0},
    {'y', 1},
    {'k', 2},
    {'g', 3},
    {'b', 4},
    {'r', 5},
    {'p', 6},
    {'R', BubbleIds::IRON},
    {'S', BubbleIds::STONE},
    {'T', BubbleIds::THUNDER},
    {'O', BubbleIds::BOMB},
    {'Q', BubbleIds::BIGBOMB},
    {'M', BubbleIds::MUSHROOM},
    {'W', BubbleIds::SIX_BUBBLE_WHEEL},
    {'U', BubbleIds::ROCKET_BUBBLE},
    {'X', BubbleIds::METEOR_BUBBLE},
    {'C', BubbleIds::CIRCULAR_LEVEL_CENTER},
    {'N', BubbleIds::BIG_BIRD_BUBBLE_PARENT},
    {'n', BubbleIds::BIG_BIRD_BUBBLE_CHILD},
};

// Puts a colour and a mark into one id, in two layouts: g+ becomes 300 + PLUS_SHOT, with the
// colour in the hundreds, while g? becomes 100 * CHANGING + 3, with the colour at the end. The !
// uses one or the other by the type, and IsGoal accepts both.
int WithMark(int color, char mark, LevelType type) {
  switch (mark) {
    case ' ':
      return color;
    case '!':
      return type == LevelType::FeedTheHamster ? 100 * BubbleIds::BURGER + color
                                               : 100 * color + BubbleSpecialIds::GOAL_ITEM;
    case '+':
      return 100 * color + BubbleSpecialIds::PLUS_SHOT;
    case '-':
      return 100 * color + BubbleSpecialIds::MINUS_SHOT;
    case '*':
      return 100 * color + BubbleSpecialIds::FROZEN;
    case '?':
      return 100 * BubbleIds::CHANGING + color;
    case '@':
      return 100 * BubbleIds::HORIZONTAL_SCROLLER + color;
    case '%':
      return 100 * BubbleIds::SPIDER + color;
    default:
      throw std::runtime_error(std::string("the mark ") + mark + " is not known");
  }
}

// The hub of a round board always has the same place.
constexpr Board::Cell hub{5, 17};

Board Draw(const std::vector<std::string>& lines, LevelType type) {
  const bool isRound = type == LevelType::Circular;
  // A round drawing has the hub in its fourth row and fourth cell, so it is moved by 14 rows and 2
  // cells. The 14 is even, which keeps shifted rows shifted.
  const int down = isRound ? hub.row - 3 : 0, right = isRound ? hub.x - 3 : 0;
  Board board(static_cast<int>(lines.size()) + down);
  for (size_t row = 0; row < lines.size(); row++) {
    const std::string& line = lines[row];
    const size_t indent = row % 2 == 0;
    if (indent == 1 && line[0] != ' ') throw std::runtime_error("a row isn't shifted");
    // Bubble and mark take turns: in the row " y g!" the y is cell 0 and the g with its ! is cell
    // 1.
    for (size_t at = indent; at < line.size(); at += 2) {
      const auto bubble = bubbles.find(line[at]);
      if (bubble == bubbles.end()) throw std::runtime_error("\"" + line.substr(at, 1) + "\" is no bubble");
      const Board::Cell cell{static_cast<int>(at / 2) + right, static_cast<int>(row) + down};
      // Must come before the write, because At on a board that can be changed doesn't check its
      // range.
      if (!board.Has(cell)) throw std::runtime_error("a row is too long");
      board.At(cell) = WithMark(bubble->second, at + 1 < line.size() ? line[at + 1] : ' ', type);
    }
  }
  return board;
}

}  // namespace

std::map<int, Level> ReadDrawn(const std::string& path) {
  std::ifstream in(path);
  if (!in) throw std::runtime_error(path + " can't be read");
  std::map<int, Level> all;
  for (std::string line; std::getline(in, line);) {
    if (line.empty() || line[0] == '#') continue;
    std::istringstream title(line);
    Level level;
    std::string kind;
    title >> level.number >> kind;
    level.hardness = std::min(0.3, PlannedHardness(level.number));  // most show something new
    std::vector<std::string> rows;
    while (std::getline(in, line) && !line.empty()) rows.push_back(line);
    try {
      // A title that doesn't start with a number leaves the kind empty and fails here too.
      if (!kinds.contains(kind)) throw std::runtime_error("\"" + kind + "\" is no kind of level");
      level.mode = kinds.at(kind).mode;
      level.type = kinds.at(kind).type;
      level.board = Draw(rows, level.type);
      if (level.number < 1 || level.number > lastLevel) throw std::runtime_error("there is no such level");
      // emplace leaves a level that is already there untouched and reports it, which turns a
      // second drawing of the same number into an error.
      if (!all.emplace(level.number, level).second) throw std::runtime_error("it is drawn twice");
    } catch (const std::exception& error) {
      throw std::runtime_error("Level " + std::to_string(level.number) + ": " + error.what());
    }
  }
  return all;
}

}  // namespace levels
