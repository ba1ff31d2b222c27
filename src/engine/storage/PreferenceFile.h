#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <variant>

#include "engine/storage/Database.h"

namespace engine {

// The file behind the preferences. A write appends to a log beside it, so that it costs what has changed and never
// waits for the disk; now and then Tidy brings the log into the file.
class PreferenceFile {
 public:
  // A type's place in this list stands in the file.
  using Value = std::variant<std::string, int32_t, int64_t, float, double, bool>;
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  using Values = std::unordered_map<std::string, Value, Hash, std::equal_to<>>;
  using Keys = std::unordered_set<std::string, Hash, std::equal_to<>>;

  using Error = DatabaseError;

  explicit PreferenceFile(const std::string& path);
  ~PreferenceFile();

  Values Read();
  // All or nothing: the changed keys as `values` has them, after everything went when `wiped`.
  void Write(const Values& values, const Keys& changed, bool wiped);
  // What was written is on the disk when this returns.
  void Sync();

  // True when the log has grown long.
  bool NeedsTidying() const;
  // Runs beside the game.
  static void Tidy(const std::string& path);

 private:
  struct Parts;
  std::unique_ptr<Parts> parts;
};

}  // namespace engine
