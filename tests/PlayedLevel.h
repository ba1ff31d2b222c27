#pragma once

#include "Driver.h"
#include "board/BubbleBoard.h"
#include "board/bubbles/Bubble.h"
#include "engine/world/Time.h"
#include "play/gameplay/GameplayController.h"

// The game from its start into one level, played with one finger. Places are those of the level's world.
class PlayedLevel : public Driver {
 public:
  // All that makes a game what it is: played again, it ends the same.
  struct Recording {
    struct Tap {
      int step = 0;  // since the first shot was possible
      Vector2 at;
      static void Describe(Members<Tap>& members);
    };
    int level = 1;
    int seed = 7;
    int steps = 0;  // until its end
    List<Tap> taps;
    static void Describe(Members<Recording>& members);
    std::string ToJson() const;
  };

  // The levels of the love tale have the numbers from here on.
  static constexpr int beforeLoveTale = 100000;

  // Up to the first shot, without any help: whoever plays here knows the game.
  explicit PlayedLevel(int level, int seed = 7, Setup setup = {});
  explicit PlayedLevel(const Recording& recording);

  // From the title into the level, whose opening has just begun.
  static void Enter(Driver& game, int level, int seed = 7);

  // Leaves this level for another one of the same map.
  void GoOnTo(int level, int seed = 7);

  Recording Recorded() const;
  // Score, shots, goal, launcher and each bubble of the board.
  std::string Standing() const;

  GameplayController& Controller() const { return *GameplayController::Instance(); }
  // All that is to be freed is free at once, and the level is won.
  static void ReachGoal();
  // The last shots miss, and the level offers to go on.
  void ShootLastShots();
  void Lose();
  // Down to the menu for losers.
  void GiveUp();
  void UseDragToAim();

  static Vector2 OnScreen(Vector2 place);
  bool CanShoot() const;
  void WaitForShot();
  void Press(Vector2 place);
  void MoveTo(Vector2 place);
  void Release();
  void TapAt(Vector2 place);

 private:
  void AwaitBegin();
  void CloseHelp();
  int StepsPlayed() const { return static_cast<int>(Time::Steps() - firstStep); }

  Recording recording;
  int64_t firstStep = 0;
};
