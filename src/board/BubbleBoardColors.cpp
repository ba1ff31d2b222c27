#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubbleIds.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "play/gameplay/GameplayController.h"

namespace {

constexpr int helpfulBubbles = 18, mostHelpfulBubbles = 8;  // the newest ones
constexpr int remembered = 11;

}  // namespace

// --- chance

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

// --- the launcher's next bubble

int BubbleBoard::GetFirstRandomBubble() {
  List<int> colors;
  for (const auto& bubble : _bubbleList) {
    if (bubble->positionY == static_cast<int>(lowestBubbleY) && BubbleIds::IsColor(bubble->ID)) {
      colors.push_back(bubble->ID);
    }
  }
  return colors.empty() ? GetRandomColor() : QivRandom::pickRandom(colors);
}

// No colour comes a fourth time in a row while the board has another one.
int BubbleBoard::GetNextCannonBubble() {
  int color = GetNextCannonBubbleInternal();
  const List<int> recent = QivExtensions::TakeLast(CannonBubbleOrderSaverList, remembered);
  const auto repeats = std::find_if(recent.rbegin(), recent.rend(), [&](int past) { return past != color; });
  if (repeats - recent.rbegin() >= REPEAT_TRESHOLD && CheckValidBallExists(color)) {
    const int repeated = color;
    while (color == repeated) color = GetRandomColor();
  }
  CannonBubbleOrderSaverList.push_back(color);
  return color;
}

int BubbleBoard::GetNextCannonBubbleInternal() {
  if (_bubbleList.empty()) {
    QivLog::Warn("Asking for new cannon bubble and no bubbles left on board");
    return 0;
  }
  if (CanHelpPlayer()) {
    const int color = GetMissHelperBubble(helpfulBubbles);
    if (BubbleIds::IsColor(color) && CanHelpThisTurn()) {
      HelpedTurns++;
      return color;
    }
    HelpedTurns = 0;
  }
  return GetRandomColor();
}

// Whether the player has shot in vain for a while. This is counted with the help switched off, too.
bool BubbleBoard::CanHelpPlayer() {
  if (_bubbleList.Count() < minBubbleCount) {
    minBubbleCount = _bubbleList.Count();
    missThrowCount = 0;
    return false;
  }
  missThrowCount++;
  return CAN_HELP_PLAYER() && missThrowCount > MATCHLESS_THRESHOLD;
}

// The bubbles that came last, which hang lowest, have a say, the newest ones two.
int BubbleBoard::GetMissHelperBubble(int bubblesConsidered) {
  bottomBubbleColors.clear();
  const int considered = std::min(_bubbleList.Count(), bubblesConsidered);
  for (int i = 0; i < considered; i++) {
    const int color = _bubbleList[_bubbleList.size() - 1 - static_cast<size_t>(i)]->ID;
    if (BubbleIds::IsColor(color)) QivExtensions::AddN(bottomBubbleColors, color, i < mostHelpfulBubbles ? 2 : 1);
  }
  return bottomBubbleColors.empty() ? -1 : QivRandom::pickRandom(bottomBubbleColors);
}

bool BubbleBoard::IsRepeatedTimes(int bubbleID, int repeatThreshold) const {
  const int threshold = repeatThreshold == -1 ? REPEAT_TRESHOLD : repeatThreshold;
  const List<int>& history = CannonBubbleOrderSaverList;
  if (history.Count() <= threshold) return false;
  const auto end = history.rbegin() + threshold;
  return std::find_if(history.rbegin(), end, [&](int past) { return past != bubbleID; }) - history.rbegin() > 2;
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
