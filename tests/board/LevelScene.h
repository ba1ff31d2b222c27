#pragma once

#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "board/bubbles/BubblePoolHandler.h"
#include "engine/app/App.h"
#include "play/gameplay/GameplayController.h"

// What a board needs of a level: a camera, the level controller with its reporter, and the pool of bubbles.
class LevelScene {
 public:
  LevelScene();
  ~LevelScene();

  // A fresh board with the bubbles of a level.
  BubbleBoard& Load(int level);
  // An empty board whose ceiling row is shifted, to be filled by hand.
  BubbleBoard& Empty();

  // Lets the level be played on the board that is there, with so many shots.
  void Play(int shots);
  // Loads the colour and shoots it.
  void Shoot(float angle, int color);

  static void Run(double seconds);

  GameplayController* controller = nullptr;
  BubblePoolHandler* pool = nullptr;

 private:
  BubbleBoard& MakeBoard();
  Ref<GameObject> board;
};
