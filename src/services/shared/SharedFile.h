#pragma once

#include <functional>
#include <string>

#include "engine/records/Json.h"
#include "engine/storage/Database.h"

// What the outside world knows, for all devices that are played on this machine: JSON values by kind and key, in one
// file. Each object is one transaction, during which all others wait, in this process and in any other; without Commit
// it changes nothing. Any thread may have one, but never two at a time.
class SharedFile {
 public:
  // The one that the game was started with, else a folder in the device's own data.
  static std::string Folder();

  SharedFile();
  void Commit();

  // Runs the work unless another process keeps the file, for which it waits a moment instead of ten seconds. False when
  // the work has to be done again later.
  static bool TryBriefly(const std::function<void()>& work);

  // Null when there is none.
  Json Get(const std::string& kind, const std::string& key) const;
  // Those whose key begins like this, in the order of their keys.
  Json::Members All(const std::string& kind, const std::string& keyStart = {}) const;
  void Put(const std::string& kind, const std::string& key, const Json& value);
  void Delete(const std::string& kind, const std::string& key);
  // 1, 2, 3 and so on for each kind.
  int64_t NextId(const std::string& kind);

 private:
  engine::Database database;
};

// A member of an object; empty, 0 or false when it is missing or null. One of another kind throws JsonError.
std::string TextOf(const Json& object, std::string_view name);
int64_t NumberOf(const Json& object, std::string_view name);
bool FlagOf(const Json& object, std::string_view name);
