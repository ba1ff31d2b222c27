/*
 * Keeps the game's objects, components and scenes alive and takes them down in a fixed order.
 * Activation marks a whole branch, creates and enables its components and enters them into the
 * hook lists, which RunHook and Pause then walk by serial. Destruction runs the last hooks and
 * only parks the memory, which FreeMemory deletes later, so pointers still in use up the stack
 * stay valid. Scene requests wait in loads until FinishLoads carries them out in a later step.
 * Hooks may call back into nearly all of this, so state flags change before a hook runs and are
 * checked again after it.
 */
#include "engine/world/World.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Threads.h"
#include "engine/world/Preparation.h"
#include "engine/world/Time.h"

namespace engine {
namespace {

Static<World> world;

// Makes Pair and Forget callable from Clone.
struct Cloner : Copying {
  using Copying::Forget;
  using Copying::Pair;
};

// The scene is there whatever those who hear of it make of that.
template <class F>
void Tell(const char* event, F raise) {
  try {
    raise();
  } catch (const std::exception& error) {
    Log::Exception(error, std::string("a handler of Scenes::") + event);
  }
}

template <class F>
void ForTree(GameObject& object, F call) {
  call(object);
  for (GameObject* child : object.Children()) ForTree(*child, call);
}

}  // namespace

// --- hook lists

std::vector<HookList::Entry>::iterator HookList::Place(uint64_t serial) {
  return std::lower_bound(entries.begin(), entries.end(), serial,
                          [](const Entry& e, uint64_t s) { return e.serial < s; });
}

void HookList::Add(Component* component) {
  // ForEach walks the entries by index, possibly in nested rounds, so nothing may be inserted
  // meanwhile. Newcomers wait in joining until the outermost round ends and ForEach adds them.
  if (rounds > 0) {
    joining.push_back(component);
    return;
  }
  const uint64_t serial = World::SerialOf(*component);
  const auto place = Place(serial);
  if (place != entries.end() && place->serial == serial) {
    place->component = component;
  } else {
    entries.insert(place, {serial, component});
  }
}

void HookList::Remove(Component* component) {
  std::erase(joining, component);
  const auto place = Place(World::SerialOf(*component));
  if (place == entries.end() || place->component != component) return;
  // During a round the entry stays behind as a gap, so that the indices after it hold. ForEach
  // skips it and erases all gaps after the outermost round.
  if (rounds > 0) {
    place->component = nullptr;
    hasGaps = true;
  } else {
    entries.erase(place);
  }
}

// --- activation

World& World::Get() {
  Threads::MustBeMain();
  return *world;
}

// A first scene without objects is there from the start, so that ActiveScene has something to
// return before any load. The survivors are not among the scenes, which is why a scene load
// doesn't empty them.
World::World() {
  survivors.name = "Survivors";
  scenes.push_back(std::make_unique<Scene>());
  active = scenes.back().get();
}

World::~World() { FreeMemory(); }

void World::Run(Component& component, const char* hookName, void (Component::*hook)()) {
  try {
    (component.*hook)();
  } catch (const std::exception& error) {
    Log::Exception(error, component.type->name + "." + hookName + " of " + component.gameObject->Path());
  }
}

// Notes each object that changes, parents before children. A branch below an inactive child is
// passed over, and so is one whose top already has the wanted state.
void World::Mark(GameObject& object, bool live, std::vector<Ref<GameObject>>& changed) {
  if (object.live == live) return;
  object.live = live;
  changed.emplace_back(&object);
  for (GameObject* child : object.Children()) {
    if (child->active) Mark(*child, live, changed);
  }
}

// The whole branch counts as active before its first hook runs, so that hooks find each other.
void World::SetLive(GameObject& object, bool live) {
  if (object.gone) return;
  std::vector<Ref<GameObject>> changed;
  Mark(object, live, changed);
  for (const Ref<GameObject>& one : changed) {
    if (!one || one->live != live) continue;  // a hook meanwhile decided otherwise
    if (live) {
      CreateAndEnable(*one);
    } else {
      Disable(*one);
    }
  }
}

// Works in two passes, so that the components already present have had OnCreated before the second
// pass enables the first of them. The created flag is set before the hook, so a nested activation
// doesn't run it twice. Both loops read the size anew each time, as a hook may attach more
// components.
void World::CreateAndEnable(GameObject& object) {
  for (size_t i = 0; i < object.components.size(); i++) {
    Component& component = *object.components[i];
    if (component.created) continue;
    if (!object.live) return;  // the others are created at the next activation
    component.created = true;
    Run(component, "OnCreated", &Component::OnCreated);
  }
  for (size_t i = 0; i < object.components.size() && object.live; i++) {
    Component& component = *object.components[i];
    if (component.created && component.enabled) SetRunning(component, true);
  }
}

void World::Disable(GameObject& object) {
  for (size_t i = 0; i < object.components.size() && !object.live; i++) {
    Component& component = *object.components[i];
    component.StopTasks();
    SetRunning(component, false);
  }
}

// Updates the list of each hook that the component doesn't lack, then runs OnEnabled or
// OnDisabled. The flag changes first, so that a nested call with the same value returns at once.
// Nothing happens once the object is gone, which is why DestroyObject switches its tree off before
// it sets gone.
void World::SetRunning(Component& component, bool running) {
  if (component.running == running || component.gameObject->gone) return;
  World& self = Get();
  component.running = running;
  for (int hook = 0; hook < hookCount; hook++) {
    if (component.lacking & (1 << hook)) continue;
    if (running) {
      self.hooks[hook].Add(&component);
    } else {
      self.hooks[hook].Remove(&component);
    }
  }
  if (running) {
    // A component switched off and on again before its start is queued twice; the check of started
    // in RunStarted lets it start once.
    if (!component.started) self.waitingToStart.emplace_back(&component);
    Run(component, "OnEnabled", &Component::OnEnabled);
  } else {
    Run(component, "OnDisabled", &Component::OnDisabled);
  }
}

// The growing serial decides the place in the hook lists. On an object that isn't live no hook
// runs here; CreateAndEnable catches up at its activation.
void World::Attach(GameObject& object, Component& component, const ComponentType& type) {
  component.type = &type;
  component.gameObject = &object;
  component.serial = ++Get().lastSerial;
  object.components.push_back(&component);
  if (!object.live) return;
  component.created = true;
  Run(component, "OnCreated", &Component::OnCreated);
  if (object.live && component.enabled) SetRunning(component, true);
}

// The queue is taken away before it is walked, because OnStarted may enable further components.
// These land in the fresh queue and start in the next turn of the loop, within the same call.
void World::RunStarted() {
  while (!waitingToStart.empty()) {
    auto due = std::exchange(waitingToStart, {});
    std::stable_sort(due.begin(), due.end(), [](const Ref<Component>& a, const Ref<Component>& b) {
      return (a ? a->serial : 0) < (b ? b->serial : 0);
    });
    for (const Ref<Component>& component : due) {
      // One that is switched off by now is dropped, and SetRunning queues it again when it comes
      // back, since started is still false.
      if (!component || !component->running || component->started) continue;
      component->started = true;
      Run(*component, "OnStarted", &Component::OnStarted);
    }
  }
}

void World::RunHook(Hook hook) {
  // The rows are indexed by Hook and must keep the order of its values. OnPaused has no call here
  // because it takes an argument: Pause walks that list, and RunHook must not be given PausedHook.
  static constexpr struct {
    const char* name;
    void (Component::*call)();
  } calls[] = {{"OnFrame", &Component::OnFrame},
               {"OnLateFrame", &Component::OnLateFrame},
               {"OnFixedStep", &Component::OnFixedStep},
               {"OnPaused", nullptr},
               {"OnRectResized", &Component::OnRectResized},
               {"DrawTestersPanel", &Component::DrawTestersPanel}};
  hooks[hook].ForEach([&](Component& component) {
    if (!component.started) return true;
    if (hook == RectResizedHook) {
      const Vector2 size = component.gameObject->Size();
      // The new size is stored before the hook runs, so a size that the hook itself changes is
      // noticed in the next round.
      if (std::exchange(component.seenSize, size) == size) return true;
    }
    Run(component, calls[hook].name, calls[hook].call);
    // False takes the component off this list. SetRunning won't enter it again while its lacking
    // bit stays set.
    return (component.lacking & (1 << hook)) == 0;
  });
}

// Unlike RunHook, this also reaches running components that haven't started yet.
void World::Pause(bool paused) {
  hooks[PausedHook].ForEach([&](Component& component) {
    try {
      component.OnPaused(paused);
    } catch (const std::exception& error) {
      Log::Exception(error, component.type->name + ".OnPaused of " + component.gameObject->Path());
    }
    return (component.lacking & (1 << PausedHook)) == 0;
  });
}

// --- destruction

void World::Doom(GameObject& object, float seconds) {
  if (object.gone) return;
  // Only an immediate request sets doomed, which makes Clone leave the object out of a copied
  // parent. With a delay it stays an ordinary object until its time: 3 seconds asked for at game
  // time 10 make it due at 13.
  if (seconds <= 0) object.doomed = true;
  doomed.push_back({&object, nullptr, seconds <= 0 ? 0 : Time::Game() + seconds});
}

void World::Doom(Component& component) {
  component.doomed = true;
  doomed.push_back({nullptr, &component, 0});
}

// Repeats until a pass finds nothing due, because the hooks of one destruction may doom more.
// Object entries whose time hasn't come go back into the queue.
void World::DestroyDoomed() {
  for (bool any = true; any;) {
    any = false;
    const auto queue = std::exchange(doomed, {});
    for (const Doomed& next : queue) {
      // The tolerance absorbs rounding in summed times: what is due at 13 already goes at
      // 12.9999999999.
      if (next.due > Time::Game() + 1e-9) {
        if (next.object) doomed.push_back(next);
        continue;
      }
      any = true;
      if (next.object) DestroyObject(*next.object);
      if (next.component) DestroyComponent(*next.component);
    }
  }
}

// The order matters. OnDisabled runs while the tree still counts as present, then the whole tree
// is set gone before the first OnDestroyed, so that no hook can activate or destroy a part of it
// again. OnDestroyed goes only to components that had OnCreated. Last, the tree leaves its scene
// and parent, and its parts become missing and wait for FreeMemory.
void World::DestroyObject(GameObject& object) {
  if (object.gone) return;
  SetLive(object, false);
  if (object.gone) return;  // its own disabled hook asked for the same
  ForTree(object, [](GameObject& one) { one.gone = true; });
  ForTree(object, [](GameObject& one) {
    for (size_t i = 0; i < one.components.size(); i++) {
      Component& component = *one.components[i];
      component.StopTasks();
      if (component.created) Run(component, "OnDestroyed", &Component::OnDestroyed);
    }
  });
  World& self = Get();
  // Empty may have made it leave already while the hooks ran.
  if (object.scene) self.Leave(object);
  object.Detach();
  ForTree(object, [&](GameObject& one) {
    for (Component* component : one.components) {
      component->BecomeMissing();
      self.goneComponents.push_back(component);
    }
    one.BecomeMissing();
    self.goneObjects.push_back(&one);
  });
}

void World::DestroyComponent(Component& component) {
  GameObject& object = *component.gameObject;
  if (component.IsMissing() || object.gone) return;
  component.StopTasks();
  SetRunning(component, false);
  // Its OnDisabled may have destroyed it in a nested call, and then the rest is done.
  if (component.IsMissing()) return;
  std::erase(object.components, &component);
  if (component.created) Run(component, "OnDestroyed", &Component::OnDestroyed);
  component.BecomeMissing();
  Get().goneComponents.push_back(&component);
}

// Deletes components before objects and looks again afterwards, in case a destructor has added to
// the lists.
void World::FreeMemory() {
  while (!goneComponents.empty() || !goneObjects.empty()) {
    for (const Component* component : std::exchange(goneComponents, {})) delete component;
    for (const GameObject* object : std::exchange(goneObjects, {})) delete object;
  }
}

// The hooks run over all scenes and survivors in order of serial, before anything is destroyed, so
// each OnQuitting still finds the others' objects unless a hook destroyed them. The survivors go
// last.
void World::Quit() {
  std::vector<Ref<Component>> all;
  for (GameObject* root : Scenes::Roots()) {
    ForTree(*root, [&](GameObject& object) {
      for (Component* component : object.components) {
        if (component->created) all.emplace_back(component);
      }
    });
  }
  std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a->serial < b->serial; });
  for (const Ref<Component>& component : all) {
    if (component) Run(*component, "OnQuitting", &Component::OnQuitting);
  }
  for (const auto& scene : scenes) Empty(*scene);
  Empty(survivors);
  FreeMemory();
}

// --- copies

GameObject* World::Clone(const GameObject& original) {
  const auto cloneTree = [](const auto& self, const GameObject& from) -> GameObject* {
    auto* to = new GameObject(from.name);
    to->tag = from.tag;
    to->layer = from.layer;
    to->active = from.active;
    to->position = from.position;
    to->rotation = from.rotation;
    to->scale = from.scale;
    if (from.rect) to->rect = std::make_unique<Transform::RectPart>(*from.rect);
    Cloner::Pair(const_cast<GameObject*>(&from), to);
    to->components.reserve(from.components.size());
    for (Component* component : from.components) {
      if (component->doomed) continue;
      Component* copy = component->type->make();
      copy->type = component->type;
      copy->gameObject = to;
      // A copy gets a serial of its own and so comes after its original in the hook lists.
      copy->serial = ++Get().lastSerial;
      copy->enabled = component->enabled;
      copy->lacking = component->lacking;
      to->components.push_back(copy);
      Cloner::Pair(component, copy);
    }
    to->children.reserve(from.children.size());
    for (const GameObject* child : from.children) {
      if (child->doomed) continue;
      GameObject* copy = self(self, *child);
      copy->parent = to;
      to->children.push_back(copy);
    }
    return to;
  };
  GameObject* copy = cloneTree(cloneTree, original);
  auto& from = const_cast<GameObject&>(original);
  ForTree(from, [](GameObject& object) {
    for (Component* component : object.components) {
      // Counterpart returns the component itself when it has no twin, as for the doomed ones
      // skipped above. The casts to void pointers give the address of the complete object,
      // whatever its base classes.
      if (Object* twin = Copying::Counterpart(component); twin != component) {
        component->type->info->Copy(dynamic_cast<void*>(twin), dynamic_cast<const void*>(component));
      }
    }
  });
  ForTree(from, [](GameObject& object) {
    for (Component* component : object.components) Cloner::Forget(component);
    Cloner::Forget(&object);
  });
  return copy;
}

// --- scenes

void World::Enter(GameObject& root, Scene& scene) {
  root.scene = &scene;
  scene.roots.push_back(&root);
}

// The root must be in a scene, since its scene pointer is followed unchecked.
void World::Leave(GameObject& root) {
  std::erase(root.scene->roots, &root);
  root.scene = nullptr;
}

// All roots enter and all active branches are marked before the first hook runs, so that a hook
// finds the whole scene and not just the roots before its own. Inactive roots enter too, but stay
// uncreated.
void World::Populate(Scene& scene, const std::vector<GameObject*>& roots) {
  std::vector<Ref<GameObject>> changed;
  for (GameObject* root : roots) Enter(*root, scene);
  for (GameObject* root : roots) {
    if (root->active) Mark(*root, true, changed);
  }
  for (const Ref<GameObject>& object : changed) {
    if (object && object->live) CreateAndEnable(*object);
  }
}

void World::Empty(Scene& scene) {
  while (!scene.roots.empty()) {
    GameObject* first = scene.roots.front();
    DestroyObject(*first);
    // For an object that is already gone DestroyObject returns at once and leaves it in the roots,
    // so without this the loop would never end.
    if (!scene.roots.empty() && scene.roots.front() == first) Leave(*first);  // is being destroyed further up the stack
  }
}

// A scene can be built without what failed here, or says itself what it misses.
static bool IsPrepared(const std::string& scene) {
  try {
    return !*prepareScene || (*prepareScene)(scene);
  } catch (const std::exception& error) {
    Log::Warning("Preparing the scene " + scene + ": " + error.what());
    return true;
  }
}

void World::FinishLoads() {
  const auto now = std::exchange(loads, {});
  std::vector<Load> waiting;  // each for the one before it, too
  for (const Load& load : now) {
    // A request made in step 7 is carried out in step 8 at the earliest. Once one has to wait, all
    // behind it wait: of A, B and C with B unprepared, A finishes and C isn't even asked about.
    const bool isDue = waiting.empty() && load.since < Time::Steps();
    if (!isDue || (!load.unload && !IsPrepared(load.name))) {
      waiting.push_back(load);
      continue;
    }
    try {
      Finish(load);
    } catch (const std::exception& error) {
      Log::Exception(error, "loading the scene " + load.name);
      load.state->failed = true;
    }
    // A failed load is done as well, so that nobody waits for it forever.
    load.state->progress = 1;
    load.state->done = true;
  }
  // Hooks may have queued new loads meanwhile; the older ones go ahead of them.
  loads.insert(loads.begin(), waiting.begin(), waiting.end());
}

void World::Finish(const Load& load) {
  if (load.unload) {
    const auto found = std::find_if(scenes.begin(), scenes.end(), [&](const auto& s) { return s->name == load.name; });
    // Unloading an unknown scene or the active one does nothing and still counts as done.
    if (found == scenes.end() || found->get() == active) return;
    Empty(**found);
    scenes.erase(found);
    return;
  }
  if (!build) throw std::runtime_error("there is no source of scenes");
  // The roots are built while the old scenes still stand, so if this throws, those stay and the
  // load is marked as failed.
  const std::vector<GameObject*> roots = build(load.name);
  auto scene = std::make_unique<Scene>();
  scene->name = load.name;
  scene->index = load.index;
  Scene& loaded = *scene;
  if (load.additive) {
    scenes.push_back(std::move(scene));
  } else {
    // The old scene is gone before the new one's first hook runs; what its last hooks make goes with it.
    const auto hasObjects = [](const auto& old) { return !old->Roots().empty(); };
    // Hooks that run while one scene is emptied may put roots into another that was emptied
    // before, hence the repetition.
    while (std::any_of(scenes.begin(), scenes.end(), hasObjects)) {
      for (const auto& old : scenes) Empty(*old);
    }
    // The active pointer moves on before the old scenes are deleted, so it doesn't point to a
    // deleted one.
    active = &loaded;
    scenes.clear();
    scenes.push_back(std::move(scene));
  }
  Time::SceneLoaded();
  Populate(loaded, roots);
  Tell("Loaded", [&] { Scenes::Loaded->Raise({load.name, load.index, load.additive}); });
  if (!load.additive) Tell("ActiveChanged", [&] { Scenes::ActiveChanged->Raise(loaded); });
}

}  // namespace engine

using engine::World;

// The returned SceneLoad shares its state with the queued request, and through it the caller sees
// progress, failure and completion.
static SceneLoad Queue(World::Load load) {
  load.since = Time::Steps();
  load.state = std::make_shared<engine::LoadState>();
  World::Get().loads.push_back(load);
  return SceneLoad(load.state);
}

SceneLoad Scenes::Load(int buildIndex) {
  // An index outside the build order throws here, before anything is queued. A negative one does
  // too, as the cast turns it into a huge number.
  return Queue({World::Get().buildOrder.at(static_cast<size_t>(buildIndex)), buildIndex, false, false, 0, nullptr});
}

SceneLoad Scenes::LoadMore(const std::string& name) { return Queue({name, -1, true, false, 0, nullptr}); }
SceneLoad Scenes::Unload(const std::string& name) { return Queue({name, -1, true, true, 0, nullptr}); }

Scene& Scenes::Active() { return World::Get().ActiveScene(); }

Scene* Scenes::Find(const std::string& name) {
  for (const auto& scene : World::Get().scenes) {
    if (scene->name == name) return scene.get();
  }
  return nullptr;
}

void Scenes::UseSource(std::vector<std::string> buildOrder, Build build) {
  World::Get().buildOrder = std::move(buildOrder);
  World::Get().build = std::move(build);
}

// For "Canvas/Menu/Play" it takes each root named "Canvas" and looks for "Menu/Play" below it.
// Roots may share a name, so a miss goes on to the next. Survivors are searched first.
Ref<GameObject> Scenes::FindObject(std::string_view path) {
  const size_t slash = path.find('/');
  for (GameObject* root : Roots()) {
    if (root->Name() != path.substr(0, slash)) continue;
    if (slash == std::string_view::npos) return root;
    if (const Ref<GameObject> found = root->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

std::vector<GameObject*> Scenes::Roots() {
  std::vector<GameObject*> roots = World::Get().Survivors().Roots();
  for (const auto& scene : World::Get().scenes) {
    roots.insert(roots.end(), scene->Roots().begin(), scene->Roots().end());
  }
  return roots;
}
