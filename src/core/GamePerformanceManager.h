#pragma once

#include "core/QivSingleton.h"

// Markers for a performance monitor. None is connected, so they do nothing.
class GamePerformanceManager : public QivSingleton<GamePerformanceManager> {
 public:
  void MarkForSceneLoading(bool) {}
  // 1 the crown-rush help, 2 the daily calendar, 3 the first-pin message, 4 the veteran reward.
  void MarkForPopUpLoading(int) {}
};
