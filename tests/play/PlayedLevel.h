#pragma once

#include "Driver.h"
#include "board/Bubble.h"
#include "board/BubbleBoard.h"
#include "play/GameplayController.h"

// The game from its start into one level, played with one finger. Places are those of the level's world.
class PlayedLevel : public Driver {
 public:
  explicit PlayedLevel(int level, uint32_t seed = 7);

  GameplayController& Controller() const { return *GameplayController::Instance(); }
  void UseDragToAim();

  static Vector2 OnScreen(Vector2 place);
  bool CanShoot() const;
  void WaitForShot();
  void Press(Vector2 place);
  void MoveTo(Vector2 place);
  void Release();
  void TapAt(Vector2 place);
};
