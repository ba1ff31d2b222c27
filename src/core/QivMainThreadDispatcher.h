#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <queue>
#include <thread>

#include "core/QivSingleton.h"

// Hands work of other threads to the main thread: one action at a time, at most one every 0.1 s. Nothing in the game
// calls EnqueueAsync yet.
class QivMainThreadDispatcher : public QivSingleton<QivMainThreadDispatcher> {
 public:
  // The result of an action that runs later: done with true, or with the error that the action threw.
  class Pending {
   public:
    bool IsDone() const;
    bool Result() const;  // throws the action's error

   private:
    friend class QivMainThreadDispatcher;
    struct State {
      std::mutex guard;
      bool done = false;
      std::exception_ptr error;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
  };

  static bool IsMainThread();

  void Init() override;
  void Enqueue(std::function<void()> action);
  void Enqueue(Task<> task);
  Pending EnqueueAsync(std::function<void()> action);

 private:
  struct Queue {
    std::recursive_mutex guard;  // an action may hand over further ones
    std::queue<std::function<void()>> actions;
  };

  void OnFrame() override;
  static Task<> ActionWrapper(std::function<void()> action);

  static constexpr float DELAY_CHECK = 0.1f;
  static inline Static<Queue> _executionQueue;
  static inline Static<std::atomic<std::thread::id>> mainThread;
  float lastCheck = 0;
};
