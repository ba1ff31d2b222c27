#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/ProcessState.h"
#include "engine/world/GameObject.h"

// What is loaded together. The build index is -1 for scenes that are known by name only.
class Scene {
 public:
  std::string name;
  int index = -1;
  const std::vector<GameObject*>& Roots() const { return roots; }

 private:
  friend class engine::World;
  friend class GameObject;
  friend class Scenes;
  std::vector<GameObject*> roots;
};

namespace engine {

struct LoadState {
  float progress = 0;
  bool done = false;
  bool failed = false;
};

}  // namespace engine

// A load that goes on over several steps; it can be awaited.
class SceneLoad {
 public:
  SceneLoad() = default;
  explicit SceneLoad(std::shared_ptr<const engine::LoadState> state) : state(std::move(state)) {}
  bool IsDone() const { return !state || state->done; }
  bool HasFailed() const { return state && state->failed; }
  float Progress() const { return state ? state->progress : 1; }

 private:
  std::shared_ptr<const engine::LoadState> state;
};

class Scenes {
 public:
  // In place of all scenes that are there; never inside this call, and never in less than a step.
  static SceneLoad Load(int buildIndex);
  // Beside the scenes that are there.
  static SceneLoad LoadMore(const std::string& name);
  static SceneLoad Unload(const std::string& name);

  static Scene& Active();
  static Scene* Find(const std::string& name);  // none when it is not loaded

  struct LoadNotice {
    std::string name;
    int index;
    bool additive;
  };
  // After all objects of the scene were created and enabled, before any is started.
  static inline Static<Event<const LoadNotice&>> Loaded;
  static inline Static<Event<const Scene&>> ActiveChanged;

  // Where scenes come from: the names in the order of their build indices, and what makes the roots of one. The roots
  // come back inactive in the tree.
  using Build = std::function<std::vector<GameObject*>(const std::string& name)>;
  static void UseSource(std::vector<std::string> buildOrder, Build build);

  // The first active component of the type among all loaded objects, in the order of the tree.
  template <class T>
  static Ref<T> FindFirst() {
    for (GameObject* root : Roots()) {
      if (root->IsDoomed()) continue;
      if (const Ref<T> found = root->GetBelow<T>()) return found;
    }
    return nullptr;
  }
  template <class T>
  static List<Ref<T>> FindAll(Search search = Search::ActiveOnly) {
    List<Ref<T>> all;
    for (GameObject* root : Roots()) {
      if (root->IsDoomed()) continue;
      for (const Ref<T>& found : root->GetAllBelow<T>(search)) all.push_back(found);
    }
    return all;
  }
  // By name or by a path from a root; inactive objects are found too.
  static Ref<GameObject> FindObject(std::string_view path);
  static std::vector<GameObject*> Roots();
};
