#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/world/Component.h"
#include "engine/world/GameObject.h"
#include "engine/world/Scenes.h"

namespace engine {

// The components that want one kind of hook, in the order in which they were made.
class HookList {
 public:
  void Add(Component* component);
  void Remove(Component* component);
  // Calls each that is there when the round begins and still is when its turn comes.
  template <class F>
  void ForEach(F call) {
    rounds++;
    for (size_t i = 0; i < entries.size(); i++) {
      if (entries[i].component && !call(*entries[i].component)) {
        entries[i].component = nullptr;
        hasGaps = true;
      }
    }
    if (--rounds > 0) return;
    if (std::exchange(hasGaps, false)) std::erase_if(entries, [](const Entry& e) { return !e.component; });
    for (Component* component : std::exchange(joining, {})) Add(component);
  }
  // A part of the step that components of one class T have; an error ends only the call it happens in.
  template <class T>
  void Run(const char* name, void (T::*part)());

 private:
  struct Entry {
    uint64_t serial;
    Component* component;  // none when it left during a round
  };
  std::vector<Entry>::iterator Place(uint64_t serial);
  std::vector<Entry> entries;
  std::vector<Component*> joining;
  int rounds = 0;
  bool hasGaps = false;
};

// Keeps the tree's life: activation, hooks, destruction, copies and scene loads. Everything here is called by the step
// or by objects, never by the game itself.
class World {
 public:
  static World& Get();
  ~World();

  // Parts of a step.
  void FinishLoads();
  void RunStarted();
  void RunHook(Hook hook);
  void DestroyDoomed();
  void FreeMemory();

  void Pause(bool paused);
  void Quit();  // quitting hooks, then every object goes

  // For objects and components.
  static void SetLive(GameObject& object, bool live);
  static void Attach(GameObject& object, Component& component, const ComponentType& type);
  static void SetRunning(Component& component, bool running);
  static void DestroyObject(GameObject& object);
  static void DestroyComponent(Component& component);
  static GameObject* Clone(const GameObject& original);
  void Doom(GameObject& object, float seconds);
  void Doom(Component& component);
  Scene& ActiveScene() { return *active; }
  Scene& Survivors() { return survivors; }

  // For scenes.
  void Enter(GameObject& root, Scene& scene);
  void Leave(GameObject& root);
  // Brings the roots into the scene, then creates and enables what is active.
  void Populate(Scene& scene, const std::vector<GameObject*>& roots);
  void Empty(Scene& scene);

  static void Run(Component& component, const char* hookName, void (Component::*hook)());
  static uint64_t SerialOf(const Component& component) { return component.serial; }

  struct Load {
    std::string name;
    int index;
    bool additive;
    bool unload;
    int64_t since;
    std::shared_ptr<LoadState> state;
  };
  std::vector<std::unique_ptr<Scene>> scenes;
  std::vector<Load> loads;
  std::vector<std::string> buildOrder;
  Scenes::Build build;

 private:
  friend class ::Static<World>;
  World();

  static void CreateAndEnable(GameObject& object);
  static void Disable(GameObject& object);
  static void Mark(GameObject& object, bool live, std::vector<Ref<GameObject>>& changed);

  struct Doomed {
    Ref<GameObject> object;
    Ref<Component> component;
    double due;
  };
  void Finish(const Load& load);

  Scene survivors;
  Scene* active = nullptr;
  HookList hooks[hookCount];
  std::vector<Ref<Component>> waitingToStart;
  std::vector<Doomed> doomed;
  std::vector<GameObject*> goneObjects;
  std::vector<Component*> goneComponents;
  uint64_t lastSerial = 0;
};

template <class T>
void HookList::Run(const char* name, void (T::*part)()) {
  ForEach([&](Component& component) {
    World::Run(component, name, static_cast<void (Component::*)()>(part));
    return true;
  });
}

}  // namespace engine
