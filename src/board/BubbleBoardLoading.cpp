/*
 * Reads a level's grid and builds the board from it in batches. InitBubbleBoard must come first:
 * it loads the map, sets lowestBubbleY and places board and camera. UpdateLoadingMap then creates
 * bubbles, with currentLoadState as the index of the next cell, until didFinishLoading is set.
 * Each bubble passes through CreateBubbleAt, which counts the goals and links it to those already
 * there. The questions about a map need just its records and no built board.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "characters/birds/AstarAgent.h"
#include "config/GlobalData.h"
#include "core/helpers/QivRandom.h"
#include "engine/picture/Camera.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/MapFlow.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/gameplay/GameplayController.h"

namespace {

bool IsRandomColor(const MapData::Cell& cell) { return cell.id >= 1 && cell.id <= 10; }

// The kind of a record, without what it carries.
int CodeOf(const MapData::Cell& cell) { return cell.id < 101 ? cell.id : cell.id / 100; }

// Both ends belong to the range. The comparison uses the code, so a record 3004 is tested as 30,
// while 57 stays 57.
bool HasCode(const MapData& map, int from, int to) {
  return std::any_of(map.BubbleData.begin(), map.BubbleData.end(),
                     [&](const MapData::Cell& cell) { return CodeOf(cell) >= from && CodeOf(cell) <= to; });
}

// No map counts as one without matching cells.
int CountCells(const Shared<MapData>& map, bool (*counts)(int id)) {
  if (!map) return 0;
  return static_cast<int>(std::count_if(map->BubbleData.begin(), map->BubbleData.end(),
                                        [&](const MapData::Cell& cell) { return counts(cell.id); }));
}

}  // namespace

void BubbleBoard::InitBubbleBoard() {
  didFinishLoading = false;
  mapData = MakeShared<MapData>();
  // After a failure the map is left without cells, so UpdateLoadingMap returns at once and
  // didFinishLoading stays false.
  if (!LoadGrid()) return;
  // The top row is 0, so twelve rows reach down to -11.
  lowestBubbleY = static_cast<float>(1 - mapData->MapSizeY);

  // The lowest rows are in view, the rest hangs above the top limit.
  const float top = _gameplayController()->topLimit();
  const auto rows = static_cast<float>(mapData->MapSizeY);
  // Each row beyond VISIBLE_ROWS raises the board by one rowPitch; four too many raise it by four.
  const float y = rows < VISIBLE_ROWS || top > rows ? top : top + (rows - VISIBLE_ROWS) * rowPitch;
  if (!CircularLevelInConfig()) {
    const Vector3 position = gameObject->Position();
    PlaceAt({position.x + GetMapDisplacement(), y, position.z});
    if (const auto camera = Camera::Main()) {
      const Vector3 before = camera->gameObject->Position();
      // The camera is set to the height by which the board was raised, which is 0 for a level that
      // fits.
      camera->gameObject->SetPosition({before.x, std::max(y - top, 0.0f), before.z});
    }
  }
  currentLoadState = 0;
  if (!LoveTaleHandler::IsLoveTaleEventInProgress()) ValidateLevel(_level);
  CannonBubbleOrderSaverList.clear();
}

// A level without a readable grid leads back to the map.
bool BubbleBoard::LoadGrid() {
  const bool isSecondAttack = MapFlow::IsSecondWitchAttack;
  // The division drops its remainder before the multiplication, so levels 180 and 200 both give
  // 200.
  const int level = isSecondAttack ? GlobalData::Level / 90 * 100 : *GlobalData::Level;
  _level = GlobalData::GetCurrentLevelMapped(level, isSecondAttack);
  try {
    mapData->LoadData(_level);
    return true;
  } catch (const std::exception& error) {
    QivLog::Error("Level " + std::to_string(_level) + " can't be played: " + error.what());
  }
  // Cells that were read before the error would otherwise be built as half a level.
  mapData->BubbleData.clear();
  if (MapGameSceneTransitioner::HasInstance()) MapGameSceneTransitioner::Instance()->LeaveUnplayableLevel();
  return false;
}

void BubbleBoard::UpdateLoadingMap() {
  if (!mapData || mapData->BubbleData.empty()) return;
  const auto& cells = mapData->BubbleData;
  // Makes at most bubbleCreatePerFrame bubbles, and the next call goes on where this one stopped.
  for (int made = 0; made < bubbleCreatePerFrame && !didFinishLoading; made++) {
    const MapData::Cell& cell = cells[static_cast<size_t>(currentLoadState)];
    int color = cell.id;
    // Drawing from the map's own cells keeps its proportions: with 30 cells of colour 1 and 10 of
    // colour 2, colour 1 comes three times in four. Without the check for a coloured cell the loop
    // below might never end; on such a map the record is used as it is.
    if (color == BubbleIds::ANY_COLOR && std::any_of(cells.begin(), cells.end(), IsRandomColor)) {
      MapData::Cell picked;
      do {
        picked = QivRandom::pickRandom(cells);
      } while (!IsRandomColor(picked));
      color = picked.id;
    }
    CreateBubbleAt(cell.x, cell.y, color)->counterID = currentLoadState;
    didFinishLoading = ++currentLoadState >= cells.Count();
  }
  // From here on the steps follow every batch, not just the last, so they work with the bubbles
  // made so far and must bear repetition.
  const Vector3 position = gameObject->Position();
  PlaceAt({GetBoardPositionX(), position.y, position.z});
  spiderCount = spiderBubbles.Count();
  FindColorsInRegion();
  if (HasBird()) babyBird->Initialize(mapData->MapSizeY + 1, _bubbleList);
}

Ref<Bubble> BubbleBoard::CreateBubbleAt(int x, int y, int color) {
  const Ref<Bubble> bubble = BubblePoolHandler::Instance()->GetBubbleFromPool();
  bubble->gameObject->SetLocalPosition(GetBubbleLocalPosition(x, y));
  bubble->SetBubbleColor(color, false, false);

  // ID and special are read after SetBubbleColor, since a bubble from the pool gets its kind
  // there.
  const bool isGoal = bubble->special == BubbleSpecialIds::GOAL_ITEM || bubble->ID == BubbleIds::BIG_BIRD_BUBBLE_PARENT;
  if (bubble->ID == BubbleIds::BURGER) {
    // Burgers are counted under their special, the other goals under their ID.
    colorCount.Set(bubble->special, colorCount.Get(bubble->special) + 1);
  } else if (isGoal) {
    colorCount.Set(bubble->ID, colorCount.Get(bubble->ID) + 1);
  }

  bubble->positionX = x;
  bubble->positionY = y;
  _bubbleList.push_back(bubble);
  // Needs the cell and the local position set above. Neighbours that are created later link
  // themselves to this bubble in their turn.
  SetBubbleLinks(bubble);
  return bubble;
}

bool BubbleBoard::CircularLevelInConfig() {
  // The answer is asked for once and then kept for the life of the board.
  if (!isCircularLevel) isCircularLevel = GlobalData::IsCircularLevel();
  return *isCircularLevel;
}

bool BubbleBoard::IsCircularLevel(const MapData& map) {
  return HasCode(map, BubbleIds::CIRCULAR_LEVEL_CENTER, BubbleIds::CIRCULAR_LEVEL_CENTER);
}

bool BubbleBoard::HasBigBird(const MapData& map) {
  return HasCode(map, BubbleIds::BIG_BIRD_BUBBLE_PARENT, BubbleIds::BIG_BIRD_BUBBLE_CHILD);
}

bool BubbleBoard::HasFeedTheHamsterLevel(const MapData& map) {
  return HasCode(map, BubbleIds::BURGER, BubbleIds::BURGER);
}

// Takes the raw record: from 101 to 999 the last two digits must be GOAL_ITEM, whatever the
// hundreds are, while 7001 to 7019 count without that test.
bool BubbleBoard::IsOnlySquirrel(int id) {
  return (id >= 101 && id <= 999 && id % 100 == BubbleSpecialIds::GOAL_ITEM) || (id >= 7001 && id <= 7019);
}

// Only the parent record stands for a big bird, so its child cells don't add to the count.
bool BubbleBoard::IsSquirrel(int id) { return id == BubbleIds::BIG_BIRD_BUBBLE_PARENT || IsOnlySquirrel(id); }

int BubbleBoard::CountSquirrel(const Shared<MapData>& map) { return CountCells(map, IsSquirrel); }

int BubbleBoard::CountOnlySquirrel(const Shared<MapData>& map) { return CountCells(map, IsOnlySquirrel); }

// Moves the grid to the middle by half a cell where its rows leave room on one side.
float BubbleBoard::GetMapDisplacement() const {
  const auto& cells = mapData->BubbleData;
  if (!mapData->isStartWithLeft) {
    const bool fillsLeft =
        std::any_of(cells.begin(), cells.end(), [&](const auto& cell) { return !IsShifted(cell.y) && cell.x == 0; });
    return fillsLeft ? halfColumn : 0;
  }
  float displacement = -halfColumn;
  for (const MapData::Cell& cell : cells) {
    // The first cell in column 10 settles it, even if a cell in column 0 has already set
    // displacement. Without one, a shifted row that begins in column 0 moves the grid right, and
    // otherwise it goes left.
    if (cell.x == 10) return IsShifted(cell.y) ? -halfColumn : 0;
    if (IsShifted(cell.y) && cell.x == 0) displacement = halfColumn;
  }
  return displacement;
}
