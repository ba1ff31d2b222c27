/*
 * Keeps the board at the height at which its lowest rows can be seen. UpdateBoardedBubbles
 * measures the bubbles first; UpdateMoving then derives a target height from the lowest row and
 * steps towards it, so it works with the extent of the last measurement. Rows count downwards from
 * 0 into the negative, hence the absolute values.
 */
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "characters/birds/AstarAgent.h"
#include "play/gameplay/GameplayController.h"

void BubbleBoard::UpdateBoardedBubbles() {
  // These starting values are also the result for an empty board: row 0 at the board's own height,
  // and the highest point at the bottom wall.
  lowestBubblePos = gameObject->Position().y;
  lowestBubbleY = 0;
  highestBubblePos = GameplayController::BotWall;
  for (const auto& bubble : _bubbleList) {
    if (!bubble) continue;
    const float y = bubble->gameObject->Position().y;
    if (y < lowestBubblePos) {
      lowestBubblePos = y;
      lowestBubbleY = static_cast<float>(bubble->positionY);
    }
    highestBubblePos = std::max(highestBubblePos, y);
  }
  _gameplayController()->lowestBubblePos = lowestBubblePos;
}

// Glides by the same bit in each step, until eight rows are in view. Shots come along, so that they land where the line
// led.
void BubbleBoard::UpdateMoving() {
  const float rows = std::abs(lowestBubbleY) + 1;
  const float top = _gameplayController()->topLimit();
  // Each row beyond VISIBLE_ROWS lifts the board by one row height: four rows too many give top +
  // 4 * 0.385 = top + 1.54.
  const float target = rows <= VISIBLE_ROWS ? top : top + (rows - VISIBLE_ROWS) * 0.385f;
  const Vector3 before = gameObject->Position();
  Vector3 position = before;
  // Within one step of the target the board is set right onto it; stepping on would carry it past
  // and back again without end.
  needUpdateMoving = std::abs(position.y - target) > movingspeed;
  if (!needUpdateMoving) {
    position.y = target;
  } else {
    position.y += position.y > target ? -movingspeed : movingspeed;
  }
  PlaceAt(position);
  for (const auto& shot : _gameplayController()->_flyingBubbles) {
    if (shot) shot->gameObject->SetPosition(shot->gameObject->Position() + (position - before));
  }
  if (!needUpdateMoving && HasBird() && !babyBird->IsMoving) UpdateBubbleWithLowerY();
}

void BubbleBoard::EnableBubbleBoard() {
  needUpdateMoving = true;
  startedmovingbubble = false;
}

float BubbleBoard::GetBoardPositionX() const {
  if (_bubbleList.empty()) return 0;
  float left = _bubbleList[0]->gameObject->Position().x, right = left;
  for (const auto& bubble : _bubbleList) {
    const float x = bubble->gameObject->Position().x;
    left = std::min(left, x);
    right = std::max(right, x);
  }
  left -= halfColumn;
  right += halfColumn;
  // With the board at x = 0 and outer edges at -2 and 1 this gives 2 - 0 - 1.5 = 0.5: the middle
  // of the bubbles lies half a unit left of the board.
  return std::abs(left) - std::abs(gameObject->Position().x) - (right - left) / 2;
}

int BubbleBoard::GetNumberOfRemainingRows() const { return static_cast<int>(std::abs(lowestBubbleY)); }

void BubbleBoard::PlaceAt(Vector3 position) {
  gameObject->SetPosition(position);
  BubblePoolHandler::Instance()->gameObject->SetPosition(position);
}
