#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Action.h"
#include "engine/records/Each.h"
#include "engine/records/Members.h"
#include "engine/world/Task.h"

class GameObject;

namespace engine {

class DrawingWalk;
class World;

enum Hook { FrameHook, LateFrameHook, FixedStepHook, PausedHook, RectResizedHook, TestersPanelHook, hookCount };

// What the tree must know to make components of a class: from code, from templates and as copies.
class ComponentType {
 public:
  std::string name;
  const TypeInfo* info = nullptr;
  Component* (*make)() = nullptr;

  static const ComponentType* Find(const std::string& name);
};

// Types are described on first use, when all static objects stand.
void DescribeLater(const ComponentType& (*describe)());

}  // namespace engine

// A behaviour of one object. The hooks below are called by the game's step; design each component so that its fields
// can be set and its operations called before it was created.
class Component : public Object {
 public:
  static void Describe(Members<Component>& members);
  ~Component() override;

  GameObject* gameObject = nullptr;  // there before any hook runs, and never another one

  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool on);
  // Enabled, on an object that is active with all its parents.
  bool IsRunning() const { return running; }
  void Destroy();
  void DestroyNow();

  // Runs at once up to its first wait. Ends when the object is deactivated or destroyed; on an inactive object nothing
  // runs and one error is logged.
  TaskHandle StartTask(Task<> task);
  // Goes on while the object is hidden and ends when it is destroyed.
  TaskHandle StartOwnedTask(Task<> task);
  void StopTasks();

  // After seconds of game time, then again every so many seconds when `every` is above 0. These calls are this
  // component's own: they go on while the object is hidden and know nothing of the tweens' delayed calls.
  template <class T, class Operation>
  void CallLater(T* self, Operation operation, float seconds, float every = 0) {
    CallLater(Action<>(self, operation), seconds, every);
  }
  void CallLater(const Action<>& operation, float seconds, float every = 0);
  void CancelCalls(const Action<>& operation);
  void CancelCalls();

 protected:
  Component();

 private:
  // Once, when the object is first active; then at each activation; then once before the first frame or fixed step.
  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnStarted() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}
  virtual void OnQuitting() {}
  // The empty ones below take the component off the hook's list, so that only overridden hooks cost time.
  virtual void OnFrame() { Lacks(engine::FrameHook); }
  virtual void OnLateFrame() { Lacks(engine::LateFrameHook); }
  virtual void OnFixedStep() { Lacks(engine::FixedStepHook); }
  virtual void OnPaused(bool) { Lacks(engine::PausedHook); }
  // In the layout step after the size of the own rectangle has changed, and once when it is first known.
  virtual void OnRectResized() { Lacks(engine::RectResizedHook); }
  virtual void DrawTestersPanel() { Lacks(engine::TestersPanelHook); }
  // Says what the component adds to the picture or does to the picture of its branch.
  virtual void Appear(engine::DrawingWalk&) {}

  void Lacks(engine::Hook hook) { lacking |= static_cast<uint8_t>(1 << hook); }

  friend class engine::World;
  friend class engine::DrawingWalk;
  friend class GameObject;
  friend class engine::TaskRunner;

  const engine::ComponentType* type = nullptr;
  uint64_t serial = 0;  // rises with each component made: the order of all hooks
  std::vector<TaskHandle> tasks;
  bool enabled = true;
  bool created = false;
  bool started = false;
  bool running = false;
  bool doomed = false;
  uint8_t lacking = 0;
  Vector2 seenSize{-1, -1};
};

namespace engine {

template <class T>
const ComponentType& ComponentTypeOf() {
  static const ComponentType type{TypeName(typeid(T)), &TypeOf<T>(), []() -> Component* { return new T; }};
  return type;
}

template <class T, class Base>
struct ComponentRegistration {
  ComponentRegistration() {
    inheritBase<T> = [](Members<T>& members) { members.template Inherit<Base>(); };
    DescribeLater([]() -> const ComponentType& { return ComponentTypeOf<T>(); });
  }
};

}  // namespace engine

// Makes a component class known to templates and lists its own fields and operations:
//   COMPONENT(LifeTimer, QivUpdater) {
//     FIELDS(timeLeft, fullText);
//     OPERATIONS(Refresh);
//   }
// What templates know by another name stands there as members("time", &LifeTimer::timeLeft).
#define COMPONENT(Type, Base)                                                                             \
  static const engine::ComponentRegistration<Type, Base> ENGINE_JOIN(componentRegistration, __COUNTER__); \
  void Type::Describe([[maybe_unused]] Members<Type>& members)
#define FIELDS(...) ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__)
#define OPERATIONS(...) ENGINE_EACH(ENGINE_OPERATION, __VA_ARGS__)

#define ENGINE_FIELD(name) members(#name, &std::remove_reference_t<decltype(members)>::Listed::name);
#define ENGINE_OPERATION(name) members.Operation(#name, &std::remove_reference_t<decltype(members)>::Listed::name);
