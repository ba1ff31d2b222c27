/*
 * Finds faults in content by making it, and writes example templates from what classes say about
 * their members. CheckContent listens to the log while the store makes its files and CheckScene
 * builds and destroys each scene. FirstTemplate makes a single component and lets FieldExample
 * write each field's starting value.
 */
#include "engine/assets/ContentCheck.h"

#include <filesystem>

#include "engine/app/App.h"
#include "engine/assets/AssetStore.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/world/World.h"

namespace engine {
namespace {

// What a field holds at first. What is empty then shows the form of a record that it may hold.
Json FieldExample(const ValueType& type, const void* value, int depth = 0) {
  Json shown;
  type.Write(value, shown, {.nulls = true, .enumNames = true});
  const bool isEmpty = shown.IsNull() || (shown.IsArray() && shown.Items().empty());
  // The depth ends records that hold lists of their own kind: beyond depth 2 an empty value stays
  // empty.
  if (!isEmpty || !type.Inner() || depth > 2) return shown;
  const Json inner = FieldExample(*type.Inner(), type.Inner()->Make().get(), depth + 1);
  // A list of numbers therefore stays [], while a list of records becomes [{...}].
  if (!inner.IsObject()) return shown;
  return shown.IsArray() ? Json(Json::Array{inner}) : inner;
}

void CheckScene(const std::string& name) {
  try {
    for (GameObject* root : LoadSceneObjects(name)) World::DestroyObject(*root);
  } catch (const std::exception& error) {
    std::string text = error.what();
    // Gives each further line the scene's name too: "a\nb" from scene S is logged as "S: a\nS: b".
    for (size_t line = 0; (line = text.find('\n', line)) != std::string::npos;) text.insert(++line, name + ": ");
    Log::Error(name + ": " + text);
  }
}

}  // namespace

std::vector<std::string> CheckContent() {
  std::vector<std::string> wrong;
  const Action<const Log::Line&> collect([&](const Log::Line& line) {
    if (line.kind != LogKind::Message) wrong.push_back(line.text);
  });
  Log::Written().Add(collect);
  AssetStore::Get().MakeAll();
  // With an error code, a folder without scenes gives no entries instead of throwing.
  std::error_code missing;
  for (const std::string& content : {App::Options().contentFolder, App::Options().madeFolder}) {
    for (const auto& file : std::filesystem::directory_iterator(content + "/scenes", missing)) {
      if (file.path().extension() == ".json") CheckScene(file.path().stem());
    }
  }
  Log::Written().Remove(collect);
  return wrong;
}

Json FirstTemplate(const std::string& className) {
  const ComponentType* type = ComponentType::Find(className);
  if (!type) throw std::runtime_error("there is no component class \"" + className + "\"");
  const std::unique_ptr<Component> component(type->make());
  Json fields = Json::EmptyObject();
  for (const MemberInfo& member : type->info->members) {
    if (member.at) fields[member.name] = FieldExample(*member.type, member.at(dynamic_cast<void*>(component.get())));
  }
  return Json::Members{{className, fields}};
}

}  // namespace engine
