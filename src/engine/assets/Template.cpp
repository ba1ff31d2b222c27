#include "engine/assets/Template.h"

#include <chrono>
#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <span>

#include "engine/app/App.h"
#include "engine/assets/AssetStore.h"
#include "engine/assets/Placement.h"
#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/TypeName.h"
#include "engine/picture/Graphic.h"
#include "engine/world/Preparation.h"
#include "engine/world/World.h"

using engine::AssetStore;
using engine::ComponentType;
using engine::World;

namespace {

// What an object says about itself besides its placement; every other word is the class of a component.
constexpr std::string_view objectWords[] = {"use", "active", "tag", "layer", "inside", "children"};

// Templates whose files are being read, by place: a template may refer to one that refers back to it.
Static<std::map<std::string, GameObject*>> beingRead;

// Parsed files that others use.
Static<std::map<std::string, std::shared_ptr<const Json>>> documents;

std::string Join(const std::string& path, const std::string& next) { return path.empty() ? next : path + "/" + next; }
std::string Word(const std::string& path, std::string_view word) {
  return path.empty() ? std::string(word) : path + "." + std::string(word);
}

// A class name, and "#2" behind it for the second component of that class.
Component* FindClass(const GameObject& object, const std::string& text) {
  const size_t mark = text.find('#');
  int number = mark == std::string::npos ? 1 : std::atoi(text.c_str() + mark + 1);
  const std::string className = text.substr(0, mark);
  for (Component* component : object.Components()) {
    if (engine::TypeName(typeid(*component)) == className && --number == 0) return component;
  }
  return nullptr;
}

}  // namespace

// Makes all objects first and reads the fields of their components afterwards, when every reference finds its target.
class TemplateLoader {
 public:
  // A file that is being made into objects. The references in it lead from its root, in a scene from its root objects.
  struct Source {
    std::string name;
    std::vector<GameObject*> roots;
    bool isScene = false;
    const Source* user = nullptr;  // the file that uses this one, and where
    std::string usedAt = {};
  };

  explicit TemplateLoader(std::string name, bool isScene) { sources.push_back({std::move(name), {}, isScene}); }

  GameObject* MakeRoot(const std::string& name) {
    sources.front().roots.push_back(new GameObject(name));
    return sources.front().roots.back();
  }
  void Describe(GameObject& object, const Json& description, const std::string& place) {
    Describe(object, description, sources.front(), place);
  }
  // Errors are collected, so that one look shows them all.
  void Finish() {
    for (const Fields& fields : waiting) Read(fields);
    if (errors.empty()) return;
    for (GameObject* root : sources.front().roots) World::DestroyObject(*root);
    std::string all;
    for (const std::string& error : errors) all += (all.empty() ? "" : "\n") + error;
    throw std::runtime_error(all);
  }

 private:
  struct Fields {
    const Source* source;
    Component* component;
    const Json* values;
    std::string place;
  };

  class Scope : public ReadScope {
   public:
    explicit Scope(const Fields& fields) : source(*fields.source), own(*fields.component->gameObject) {}
    bool IsStrict() const override { return true; }
    Object* Find(const std::string& reference, bool (*fits)(Object*), const std::type_info& wanted) override;

   private:
    GameObject* FindObject(const std::string& path) const;
    Object* FindTarget(const std::string& reference) const;
    const Source& source;
    GameObject& own;
  };

  template <class F>
  void Check(const Source& source, const std::string& place, F read) {
    try {
      if (place.empty()) {
        read();
      } else {
        engine::ReadInside(place, read);
      }
    } catch (const std::exception& error) {
      std::string text = error.what();
      for (const Source* at = &source; at->user; at = at->user) text = at->usedAt + " uses " + at->name + ": " + text;
      errors.push_back(text);
    }
  }

  void Describe(GameObject& object, const Json& description, const Source& source, const std::string& place);
  void Use(GameObject& object, const std::string& name, const Source& source, const std::string& place);
  void AddComponents(GameObject& object, const std::string& className, const Json& values, const Source& source,
                     const std::string& place);
  void Read(const Fields& fields);

  std::deque<Source> sources;
  std::vector<Fields> waiting;
  std::vector<std::string> errors;
  std::vector<std::shared_ptr<const Json>> held;
};

void TemplateLoader::Describe(GameObject& object, const Json& description, const Source& source,
                              const std::string& place) {
  const auto read = [&](std::string_view word, auto apply) {
    if (const Json* value = description.Find(word)) Check(source, Word(place, word), [&] { apply(*value); });
  };
  const auto forEach = [&](std::string_view word, auto apply) {
    read(word, [&](const Json& entries) {
      for (const auto& [name, value] : entries.Entries()) {
        Check(source, Word(place, word), [&] { apply(name, value); });
      }
    });
  };
  read("use", [&](const Json& name) { Use(object, name.AsText(), source, place); });
  for (const auto& [word, values] : description.Entries()) {
    if (engine::IsPlacementWord(word) || std::ranges::find(objectWords, word) != std::end(objectWords)) continue;
    Check(source, place, [&] { AddComponents(object, word, values, source, place); });
  }
  Check(source, place, [&] { engine::ReadPlacement(object, description); });
  read("active", [&](const Json& on) { object.SetActive(on.AsBool()); });
  read("tag", [&](const Json& tag) { object.tag = tag.AsText(); });
  read("layer", [&](const Json& layer) { object.layer = static_cast<int>(engine::ReadWhole(layer, 0, 31)); });
  forEach("inside", [&](const std::string& path, const Json& changes) {
    const Ref<GameObject> found = object.Find(path);
    if (!found) throw ReadError("there is no object \"" + path + "\"");
    Describe(*found, changes, source, Join(place, path));
  });
  forEach("children", [&](const std::string& name, const Json& child) {
    auto* made = new GameObject(name);
    made->SetParent(&object, Keep::Local);
    Describe(*made, child, source, Join(place, name));
  });
}

// The used file's own references stay inside its objects, wherever they are put.
void TemplateLoader::Use(GameObject& object, const std::string& name, const Source& source, const std::string& place) {
  for (const Source* at = &source; at; at = at->user) {
    if (at->name == name) throw ReadError("\"" + name + "\" uses itself");
  }
  auto& document = (*documents)[name];
  if (!document) {
    const AssetFile* file = AssetStore::Get().FileNamed(name, typeid(GameObject));
    if (!file) throw ReadError("there is no template \"" + name + "\"");
    document = std::make_shared<const Json>(file->AsJson());
  }
  held.push_back(document);
  sources.push_back({name, {&object}, false, &source, place});
  Describe(object, *held.back(), sources.back(), "");
}

// The fields of one component, or a list with those of several of the class. What a used template has brought is
// changed, not added.
void TemplateLoader::AddComponents(GameObject& object, const std::string& className, const Json& values,
                                   const Source& source, const std::string& place) {
  const ComponentType* type = ComponentType::Find(className);
  if (!type) throw ReadError("there is no component class \"" + className + "\"");
  const std::span<const Json> all = values.IsArray() ? std::span(values.Items()) : std::span(&values, 1);
  for (size_t i = 0; i < all.size(); i++) {
    const std::string which = i == 0 ? className : className + "#" + std::to_string(i + 1);
    Component* component = FindClass(object, which);
    if (!component) component = object.Add(*type);
    waiting.push_back({&source, component, &all[i], Join(place, which)});
  }
}

void TemplateLoader::Read(const Fields& fields) {
  const engine::TypeInfo& type = *engine::TypeInfo::Find(typeid(*fields.component));
  void* component = dynamic_cast<void*>(fields.component);
  Scope scope(fields);
  Check(*fields.source, fields.place, [&] {
    for (const auto& [field, value] : fields.values->Entries()) {
      if (field == "enabled" && !type.FindMember(field)) {
        Check(*fields.source, fields.place + ".enabled", [&] { fields.component->SetEnabled(value.AsBool()); });
      } else {
        Check(*fields.source, fields.place, [&] { type.ReadMember(component, field, value, scope); });
      }
    }
  });
}

Object* TemplateLoader::Scope::Find(const std::string& reference, bool (*fits)(Object*), const std::type_info& wanted) {
  const std::string what = engine::TypeName(wanted) + " \"" + reference + "\"";
  if (reference.starts_with('@')) {
    if (Object* asset = AssetStore::Get().FindNamed(reference.substr(1), {wanted, fits})) return asset;
    throw ReadError("there is no " + what);
  }
  Object* target = FindTarget(reference);
  if (!target) throw ReadError("there is no object \"" + reference + "\"");
  if (fits(target)) return target;
  if (const auto* object = dynamic_cast<GameObject*>(target)) {
    for (Component* component : object->Components()) {
      if (fits(component)) return component;
    }
  }
  throw ReadError("\"" + reference + "\" has no " + engine::TypeName(wanted));
}

// "Panel/Title" is an object, "Panel/Title:QivText" a component on it. A class alone is the one on the own object, or
// else on the root.
Object* TemplateLoader::Scope::FindTarget(const std::string& reference) const {
  if (const size_t colon = reference.rfind(':'); colon != std::string::npos) {
    const GameObject* object = FindObject(reference.substr(0, colon));
    return object ? FindClass(*object, reference.substr(colon + 1)) : nullptr;
  }
  if (GameObject* object = FindObject(reference)) return object;
  if (Component* component = FindClass(own, reference)) return component;
  const auto root = std::ranges::find_if(source.roots, [&](const GameObject* one) { return own.IsBelow(*one); });
  return root == source.roots.end() ? nullptr : FindClass(**root, reference);
}

// Paths begin at the file's root, in scenes with the name of a root object. "." is the own object, "/" the root.
GameObject* TemplateLoader::Scope::FindObject(const std::string& path) const {
  if (path == ".") return &own;
  if (path.starts_with("./")) return own.Find(path.substr(2)).Get();
  if (!source.isScene) return path == "/" ? source.roots.front() : source.roots.front()->Find(path).Get();
  const size_t slash = path.find('/');
  for (GameObject* root : source.roots) {
    if (root->Name() != path.substr(0, slash)) continue;
    if (slash == std::string::npos) return root;
    if (const Ref<GameObject> found = root->Find(path.substr(slash + 1))) return found.Get();
  }
  return nullptr;
}

namespace engine {

GameObject* LoadTemplate(const AssetFile& file) {
  if (const auto found = beingRead->find(file.place); found != beingRead->end()) return found->second;
  const Json description = file.AsJson();
  TemplateLoader loader(file.place, false);
  GameObject* root = loader.MakeRoot(file.name);
  const struct Reading {
    explicit Reading(const std::string& place, GameObject* root) : place(place) { (*beingRead)[place] = root; }
    ~Reading() { beingRead->erase(place); }
    const std::string& place;
  } reading(file.place, root);
  loader.Describe(*root, description, "");
  loader.Finish();
  return root;
}

static Json SceneDescription(const std::string& scene) {
  AssetFile file;
  file.path = App::Options().contentFolder + "/scenes/" + scene + ".json";
  if (!std::filesystem::exists(file.path)) file.path = App::Options().madeFolder + "/scenes/" + scene + ".json";
  return file.AsJson();
}

std::vector<GameObject*> LoadSceneObjects(const std::string& scene) {
  const Json description = SceneDescription(scene);
  TemplateLoader loader("scenes/" + scene, true);
  std::vector<GameObject*> roots;
  for (const auto& [name, object] : description.Entries()) {
    roots.push_back(loader.MakeRoot(name));
    loader.Describe(*roots.back(), object, name);
  }
  loader.Finish();
  return roots;
}

namespace {

// What a scene refers to, by names. What those refer to in turn is made first, so that no single one takes long.
class Preparation {
 public:
  explicit Preparation(const Json& description) { AddAllIn(description); }

  // False when all is made.
  bool MakeNext() {
    if (waiting.empty()) return false;
    const Asset next = waiting.back();
    waiting.back().isOpen = true;
    if (next.isOpen) {
      waiting.pop_back();
      if (!next.isUsed) AssetStore::Get().MakeNamed(next.name);
    } else if (const AssetFile* file = AssetStore::Get().FileNamed(next.name, typeid(GameObject))) {
      if (next.isUsed || !AssetStore::Get().IsMade(next.name)) AddAllInFile(*file);
    }
    return true;
  }

 private:
  struct Asset {
    std::string name;
    bool isUsed;  // as a part of another template, which needs no object of its own
    bool isOpen = false;
  };

  void Add(const std::string& name, bool isUsed) {
    if (known.insert({name, isUsed}).second) waiting.push_back({name, isUsed});
  }
  void AddAllInFile(const AssetFile& file) {
    try {
      AddAllIn(file.AsJson());
    } catch (const std::exception&) {  // whoever needs the file will say what is wrong with it
    }
  }
  void AddAllIn(const Json& value) {
    if (value.IsText() && value.AsText().starts_with('@')) Add(value.AsText().substr(1), false);
    if (value.IsArray()) {
      for (const Json& item : value.Items()) AddAllIn(item);
    } else if (value.IsObject()) {
      for (const auto& [word, inner] : value.Entries()) {
        if (word == "use" && inner.IsText()) Add(inner.AsText(), true);
        AddAllIn(inner);
      }
    }
  }

  std::vector<Asset> waiting;
  std::set<std::pair<std::string, bool>> known;
};

Static<std::map<std::string, Preparation>> preparations;  // by scene

}  // namespace

// A step that has no time left still gets on, or a closed curtain would stay so for as many steps as there are pieces.
bool PrepareScene(const std::string& scene) {
  constexpr std::chrono::milliseconds moment(8);
  constexpr int fewest = 20;
  const auto end = std::chrono::steady_clock::now() + moment;
  auto found = preparations->find(scene);
  if (found == preparations->end()) found = preparations->emplace(scene, SceneDescription(scene)).first;
  int made = 0;
  while ((made < fewest || std::chrono::steady_clock::now() < end) && found->second.MakeNext()) made++;
  if (made > 0) return false;  // the scene itself is built in a step of its own
  preparations->erase(found);
  return true;
}

void ForgetParsedFiles() { documents->clear(); }

namespace {

// A list of names, none where the file is missing or broken.
std::vector<std::string> ReadNames(const std::string& fileName) {
  AssetFile list;
  list.path = App::Options().contentFolder + "/" + fileName;
  std::vector<std::string> names;
  try {
    if (std::filesystem::exists(list.path)) {
      Codec<std::vector<std::string>>::Read(names, list.AsJson(), ReadScope::None());
    }
  } catch (const std::exception& error) {
    Log::Error(list.path + ": " + error.what());
  }
  return names;
}

}  // namespace

void UseContentScenes() {
  // Driven by hand, each scene comes in the same step on every machine.
  Scenes::UseSource(ReadNames("scenes.json"), LoadSceneObjects);
  if (!App::Options().handDriven) *prepareScene = PrepareScene;
  if (auto layers = ReadNames("layers.json"); !layers.empty()) SortingLayers::Use(std::move(layers));
}

namespace {

const struct Templates {
  Templates() { AssetKind::Register({&typeid(GameObject), {".json"}, LoadTemplate, true}); }
} templates;

}  // namespace
}  // namespace engine
