/*
 * Keeps JSON texts in one SQLite table by kind and key. The constructor opens the database and
 * begins a transaction, the methods read and write within it, and Commit makes the writes last.
 * TryBriefly shortens the wait for the lock on its own thread and turns a Busy from the
 * constructor into false.
 */
#include "services/shared/SharedFile.h"

#include "engine/app/App.h"
#include "engine/storage/Files.h"

namespace {

// One for each thread, so that a TryBriefly on one doesn't make the others impatient.
thread_local int patienceMilliseconds = 10'000;

struct Busy {};

std::string SharedFilePath() {
  Files::MakeFolder(SharedFile::Folder());
  return SharedFile::Folder() + "/world.db";
}

const Json* Given(const Json& object, std::string_view name) {
  const Json* member = object.IsNull() ? nullptr : object.Find(name);
  return member && !member->IsNull() ? member : nullptr;
}

}  // namespace

std::string SharedFile::Folder() {
  const std::string& given = App::Options().sharedFolder;
  return given.empty() ? Files::PersistentFolder() + "/shared" : given;
}

// Closing the database takes back what was not committed.
SharedFile::SharedFile() try : database(SharedFilePath(), patienceMilliseconds) {
  // IMMEDIATE takes the write lock at once. A plain BEGIN would let two processes read the same
  // state before either writes, and NextId could give both the same number.
  database.Run(
      "PRAGMA synchronous = OFF; BEGIN IMMEDIATE; "
      "CREATE TABLE IF NOT EXISTS things (kind TEXT, key TEXT, json TEXT, PRIMARY KEY (kind, key)) WITHOUT ROWID");
} catch (const engine::DatabaseError& error) {
  // When nothing is thrown here, the database error goes on by itself, as the handler of a
  // constructor can't swallow it.
  if (!error.isDamaged && patienceMilliseconds < 1000) throw Busy();
}

bool SharedFile::TryBriefly(const std::function<void()>& work) {
  struct Impatience {
    // Puts 100 in place and keeps the old value, which the destructor brings back, also when the
    // work throws.
    int before = std::exchange(patienceMilliseconds, 100);
    ~Impatience() { patienceMilliseconds = before; }
  } const whileItWorks;
  try {
    work();
  } catch (const Busy&) {
    return false;
  }
  return true;
}

// Call it once and last: no transaction is open afterwards, and a second COMMIT would fail.
void SharedFile::Commit() { database.Run("COMMIT"); }

Json SharedFile::Get(const std::string& kind, const std::string& key) const {
  engine::Statement row(database, "SELECT json FROM things WHERE kind = ? AND key = ?");
  row.Bind(1, kind);
  row.Bind(2, key);
  return row.Step() ? Json::Parse(row.Text(0)) : Json();
}

Json::Members SharedFile::All(const std::string& kind, const std::string& keyStart) const {
  // Keys with the same beginning lie next to each other in this order, so reading starts at the
  // first possible one and stops at the first that doesn't fit.
  engine::Statement rows(database, "SELECT key, json FROM things WHERE kind = ? AND key >= ? ORDER BY key");
  rows.Bind(1, kind);
  rows.Bind(2, keyStart);
  Json::Members found;
  while (rows.Step() && rows.Text(0).starts_with(keyStart)) found.emplace_back(rows.Text(0), Json::Parse(rows.Text(1)));
  return found;
}

void SharedFile::Put(const std::string& kind, const std::string& key, const Json& value) {
  const std::string text = value.ToText();
  engine::Statement put(database, "REPLACE INTO things VALUES (?, ?, ?)");
  put.Bind(1, kind);
  put.Bind(2, key);
  put.Bind(3, text);
  put.Step();
}

void SharedFile::Delete(const std::string& kind, const std::string& key) {
  engine::Statement remove(database, "DELETE FROM things WHERE kind = ? AND key = ?");
  remove.Bind(1, kind);
  remove.Bind(2, key);
  remove.Step();
}

// The last number is kept under the kind "counter". Without Commit it is taken back, and the next
// caller gets the same one.
int64_t SharedFile::NextId(const std::string& kind) {
  const Json last = Get("counter", kind);
  const int64_t next = last.IsNull() ? 1 : last.AsInt64() + 1;
  Put("counter", kind, next);
  return next;
}

std::string TextOf(const Json& object, std::string_view name) {
  const Json* member = Given(object, name);
  return member ? member->AsText() : "";
}

int64_t NumberOf(const Json& object, std::string_view name) {
  const Json* member = Given(object, name);
  return member ? member->AsInt64() : 0;
}

bool FlagOf(const Json& object, std::string_view name) {
  const Json* member = Given(object, name);
  return member && member->AsBool();
}
