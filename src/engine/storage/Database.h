#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

class DatabaseError : public std::runtime_error {
 public:
  DatabaseError(const std::string& message, bool isDamaged) : std::runtime_error(message), isDamaged(isDamaged) {}
  const bool isDamaged;  // else something is in the way, such as a full disk, and the file may well be sound
};

// An open SQLite file, made when there is none. Whatever fails throws DatabaseError.
class Database {
 public:
  // Waits so long for another process that is writing.
  Database(const std::string& path, int patienceMilliseconds);

  sqlite3* Get() const { return handle.get(); }
  void Run(const char* sql);
  void Check(int result) const;

 private:
  struct Close {
    void operator()(sqlite3* database) const;
  };
  std::unique_ptr<sqlite3, Close> handle;
};

class Statement {
 public:
  Statement(const Database& database, const char* sql);

  // True when there is a row to read.
  bool Step();

  // The text has to stay until the statement has run.
  void Bind(int place, const std::string& text);
  template <class T>
  requires std::is_arithmetic_v<T>
  void Bind(int place, T number) {
    if constexpr (std::is_floating_point_v<T>) {
      BindDecimal(place, number);
    } else {
      BindWhole(place, static_cast<int64_t>(number));
    }
  }

  std::string Text(int column) const;
  int64_t Whole(int column) const;
  double Decimal(int column) const;

 private:
  struct Finalize {
    void operator()(sqlite3_stmt* statement) const;
  };
  void BindDecimal(int place, double number);
  void BindWhole(int place, int64_t number);

  const Database& database;
  std::unique_ptr<sqlite3_stmt, Finalize> handle;
};

}  // namespace engine
