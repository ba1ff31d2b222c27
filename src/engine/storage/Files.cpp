/*
 * Finds the game's folders, and reads, writes and names files. Without a given data folder a
 * temporary one is lent, which is deleted with all that is in it. Write goes through a part file
 * and a rename, so a reader finds the old content or the new, not half of it. Failed reads and
 * writes throw, while Exists answers false when it can't tell.
 */
#include "engine/storage/Files.h"

#include <atomic>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "engine/app/App.h"
#include "engine/base/ProcessState.h"
#include "engine/net/Url.h"

namespace fs = std::filesystem;

namespace {

struct LentFolder {
  LentFolder() {
    std::string pattern = fs::temp_directory_path() / "game-XXXXXX";
    if (!mkdtemp(pattern.data())) throw std::runtime_error("No folder can be made like " + pattern);
    path = pattern;
  }
  ~LentFolder() {
    std::error_code ignored;
    fs::remove_all(path, ignored);
  }
  std::string path;
};

Static<LentFolder> lent;
std::atomic<int> parts = 0;

// A stream may fail without setting errno. EIO stands in then, since a code of 0 would let Write
// return as if all had gone well.
std::error_code LastError() { return {errno ? errno : EIO, std::generic_category()}; }

}  // namespace

std::string Files::PersistentFolder() {
  const std::string& given = App::Options().dataFolder;
  return given.empty() ? lent->path : given;
}

std::string Files::CacheFolder() { return PersistentFolder() + "/cache"; }

bool Files::Exists(const std::string& path) {
  std::error_code unreachable;
  return fs::exists(path, unreachable);
}

std::string Files::Read(const std::string& path) {
  std::string bytes(fs::file_size(path), '\0');
  errno = 0;
  std::ifstream file(path, std::ios::binary);
  if (!file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()))) {
    throw fs::filesystem_error("cannot read", path, LastError());
  }
  return bytes;
}

void Files::Write(const std::string& path, std::string_view bytes) {
  MakeFolder(fs::path(path).parent_path());
  const std::string part = path + ".part" + std::to_string(++parts);  // other threads may write the same file
  errno = 0;
  std::ofstream file(part, std::ios::binary);
  file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  // Closing flushes, so a full disk may show only here; the test has to come after it.
  file.close();
  std::error_code error;
  if (file) {
    fs::rename(part, path, error);
  } else {
    error = LastError();
  }
  if (!error) return;
  // A failed clean-up must not hide the first error.
  std::error_code ignored;
  fs::remove(part, ignored);
  throw fs::filesystem_error("cannot write", path, error);
}

void Files::MakeFolder(const std::string& path) { fs::create_directories(path); }
void Files::Delete(const std::string& path) { fs::remove_all(path); }

DateTime Files::LastWriteUtc(const std::string& path) {
  const auto since1970 = std::chrono::file_clock::to_sys(fs::last_write_time(path)).time_since_epoch();
  // Ticks of 100 nanoseconds: one second is 10,000,000.
  const auto ticks = std::chrono::duration_cast<std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>>(since1970);
  return DateTime(1970, 1, 1, DateKind::Utc) + TimeSpan(ticks.count());
}

std::string Files::SafeName(std::string_view text) {
  std::string name = Url::Escape(text);
  if (name.find_first_not_of('.') == std::string::npos) name += '%';  // "", "." and ".." are no files
  constexpr size_t longest = 200;
  // The hash of the whole unescaped text keeps apart long names that share their first 200
  // characters.
  if (name.size() > longest) name = name.substr(0, longest) + '%' + std::to_string(std::hash<std::string_view>()(text));
  return name;
}
