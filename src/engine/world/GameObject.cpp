/*
 * Makes, copies, finds and moves the objects of the tree and decides when their state in it must
 * change. `active` is the object's own switch, while `live` also needs a live parent or, for a
 * root, a scene; when the two call for a change, World::SetLive carries it out. Only roots hold a
 * scene, so a child has to climb to its root to learn its own.
 */
#include "engine/world/GameObject.h"

#include "engine/world/World.h"

using engine::World;

void GameObject::Describe(Members<GameObject>& members) { members.Operation("SetActive", &GameObject::SetActive); }

GameObject::GameObject(std::string name) : name(std::move(name)) {}
GameObject::~GameObject() = default;

GameObject* GameObject::Create(std::string name, GameObject* parent) {
  auto* made = new GameObject(std::move(name));
  if (parent) {
    // ParentChanged settles whether the object goes live here, so no SetLive follows as it does
    // for a root.
    made->SetParent(parent, Keep::Local);
  } else {
    World::Get().Enter(*made, World::Get().ActiveScene());
    World::SetLive(*made, true);
  }
  return made;
}

GameObject* GameObject::Copy(const GameObject& original, GameObject* parent) {
  return Copy(original, original.LocalPosition(), original.LocalRotation(), parent);
}

GameObject* GameObject::Copy(const GameObject& original, Vector3 position, Quaternion rotation, GameObject* parent) {
  GameObject* copy = World::Clone(original);
  copy->active = false;  // placed first, created afterwards
  if (parent) {
    copy->SetParent(parent, Keep::Local);
  } else {
    World::Get().Enter(*copy, World::Get().ActiveScene());
  }
  if (!(position == copy->LocalPosition())) copy->SetLocalPosition(position);
  copy->SetLocalRotation(rotation);
  // An active copy goes live only now, with its placement set. Just the original's own switch
  // counts: if that is off, the call returns at once.
  copy->SetActive(original.active);
  return copy;
}

void GameObject::SetActive(bool on) {
  if (active == on) return;
  active = on;
  // Below a parent that is not live, or for a root in no scene such as a template, only the switch
  // changes.
  if (Parent() ? Parent()->live : scene != nullptr) World::SetLive(*this, on);
}

Component* GameObject::Add(const engine::ComponentType& type) {
  Component* added = type.make();
  World::Attach(*this, *added, type);
  return added;
}

Ref<GameObject> GameObject::Find(std::string_view path) const {
  const size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash);
  for (GameObject* child : Children()) {
    if (child->name != first) continue;
    if (slash == std::string_view::npos) return child;
    // A dead end does not finish the search: for "Panel/Title" with two children named Panel, the
    // second is tried when the first has no Title.
    if (const Ref<GameObject> found = child->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

void GameObject::Destroy(float seconds) { World::Get().Doom(*this, seconds); }
void GameObject::DestroyNow() { World::DestroyObject(*this); }

bool GameObject::IsDoomed() const {
  for (const GameObject* at = this; at; at = at->Parent()) {
    if (at->doomed) return true;
  }
  return false;
}

void GameObject::SurviveSceneLoads() {
  if (Parent() || !scene) return;
  World::Get().Leave(*this);
  World::Get().Enter(*this, World::Get().Survivors());
}

Scene* GameObject::InScene() const {
  const GameObject* root = this;
  while (root->Parent()) root = root->Parent();
  return root->scene;
}

std::vector<GameObject*>& GameObject::Siblings() const {
  // Shared by all roots without a scene, so callers must leave it empty.
  static std::vector<GameObject*> none;
  if (Parent()) return Parent()->children;
  return scene ? scene->roots : none;
}

std::string GameObject::Path() const { return Parent() ? Parent()->Path() + "." + name : name; }

void GameObject::ParentChanged(GameObject* before) {
  if (Parent()) {
    if (scene) World::Get().Leave(*this);
  } else {
    // A new root stays in the scene it was in, which only the former parent can still tell.
    Scene* stays = before ? before->InScene() : nullptr;
    World::Get().Enter(*this, stays ? *stays : World::Get().ActiveScene());
  }
  const bool shouldLive = active && (Parent() ? Parent()->live : true);
  // A move between two live parents changes nothing here, so the object is not switched off and on
  // again.
  if (shouldLive != live) World::SetLive(*this, shouldLive);
}

bool GameObject::IsShown() const {
  for (const GameObject* at = this; at; at = at->Parent()) {
    if (!at->active) return false;
  }
  return true;
}

// A doomed component is hidden from searches at once, although it still stands in the list until
// it is destroyed.
bool GameObject::IsFound(const Component& component) { return !component.doomed; }

void ResetPlacement(Transform& transform) {
  transform.SetLocalPosition({});
  transform.SetLocalRotation({});
  transform.SetLocalScale(1);
}
