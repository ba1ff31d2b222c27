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

  // Something that other threads will soon hand over, such as the answer of a server on this machine; background work
  // counts by itself. With hand-driven clocks each step waits for it, so that a test sees the same on every machine.
  static int BeginErrand();
  static void EndErrand(int errand);
  // Nobody waits for an errand that rests, such as a request whose answer is held back on purpose.
  static void LetErrandRest(int errand, bool resting);
  // Errands that have not ended after 2 seconds rest from then on.
  static void AwaitErrands();

  // For the start of a step.
  static void RunHandedOver();
  // For the end of the game: waits for the background work and drops what was handed over.
  static void Finish();
};
