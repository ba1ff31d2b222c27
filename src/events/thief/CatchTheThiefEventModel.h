#pragma once

#include "engine/culture/DateTime.h"

template <class T>
class Members;

// The present chase, or the last one. Its dates are trusted UTC.
struct CatchTheThiefEventModel {
  static void Describe(Members<CatchTheThiefEventModel>& members);

  CatchTheThiefEventModel() = default;
  CatchTheThiefEventModel(float minutes, int startingLevel, int targetLevel);

  DateTime StartTime, EndTime;
  bool IsIntroShown = false;
  bool IsEventEndNotified = false;
  bool IsRewardGiven = false;
  int StartingLevel = 0;           // where the thief is first seen
  int TargetLevel = 0;             // the last one of the world; unlocking it catches him
  int NextEventStartingLevel = 0;  // he comes again only above it
  bool IsCaught = false;           // in time, even if the player hears of it later

  bool IsLive() const;
  TimeSpan TotalTimePassed() const;
  void FinishEvent();
  void SetNextStartingLevel();
};
