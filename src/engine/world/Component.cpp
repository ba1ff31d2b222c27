/*
 * Finds component types by name and passes a component's own requests on to the world, the task
 * runner and the tweens. Registration only queues a describing function; the next lookup turns the
 * queue into entries of the name table. Switching a component on or off is a mere flag until it
 * has been created.
 */
#include "engine/world/Component.h"

#include <unordered_map>

#include "engine/base/ProcessState.h"
#include "engine/world/GameObject.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"

namespace engine {
namespace {

// Built on the first call, so registrations that run while static objects are still being set up
// find a ready list in whatever order they come.
std::vector<const ComponentType& (*)()>& NotYetDescribed() {
  static std::vector<const ComponentType& (*)()> waiting;
  return waiting;
}

std::unordered_map<std::string, const ComponentType*>& Known() {
  static std::unordered_map<std::string, const ComponentType*> known;
  // The queue is emptied as it is read, so each entry is described once. Of two types with one
  // name the later wins.
  for (const auto describe : std::exchange(NotYetDescribed(), {})) {
    const ComponentType& type = describe();
    known[type.name] = &type;
  }
  return known;
}

}  // namespace

void DescribeLater(const ComponentType& (*describe)()) { NotYetDescribed().push_back(describe); }

const ComponentType* ComponentType::Find(const std::string& name) {
  const auto found = Known().find(name);
  return found == Known().end() ? nullptr : found->second;
}

}  // namespace engine

void Component::Describe(Members<Component>& members) { members.Operation("SetEnabled", &Component::SetEnabled); }

Component::Component() = default;
Component::~Component() = default;

void Component::SetEnabled(bool on) {
  if (enabled == on) return;
  enabled = on;
  if (created) engine::World::SetRunning(*this, on && gameObject->IsActiveInTree());
}

void Component::Destroy() { engine::World::Get().Doom(*this); }
void Component::DestroyNow() { engine::World::DestroyComponent(*this); }

TaskHandle Component::StartTask(Task<> task) { return engine::TaskRunner::Start(std::move(task), this, true); }
TaskHandle Component::StartOwnedTask(Task<> task) { return engine::TaskRunner::Start(std::move(task), this, false); }

void Component::StopTasks() {
  // Tasks from StartOwnedTask are not in this list and go on. The list is taken away first because
  // releasing a task can run code that changes it.
  for (TaskHandle& task : std::exchange(tasks, {})) task.Stop();
}

void Component::CallLater(const Action<>& operation, float seconds, float every) {
  Tween::CallFor(this, operation, seconds, every);
}
void Component::CancelCalls(const Action<>& operation) { Tween::CancelFor(this, &operation); }
void Component::CancelCalls() { Tween::CancelFor(this, nullptr); }
