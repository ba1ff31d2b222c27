#include "FullDisk.h"

#include <sqlite3.h>

#include <atomic>
#include <map>
#include <mutex>
#include <string_view>

namespace {

std::atomic<bool> isFull = false;

// How SQLite uses a file. It hands the same address back with each call.
struct Access : sqlite3_io_methods {
  const sqlite3_io_methods* usual = nullptr;

  static const sqlite3_io_methods& UsualOf(const sqlite3_file* file) {
    return *static_cast<const Access*>(file->pMethods)->usual;
  }
  static int Write(sqlite3_file* file, const void* bytes, int count, sqlite3_int64 place) {
    return isFull ? SQLITE_FULL : UsualOf(file).xWrite(file, bytes, count, place);
  }
  static int MapShared(sqlite3_file* file, int region, int size, int mayGrow, void volatile** memory) {
    return isFull ? SQLITE_IOERR_SHMSIZE : UsualOf(file).xShmMap(file, region, size, mayGrow, memory);
  }

  explicit Access(const sqlite3_io_methods* usual) : sqlite3_io_methods(*usual), usual(usual) {
    xWrite = Write;
    if (xShmMap) xShmMap = MapShared;
  }
};

sqlite3_vfs* disk = nullptr;

int Open(sqlite3_vfs* self, const char* name, sqlite3_file* file, int flags, int* outFlags) {
  const int result = disk->xOpen(self, name, file, flags, outFlags);
  const bool isSave = name && std::string_view(name).find("preferences.db") != std::string_view::npos;
  if (result != SQLITE_OK || !isSave) return result;
  static std::mutex guard;
  static auto& kinds = *new std::map<const sqlite3_io_methods*, Access>;  // outlives the last open file
  const std::lock_guard lock(guard);
  file->pMethods = &kinds.try_emplace(file->pMethods, file->pMethods).first->second;
  return result;
}

// The game's databases go through here from the start, since a file keeps the way in which it was opened.
[[maybe_unused]] const bool isWatched = [] {
  disk = sqlite3_vfs_find(nullptr);
  static sqlite3_vfs watched;
  watched = *disk;
  watched.zName = "watched";
  watched.xOpen = Open;
  return sqlite3_vfs_register(&watched, 1) == SQLITE_OK;
}();

}  // namespace

FullDisk::FullDisk() { isFull = true; }
FullDisk::~FullDisk() { isFull = false; }
