/*
 * Runs coroutines as tasks on the main thread. Start resumes a new task at once; whatever it
 * awaits then calls Sleep or ContinueWith, which note in the current task where and when to go on.
 * Resume loops while the task merely passes between its coroutines and returns at a real wait,
 * after which the two passes, RunDue and RunEndOfFrame, wake it when it is due.
 */
#include "engine/world/Task.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Threads.h"
#include "engine/world/Component.h"
#include "engine/world/GameObject.h"
#include "engine/world/Time.h"

namespace engine {

struct RunningTask {
  explicit RunningTask(Task<> task) : root(std::move(task)), next(root.handle) {}

  Task<> root;
  std::coroutine_handle<> next;  // where it goes on; none when it has run to its end
  Wait wait;
  Ref<Component> owner;
  bool isOwned = false;
  bool stopped = false;
  bool isRunningNow = false;
  bool ended = false;

  void End() {
    ended = true;
    wait = {};
    Task<> gone = std::move(root);  // what the task holds is released while it already reads as ended
  }
};

namespace {

struct Runner {
  std::vector<std::shared_ptr<RunningTask>> tasks;
  RunningTask* current = nullptr;
  int64_t endOfFrameRound = 0;
};

Static<Runner> runner;

}  // namespace

void Sleep(std::coroutine_handle<> where, Wait wait) {
  RunningTask& task = *runner->current;
  // A wait is due only in a later step or round than this one, so a task cannot wake twice in one
  // pass.
  wait.since = wait.kind == Wait::EndOfFrame ? runner->endOfFrameRound : Time::Steps();
  task.next = where;
  task.wait = std::move(wait);
}

void ContinueWith(std::coroutine_handle<> next) {
  // The outermost coroutine has no parent, so at its end this becomes empty, which tells Resume
  // that the task is over.
  runner->current->next = next;
  runner->current->wait.kind = Wait::NextFrame;
  runner->current->wait.since = -1;  // at once
}

double DueAt(Wait::Kind kind, double seconds) {
  // A negative time counts as 0.
  return (kind == Wait::GameTime ? Time::Game() : Time::Real()) + std::max(seconds, 0.0);
}

// Runs the task on to its next real wait. Children are resumed from here and not from their parents, so that long loops
// over tasks that end at once do not pile up on the stack.
void TaskRunner::Resume(const std::shared_ptr<RunningTask>& task) {
  // Tasks can start tasks: when A starts B, `current` goes from A to B and back to A, so that A's
  // next wait is not written into B.
  RunningTask* const outer = std::exchange(runner->current, task.get());
  task->isRunningNow = true;
  do {
    task->wait.since = 0;
    // Cleared before resuming, so a handle found afterwards was set during this run.
    std::exchange(task->next, {}).resume();
  } while (task->next && task->wait.since == -1 && !task->stopped);
  task->isRunningNow = false;
  runner->current = outer;
  if (task->next && !task->stopped) return;
  // Read before End, which destroys the coroutine that holds it. An error in an awaited child
  // arrives here only if its parents let it through.
  const std::exception_ptr error = task->root.handle.promise().error;
  task->End();
  if (!error) return;
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& thrown) {
    Log::Exception(thrown, "a task");
  }
}

TaskHandle TaskRunner::Start(Task<> task, Component* owner, bool endsWhenHidden) {
  Threads::MustBeMain();
  if (owner && endsWhenHidden && !owner->gameObject->IsActiveInTree()) {
    Log::Error("Task not started because the object is inactive: " + owner->gameObject->Name());
    return {};
  }
  auto started = std::make_shared<RunningTask>(std::move(task));
  started->owner = owner;
  started->isOwned = owner != nullptr;
  runner->tasks.push_back(started);
  if (owner && endsWhenHidden) {
    // Drops finished handles at each start, so the list does not grow with every task ever run.
    std::erase_if(owner->tasks, [](const TaskHandle& old) { return old.IsDone(); });
    // Listed before the first run, so that StopTasks called from within the task reaches it too.
    owner->tasks.emplace_back(started);
  }
  Resume(started);
  return TaskHandle(started);
}

void TaskRunner::Run(bool endOfFrame) {
  const auto isDue = [&](const RunningTask& task) {
    const Wait& wait = task.wait;
    if ((wait.kind == Wait::EndOfFrame) != endOfFrame) return false;
    // With the round at 4, a wait begun during the step notes 4 and wakes in round 5. If it waits
    // again in that pass it notes 5 and sleeps until round 6.
    if (endOfFrame) return wait.since < runner->endOfFrameRound;
    if (wait.since >= Time::Steps()) return false;
    switch (wait.kind) {
      case Wait::GameTime:
        // The small margin keeps a rounding error in the summed time from costing a whole step.
        return Time::Game() >= wait.due - 1e-9;
      case Wait::RealTime:
        return Time::Real() >= wait.due - 1e-9;
      case Wait::Condition:
        return wait.done();
      default:
        return true;
    }
  };
  const size_t count = runner->tasks.size();  // those that start meanwhile have run already
  for (size_t i = 0; i < count; i++) {
    // Holds its own share, because a resumed task may start others and make the vector move its
    // contents.
    const std::shared_ptr<RunningTask> task = runner->tasks[i];
    if (task->ended || task->isRunningNow) continue;
    // A free task has no owner either; `isOwned` tells it from one whose owner is gone.
    if (task->isOwned && !task->owner) {
      task->End();
      continue;
    }
    try {
      if (isDue(*task)) Resume(task);
    } catch (const std::exception& error) {  // out of a condition
      Log::Exception(error, "a task's condition");
      task->End();
    }
  }
  // Ended tasks stay in place until the loop is over, so that its indices hold.
  std::erase_if(runner->tasks, [](const auto& task) { return task->ended; });
}

void TaskRunner::RunDue() { Run(false); }

void TaskRunner::RunEndOfFrame() {
  runner->endOfFrameRound++;
  Run(true);
}

int TaskRunner::Count() {
  // Tasks stopped since the last pass are still listed and must not be counted.
  return static_cast<int>(
      std::count_if(runner->tasks.begin(), runner->tasks.end(), [](const auto& t) { return !t->ended; }));
}

}  // namespace engine

bool TaskHandle::IsRunning() const { return task && !task->ended && !task->stopped; }

void TaskHandle::Stop() {
  if (!IsRunning()) return;
  task->stopped = true;
  // A coroutine must not be destroyed while it runs, so one that stops itself is only marked, and
  // Resume ends it when control comes back.
  if (!task->isRunningNow) task->End();
}

TaskHandle StartFreeTask(Task<> task) { return engine::TaskRunner::Start(std::move(task), nullptr, false); }
