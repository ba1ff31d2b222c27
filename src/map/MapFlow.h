#pragma once

#include "engine/base/ProcessState.h"

// What the map, the level, the loading curtain and the arrival popups tell each other across scene loads.
// LevelSelectController has all of these too.
struct MapFlow {
  static constexpr int MAXLEVEL = 75060;

  // The level that the play dialog is about, with what the player has reached in it.
  static inline Static<int> QueuedLevel, QueuedStar, QueuedHighScore;
  static inline Static<int, -1> LastVisit;         // where the map last was or the player last went
  static inline Static<int, -1> NewUnlockedLevel;  // the indicator still has to move there; -1 for none
  static inline Static<int> LevelToUnlock;         // where the map goes when nothing was unlocked
  static inline Static<float, 27.0f> MaxCam;
  static inline Static<float> MinCam;
  static inline Static<bool> FinishedSetup;
  static inline Static<bool> IsAchivement;  // the indicator doesn't wait for the arrival popups
  static inline Static<bool> NeedShowPlayDialog;
  static inline Static<bool> NeedShowLevelsComplete;
  static inline Static<bool> NeedUpdateMoveSquirrelIcon;
  static inline Static<bool> UsingLevelUp;
  static inline Static<bool, true> FinishedMoveSquirrelIcon;
  static inline Static<bool> IsSecondWitchAttack;
  static inline Static<bool, true> NewLevelRewardRecieved;
  static inline Static<bool> FinishedShowingTrophies;
  static inline Static<bool> NextPortalClicked;  // a portal has chosen LevelToUnlock, and the map stays in that world
  static inline Static<bool> PreviousPortalClicked;
  static inline Static<bool> MaxLevelPositioned;
  static inline Static<bool> AutoScrollFinished;  // the curtain opens only then

  // The next map shows the player's newest level, wherever portals have led him.
  static void GoToNewestLevel() {
    NewUnlockedLevel = -1;
    NextPortalClicked = false;
  }
};
