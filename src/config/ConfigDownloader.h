#pragma once

#include "core/QivSingleton.h"
#include "engine/culture/DateTime.h"

struct AdminGift;
struct PromoApp;

// A goal that the operators set for the players of one game.
struct QivasGoals {
  std::string GameId;
  List<int> LevelGoals;
  static void Describe(Members<QivasGoals>& members);
};

// What the maker's backend tells each device of its own: whether a tester holds it, where ads may show, prices, fixes
// for levels, apps to promote and gifts to give. The last one received counts; before the first the built-in one does.
// Nothing in the game reads its MinGap, NewLevelsTime, ENABLE_IPGEO, qivasGoals and IsAppsflyerTrackingEnabled yet.
class ConfigDownloader : public QivSingleton<ConfigDownloader> {
 public:
  struct Config {
    struct Setting {
      int MinGap = 90;
      float Adjust = 1;  // lives, boosts, spins and continues cost times this, from 0.5 to 2
      DateTime NewLevelsTime;
      std::string GoogleDevUrl = "market://search?q=pub:Qivas";
      // The levels from which on an ad may show at each place.
      int AdLevelQuest = 50;
      int AdLevelSpinWheel = 50;
      int AdLevelLocalGift = 50;
      int AdLevelMap = 75;
      int AdLevelMenu = 100;
      bool ENABLE_IPGEO = true;

      int MinGapAdLocation() const { return MinGap / 5; }
      std::string ToText() const;
      static void Describe(Members<Setting>& members);
    };

    Config();

    DateTime DateCreated;
    Shared<Setting> setting;
    std::string PromoAppDir;  // before the path of each picture of a promoted app
    List<Shared<PromoApp>> toPromote;
    List<Shared<AdminGift>> toAward;
    List<std::string> whiteList;  // players and devices without full-screen ads
    List<Shared<QivasGoals>> qivasGoals;
    bool IsTester = false;
    bool IsAppsflyerTrackingEnabled = false;
    Dictionary<int, int> LevelMapFix;
    Dictionary<std::string, int> adPrecisionMap;  // the most that an ad may be reported to earn, by country

    bool IsUserWhiteListed() const;
    int GetAdPrecisionVal(const std::string& country) const { return adPrecisionMap.Get(country, 1); }
    void InitializeDefaultConfig();
    std::string ToText() const;
    static void Describe(Members<Config>& members);
  };

  static constexpr const char* ConfigColName = "Config";

  static inline Static<Event<>> ConfigUpdated;

  // Never none.
  Shared<Config> config();
  // The new record is already the one that config() gives.
  void ConfigDownloaded(const Shared<Config>& newConfig);
  static bool IsTester();

 private:
  Shared<Config> defaultConfig;
};
