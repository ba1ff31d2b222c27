#pragma once

#include <atomic>
#include <functional>
#include <thread>

#include "engine/culture/DateTime.h"

// Answers network-time packets on this machine.
class LocalTimePool {
 public:
  // The clock is read on the pool's own thread.
  explicit LocalTimePool(std::function<DateTime()> clock);
  ~LocalTimePool();
  LocalTimePool(const LocalTimePool&) = delete;

  int Port() const { return port; }

  std::atomic<bool> isLost = false;  // it answers, but says that it doesn't know the time

 private:
  void Run() const;

  const std::function<DateTime()> clock;
  int handle;
  int port = 0;
  std::thread thread;
};
