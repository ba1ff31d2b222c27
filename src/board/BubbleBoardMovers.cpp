#include "board/Bubble.h"
#include "board/BubbleBoard.h"
#include "board/BubbleIds.h"

void BubbleBoard::CountMovingBubbles(Ref<Bubble> bubble) {
  const auto mark = [&](bool Bubble::*connected) {
    for (const auto& neighbour :
         {bubble->Left, bubble->Right, bubble->TopLeft, bubble->TopRight, bubble->BottomLeft, bubble->BottomRight}) {
      if (neighbour) (*neighbour).*connected = true;
    }
  };
  if (bubble->special == BubbleIds::SIX_BUBBLE_WHEEL) {
    shipWheelBubbles.push_back(bubble);
    shipwheelCount++;
    mark(&Bubble::connectedToWheel);
  } else if (bubble->ID == BubbleIds::CIRCULAR_LEVEL_CENTER) {
    mark(&Bubble::connectedToCircle);
  } else if (bubble->special == BubbleIds::HORIZONTAL_SCROLLER) {
    HorizonatalBubbles.push_back(bubble);
    horizontalscrollerCount++;
  }
}

Task<> BubbleBoard::StartMovingBubbles() { co_return; }

void BubbleBoard::RemoveShipWheelBubble(Ref<Bubble> wheel) {
  if (shipWheelBubbles.Remove(wheel)) shipwheelCount--;
}
