#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// What the game remembers on the player's device: one value of one type under each key. Safe from any thread. All
// changes of a step reach the file together when the step ends, or none of them does.
class Preferences {
 public:
  static bool Has(std::string_view key);

  // A key that is missing, or that holds a value of another type, gives the default.
  static std::string GetText(std::string_view key, std::string_view otherwise = {});
  static int32_t GetInt(std::string_view key, int32_t otherwise = 0);
  static int64_t GetInt64(std::string_view key, int64_t otherwise = 0);
  static float GetFloat(std::string_view key, float otherwise = 0);
  static double GetDouble(std::string_view key, double otherwise = 0);
  static bool GetBool(std::string_view key, bool otherwise = false);

  static void SetText(std::string_view key, std::string_view value);
  static void SetInt(std::string_view key, int32_t value);
  static void SetInt64(std::string_view key, int64_t value);
  static void SetFloat(std::string_view key, float value);
  static void SetDouble(std::string_view key, double value);
  static void SetBool(std::string_view key, bool value);

  static void Delete(std::string_view key);
  static void DeleteAll();
  // For players who want their data gone: whatever is set from here on is forgotten when the game ends.
  static void Wipe();
  // Everything up to here is on the disk when this returns. The game pauses and quits with it.
  static void Save();

  // For the start of the game: reads the file. What was set before stays set.
  static void Open(const std::string& file);
  // For the end of a step.
  static void EndStep();
};
