/*
 * Runs periodic work from a single frame loop over a fixed table of seats. A QivUpdater takes a
 * seat when it is enabled, keeps its index as the id and gives it back when disabled. OnFrame goes
 * through the table and calls those whose delay has passed. The static calls check for an existing
 * manager first and do nothing without one. Event subscriptions are paired by a flag, so repeated
 * calls have no effect.
 */
#include "core/QivUpdateManager.h"

#include "engine/world/Time.h"

// Replaces the whole seat, so nothing of its former user remains. The last update time returns to
// the lowest float, which makes a new updater due at the next pass for any ordinary delay.
void QivUpdateItem::Initialize(IUpdate* updater, float delaySeconds, bool realTime) {
  *this = {.isActive = true,
           .toUpdate = updater,
           .delay = delaySeconds,
           .ignoreTimeScale = realTime,
           .owner = updater->Owner()};
}

std::optional<int> QivUpdateManager::Register(IUpdate* updater, float delay, bool ignoreTimeScale) {
  if (!HasInstance()) return std::nullopt;
  return Instance()->RegisterMe(updater, delay, ignoreTimeScale);
}

// The result is always empty, so the caller can clear its id with the same assignment.
std::optional<int> QivUpdateManager::DeRegister(std::optional<int> id) {
  if (id && HasInstance()) Instance()->DeRegister(*id);
  return std::nullopt;
}

int QivUpdateManager::RegisterMe(IUpdate* updater, float delay, bool ignoreTimeScale) {
  const int seat = GetEmptySeat();
  arr[static_cast<size_t>(seat)].Initialize(updater, delay, ignoreTimeScale);
  return seat;
}

int QivUpdateManager::GetEmptySeat() {
  // Starts at 1 because seat 0 is kept for overflow; with MAX_SIZE 1000, seats 1 to 999 are given
  // out here.
  for (int i = 1; i < MAX_SIZE; i++) {
    if (!arr[static_cast<size_t>(i)].isActive) return i;
  }
  QivLog::Error("Max limit exceeded for QivUpdateManager : " + std::to_string(MAX_SIZE));
  return 0;
}

float QivUpdateManager::GetTime(bool ignoreTimeScale) {
  return static_cast<float>(ignoreTimeScale ? Time::Real() : Time::Game());
}

void QivUpdateManager::OnFrame() {
  for (QivUpdateItem& item : arr) {
    if (!item.isActive || !item.toUpdate) continue;
    // The delay must be exceeded, not just reached: with 0.5 and a last update at 10.0, time 10.5
    // is too early and 10.6 is due.
    if (!(item.delay < GetTime(item.ignoreTimeScale) - item.lastUpdateTime)) continue;
    // Must come before the call, because toUpdate is a plain pointer and may no longer be valid
    // once its owner is gone.
    if (item.owner.IsLost()) {
      item.isActive = false;
      continue;
    }
    try {
      item.toUpdate->QivUpdate();
    } catch (const std::exception& error) {
      Log::Exception(error, "an updater");
    }
    // Also reached after an exception, so a failing updater waits its full delay before the next
    // try and the others still run.
    item.lastUpdateTime = GetTime(item.ignoreTimeScale);
  }
}

void QivUpdater::SetUpdateConfig(float delay, bool ignoreTimeScale) {
  updateDelay = delay;
  updateIgnoreTimeScale = ignoreTimeScale;
}

void QivUpdater::OnEnabled() { updaterId = QivUpdateManager::Register(&seat, updateDelay, updateIgnoreTimeScale); }

void QivUpdater::OnDisabled() { updaterId = QivUpdateManager::DeRegister(updaterId); }

void QivUpdater::Seat::QivUpdate() {
  // An inactive object skips its work, but the loop still counts the tick as done.
  if (owner.gameObject->IsActiveInTree()) owner.QivUpdate();
}

void QivEventsBehaviour::AddEventsInternal() {
  // The flag changes before AddEvents runs, so a nested call from there doesn't subscribe twice.
  if (!std::exchange(eventsAdded, true)) AddEvents();
}

void QivEventsBehaviour::RemoveEventsInternal() {
  if (std::exchange(eventsAdded, false)) RemoveEvents();
}

TaskHandle QivCoroutineManager::StartCo(Task<> task) {
  return HasInstance() ? Instance()->StartTask(std::move(task)) : TaskHandle();
}

bool QivCoroutineManager::StopCo(TaskHandle task) {
  if (!HasInstance()) return false;
  // Read before Stop, because the result tells whether the task was still running.
  const bool wasRunning = task.IsRunning();
  task.Stop();
  return wasRunning;
}

void QivCoroutineManager::AppIsQuiting() {
  QivSingleton::AppIsQuiting();
  StopTasks();
}
