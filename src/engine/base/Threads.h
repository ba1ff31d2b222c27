#pragma once

#include <functional>

// The game lives on one thread; work for others is handed over and its result handed back.
class Threads {
 public:
  static void ThisIsMain();
  static bool IsMain();
  // Debug builds stop here when the main thread's own things are touched from elsewhere.
  static void MustBeMain();

  // Runs at the start of the next step, in the order of the calls. Safe from any thread.
  static void OnMain(std::function<void()> work);
  // Runs on a background thread. What it throws is logged.
  static void InBackground(std::function<void()> work);

  // For the start of a step.
  static void RunHandedOver();
  // Waits for the background work that has begun; for the end of the game.
  static void Finish();
};
