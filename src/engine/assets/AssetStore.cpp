/*
 * Indexes the content folders by place and turns a file into an asset when it is first wanted.
 * List and ListPack walk folders and packed files and hand each file to Add, which keeps those
 * with an ending that a registered kind claims. Find, FindAll and the methods that make assets in
 * advance all end in Make, which loads through the kind's function and remembers the result until
 * Drop. Kinds must be registered before the store is built, since Add passes over unknown endings
 * in silence. WritePack writes the format that ListPack reads.
 */
#include "engine/assets/AssetStore.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <ranges>

#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/base/Threads.h"
#include "engine/world/World.h"

namespace fs = std::filesystem;

std::string AssetFile::Bytes() const {
  // Opened at its end, so that tellg gives the length when size is -1. A packed file brings its
  // own length and offset.
  std::ifstream in(path, std::ios::binary | std::ios::ate);
  const std::streamoff length = size >= 0 ? size : static_cast<std::streamoff>(in.tellg());
  if (!in || length < 0) throw std::runtime_error("the file cannot be read");
  std::string bytes(static_cast<size_t>(length), '\0');
  in.seekg(offset);
  in.read(bytes.data(), length);
  if (in.gcount() != length) throw std::runtime_error("the file is shorter than it should be");
  return bytes;
}

Json AssetFile::AsJson() const { return Json::Parse(Bytes()); }

namespace engine {
namespace {

constexpr std::string_view packEnding = ".pack";

Static<AssetStore> store;

// Made on first use, since registrations are static objects that may be built before anything else
// in this file.
std::vector<AssetKind>& Kinds() {
  static std::vector<AssetKind> kinds;
  return kinds;
}

bool HasEnding(const AssetKind& kind, const std::string& ending) {
  return std::find(kind.endings.begin(), kind.endings.end(), ending) != kind.endings.end();
}

// Where the ending of a file's name begins: the longest one that makes it an asset.
size_t EndingOf(const std::string& fileName) {
  // Goes from the first dot to the last, so "hero.atlas.txt" is tried as ".atlas.txt" before
  // ".txt". The search begins at 1, so a dot that opens the name starts no ending.
  for (size_t dot = fileName.find('.', 1); dot != std::string::npos; dot = fileName.find('.', dot + 1)) {
    const std::string ending = fileName.substr(dot);
    if (std::any_of(Kinds().begin(), Kinds().end(), [&](const auto& kind) { return HasEnding(kind, ending); })) {
      return dot;
    }
  }
  return std::string::npos;
}

// A type that no kind of file is registered for is looked for in those that can hold any class.
std::vector<const AssetKind*> KindsFor(const std::type_info& type) {
  std::vector<const AssetKind*> exact, open;
  for (const AssetKind& kind : Kinds()) {
    if (*kind.type == type) exact.push_back(&kind);
    if (kind.anyClass) open.push_back(&kind);
  }
  return exact.empty() ? open : exact;
}

bool Becomes(const std::string& ending, const std::type_info& type) {
  return std::any_of(Kinds().begin(), Kinds().end(),
                     [&](const AssetKind& kind) { return *kind.type == type && HasEnding(kind, ending); });
}

Object* PartThatFits(Object* object, const AssetStore::Wanted& wanted) {
  // An object that fits is taken as it is. Otherwise a game object may still offer one of its
  // components, and the first that fits is given.
  if (!object || wanted.fits(object)) return object;
  if (const auto* root = dynamic_cast<GameObject*>(object)) {
    for (Component* component : root->Components()) {
      if (wanted.fits(component)) return component;
    }
  }
  return nullptr;
}

Object* Load(const AssetFile& file, const AssetKind& kind) {
  try {
    Object* made = kind.load(file);
    if (auto* asset = dynamic_cast<Asset*>(made)) asset->name = file.name;
    return made;
  } catch (const std::exception& error) {
    std::string text = file.place + ": " + error.what();
    // Puts the place before each further line of the message as well. After an insertion the
    // search goes on from the inserted text, so each line break is met once.
    for (size_t line = 0; (line = text.find('\n', line)) != std::string::npos;) text.insert(++line, file.place + ": ");
    Log::Error(text);
    return nullptr;
  }
}

// The files at a place and those below a folder, as ranges to walk over.
template <class Files>
auto At(Files& files, const std::string& place) {
  const auto [first, last] = files.equal_range(place);
  return std::ranges::subrange(first, last);
}

template <class Files>
auto Below(Files& files, const std::string& folder) {
  // For "bundles/popups" this gives the keys that begin with "bundles/popups/", but neither
  // "bundles/popups2" nor a file at "bundles/popups" itself. An empty folder stands for all files.
  if (folder.empty()) return std::ranges::subrange(files.begin(), files.end());
  return std::ranges::subrange(files.lower_bound(folder + "/"), files.lower_bound(folder + "0"));  // '0' follows '/'
}

void Delete(Object* object) {
  // Game objects belong to the world and must leave through it; other objects are simply deleted.
  if (auto* root = dynamic_cast<GameObject*>(object)) {
    World::DestroyObject(*root);
  } else {
    delete object;
  }
}

}  // namespace

// The store remembers kinds by their address, and a growing vector moves them, so nothing may be
// registered once assets are being made.
void AssetKind::Register(AssetKind kind) { Kinds().push_back(std::move(kind)); }

AssetStore& AssetStore::Get() {
  Threads::MustBeMain();
  return *store;
}

AssetStore::AssetStore() {
  // App's options must be filled in by now. Either folder may be left empty.
  for (const std::string& content : {App::Options().contentFolder, App::Options().madeFolder}) {
    if (content.empty()) continue;
    for (const char* part : {"bundles", "resources"}) List(content + "/" + part, part);
  }
}

AssetStore::~AssetStore() { Drop(""); }

void AssetStore::List(const std::string& folder, const std::string& place) {
  // A folder that can't be read gives an error code instead of an exception and is passed over, so
  // content may lack either part.
  std::error_code missing;
  std::vector<fs::directory_entry> entries;
  for (const auto& entry : fs::directory_iterator(folder, missing)) entries.push_back(entry);
  if (missing) return;
  // The file system gives entries in no fixed order; sorted, they are listed the same way on each
  // machine.
  std::sort(entries.begin(), entries.end());
  folders.insert(place);
  for (const auto& entry : entries) {
    const std::string name = entry.path().filename();
    if (entry.is_directory()) {
      List(entry.path(), place + "/" + name);
    } else if (name.ends_with(packEnding)) {
      // A packed file acts as a folder of its own name: what lies in "bundles/popups.pack" gets
      // places below "bundles/popups".
      ListPack(entry.path(), place + "/" + name.substr(0, name.size() - packEnding.size()));
    } else {
      Add(place, name, {.name = {}, .path = entry.path(), .place = {}});
    }
  }
}

// A packed file begins with a line for each file in it, its length and its name; after an empty line come their bytes.
void AssetStore::ListPack(const std::string& path, const std::string& place) {
  std::ifstream in(path, std::ios::binary);
  std::vector<std::pair<std::string, int64_t>> entries;
  std::string line;
  while (std::getline(in, line) && !line.empty()) {
    const size_t space = line.find(' ');
    // Only digits may stand before the first space, at most 12 of them, so stoll can't overflow.
    // Later spaces belong to the name. A bad line ends the loop while it is not empty, which the
    // check below takes for a broken file.
    if (space == std::string::npos || space == 0 || space > 12 || line.find_first_not_of("0123456789") != space) break;
    entries.emplace_back(line.substr(space + 1), std::stoll(line));
  }
  if (!in || !line.empty()) return Log::Error(path + ": the packed file is broken");
  folders.insert(place);
  // The bytes begin right after the empty line and follow each other without gaps. If that is at
  // 30, files of 12 and 5 bytes begin at 30 and 42.
  int64_t offset = in.tellg();
  for (const auto& [name, size] : entries) {
    Add(place, name, {.name = {}, .path = path, .place = {}, .offset = offset, .size = size});
    offset += size;
  }
}

void AssetStore::Add(const std::string& folder, const std::string& fileName, AssetFile file) {
  const size_t dot = EndingOf(fileName);
  if (dot == std::string::npos) return;
  // With ".json" registered, "UnlockUI.json" in "bundles/popups" is kept under
  // "bundles/popups/UnlockUI". Its name becomes "UnlockUI", and its place for messages
  // "popups/UnlockUI", without the part.
  const std::string place = folder + "/" + fileName.substr(0, dot);
  file.name = place.substr(place.rfind('/') + 1);
  file.place = place.substr(place.find('/') + 1);
  files.emplace(place, Known{std::move(file), fileName.substr(dot), {}});
}

Object* AssetStore::Make(Known& known, const AssetKind& kind) {
  for (const auto& [by, object] : known.made) {
    // An entry whose object was deleted elsewhere is empty, and the file is then loaded again.
    if (by == &kind && object) return object.Get();
  }
  Object* object = Load(known.file, kind);
  std::erase_if(known.made, [&](const auto& before) { return before.first == &kind; });
  // A failure is not remembered, so the next request tries the file again and logs again.
  if (object) known.made.emplace_back(&kind, object);
  return object;
}

Object* AssetStore::MakeFitting(Known& known, const Wanted& wanted, const std::vector<const AssetKind*>& kinds) {
  for (const AssetKind* kind : kinds) {
    if (!HasEnding(*kind, known.ending)) continue;
    // What was made but doesn't fit stays remembered for other requests.
    if (Object* fitting = PartThatFits(Make(known, *kind), wanted)) return fitting;
  }
  return nullptr;
}

Object* AssetStore::Find(const std::string& place, const Wanted& wanted) {
  const auto kinds = KindsFor(wanted.type);
  for (auto& [at, known] : At(files, place)) {
    // When a file fails to load or doesn't fit, the next one at the same place gets its turn.
    if (Object* found = MakeFitting(known, wanted, kinds)) return found;
  }
  return nullptr;
}

std::vector<Object*> AssetStore::FindAll(const std::string& folder, const Wanted& wanted) {
  std::vector<Object*> all;
  const auto kinds = KindsFor(wanted.type);
  for (auto& [at, known] : Below(files, folder)) {
    if (Object* found = MakeFitting(known, wanted, kinds)) all.push_back(found);
  }
  return all;
}

Object* AssetStore::FindNamed(const std::string& name, const Wanted& wanted) {
  // Bundles come first, so resources are asked only when no bundle gives a fitting object.
  Object* found = Find("bundles/" + name, wanted);
  return found ? found : Find("resources/" + name, wanted);
}

const AssetFile* AssetStore::FileNamed(const std::string& name, const std::type_info& type) const {
  for (const char* part : {"bundles/", "resources/"}) {
    for (const auto& [at, known] : At(files, part + name)) {
      // Looks only at endings and loads nothing. Kinds that can hold any class don't count here
      // unless they are registered for this very type.
      if (Becomes(known.ending, type)) return &known.file;
    }
  }
  return nullptr;
}

std::vector<AssetFile> AssetStore::FilesIn(const std::string& folder, const std::type_info& type) const {
  std::vector<AssetFile> found;
  for (const auto& [at, known] : Below(files, folder)) {
    if (Becomes(known.ending, type)) found.push_back(known.file);
  }
  return found;
}

void AssetStore::MakeInAllKinds(Known& known) {
  for (const AssetKind& kind : Kinds()) {
    if (HasEnding(kind, known.ending)) Make(known, kind);
  }
}

void AssetStore::MakeAll() {
  for (auto& [place, known] : files) MakeInAllKinds(known);
}

void AssetStore::MakeNamed(const std::string& name) {
  for (const char* part : {"bundles/", "resources/"}) {
    for (auto& [at, known] : At(files, part + name)) MakeInAllKinds(known);
  }
}

bool AssetStore::IsMade(const std::string& name) const {
  for (const char* part : {"bundles/", "resources/"}) {
    for (const auto& [at, known] : At(files, part + name)) {
      // One living object of any kind is enough, even if the file could become more.
      if (std::ranges::any_of(known.made, [](const auto& made) { return made.second.Get() != nullptr; })) return true;
    }
  }
  return false;
}

void AssetStore::Drop(const std::string& folder) {
  for (auto& [at, known] : Below(files, folder)) {
    // The list is emptied before anything is deleted, so nothing in it points to an object that is
    // going. The file stays in the index and can be loaded again.
    for (const auto& [kind, object] : std::exchange(known.made, {})) {
      if (object) Delete(object.Get());
    }
  }
}

void WritePack(const std::string& path, const std::vector<std::pair<std::string, std::string>>& namesAndBytes) {
  // Written under another name and renamed at the end, so a failed write leaves the earlier file
  // untouched.
  const std::string unfinished = path + ".new";
  std::ofstream out(unfinished, std::ios::binary);
  // The lines must have the same order as the bytes below, because the reader adds up lengths to
  // find each file. A name can't hold a line break.
  for (const auto& [name, bytes] : namesAndBytes) out << bytes.size() << ' ' << name << '\n';
  out << '\n';
  for (const auto& [name, bytes] : namesAndBytes) out << bytes;
  // Closed before the check, since the last bytes may fail only when they are flushed.
  out.close();
  if (!out) throw std::runtime_error(path + " cannot be written");
  fs::rename(unfinished, path);
}

}  // namespace engine
