/*
 * Keeps typed preferences in one SQLite table, a row per key. Opening first tries to share the
 * file and otherwise holds it alone. Parts then keeps the connection, the two write statements and
 * the length of the log, which SQLite reports after a commit. Write adds to the log; Sync, or Tidy
 * on a second connection, copies the log into the file.
 */
#include "engine/storage/PreferenceFile.h"

#include <sqlite3.h>

namespace engine {
namespace {

constexpr int longLog = 1000;  // pages of 4 kB

// The first statement has to run before WAL begins, since exclusive locking set by then spares
// SQLite the shared memory file. With synchronous NORMAL a commit doesn't wait for the disk, so a
// power cut may cost the latest ones until Sync has run.
Database OpenPreferences(const std::string& path, const char* first = "") {
  Database database(path, 1000);
  database.Run(first);
  database.Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
  return database;
}

// The type is the index in the variant, as Write stores it; another order there would misread old
// files.
PreferenceFile::Value ReadValue(const Statement& row, int64_t type, int column) {
  switch (type) {
    case 0:
      return row.Text(column);
    case 1:
      return static_cast<int32_t>(row.Whole(column));
    case 2:
      return row.Whole(column);
    case 3:
      return static_cast<float>(row.Decimal(column));
    case 4:
      return row.Decimal(column);
    case 5:
      return row.Whole(column) != 0;
    default:
      throw PreferenceFile::Error("a value has an unknown type", true);
  }
}

// To share the file with Tidy takes room on the disk; to have it alone takes none.
Database OpenShared(const std::string& path, bool& isShared) {
  try {
    return OpenPreferences(path);
  } catch (const DatabaseError& error) {
    if (error.isDamaged) throw;
    isShared = false;
    return OpenPreferences(path, "PRAGMA locking_mode = EXCLUSIVE");
  }
}

// Makes the table on the way, since the statements below need it.
Database OpenWithTable(const std::string& path, bool& isShared) {
  Database database = OpenShared(path, isShared);
  database.Run(
      "CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, type INTEGER NOT NULL, value) WITHOUT ROWID");
  return database;
}

}  // namespace

struct PreferenceFile::Parts {
  explicit Parts(const std::string& path) : database(OpenWithTable(path, isShared)) {
    // This hook replaces SQLite's automatic checkpoint. It holds the address of this object, which
    // therefore must not move.
    sqlite3_wal_hook(
        database.Get(),
        [](void* parts, sqlite3*, const char*, int pages) {
          static_cast<Parts*>(parts)->logPages = pages;
          return SQLITE_OK;
        },
        this);
  }

  // Must stand before the database, whose opening may set it to false; further down, this default
  // would overwrite the answer.
  bool isShared = true;
  Database database;
  Statement put{database, "REPLACE INTO preferences VALUES (?, ?, ?)"};
  Statement remove{database, "DELETE FROM preferences WHERE key = ?"};
  int logPages = 0;
};

PreferenceFile::PreferenceFile(const std::string& path) : parts(std::make_unique<Parts>(path)) {}
PreferenceFile::~PreferenceFile() = default;

PreferenceFile::Values PreferenceFile::Read() {
  Values values;
  Statement rows(parts->database, "SELECT key, type, value FROM preferences");
  while (rows.Step()) values.emplace(rows.Text(0), ReadValue(rows, rows.Whole(1), 2));
  return values;
}

void PreferenceFile::Write(const Values& values, const Keys& changed, bool wiped) {
  auto& [isShared, database, put, remove, logPages] = *parts;
  database.Run("BEGIN IMMEDIATE");
  try {
    if (wiped) database.Run("DELETE FROM preferences");
    // A changed key without a value was deleted: with changed {a, b} and values {a: true}, a is
    // put with type 5 and b is removed.
    for (const std::string& key : changed) {
      const auto found = values.find(key);
      if (found == values.end()) {
        remove.Bind(1, key);
        remove.Step();
        continue;
      }
      put.Bind(1, key);
      put.Bind(2, found->second.index());
      std::visit([&](const auto& value) { put.Bind(3, value); }, found->second);
      put.Step();
    }
    database.Run("COMMIT");
  } catch (const Error&) {
    // SQLite may have rolled back by itself, so the result is ignored and the first error goes on.
    sqlite3_exec(database.Get(), "ROLLBACK", nullptr, nullptr, nullptr);
    throw;
  }
}

void PreferenceFile::Sync() {
  parts->database.Check(  // waits for a Tidy that is under way
      sqlite3_wal_checkpoint_v2(parts->database.Get(), nullptr, SQLITE_CHECKPOINT_FULL, nullptr, nullptr));
}

bool PreferenceFile::NeedsTidying() const { return parts->isShared && parts->logPages > longLog; }

void PreferenceFile::Tidy(const std::string& path) {
  // Its own connection lets this run on another thread; a passive checkpoint waits for nobody and
  // copies what it can.
  const Database database = OpenPreferences(path);
  database.Check(sqlite3_wal_checkpoint_v2(database.Get(), nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr));
}

}  // namespace engine
