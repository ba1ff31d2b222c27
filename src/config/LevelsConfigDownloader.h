#pragma once

#include <string_view>

#include "config/GlobalData.h"
#include "core/QivSingleton.h"

struct LevelConfigFileData {
  int Version = 0;
  GlobalData::LevelTable Data;
};

// The table of all levels: the one that ships with the game, or a newer one from the data server.
class LevelsConfigDownloader : public QivSingleton<LevelsConfigDownloader> {
 public:
  static constexpr int REFRESH_HOURS = 6;
  static constexpr const char* PP_KEY = "LevelConfigKeyGameLevelsConfigV14";
  static constexpr const char* PP_LAST_FETCH_DATE = "LevelConfigFetchDateGameLevelsConfigV14";
  static constexpr const char* LOVETALE_LEVEL_RESOURCE_PATH = "MapData/LoveTaleLevelsConfig";
  static constexpr const char* RESOURCE_PATH = "MapData/GameLevelsConfigV14";
  // On the data site.
  static constexpr const char* CLOUD_PATH = "/blossara/gameconfig/GameLevelsConfigV14.csv";

  // Downloads when the last table is older than 6 hours.
  void Init() override;
  void ForceInit() { Init(); }
  void DownloadNow();
  void DeleteCache();

  LevelConfigFileData GetRawDataLocal();
  GlobalData::LevelTable GetLoveTaleRawData();
  // Of the built-in and the downloaded table the one with the higher version.
  GlobalData::LevelTable GetRawData();
  // Rows that can't be read are logged and left out.
  static LevelConfigFileData ParseLevelConfig(std::string_view input);

  bool CanLoadFromCloud = true;  // testers switch it off to see the built-in table
  int levelConfigVersion = 0;    // of the table in use

 private:
  void FileDownloaded(const std::string& fileText);
};
