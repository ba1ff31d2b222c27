#pragma once

#include <map>

#include "core/QivSingleton.h"

// Named flags: one part of the game locks a name while something must not happen, and others ask. Locks don't nest.
// Nothing in the game locks one yet.
class QivLock : public QivSingleton<QivLock> {
 public:
  void Lock(const std::string& lockName) { lockMap[lockName] = true; }
  void Release(const std::string& lockName) { lockMap[lockName] = false; }
  // The default holds for a name that was never locked or released.
  bool IsLocked(const std::string& lockName, bool defaultVal) const {
    const auto flag = lockMap.find(lockName);
    return flag == lockMap.end() ? defaultVal : flag->second;
  }
  bool IsOpen(const std::string& lockName, bool defaultVal) const { return !IsLocked(lockName, !defaultVal); }
  void Initialize() {}

 private:
  std::map<std::string, bool> lockMap;
};
