#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Lists.h"
#include "engine/world/Transform.h"

class Component;
class Scene;
template <class T>
class Members;

namespace engine {
class World;
class ComponentType;
template <class T>
const ComponentType& ComponentTypeOf();
}  // namespace engine

enum class Search { ActiveOnly, InactiveToo };

// A thing in the tree, made of its components. Templates are objects too, of no scene and never active in the tree.
class GameObject final : public Transform {
 public:
  static void Describe(Members<GameObject>& members);

  // Made active, at the root of the active scene or below the parent.
  static GameObject* Create(std::string name, GameObject* parent = nullptr);
  // A deep copy of a template or of a living object under the parent, with its own local placement. References inside
  // the copy point into the copy; what happened to the original since it was made is not copied. When the copy is
  // active, its components are created and enabled before the call returns.
  static GameObject* Copy(const GameObject& original, GameObject* parent = nullptr);
  static GameObject* Copy(const GameObject& original, Vector3 position, Quaternion rotation,
                          GameObject* parent = nullptr);
  ~GameObject() override;

  const std::string& Name() const { return name; }
  void SetName(std::string changed) { name = std::move(changed); }
  std::string tag;
  int layer = 0;

  // The object's own switch, and whether it is on together with all its parents.
  bool IsActive() const { return active; }
  bool IsActiveInTree() const { return live; }
  void SetActive(bool on);

  template <class T>
  T* Add() {
    return static_cast<T*>(Add(engine::ComponentTypeOf<T>()));
  }
  Component* Add(const engine::ComponentType& type);

  // The first component of the type, which may be an interface; missing when there is none.
  template <class T>
  Ref<T> Get() const {
    return FirstOn<T>(*this);
  }
  // On the object itself, then on all below it, in the order of the tree.
  template <class T>
  Ref<T> GetBelow(Search search = Search::ActiveOnly) const {
    if (search == Search::ActiveOnly && !IsShown()) return nullptr;
    if (T* found = FirstOn<T>(*this)) return found;
    for (const GameObject* child : Children()) {
      if (child->doomed) continue;
      if (const Ref<T> found = child->GetBelow<T>(search)) return found;
    }
    return nullptr;
  }
  template <class T>
  List<Ref<T>> GetAllBelow(Search search = Search::ActiveOnly) const {
    List<Ref<T>> found;
    CollectBelow<T>(search, found);
    return found;
  }
  template <class T>
  List<Ref<T>> GetAll() const {
    List<Ref<T>> found;
    CollectOn<T>(*this, found);
    return found;
  }
  // On the object itself or the nearest parent that has one.
  template <class T>
  Ref<T> GetAbove() const {
    for (const GameObject* at = this; at; at = at->Parent()) {
      if (T* found = FirstOn<T>(*at)) return found;
    }
    return nullptr;
  }
  // By name, or by a path such as "Panel/Title"; missing when there is none. Inactive objects are found too.
  Ref<GameObject> Find(std::string_view path) const;
  const std::vector<Component*>& Components() const { return components; }

  // Takes effect at the end of the step, or after so many seconds of game time.
  void Destroy(float seconds = 0);
  // Takes effect before the call returns, also when the object asks for it itself.
  void DestroyNow();
  bool IsDoomed() const;  // marked for the end of this step, itself or with a parent

  // The object and all below it live on when another scene replaces this one. Works on root objects only.
  void SurviveSceneLoads();
  Scene* InScene() const;
  std::vector<GameObject*>& Siblings() const;
  // "Root.Child.Leaf", for messages.
  std::string Path() const;

 private:
  friend class engine::World;
  friend class Component;
  friend class TemplateLoader;

  explicit GameObject(std::string name);
  void ParentChanged(GameObject* before) override;
  bool IsShown() const;  // own switch and those above, whether the object is in a scene or a template
  static bool IsFound(const Component& component);

  template <class T>
  static T* FirstOn(const GameObject& object);
  template <class T>
  static void CollectOn(const GameObject& object, List<Ref<T>>& found);
  template <class T>
  void CollectBelow(Search search, List<Ref<T>>& found) const {
    if (search == Search::ActiveOnly && !IsShown()) return;
    CollectOn<T>(*this, found);
    for (const GameObject* child : Children()) {
      if (!child->doomed) child->CollectBelow<T>(search, found);
    }
  }

  std::string name;
  std::vector<Component*> components;
  Scene* scene = nullptr;  // of root objects
  bool active = true;
  bool live = false;
  bool doomed = false;
  bool gone = false;
};

// Copies onto the place of the parent: position 0, no turn, scale 1.
void ResetPlacement(Transform& transform);

#include "engine/world/Component.h"

template <class T>
T* GameObject::FirstOn(const GameObject& object) {
  for (Component* component : object.components) {
    if (!IsFound(*component)) continue;
    if (T* fits = dynamic_cast<T*>(component)) return fits;
  }
  return nullptr;
}

template <class T>
void GameObject::CollectOn(const GameObject& object, List<Ref<T>>& found) {
  for (Component* component : object.components) {
    if (!IsFound(*component)) continue;
    if (T* fits = dynamic_cast<T*>(component)) found.push_back(fits);
  }
}
