#pragma once

#include <string>
#include <string_view>

#include "core/QivSingleton.h"

// Whether the store has a newer version of the game, and whether this one may still be played. The makers publish a
// table of that for all their games.
class AppVersionReader : public QivSingleton<AppVersionReader> {
 public:
  struct AppVersionInfo {
    std::string MinimumVersionRequired;
    std::string LatestGameVersion;
    static void Describe(Members<AppVersionInfo>& members);
  };

  static constexpr int LOAD_REFRESH_HOURS = 12;
  static constexpr const char* CLOUD_PATH = "/global/appversion.csv";  // on the data site
  static constexpr const char* PP_KEY_APP_VERSION_CSV = "AppVersionReader.AppVersionKey";
  static constexpr const char* EVENT_LOAD_APPVERSION_CSV = "AppVersionReader.EVENT_LOAD_APPVERSION_CSV";

  bool ForceUpdateRequired = false;
  bool UpdateAvailable = false;
  bool IsFutureVersion = false;  // newer than the store's

  void Init() override;
  void RefreshPause() override;

  // The line of this game on this platform; none when there is none or the table is broken.
  static Shared<AppVersionInfo> ParseAppVersionCsv(std::string_view input);
  // False when one of them is empty or no version.
  static bool IsLessThan(const std::string& current, const std::string& target);
  static std::string GetMyGameId();
  static std::string GetMyPlatform();
  static bool IsBetaVersion() { return false; }

 private:
  void FileDownloaded(const std::string& fileText);
  void SetUpdateInfo(const AppVersionInfo& info);
};
