/*
 * Wraps an SQLite connection and its prepared statements, and turns failed results into
 * DatabaseError. A statement is prepared once, then bound and stepped until Step gives false,
 * which also resets it for the next run. Columns can be read after Step has given true. A
 * statement keeps a reference to its database, which has to outlive it.
 */
#include "engine/storage/Database.h"

#include <sqlite3.h>

#include <limits>

namespace engine {

Database::Database(const std::string& path, int patienceMilliseconds) {
  sqlite3* opened = nullptr;
  const int result = sqlite3_open_v2(path.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
  // SQLite usually gives a handle even when opening fails. Held before the check, it supplies the
  // message and gets closed.
  handle.reset(opened);
  Check(result);
  sqlite3_busy_timeout(opened, patienceMilliseconds);
}

void Database::Run(const char* sql) { Check(sqlite3_exec(Get(), sql, nullptr, nullptr, nullptr)); }

void Database::Check(int result) const {
  if (result == SQLITE_OK) return;
  // Extended codes keep the basic one in the low byte: 522, a short read, becomes 10,
  // SQLITE_IOERR.
  const int code = result & 0xff;
  const bool isInTheWay = code == SQLITE_BUSY || code == SQLITE_LOCKED || code == SQLITE_FULL || code == SQLITE_IOERR ||
                          code == SQLITE_NOMEM || code == SQLITE_READONLY || code == SQLITE_CANTOPEN;
  throw DatabaseError(sqlite3_errmsg(Get()), !isInTheWay);
}

void Database::Close::operator()(sqlite3* database) const { sqlite3_close_v2(database); }

Statement::Statement(const Database& database, const char* sql) : database(database) {
  sqlite3_stmt* prepared = nullptr;
  database.Check(sqlite3_prepare_v3(database.Get(), sql, -1, SQLITE_PREPARE_PERSISTENT, &prepared, nullptr));
  handle.reset(prepared);
}

bool Statement::Step() {
  const int result = sqlite3_step(handle.get());
  if (result == SQLITE_ROW) return true;
  // Reset repeats the error of a failed step, so this one check covers both. The bindings stay.
  database.Check(sqlite3_reset(handle.get()));
  return false;
}

void Statement::Bind(int place, const std::string& text) {
  // SQLite keeps just the pointer here. Places count from 1, columns from 0.
  sqlite3_bind_text64(handle.get(), place, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
}
void Statement::BindDecimal(int place, double number) { sqlite3_bind_double(handle.get(), place, number); }
void Statement::BindWhole(int place, int64_t number) { sqlite3_bind_int64(handle.get(), place, number); }

std::string Statement::Text(int column) const {
  const auto* text = static_cast<const char*>(sqlite3_column_blob(handle.get(), column));
  // The length is asked for, so zero bytes inside survive. Null and empty both give an empty text.
  return text ? std::string(text, static_cast<size_t>(sqlite3_column_bytes(handle.get(), column))) : "";
}

int64_t Statement::Whole(int column) const { return sqlite3_column_int64(handle.get(), column); }

double Statement::Decimal(int column) const {
  const bool isNumber = sqlite3_column_type(handle.get(), column) != SQLITE_NULL;  // "not a number" is stored as null
  return isNumber ? sqlite3_column_double(handle.get(), column) : std::numeric_limits<double>::quiet_NaN();
}

void Statement::Finalize::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

}  // namespace engine
