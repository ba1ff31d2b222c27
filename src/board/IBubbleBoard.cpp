/*
 * Holds the defaults for boards that don't override them: no map data, and a shot handed over is
 * ignored.
 */
#include "board/IBubbleBoard.h"

#include "board/MapData.h"
#include "board/bubbles/Bubble.h"

void IBubbleBoard::Describe(Members<IBubbleBoard>& members) { members.Inherit<Component>(); }

Shared<MapData> IBubbleBoard::getMapData() { return nullptr; }

void IBubbleBoard::AddFlyingBubble(Ref<Bubble>) {}

// Only tests; adding is left to the caller. With maxStandByCount at 30, a list of 30 takes no
// more.
bool IBubbleBoard::CanAddToStandByList(const Bubble& bubble) const {
  return bubble.ID >= 1 && bubble.ID <= 6 && bubble.special == 0 && !bubble.isMarkedOnFire &&
         bubbleStandby.Count() < maxStandByCount;
}
