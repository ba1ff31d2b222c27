#pragma once

#include <map>
#include <set>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/base/ProcessState.h"

namespace engine {

// Finds the files of the content folder and keeps what was made of them: each file becomes an asset once, and everyone
// shares it. Places are paths without ending, such as "bundles/popups/UnlockUI".
class AssetStore {
 public:
  // The type that an asset is to have; for templates also that of a component on the root.
  struct Wanted {
    const std::type_info& type;
    bool (*fits)(Object*);
  };
  template <class T>
  static Wanted Type() {
    return {typeid(T), [](Object* object) { return dynamic_cast<T*>(object) != nullptr; }};
  }

  static AssetStore& Get();
  ~AssetStore();

  bool HasFolder(const std::string& folder) const { return folders.contains(folder); }
  // None when there is no such file; when it is broken the log says so.
  Object* Find(const std::string& place, const Wanted& wanted);
  // All below a folder, in the order of their names.
  std::vector<Object*> FindAll(const std::string& folder, const Wanted& wanted);

  // By the name that files use: "popups/UnlockUI" is an asset of that bundle or else a built-in resource.
  Object* FindNamed(const std::string& name, const Wanted& wanted);
  // The file behind such a name that becomes an asset of the type; none when there is none.
  const AssetFile* FileNamed(const std::string& name, const std::type_info& type) const;
  bool IsMade(const std::string& name) const;
  // All those below a folder.
  std::vector<AssetFile> FilesIn(const std::string& folder, const std::type_info& type) const;

  // Each of these makes a file in each of its kinds.
  void MakeAll();
  void MakeNamed(const std::string& name);
  // What was made of the files in the folder goes, whoever holds it.
  void Drop(const std::string& folder);

 private:
  friend class ::Static<AssetStore>;
  AssetStore();

  struct Known {
    AssetFile file;
    std::string ending;
    std::vector<std::pair<const AssetKind*, Ref<Object>>> made;
  };
  using Files = std::multimap<std::string, Known>;  // by place
  void List(const std::string& folder, const std::string& place);
  void ListPack(const std::string& path, const std::string& place);
  void Add(const std::string& folder, const std::string& fileName, AssetFile file);
  Object* Make(Known& known, const AssetKind& kind);
  void MakeInAllKinds(Known& known);
  Object* MakeFitting(Known& known, const Wanted& wanted, const std::vector<const AssetKind*>& kinds);

  Files files;
  std::set<std::string> folders;
};

// Puts many small files into one: the folder "levels" may as well be the packed file "levels.pack".
void WritePack(const std::string& path, const std::vector<std::pair<std::string, std::string>>& namesAndBytes);

}  // namespace engine
