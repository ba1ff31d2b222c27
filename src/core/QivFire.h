#pragma once

#include <atomic>
#include <string>

#include "engine/base/ProcessState.h"

// How far the suite of outside services has come. It never goes back.
class QivFire {
 public:
  static inline Static<std::string> app;  // its name, once the suite is available
  static inline Static<std::atomic<bool>> IsAvailable;
  static inline Static<std::atomic<bool>> isInitialized;

  // Until then nothing is reported, and nothing is made up for later.
  static bool IsReady() { return IsAvailable->load() && isInitialized->load(); }
  // Devices with the Amazon store send no reports of exceptions.
  static bool IsEnabled();
};
