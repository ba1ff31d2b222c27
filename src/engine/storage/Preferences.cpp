#include "engine/storage/Preferences.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <mutex>
#include <optional>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "engine/base/Threads.h"
#include "engine/storage/PreferenceFile.h"

using engine::PreferenceFile;

namespace {

// Two games on one folder would write their old values over each other's. The lock ends with its process.
class FolderLock {
 public:
  explicit FolderLock(const std::filesystem::path& folder) {
    handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (handle < 0 || flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    close(handle);
    throw std::runtime_error("The game is running already on " + folder.string());
  }
  ~FolderLock() {
    if (handle >= 0) close(handle);
  }
  FolderLock(const FolderLock&) = delete;

 private:
  int handle;
};

// Unlike a full disk this doesn't pass, and all that is played would be lost.
void RefuseWithoutRights(const std::filesystem::path& file) {
  const std::filesystem::path folder = file.parent_path();
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  for (const std::filesystem::path& place : {folder, file}) {
    if (!error && access(place.c_str(), W_OK) != 0) error.assign(errno, std::generic_category());
    if (error == std::errc::permission_denied || error == std::errc::read_only_file_system)
      throw std::runtime_error("The game cannot be saved in " + folder.string() + ": " + error.message());
    error.clear();
  }
}

class Store {
 public:
  ~Store() { Write(); }

  template <class T>
  T Get(std::string_view key, T otherwise) {
    const std::lock_guard lock(guard);
    const auto found = values.find(key);
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : otherwise;
  }

  bool Has(std::string_view key) {
    const std::lock_guard lock(guard);
    return values.contains(key);
  }

  void Set(std::string_view key, PreferenceFile::Value value) {
    const std::lock_guard lock(guard);
    auto found = values.find(key);
    if (found == values.end()) {
      found = values.emplace(key, std::move(value)).first;
    } else if (found->second == value) {
      return;
    } else {
      found->second = std::move(value);
    }
    changed.insert(found->first);
  }

  void Delete(std::string_view key) {
    const std::lock_guard lock(guard);
    const auto found = values.find(key);
    if (found == values.end()) return;
    changed.insert(found->first);
    values.erase(found);
  }

  void DeleteAll() {
    const std::lock_guard lock(guard);
    values.clear();
    changed.clear();
    wiped = true;
  }

  void Wipe() {
    DeleteAll();
    isSealed = true;
  }

  // These three log what went wrong when they have let go of the store: whoever listens may ask for a preference.
  void Open(const std::string& file) { Tell(TryOpen(file)); }
  void Write() { Tell(TryWrite()); }
  // To open a file on a full disk takes long, so that is tried once a second.
  void EndStep() {
    if (isOpen || ++stepsWithoutFile % 60 == 0) Write();
  }
  void Sync() { Tell(TrySync()); }

 private:
  static void Tell(const std::string& problem) {
    if (!problem.empty()) Log::Error(problem);
  }

  std::string TryOpen(const std::string& newPath) {
    const std::lock_guard lock(guard);
    path = newPath;
    RefuseWithoutRights(path);
    folderLock.emplace(std::filesystem::path(path).parent_path());
    std::error_code missing;
    const bool hasSave = std::filesystem::file_size(path, missing) > 0 && !missing;  // a full disk leaves an empty one
    std::string problem;
    try {
      try {
        Read();
      } catch (const PreferenceFile::Error& error) {
        if (!error.isDamaged) throw;
        problem = "The preferences cannot be read (" + std::string(error.what()) + "); the game starts as new and " +
                  PutAside() + " keeps the old file.";
        Read();
      }
    } catch (const std::exception& error) {
      file.reset();
      // Playing on as a new player would hide the save and keep nothing.
      if (hasSave) throw std::runtime_error("The saved game " + path + " cannot be opened: " + error.what());
      problem = Fail("The preferences cannot be kept yet: " + std::string(error.what()));
    }
    return problem;
  }

  std::string TryWrite() {
    const std::lock_guard lock(guard);
    if (isSealed) changed.clear();
    if (path.empty() || (changed.empty() && !wiped)) return "";
    try {
      if (!isOpen) Read();  // a new player has begun on a full disk
      file->Write(values, changed, wiped);
    } catch (const std::exception& error) {  // the changes wait for the next step
      return Fail("The preferences could not be written: " + std::string(error.what()));
    }
    isFailing = false;
    changed.clear();
    wiped = false;
    if (file->NeedsTidying() && !isTidying.exchange(true)) Threads::InBackground([this] { Tidy(); });
    return "";
  }

  std::string TrySync() {
    const std::lock_guard lock(guard);
    try {
      if (file) file->Sync();
      return "";
    } catch (const PreferenceFile::Error& error) {
      return Fail("The preferences could not be saved: " + std::string(error.what()));
    }
  }

  // A full disk is told once, not in every step.
  std::string Fail(const std::string& problem) { return std::exchange(isFailing, true) ? "" : problem; }

  void Read() {
    isOpen = false;
    file.reset();
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    file.emplace(path);
    PreferenceFile::Values stored = file->Read();
    isOpen = true;
    if (wiped) return;
    for (const std::string& key : changed) stored.erase(key);
    values.merge(stored);
  }

  // The file and the log beside it get a name that is not taken yet.
  std::string PutAside() {
    file.reset();
    std::string aside;
    int number = 1;
    do {
      aside = path + ".unreadable" + std::to_string(number++);
    } while (std::filesystem::exists(aside));
    std::filesystem::rename(path, aside);
    for (const char* part : {"-wal", "-shm"}) {
      std::error_code none;  // there need not be any
      std::filesystem::rename(path + part, aside + part, none);
    }
    return aside;
  }

  void Tidy() {
    try {
      PreferenceFile::Tidy(path);
    } catch (const PreferenceFile::Error&) {  // the log goes on growing and the next write tries again
    }
    isTidying = false;
  }

  std::mutex guard;
  PreferenceFile::Values values;
  PreferenceFile::Keys changed;        // since the last write
  bool wiped = false;                  // everything went before these changes
  std::atomic<bool> isSealed = false;  // nothing but the emptiness reaches the file
  std::string path;
  std::optional<FolderLock> folderLock;
  std::optional<PreferenceFile> file;
  std::atomic<bool> isOpen = false;
  int stepsWithoutFile = 0;
  bool isFailing = false;
  std::atomic<bool> isTidying = false;
};

Static<Store> store;

}  // namespace

bool Preferences::Has(std::string_view key) { return store->Has(key); }

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
  return store->Get(key, std::string(otherwise));
}
int32_t Preferences::GetInt(std::string_view key, int32_t otherwise) { return store->Get(key, otherwise); }
int64_t Preferences::GetInt64(std::string_view key, int64_t otherwise) { return store->Get(key, otherwise); }
float Preferences::GetFloat(std::string_view key, float otherwise) { return store->Get(key, otherwise); }
double Preferences::GetDouble(std::string_view key, double otherwise) { return store->Get(key, otherwise); }
bool Preferences::GetBool(std::string_view key, bool otherwise) { return store->Get(key, otherwise); }

void Preferences::SetText(std::string_view key, std::string_view value) { store->Set(key, std::string(value)); }
void Preferences::SetInt(std::string_view key, int32_t value) { store->Set(key, value); }
void Preferences::SetInt64(std::string_view key, int64_t value) { store->Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { store->Set(key, value); }
void Preferences::SetDouble(std::string_view key, double value) { store->Set(key, value); }
void Preferences::SetBool(std::string_view key, bool value) { store->Set(key, value); }

void Preferences::Delete(std::string_view key) { store->Delete(key); }
void Preferences::DeleteAll() { store->DeleteAll(); }
void Preferences::Wipe() { store->Wipe(); }

void Preferences::Save() {
  store->Write();
  store->Sync();
}

void Preferences::Open(const std::string& file) { store->Open(file); }
void Preferences::EndStep() { store->EndStep(); }
