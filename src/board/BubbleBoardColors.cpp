#include "board/Bubble.h"
#include "board/BubbleBoard.h"
#include "board/BubbleIds.h"
#include "core/QivRandom.h"

// Each colour's chance is its share of the coloured bubbles on the board.
int BubbleBoard::GetRandomColor() {
  if (_bubbleList.empty()) return -1;
  if (CheckValidBallExists()) {
    while (true) {
      const int color = QivRandom::pickRandom(_bubbleList)->ID;
      if (BubbleIds::IsColor(color)) return color;
    }
  }
  return IsContainColorLessId() ? QivRandom::pickRandom(1, 2, 3, 4, 5) : -1;
}

bool BubbleBoard::IsContainColorLessId() const {
  return std::any_of(_bubbleList.begin(), _bubbleList.end(),
                     [](const auto& bubble) { return bubble->ID == BubbleIds::BURGER; });
}

// Thunder bubbles part the board into regions, counted from below. The first bubble of the list is never looked at.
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

// Of the lowest cluster that one shot would pop.
int BubbleBoard::NearestComboColor(int invalidColor) {
  for (size_t i = _bubbleList.size(); i-- > 1;) {
    if (_bubbleList[i]->ID == invalidColor) continue;
    List<Ref<Bubble>> cluster;
    GetConnectedBubble(_bubbleList[i], cluster);
    if (cluster.Count() >= 3) return _bubbleList[i]->ID;
  }
  return -1;
}
