#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"
#include "devtools/LevelRoutines.h"
#include "engine/culture/DateTime.h"

enum class ActiveScene;

// The testers' console and the switches that it sets. The game never makes it: who reads a switch that isn't static
// asks HasInstance first. What its controls do stands in the table of console/ConsoleAction.h.
class EnhancedDebugTool : public QivSingleton<EnhancedDebugTool>, public LevelRoutines {
 public:
  static void Describe(Members<EnhancedDebugTool>& members);

  // Off at each start.
  static inline Static<bool> TestTourney, USE_TEST_DB, ClanTestForTesters;
  static inline Static<bool> TestFlowerHarvest, makeLoveTaleEasyForTesters;
  static inline Static<bool> TestTundrelPass, AddDummyStars, DisablePremiumFactor;
  static inline Static<bool> AlwaysThreeStar, FastLoadBoost, TestRewardMultiplier;
  static inline Static<bool> GameLevelConfigABTest, ShopCoinPackOrderABTest;
  static inline Static<bool> CanCheckCaching, IsAnalyticsEnableForTester;
  static inline Static<int> localDay;    // added to the season pass's clock
  static inline Static<int> days;        // above 0, in place of the days since the installation
  static inline Static<int> uniqueDays;  // above 0, in place of the days on which the game was played
  static inline Static<bool> IsWagerTimeChange;
  static inline Static<DateTime> wagerCurrentDate;
  static inline Static<int> wagerDayCounter;
  static inline Static<int, -1> SpinwheelTestIndex;  // from 0 on, where the wheels stop

  // Stored.
  static constexpr const char* WAGERTestKey = "WAGERKEY";
  static constexpr const char* CupidIslandTestKey = "CupidIslandKEY";
  static constexpr const char* PaidUserTestKey = "PaidUserTestKEY";
  static constexpr StoredValue<bool> TestWager{WAGERTestKey, false};
  static constexpr StoredValue<bool> TestCupidIsland{CupidIslandTestKey, false};
  static constexpr StoredValue<bool> TestRaceForTesters{"RACE_TEST_KEY", false};
  static constexpr StoredValue<bool> IsPaidUser{PaidUserTestKey, false};
  static constexpr StoredValue<bool> KeepLTUTAfterRestart{"DebugltutKeepTime", false};
  static constexpr StoredValue<bool> LoveTaleTesterKey{"LoveTaleTesterKey", false};

  // Only while the console exists.
  bool PassGoldPinFill = false;
  bool ForceClosePopups = false;
  std::string ShowSubscriptionPopupForTester;  // "v1" or "v2"
  bool TestThreeInOneOfferResurfaceLevel = false;

  // The trusted clock shows the device's time, uncorrected.
  bool IS_DEVICE_TIME();
  void SetDeviceTime(bool on);
  static bool IsDeviceTimeOn() { return HasInstance() && Instance()->IS_DEVICE_TIME(); }
  static bool IsShown() { return HasInstance() && Instance()->gameObject->IsActive(); }

  void ShowDebugWindow();
  void CloseDebugWindow();
  void ShowDebugButton();
  void CloseAllDebugOption();
  // Opens or closes the panel below the header.
  void EventTabItemClick(const Ref<GameObject>& header);

  std::string levels = "0";
  std::string daysDifference = "Day Difference";
  std::string currentTheme;

  void Init() override;

 private:
  void OnEnabled() override;
  void OnStarted() override;
  void OnDisabled() override;
  void OnSceneSwitched(ActiveScene mode);

  Ref<GameObject> openConsoleButton, debugWindow, finishLevelButton, reloadSceneButton;
  int isDeviceTime = -1;  // not read yet
};
