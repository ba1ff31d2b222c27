/*
 * Writes small level files into a folder of its own and reads them back through MapData, as the
 * app finds them in its content. A text holds 21 half columns per line; the checks cover which
 * cell a number lands in, which rows are shifted, odd line ends, errors, and the shuffled colours
 * from level 11 on. Load restarts the app each time, so a changed file is read anew.
 */
#include "board/MapData.h"

#include <gtest/gtest.h>

#include "TestFolder.h"
#include "engine/app/App.h"

namespace {

class MapDataTest : public testing::Test {
 protected:
  // Runs before the folder member is destroyed, so the app ends while its content is still there.
  ~MapDataTest() override { App::Quit(); }

  MapData Load(const std::string& text, int level = 5) {
    folder.Write("bundles/levelbundle1_1000/config_level_data_" + std::to_string(level) + ".txt", text);
    if (App::IsRunning()) App::Quit();  // what was read once is remembered
    App::Start({.contentFolder = folder.Path(), .handDriven = true});
    MapData map;
    map.LoadData(level);
    return map;
  }

 private:
  TestFolder folder;
};

// 21 half columns; the given cells stand at their columns.
std::string Line(std::initializer_list<std::pair<int, int>> cells, const std::string& separator = ",") {
  std::string line;
  for (int column = 0; column < 21; column++) {
    int id = 0;
    for (const auto& [at, value] : cells) id = at == column ? value : id;
    line += (column ? separator : "") + std::to_string(id);
  }
  return line;
}

TEST_F(MapDataTest, RowsRunFromTheCeilingDownAndColumnsFromTheLeft) {
  // The last line is the ceiling. With a bubble at the far left of the lowest row even rows are shifted.
  const MapData map = Load(Line({{20, 1}, {0, 2}}) + "\n" + Line({{19, 305}, {1, 4}, {18, 9}}) + "\n");
  EXPECT_FALSE(map.isStartWithLeft);
  EXPECT_EQ(map.MapSizeY, 2);
  // Column 20 is the far left, so x is (20 - column) / 2 rounded down: 19 gives 0 and 1 gives 9.
  // The 9 at column 18 falls between the places of a shifted row and is dropped.
  const List<MapData::Cell> expected{{0, 0, 305}, {9, 0, 4}, {0, -1, 1}, {10, -1, 2}};
  EXPECT_EQ(map.BubbleData, expected);
}

TEST_F(MapDataTest, TheLowestRowTellsWhichRowsAreShifted) {
  // A lone row is also the ceiling: column 18 is even, so it isn't shifted.
  EXPECT_TRUE(Load(Line({{18, 1}})).isStartWithLeft);
  EXPECT_FALSE(Load(Line({{20, 1}}) + "\n" + Line({{19, 1}})).isStartWithLeft);
  EXPECT_FALSE(Load(Line({{19, 1}})).isStartWithLeft);
}

TEST_F(MapDataTest, SloppyTextsLoadLikeCleanOnes) {
  const std::string low = Line({{19, 3}}, " "), next = Line({{18, 4}}, " ");
  const MapData clean = Load(low + "\n" + next + "\n" + low);
  std::string sloppy = low + "\r\n" + next + "\r\n\r\n" + low + "\r\n\r\n";
  // Doubles each space; the step of 2 passes the pair, or the loop would find the same space again
  // for ever.
  for (size_t at = 0; (at = sloppy.find(' ', at)) != std::string::npos; at += 2) sloppy.insert(at, " ");
  EXPECT_EQ(Load(sloppy).BubbleData, clean.BubbleData);
  EXPECT_EQ(clean.BubbleData.Count(), 3);
}

TEST_F(MapDataTest, NothingToPlayIsAnError) {
  EXPECT_THROW(Load(""), std::runtime_error);
  EXPECT_THROW(Load(Line({})), std::runtime_error);
  EXPECT_THROW(MapData().LoadData(999), std::exception);
}

TEST_F(MapDataTest, FromLevelElevenTheBasicColoursChangePlaces) {
  const std::string text = Line({{19, 1}, {17, 202}, {15, 3004}, {13, 7}, {11, 13}, {9, 9005}, {7, 5006}, {5, 7002}});
  const List<MapData::Cell> file = Load(text, 10).BubbleData;
  MapData map = Load(text, 11);
  const auto color = [&](int before) { return map.idMapping[before]; };
  // If 2 became 5, say, 202 would turn into 502: only the colour moves, the cargo stays.
  const int expected[] = {color(1), color(2) * 100 + 2, 3000 + color(4), 7, 13, 9005, 5000 + color(6), 7002};
  for (size_t i = 0; i < std::size(expected); i++) EXPECT_EQ(map.BubbleData[i].id, expected[i]) << file[i].id;
  // Sorted, the shuffled colours must be 1 to 6 again, so none is lost or comes twice.
  std::sort(map.Ids.begin(), map.Ids.end());
  EXPECT_EQ(map.Ids, (std::array{1, 2, 3, 4, 5, 6}));
}

TEST_F(MapDataTest, IdentifiersKeepTheirFamilyWithAnotherColour) {
  const struct {
    int id, color, newColor, replaced;
  } cases[] = {{3, 3, 5, 5},       {305, 3, 2, 205},   {1003, 3, 6, 1006},    {2004, 4, 1, 1001},   {3004, 4, 2, 3002},
               {4003, 3, 1, 4001}, {5006, 6, 2, 5002}, {7002, 2002, 4, 5004}, {9123, 4123, 4, 9124}};
  for (const auto& [id, color, newColor, replaced] : cases) {
    EXPECT_EQ(MapData::GetColorId(id), color) << id;
    EXPECT_EQ(MapData::GetReplacedBubbleId(id, newColor), replaced) << id;
  }
}

}  // namespace
