/*
 * Turns a level's grid of numbers into a list of bubbles with cell and identifier. The loaders
 * differ in where the text comes from and meet in Build, which replaces the earlier bubbles and
 * throws if the grid has no rows or no bubbles. Loading by level number may then shuffle the
 * colours; this has to come after Build, because it rewrites the identifiers in the finished list.
 * The mapping is kept in idMapping, so that level colours can be translated later.
 */
#include "board/MapData.h"

#include "config/MyUtilities.h"
#include "config/UnlockManager.h"
#include "core/helpers/QivExtensions.h"
#include "core/loading/QivAssetBundleManager.h"
#include "events/lovetale/LoveTaleHandler.h"

namespace {

constexpr int columns = 21;  // half cells, from right to left

std::string BundleOf(int level) {
  // Asked first, so a running event overrides the ranges of level numbers below.
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) return AssetBundles::LEVEL_BUNDLE_LOVETALE_NAME;
  if (level >= 1 && level <= 1000) return AssetBundles::LEVEL_BUNDLE_1_1000_NAME;
  if (level >= 1001 && level <= 2000) return AssetBundles::LEVEL_BUNDLE_1001_2000_NAME;
  if (level >= 2001 && level <= 3000) return AssetBundles::LEVEL_BUNDLE_2001_3000_NAME;
  // Takes all other numbers, those below 1 included.
  return AssetBundles::LEVEL_BUNDLE_3001_4000_NAME;
}

// The lowest row tells it: by the side on which its first bubble from the left stands.
bool StartsWithLeft(const IntGrid& grid) {
  if (grid.At(0, columns - 1) != 0) return false;
  for (int column = columns - 1; column >= 2; column--) {
    if (grid.At(0, column) != grid.At(0, column - 1)) return column % 2 == 1;
  }
  return false;
}

// How identifiers of one range hold their colour.
struct Family {
  int from;
  int divisor, remainder;  // the colour: divided, or what is left of a division
  int (*recolored)(int id, int color);
};

// The order matters: FamilyOf takes the first entry whose start the identifier reaches, so the
// starts must fall from top to bottom. In the last entry the colour is in the hundreds: 305 has
// colour 3, and recoloured to 5 it becomes 505.
constexpr Family families[] = {
    {9000, 1, 5000, [](int id, int color) { return 9000 + id % 9000 / 10 * 10 + color; }},
    {5000, 1, 5000, [](int, int color) { return 5000 + color; }},
    {4000, 1, 4000, [](int, int color) { return 4000 + color; }},
    {3000, 1, 3000, [](int, int color) { return 3000 + color; }},
    {1000, 1, 1000, [](int, int color) { return 1000 + color; }},
    {100, 100, 1000, [](int id, int color) { return id % 100 + color * 100; }},
};

const Family* FamilyOf(int id) {
  for (const Family& family : families) {
    if (id >= family.from) return &family;
  }
  return nullptr;  // a plain colour
}

}  // namespace

void MapData::LoadData(int level) {
  LoadDataFromBundle(level);
  if (level >= UnlockManager::MIN_COLOR_SHUFFLE_LEVEL) ShuffleColors();
}

void MapData::LoadDataFromBundle(int levelNum, bool isDavadUzav) {
  const std::string bundle = isDavadUzav ? AssetBundles::LEVEL_BUNDLE_DAVADUZAV_NAME : BundleOf(levelNum);
  Build(MyUtilities::ParseFileData(QivAssetBundleManager::LoadingLevelFromBundle(bundle, levelNum), columns));
}

void MapData::LoadData(const std::string& fileName) { Build(MyUtilities::ParseFile(fileName, columns)); }

void MapData::LoadEndlessMapData() {
  isStartWithLeft = false;
  MapSizeY = 0;
}

void MapData::Build(const IntGrid& grid) {
  BubbleData.clear();
  MapSizeY = grid.Rows();
  if (MapSizeY == 0) throw std::runtime_error("The level's grid has no rows");
  isStartWithLeft = StartsWithLeft(grid);
  for (int y = 0; y > -MapSizeY; y--) {
    // The grid's last row is the top of the board: with 12 rows, y = 0 reads row 11 and y = -11
    // reads row 0.
    const int row = MapSizeY - 1 + y;
    // Neighbouring rows are shifted by half a cell, so the start alternates between columns 20 and
    // 19. For negative odd rows y & 1 is 1, where y % 2 would be -1 and never equal a bool.
    const int first = (y & 1) == isStartWithLeft ? columns - 2 : columns - 1;
    for (int column = first; column >= 0; column -= 2) {
      const int id = grid.At(row, column);
      // Counts whole cells from the left: in a row that starts at 19, column 15 becomes x = (19 -
      // 15) / 2 = 2.
      if (id != 0) BubbleData.push_back({(first - column) / 2, y, id});
    }
  }
  if (BubbleData.empty()) throw std::runtime_error("The level's grid has no bubbles");
}

void MapData::ShuffleColors() {
  List<int> shuffled(Ids.begin(), Ids.end());
  QivExtensions::Shuffle(shuffled);
  std::copy(shuffled.begin(), shuffled.end(), Ids.begin());
  idMapping.Clear();
  // Ids needs at least six entries. If 3 comes first after the shuffle, level colour 1 becomes 3,
  // and a bubble 101 becomes 301.
  for (int color = 1; color <= 6; color++) idMapping.Set(color, Ids[static_cast<size_t>(color - 1)]);
  for (Cell& cell : BubbleData) {
    // Identifiers whose colour isn't 1 to 6 have no mapping and stay as they are. Each cell is
    // rewritten once from its old identifier, so swapping two colours doesn't merge them.
    if (const int* color = idMapping.Find(GetColorId(cell.id))) cell.id = GetReplacedBubbleId(cell.id, *color);
  }
}

int MapData::GetColorId(int bubbleId) {
  const Family* family = FamilyOf(bubbleId);
  return family ? bubbleId / family->divisor % family->remainder : bubbleId;
}

int MapData::GetReplacedBubbleId(int bubbleId, int newColorId) {
  const Family* family = FamilyOf(bubbleId);
  return family ? family->recolored(bubbleId, newColorId) : newColorId;
}
