#include "engine/storage/PreferenceFile.h"

#include <sqlite3.h>

#include <limits>
#include <type_traits>

namespace engine {
namespace {

constexpr int longLog = 1000;  // pages of 4 kB

class Database {
 public:
  explicit Database(const std::string& path) {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(path.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    handle.reset(opened);
    Check(result);
    sqlite3_busy_timeout(opened, 1000);
    Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
  }

  sqlite3* Get() const { return handle.get(); }
  void Run(const char* sql) { Check(sqlite3_exec(Get(), sql, nullptr, nullptr, nullptr)); }
  void Check(int result) const {
    if (result == SQLITE_OK) return;
    const int code = result & 0xff;
    const bool isInTheWay = code == SQLITE_BUSY || code == SQLITE_LOCKED || code == SQLITE_FULL ||
                            code == SQLITE_IOERR || code == SQLITE_NOMEM || code == SQLITE_READONLY;
    throw PreferenceFile::Error(sqlite3_errmsg(Get()), !isInTheWay);
  }

 private:
  struct Close {
    void operator()(sqlite3* database) const { sqlite3_close_v2(database); }
  };
  std::unique_ptr<sqlite3, Close> handle;
};

class Statement {
 public:
  Statement(const Database& database, const char* sql) : database(database) {
    sqlite3_stmt* prepared = nullptr;
    database.Check(sqlite3_prepare_v3(database.Get(), sql, -1, SQLITE_PREPARE_PERSISTENT, &prepared, nullptr));
    handle.reset(prepared);
  }

  // True when there is a row to read.
  bool Step() {
    const int result = sqlite3_step(handle.get());
    if (result == SQLITE_ROW) return true;
    database.Check(sqlite3_reset(handle.get()));
    return false;
  }

  void Bind(int place, const std::string& text) {
    sqlite3_bind_text64(handle.get(), place, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
  }
  template <class T>
  requires std::is_arithmetic_v<T>
  void Bind(int place, T number) {
    if constexpr (std::is_floating_point_v<T>) {
      sqlite3_bind_double(handle.get(), place, number);
    } else {
      sqlite3_bind_int64(handle.get(), place, number);
    }
  }

  std::string Text(int column) const {
    const auto* text = static_cast<const char*>(sqlite3_column_blob(handle.get(), column));
    return text ? std::string(text, static_cast<size_t>(sqlite3_column_bytes(handle.get(), column))) : "";
  }
  int64_t Whole(int column) const { return sqlite3_column_int64(handle.get(), column); }
  double Decimal(int column) const {
    const bool isNumber = sqlite3_column_type(handle.get(), column) != SQLITE_NULL;  // "not a number" is stored as null
    return isNumber ? sqlite3_column_double(handle.get(), column) : std::numeric_limits<double>::quiet_NaN();
  }

 private:
  struct Finalize {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
  };
  const Database& database;
  std::unique_ptr<sqlite3_stmt, Finalize> handle;
};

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

// Makes the table on the way, since the statements below need it.
Database OpenWithTable(const std::string& path) {
  Database database(path);
  database.Run(
      "CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, type INTEGER NOT NULL, value) WITHOUT ROWID");
  return database;
}

}  // namespace

struct PreferenceFile::Parts {
  explicit Parts(const std::string& path) : database(OpenWithTable(path)) {
    sqlite3_wal_hook(
        database.Get(),
        [](void* parts, sqlite3*, const char*, int pages) {
          static_cast<Parts*>(parts)->logPages = pages;
          return SQLITE_OK;
        },
        this);
  }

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
  auto& [database, put, remove, logPages] = *parts;
  database.Run("BEGIN IMMEDIATE");
  try {
    if (wiped) database.Run("DELETE FROM preferences");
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
    sqlite3_exec(database.Get(), "ROLLBACK", nullptr, nullptr, nullptr);
    throw;
  }
}

void PreferenceFile::Sync() {
  parts->database.Check(  // waits for a Tidy that is under way
      sqlite3_wal_checkpoint_v2(parts->database.Get(), nullptr, SQLITE_CHECKPOINT_FULL, nullptr, nullptr));
}

bool PreferenceFile::NeedsTidying() const { return parts->logPages > longLog; }

void PreferenceFile::Tidy(const std::string& path) {
  const Database database(path);
  database.Check(sqlite3_wal_checkpoint_v2(database.Get(), nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr));
}

}  // namespace engine
