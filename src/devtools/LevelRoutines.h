#pragma once

#include "engine/world/Component.h"

// How the testers' console and the level test screen unlock and lock levels, by hand or by themselves at their start.
class LevelRoutines {
 public:
  static void Describe(Members<LevelRoutines>& members);

  // For a developer who sets them in the scene.
  bool freshStart = false;
  bool unlock = false;
  int unlockTill = 0;
  int gotoLevel = 0;  // played at the first arrival on the map
  bool lockAll = false;
  float avgBallsMultiplier = 1;  // of the usual shots: what a level counts as won with

  void UnlockAllLevels(int max) const;
  static void LockAllLevels(int max);
  // So many levels beyond the highest one. Those on the way count as won at the first try, the last one only if asked.
  void Unlock(int num, bool isLastWon = false) const;
  static void IncreaseStar(int num);
  // As if the player had just won it.
  void CompleteLevel(int level) const;

 protected:
  void WipeIfWanted() const;
  void UnlockAndLockAsWanted(Component* owner);
  void JumpOnce();

 private:
  void ReportCompleted(int level) const;

  bool gotoCompleted = false;
};
