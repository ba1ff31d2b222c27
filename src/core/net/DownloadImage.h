#pragma once

#include "core/QivSingleton.h"

class Texture;

// Pictures by their web addresses: photos of players, icons of other apps. They are kept in memory and as files.
class DownloadImage : public QivSingleton<DownloadImage> {
 public:
  using Downloaded = Action<Ref<Texture>>;

  // The callback gets none when there is no picture. An old file is handed out at once and then once more as it is now
  // on the web. With `memory` the picture belongs to this manager, else to the caller.
  void Download(const std::string& url, Downloaded downloaded, bool memory);
  // The callback hears of usable pictures only.
  void DownloadValid(const std::string& url, Downloaded downloaded, bool memory);
  // Wider than 15 pixels: servers answer with a dot where they have no picture.
  static bool IsValidTex2D(const Ref<Texture>& texture);
  // Deletes the files.
  void Clear();
  std::string GetPersistentFilePath(const std::string& url) const;

 private:
  void OnStarted() override;
  bool TryReadFromCache(const std::string& url, const Downloaded& downloaded, bool memory);
  void AddToMemory(const std::string& url, Ref<Texture> texture);
  Task<> Fetch(std::string url, Downloaded downloaded, bool memory);

  static constexpr const char* FOLDER_NAME = "img";
  static constexpr const char* LAST_CLEAN = "LastClean";
  static constexpr int MAX_CACHE_HOURS = 120;
  static constexpr int MAX_DAYS = 15;
  static constexpr float MAX_WAIT_SEC = 10;
  static inline Static<bool, false> isDownloading;

  Dictionary<std::string, Ref<Texture>> memCache;
};
