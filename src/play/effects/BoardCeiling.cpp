/*
 * Late in each frame moves the leaves to the board's height, with x and z at 0, and hides them
 * while there is no board or the level is circular.
 */
#include "play/effects/BoardCeiling.h"

#include "board/IBubbleBoard.h"
#include "engine/picture/SpriteRenderer.h"
#include "play/gameplay/GameplayController.h"

COMPONENT(BoardCeiling, Component) { FIELDS(leaves); }

// A round board hangs on its axle.
void BoardCeiling::OnLateFrame() {
  const auto level = GameplayController::Instance();
  const bool hangs = level->_bubbleBoard && level->levelType != LevelType::Circular;
  leaves->SetEnabled(hangs);
  if (hangs) gameObject->SetPosition({0, level->_bubbleBoard->gameObject->Position().y, 0});
}
