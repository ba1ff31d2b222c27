#pragma once

#include <string>

// Reports of crashes and of errors that the game survived. Each carries the log lines and the keys as they stand then.
class CrashReports {
 public:
  virtual ~CrashReports() = default;
  virtual void Log(const std::string& line) = 0;
  virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
  virtual void RecordException(const std::string& message, const std::string& stackTrace) = 0;
  virtual void SetUserId(const std::string& id) = 0;
  virtual void SetCollection(bool on) = 0;
};
