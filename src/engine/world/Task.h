#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/Object.h"

class Component;
template <class T = void>
class Task;

namespace engine {

class TaskRunner;
struct RunningTask;

struct Wait {
  enum Kind : int { NextFrame, EndOfFrame, GameTime, RealTime, Condition };
  Kind kind = NextFrame;
  double due = 0;
  std::function<bool()> done;
  int64_t since = 0;  // the step, or the end-of-frame round, in which the wait began
};

// Puts the task that is running now to sleep.
void Sleep(std::coroutine_handle<> where, Wait wait);
// Goes on with another coroutine of the task that is running now.
void ContinueWith(std::coroutine_handle<> next);

struct TaskPromiseBase {
  std::coroutine_handle<> parent;
  std::exception_ptr error;

  std::suspend_always initial_suspend() noexcept { return {}; }
  struct Final {
    bool await_ready() noexcept { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> ended) noexcept {
      ContinueWith(ended.promise().parent);
    }
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void unhandled_exception() { error = std::current_exception(); }
};

template <class T>
struct TaskPromise : TaskPromiseBase {
  std::optional<T> result;
  Task<T> get_return_object();
  void return_value(T value) { result = std::move(value); }
  T Take() { return std::move(*result); }
};

template <>
struct TaskPromise<void> : TaskPromiseBase {
  Task<void> get_return_object();
  void return_void() {}
  void Take() {}
};

}  // namespace engine

// A sequence over many steps. Nothing of it runs before it is started on a component, started free, or awaited by
// another task, of which it then is a part. Its parameters are taken by value, and no capturing lambda is a task.
template <class T>
class Task {
 public:
  using promise_type = engine::TaskPromise<T>;
  using Handle = std::coroutine_handle<promise_type>;

  explicit Task(Handle handle) : handle(handle) {}
  Task(Task&& other) noexcept : handle(std::exchange(other.handle, {})) {}
  Task& operator=(Task&& other) noexcept {
    std::swap(handle, other.handle);
    return *this;
  }
  ~Task() {
    if (handle) handle.destroy();
  }

  auto operator co_await() && {
    struct Awaited {
      Handle child;
      bool await_ready() { return false; }
      void await_suspend(std::coroutine_handle<> parent) {
        child.promise().parent = parent;
        engine::ContinueWith(child);
      }
      T await_resume() {
        if (child.promise().error) std::rethrow_exception(child.promise().error);
        return child.promise().Take();
      }
    };
    return Awaited{handle};
  }

 private:
  friend class engine::TaskRunner;
  friend struct engine::RunningTask;
  Handle handle;
};

template <class T>
Task<T> engine::TaskPromise<T>::get_return_object() {
  return Task<T>(std::coroutine_handle<TaskPromise>::from_promise(*this));
}
inline Task<void> engine::TaskPromise<void>::get_return_object() {
  return Task<void>(std::coroutine_handle<TaskPromise>::from_promise(*this));
}

// A started task. It reads as not running once the task has ended in whatever way.
class TaskHandle {
 public:
  TaskHandle() = default;
  explicit TaskHandle(std::shared_ptr<engine::RunningTask> task) : task(std::move(task)) {}
  bool IsRunning() const;
  bool IsDone() const { return !IsRunning(); }
  // What it holds is released; a task that stops itself runs on to its next wait.
  void Stop();

 private:
  friend class engine::TaskRunner;
  std::shared_ptr<engine::RunningTask> task;
};

// Belongs to nobody and ends by itself. It holds values and Refs, never `this`.
TaskHandle StartFreeTask(Task<> task);

// Anything with IsDone() can be awaited: a started task, a scene load, a web request.
template <class T>
concept Awaitable = requires(const T& operation) {
  { operation.IsDone() } -> std::convertible_to<bool>;
};

namespace engine {

struct Waiting {
  Wait wait;
  bool await_ready() const { return wait.kind == Wait::Condition && wait.done(); }
  void await_suspend(std::coroutine_handle<> where) { Sleep(where, std::move(wait)); }
  void await_resume() const {}
};

double DueAt(Wait::Kind kind, double seconds);

}  // namespace engine

inline engine::Waiting NextFrame() { return {}; }
// After the picture of this step was drawn.
inline engine::Waiting EndOfFrame() { return {{engine::Wait::EndOfFrame, 0, {}, 0}}; }
// Seconds of game time; 0 goes on in the next step.
inline engine::Waiting Seconds(double seconds) {
  return {{engine::Wait::GameTime, engine::DueAt(engine::Wait::GameTime, seconds), {}, 0}};
}
inline engine::Waiting RealSeconds(double seconds) {
  return {{engine::Wait::RealTime, engine::DueAt(engine::Wait::RealTime, seconds), {}, 0}};
}
// Tested at once, then in every step.
template <class Condition>
engine::Waiting Until(Condition condition) {
  return {{engine::Wait::Condition, 0, std::move(condition), 0}};
}

template <Awaitable T>
engine::Waiting operator co_await(T operation) {
  return {{engine::Wait::Condition, 0, [operation = std::move(operation)] { return operation.IsDone(); }, 0}};
}

namespace engine {

// Wakes the tasks that are due, in the order in which they were started.
class TaskRunner {
 public:
  static TaskHandle Start(Task<> task, Component* owner, bool endsWhenHidden);
  static void RunDue();
  static void RunEndOfFrame();
  static int Count();

 private:
  static void Resume(const std::shared_ptr<RunningTask>& task);
  static void Run(bool endOfFrame);
};

}  // namespace engine
