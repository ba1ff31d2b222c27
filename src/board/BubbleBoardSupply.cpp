#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "core/helpers/QivRandom.h"
#include "play/gameplay/GameplayController.h"

// The launcher's bubbles of levels whose thunder bubbles are checkpoints. The player is graded at the first one and
// then gets runs of colours from this table, each followed by one from the bottom of the board. All scans begin at the
// newest bubble and never look at the first one of the list.
const List<List<int>> BubbleBoard::riggedBubbles{{2, 3, 2}, {5, 5, 5}, {4, 5, 4}, {3, 4, 4},
                                                 {1, 5, 1}, {1, 1, 1}, {5, 1, 1}, {5, 4, 1}};

namespace {

constexpr int shotsAfterThePhase = 6;
enum Supply { OfRegion = 0, OfTable = 1, OfRowsUnlikeLast = 2, OfRowsOrBottom = 3 };

}  // namespace

int BubbleBoard::GetRandomBubble(int type, int checkPointBubbleIndex, std::optional<int> regionMinY,
                                 std::optional<int> regionMaxY) {
  const auto pick = [&](const std::function<int(int)>& fallback, bool unique) {
    return GetBubbleFromRowSets(checkPointBubbleIndex, fallback, regionMinY, regionMaxY, unique);
  };
  switch (type) {
    case OfRegion:
      return pick([this](int region) { return GetBubbleFromRegion(region); }, false);
    case OfTable:
      return GetBubbleForPhase2();
    case OfRowsUnlikeLast:
      return pick({}, true);
    case OfRowsOrBottom:
      return pick([this](int invalidId) { return GetBubbleFromBottom(invalidId); }, false);
    default:
      return GetRandomColor();
  }
}

int BubbleBoard::BoardColor(int levelColor) const { return mapData->idMapping.Get(levelColor, levelColor); }

int BubbleBoard::GetBubbleFromRowSets(int checkPointBubbleIndex, const std::function<int(int)>& fallback,
                                      std::optional<int> minY, std::optional<int> maxY, bool unique) {
  const int lowest = static_cast<int>(lowestBubbleY);
  const int from = lowest + minY.value_or(0), to = lowest + maxY.value_or(2);
  List<int> colors;
  for (size_t i = _bubbleList.size(); i-- > 1;) {
    const Bubble& bubble = *_bubbleList[i];
    if (bubble.positionY > checkPointBubbleIndex) break;
    const bool isWanted = BubbleIds::IsColor(bubble.ID) && bubble.positionY >= from && bubble.positionY <= to;
    if (isWanted && !(unique && bubble.ID == lastSelectedBubble)) colors.push_back(bubble.ID);
  }
  if (colors.empty()) return fallback ? fallback(0) : BoardColor(1);
  lastSelectedBubble = QivRandom::pickRandom(colors);
  return lastSelectedBubble;
}

// A colour of the region that the launcher doesn't hold; from the bottom of the board when it holds them all.
int BubbleBoard::GetBubbleFromRegion(int regionIndex) {
  List<int> colors = colorsInRegion.Get(regionIndex);
  std::erase_if(colors, [this](int color) { return IsInLauncher(color); });
  return colors.empty() ? GetBubbleFromBottom() : QivRandom::pickRandom(colors);
}

bool BubbleBoard::IsInLauncher(int color) const {
  const auto level = _gameplayController();
  return (level->HasLoadedBubble() && level->_loadedBubble->ID == color) ||
         (level->HasWaitingBubble() && level->_waitingBubble->ID == color);
}

int BubbleBoard::GetBubbleFromBottom(int invalidId) {
  for (size_t i = _bubbleList.size(); i-- > 1;) {
    const int color = _bubbleList[i]->ID;
    if (!BubbleIds::IsColor(color) || color == invalidId || color == prevId || IsInLauncher(color)) continue;
    return prevId = color;
  }
  if (prevId == -1) prevId = GetRandomColor();
  return prevId;
}

// Divides the shots that are left over into runs of one, for good players of one or two.
void BubbleBoard::SetExtraBubbles() {
  const auto level = _gameplayController();
  extraBubbles = level->remainBubbleShoot - phase2Bubbles.Count() - shotsAfterThePhase;
  if (extraBubbles < 1) return;
  wasteBubbleCountQueue.clear();
  for (int left = extraBubbles; left > 0;) {
    const int run = level->PlayerLevel == PlayerGrade::Good ? Random::Range(1, 3) : 1;
    wasteBubbleCountQueue.push_back(std::min(run, left));
    left -= run;
  }
  NextRun();
}

void BubbleBoard::NextRun() {
  wasteCount = 0;
  if (wasteBubbleCountQueue.empty()) return;
  wasteCount = wasteBubbleCountQueue.front();
  wasteBubbleCountQueue.pop_front();
}

int BubbleBoard::GetBubbleForPhase2() {
  if (extraBubbles < 0 || riggedIndex >= riggedBubbles.Count()) return GetBubbleFromBottom();
  if (wasteCount.value_or(0) > 0) {
    --*wasteCount;
    return BoardColor(QivRandom::pickRandom(riggedBubbles[static_cast<size_t>(riggedIndex)]));
  }
  NextRun();
  riggedIndex++;
  return GetBubbleFromBottom();
}

// Thunder bubbles part the board into regions, counted from below.
void BubbleBoard::FindColorsInRegion() {
  colorsInRegion.Clear();
  colorsInRegion.Set(0, {});
  int next = 1;
  for (size_t i = _bubbleList.size(); i-- > 1;) {
    const Ref<Bubble>& bubble = _bubbleList[i];
    if (bubble->ID == BubbleIds::THUNDER) {
      colorsInRegion.Set(next++, {});
    } else if (List<int>& colors = colorsInRegion[next - 1];
               BubbleIds::IsColor(bubble->ID) && !colors.Contains(bubble->ID)) {
      colors.push_back(bubble->ID);
    }
    CountMovingBubbles(bubble);
  }
}

void BubbleBoard::FindUniqueColors() {
  List<int> colors;
  for (size_t i = _bubbleList.size(); i-- > 1;) {
    const int id = _bubbleList[i]->ID;
    Log::Message(">>>> FindUniqueColors colorId :" + std::to_string(id));
    if (id == BubbleIds::THUNDER || id == BubbleIds::BURGER) break;
    if (BubbleIds::IsColor(id) && !colors.Contains(id)) colors.push_back(id);
  }
  uniqueColorInRegion = colors.Count();
  if (!colors.empty()) prevBubbleArray = List<int>(colors.size() - 1);
}

void BubbleBoard::PushToList(int newId) {
  if (lastSelectedId.Count() >= listMaxLimit) lastSelectedId.RemoveAt(0);
  lastSelectedId.push_back(newId);
}
