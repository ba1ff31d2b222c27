/*
 * Moves work between threads through one shared queue behind a lock. Tasks and awaitable actions
 * are wrapped as plain functions, so everything goes through the same queue and leaves it in order
 * of arrival. OnFrame takes out and runs at most one entry per check. Init has to run on the main
 * thread, because IsMainThread compares with the thread recorded there.
 */
#include "core/QivMainThreadDispatcher.h"

#include "engine/world/Time.h"

bool QivMainThreadDispatcher::Pending::IsDone() const {
  const std::lock_guard lock(state->guard);
  return state->done;
}

bool QivMainThreadDispatcher::Pending::Result() const {
  const std::lock_guard lock(state->guard);
  // The error goes first, since a failed action also counts as done. This doesn't wait: an
  // unfinished action gives false.
  if (state->error) std::rethrow_exception(state->error);
  return state->done;
}

bool QivMainThreadDispatcher::IsMainThread() { return mainThread->load() == std::this_thread::get_id(); }

void QivMainThreadDispatcher::Init() {
  QivSingleton::Init();
  *mainThread = std::this_thread::get_id();
}

void QivMainThreadDispatcher::Enqueue(std::function<void()> action) {
  if (!action) return;
  const std::lock_guard lock(_executionQueue->guard);
  _executionQueue->actions.push(std::move(action));
}

void QivMainThreadDispatcher::Enqueue(Task<> task) {
  // A task can't be copied, and function objects must be.
  Enqueue([this, held = std::make_shared<Task<>>(std::move(task))] { StartTask(std::move(*held)); });
}

QivMainThreadDispatcher::Pending QivMainThreadDispatcher::EnqueueAsync(std::function<void()> action) {
  Pending pending;
  Enqueue(ActionWrapper([state = pending.state, action = std::move(action)] {
    std::exception_ptr error;
    try {
      action();
    } catch (...) {
      error = std::current_exception();
    }
    // Locked only after the action has ended, so IsDone doesn't block while it runs.
    const std::lock_guard lock(state->guard);
    state->error = error;
    state->done = true;
  }));
  return pending;
}

Task<> QivMainThreadDispatcher::ActionWrapper(std::function<void()> action) {
  action();
  co_await NextFrame();
}

void QivMainThreadDispatcher::OnFrame() {
  const auto now = static_cast<float>(Time::Real());
  if (now - lastCheck < DELAY_CHECK) return;
  // An empty queue uses up the check too. Three actions queued together take at least 0.2 s from
  // the first to the last.
  lastCheck = now;
  const std::lock_guard lock(_executionQueue->guard);
  if (_executionQueue->actions.empty()) return;
  const auto action = std::move(_executionQueue->actions.front());
  // Removed before it runs, so an action that throws isn't tried again. The lock is still held
  // during the call, and other threads wait in Enqueue until it returns.
  _executionQueue->actions.pop();
  action();
}
