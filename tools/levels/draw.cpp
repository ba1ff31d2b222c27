/*
 * Lays boards out on a sheet, ten to a row with a number above each, as one SVG text that is then
 * decoded and saved as a PNG. The count of words chooses the source: three words read levels back
 * from the built bundles, two take the zones of a stencil file. Both ways end in Save with pairs
 * of number and board. Only the levels need the game's content, so only DrawLevels starts the App,
 * and it must do so before Lowest loads a bundle.
 */
#include <fstream>
#include <iostream>
#include <sstream>

#include "config/MyUtilities.h"
#include "core/loading/QivAssetBundleManager.h"
#include "engine/app/App.h"
#include "engine/picture/Picture.h"
#include "levels/Stencils.h"

// Draws what players see first of many levels, side by side with their numbers, or all stencils:
//   draw_levels 31 130 levels.png
//   draw_levels content/levels/stencils.txt stencils.png
namespace {

using levels::Board;

constexpr int sheetColumns = 10;
constexpr int size = 12;  // of a bubble
// 138 by 134 pixels. The half bubble is for the rows that are shifted.
constexpr int boardWidth = 11 * size + size / 2, boardHeight = 10 * size + 14;

// The strokes of digits, three wide and five high.
void Write(std::ostream& svg, int number, int x, int y) {
  // Indexed by the digit, so the number must not be negative. Both callers count from 1.
  constexpr const char* digits[] = {"M0 0H2V4H0Z",       "M1 0V4",         "M0 0H2V2H0V4H2", "M0 0H2V4H0M0 2H2",
                                    "M0 0V2H2M2 0V4",    "M2 0H0V2H2V4H0", "M2 0H0V4H2V2H0", "M0 0H2V4",
                                    "M0 0H2V4H0ZM0 2H2", "M2 2H0V0H2V4H0"};
  for (const char digit : std::to_string(number)) {
    svg << "<path transform=\"translate(" << x << ' ' << y << ") scale(2)\" d=\"" << digits[digit - '0']
        << "\" fill=\"none\" stroke=\"#ffffff\" stroke-width=\"0.7\"/>";
    x += 7;
  }
}

void Draw(std::ostream& svg, const Board& board, int left, int top) {
  constexpr const char* colors[] = {"#8a7a70", "#ffd42a", "#ff8ad8", "#6fc23a", "#3f86ea", "#e8262a", "#8a3fd8"};
  for (const Board::Cell cell : board.Cells()) {
    const int id = board.At(cell);
    // Even rows stand half a bubble further right. The product comes before the division: row 3
    // lies 3 * 12 * 9 / 10 = 32 down, while 9 / 10 alone would be 0.
    const int x = left + cell.x * size + (cell.row % 2 == 0 ? size : size / 2), y = top + cell.row * size * 9 / 10;
    const auto disc = [&](const char* color, double radius) {
      svg << "<circle cx=\"" << x << "\" cy=\"" << y << "\" r=\"" << radius << "\" fill=\"" << color << "\"/>";
    };
    // What is written later covers what came before, so the smaller disc leaves a white ring
    // around a goal.
    if (levels::IsGoal(id)) disc("#ffffff", size * 0.55);
    disc(colors[levels::ColorOf(id)], size * (levels::IsGoal(id) ? 0.38 : 0.48));
    if (!levels::IsGoal(id) && !levels::IsPlainColor(id)) disc("#403040", size * 0.2);
  }
}

// The lowest rows of a level that the build has made.
Board Lowest(int level) {
  // Level 1000 is still in levelbundle1_1000, and 1001 opens levelbundle1001_2000. The names must
  // match those that make_levels writes.
  const int first = (level - 1) / 1000 * 1000 + 1;
  const std::string bundle = "levelbundle" + std::to_string(first) + "_" + std::to_string(first + 999);
  const IntGrid lines = MyUtilities::ParseFileData(QivAssetBundleManager::LoadingLevelFromBundle(bundle, level), 21);
  Board board(levels::Stencil::rows);
  // A level with fewer lines than the board has rows leaves the upper rows as they were made.
  for (int row = std::max(0, board.Rows() - lines.Rows()); row < board.Rows(); row++) {
    for (int x = 0; x < Board::width; x++) {
      // The file begins with the lowest row and runs from right to left, with two columns to a
      // bubble: x = 3 is read from column 13 in an even row and from 14 in an odd one.
      board.At({x, row}) = lines.At(board.Rows() - 1 - row, (row % 2 == 0 ? 19 : 20) - 2 * x);
    }
  }
  return board;
}

void Save(const std::vector<std::pair<int, Board>>& boards, const std::string& path) {
  // Rounded up, so 21 boards take three rows.
  const int rows = (static_cast<int>(boards.size()) + sheetColumns - 1) / sheetColumns;
  std::ostringstream svg;
  svg << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << sheetColumns * boardWidth << "\" height=\""
      << rows * boardHeight << "\"><path fill=\"#24386a\" d=\"M0 0H9999V9999H0Z\"/>";
  for (size_t i = 0; i < boards.size(); i++) {
    const int left = static_cast<int>(i) % sheetColumns * boardWidth,
              top = static_cast<int>(i) / sheetColumns * boardHeight;
    Write(svg, boards[i].first, left + 4, top + 4);
    Draw(svg, boards[i].second, left, top + 22);
  }
  svg << "</svg>";
  std::ofstream out(path, std::ios::binary);
  out << Texture::Decode(svg.str())->EncodePng();
  // Flushing first brings out a failed write here, and a file that could not be opened as well.
  if (!out.flush()) throw std::runtime_error(path + " can't be written");
}

void DrawLevels(int first, int last, const std::string& path) {
  // Words that are no numbers come out of atoi as 0 and are refused here, too.
  if (first < 1 || last < first || last > levels::lastLevel) throw std::runtime_error("There are no such levels");
  App::Start(App::WithContent({.handDriven = true}));
  std::vector<std::pair<int, Board>> boards;
  for (int level = first; level <= last; level++) boards.emplace_back(level, Lowest(level));
  Save(boards, path);
}

void DrawStencils(const levels::Stencils& stencils, const std::string& path) {
  std::vector<std::pair<int, Board>> boards;
  for (const levels::Stencil& stencil : stencils.All()) {
    // Stencils are numbered by their place in the list, from 1.
    boards.emplace_back(static_cast<int>(boards.size()) + 1, stencil.zoneOf);
  }
  Save(boards, path);
}

}  // namespace

int main(int count, char** words) {
  try {
    if (count == 4) {
      DrawLevels(std::atoi(words[1]), std::atoi(words[2]), words[3]);
    } else if (count == 3) {
      DrawStencils(levels::Stencils(words[1]), words[2]);
    } else {
      std::cerr << "draw_levels FIRST LAST FILE.png, or draw_levels STENCILS.txt FILE.png\n";
      return 2;
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
