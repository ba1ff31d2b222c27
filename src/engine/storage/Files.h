#pragma once

#include <string>
#include <string_view>

#include "engine/culture/DateTime.h"

// Files on the player's device, by whole paths. What fails throws a std::runtime_error that names path and reason.
class Files {
 public:
  // Lives as long as the game is installed. A run without a data folder gets one that goes with it.
  static std::string PersistentFolder();
  // The device may empty it at any time.
  static std::string CacheFolder();

  static bool Exists(const std::string& path);
  static std::string Read(const std::string& path);
  // Makes missing folders. The file holds the old content or the new one at any moment, never a part.
  static void Write(const std::string& path, std::string_view bytes);
  static void MakeFolder(const std::string& path);
  // A folder goes with everything in it; nothing happens when there is none.
  static void Delete(const std::string& path);
  static DateTime LastWriteUtc(const std::string& path);

  // The name of a cache file for a text from outside, such as a web address: different texts get different names, and
  // no name leads out of its folder.
  static std::string SafeName(std::string_view text);
};
