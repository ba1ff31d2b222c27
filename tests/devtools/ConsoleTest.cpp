/*
 * Plays whole games through the developer console: who may open it, what its keys do to levels,
 * coins and clock, and what survives a restart or a wipe. Access hangs on two things the tests set
 * separately, the IsTester mark in the server's config and a switch made on the device. Keys are
 * reached by Press, by ConsoleAction::Run without the panel, or by TapDrawn on drawn text.
 */
#include "Tester.h"
#include "board/bubbles/Bubble.h"
#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "core/time/QivUnbiasedTime.h"
#include "core/time/UnbiasedTime.h"
#include "devtools/console/ConsoleAction.h"
#include "devtools/leveltest/TestLevels.h"
#include "economy/ItemManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "map/MapGameSceneTransitioner.h"
#include "play/gameplay/GameplayController.h"
#include "text/TextStrings.h"

namespace {

class ConsoleTest : public testing::Test, public Tester {
 protected:
  using Tester::Run;
};

TEST_F(ConsoleTest, TheGateNeedsTheServersMarkAndTheSwitch) {
  const auto holdVersion = [this](double seconds) { Hold("Panel/Version", seconds); };
  HearFromServer(false);
  TapWhenShown("Settings");
  Run(1);
  holdVersion(3.2);
  EXPECT_FALSE(CanTap("OpenConsole"));

  const auto config = QivasAPIUserDeviceManager::Instance()->lastFetchConfig;
  config->IsTester = true;
  // Two holds of 2.9 seconds make 5.8 in all, yet must not add up: the time starts again with each
  // hold.
  holdVersion(2.9);
  holdVersion(2.9);
  EXPECT_FALSE(QivTesterTool::IsTester());
  holdVersion(10);
  EXPECT_TRUE(CanTap("OpenConsole"));

  config->IsTester = false;
  Step();
  EXPECT_FALSE(CanTap("OpenConsole"));
  const int coins = ItemManager::Gems;
  // Goes round the closed panel, so the action itself must refuse. The run of 5 leaves time for
  // coins that would arrive late.
  ConsoleAction::Run("AddCoin", "500");
  Run(5);
  EXPECT_EQ(*ItemManager::Gems, coins);
}

TEST_F(ConsoleTest, ThreeLanguagesInARowSwitchAndTheSwitchOutlivesTheGame) {
  HearFromServer(true);
  // FI, TH and CS must follow one another directly. DE breaks the first attempt and EN the second,
  // while CS, FI, TH in the middle has the right languages in the wrong order.
  for (const char* code : {"FI", "TH", "DE", "CS", "FI", "TH", "EN", "CS"}) TextStrings::Instance()->Initialize(code);
  EXPECT_FALSE(QivTesterTool::IsTester());
  for (const char* code : {"FI", "TH", "CS"}) TextStrings::Instance()->Initialize(code);
  Restart();
  WaitForTitle();
  EXPECT_TRUE(CanTap("OpenConsole"));
}

TEST_F(ConsoleTest, ATesterJumpsFinishesALevelAndStartsAfresh) {
  BecomeTester();
  OpenMap(3);
  Press("Levels", "OnUnlockTillClicked", "500");
  WaitForCurtain();
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 500);
  EXPECT_EQ(LevelPlayerPrefs::GetStar(499), 3);
  // Jumping down must also take things back: the limit falls from 500 to 8, and level 8 has no
  // score.
  Press("Levels", "OnUnlockTillClicked", "8");
  WaitForCurtain();
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 8);
  EXPECT_EQ(LevelPlayerPrefs::GetScore(8), 0);

  const int coins = ItemManager::Gems;
  Press("Coins and gifts", "AddCoin", "700");
  RunUntil([&] { return ItemManager::Gems == coins + 700; });

  EnterLevel(8);
  Tap("FinishLevel");
  RunUntil([] { return LevelPlayerPrefs::GetMaxUnlockedLevel() == 9; }, 60);

  Press("Scenes and data", "FreshRestart");
  WaitForTitle();
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 1);
  EXPECT_FALSE(CanTap("OpenConsole"));
}

TEST_F(ConsoleTest, TheClockMovesComesBackWhenKeptAndIsReset) {
  // The two clocks are read a moment apart; rounding turns a hair under 30 hours into 30.
  const auto hoursAhead = [] { return std::lround((QivUnbiasedTime::UtcNow() - DateTime::UtcNow()).TotalHours()); };
  BecomeTester();
  Press("Clock", "Hours/Key", "30");
  EXPECT_EQ(hoursAhead(), 30);
  EXPECT_NEAR((UnbiasedTime::Instance()->UtcNow() - DateTime::UtcNow()).TotalHours(), 30, 0.1);
  EXPECT_EQ(Get<InputField>("Days/Field")->Text(), "1");
  // Text that is no number leaves the offset at 30 rather than clearing it.
  Press("Clock", "Hours/Key", "many");
  EXPECT_EQ(hoursAhead(), 30);
  Press("Clock", "Keep");

  Restart();
  WaitForTitle();
  EXPECT_EQ(hoursAhead(), 0);
  // The clock runs true after the restart until this key, with nothing typed, brings back the kept
  // 30 hours.
  Press("Clock", "Days/Key");
  EXPECT_EQ(hoursAhead(), 30);
  Press("Clock", "ResetClock");
  EXPECT_EQ(hoursAhead(), 0);
}

TEST_F(ConsoleTest, WhatWasSwitchedOnEndsWithTheServersMark) {
  BecomeTester();
  for (const char* key : {"TestWagerEvent", "OnInfinitelifeClicked", "OnLTUTClicked"}) ConsoleAction::Run(key);
  Press("Clock", "Hours/Key", "5");
  const auto switchedOn = [] {
    return std::vector<bool>{EnhancedDebugTool::TestWager, ItemManager::Instance()->HasInfiniteLife(),
                             EnhancedDebugTool::IsDeviceTimeOn(),
                             QivUnbiasedTime::UtcNow() > DateTime::UtcNow().AddHours(1)};
  };
  // Turning the device's switch off must not end anything; the withdrawn mark below must end all
  // four within a step.
  QivTesterTool::Instance()->TogglePlayerAsTester();
  Step();
  EXPECT_EQ(switchedOn(), std::vector(4, true));
  QivasAPIUserDeviceManager::Instance()->lastFetchConfig->IsTester = false;
  Step();
  EXPECT_EQ(switchedOn(), std::vector(4, false));
  EXPECT_THROW(TapDrawn("^"), std::runtime_error);
}

TEST_F(ConsoleTest, ARestartKeepsTheSwitchesButNotWhatWasWiped) {
  BecomeTester();
  OpenMap(20);
  ConsoleAction::Run("NextTheme");
  Press("Scenes and data", "RestartGame");
  RunUntil([] { return Constants::Levels::IsMenu(); });
  WaitForTitle();
  EXPECT_TRUE(*AppConfig::TEST_XMAS);
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 20);

  Press("Scenes and data", "ResetData");
  // Going to the background and back must not write the old level 20 over the wiped data.
  Pause();
  Resume();
  Press("Scenes and data", "RestartGame");
  Run(1);
  WaitForTitle();
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 1);
}

TEST_F(ConsoleTest, OnTheTenthOfDecemberTheWorkshopOpens) {
  LetGreet("workshop");
  SetDate(DateTime(2031, 6, 1, 12, 0, 0));
  BecomeTester();
  OpenMap(3);
  Press("Levels", "OnUnlockTillClicked", "500");
  WaitForCurtain();
  // Noon on 1 June to 23:00 on 10 December is 192 days and 11 hours, cut to 192 whole days. The 11
  // hours are slack: time already played does not tip the count to 191, which would land on the
  // 9th.
  const int days = (DateTime(2031, 12, 10, 23, 0, 0) - QivUnbiasedTime::Now()).Days();
  Press("Clock", "Days/Key", std::to_string(days));
  // Allows up to five arrivals on the map for the event to go live and stops at the first that
  // succeeds.
  for (int arrival = 0; arrival < 5 && !SantaWorkshopManager::Instance()->IsEventLive(); arrival++) {
    Tap("ReloadScene");
    WaitForCurtain();
    Run(3);
  }
  EXPECT_TRUE(SantaWorkshopManager::Instance()->IsEventLive());
}

TEST_F(ConsoleTest, InALevelItKeepsTheBackKeyAndLeavesNothingBehind) {
  BecomeTester();
  OpenMap(83);
  EnterLevel(83);
  const auto level = GameplayController::Instance();
  Tap("OpenConsole");
  // The console has to take the back key; the level beneath must still be touchable once the
  // console is closed.
  PressBack();
  Run(1);
  Tap("CloseConsole");
  EXPECT_TRUE(level->IsGameTouchable());

  const Ref<Bubble> loaded = level->_loadedBubble;
  Press("In a level", "OnFailLevelClicked");
  EXPECT_FALSE(loaded->gameObject->IsActiveInTree());
  RunUntil([&] { return level->gameEnded; });
  Run(1);
  Tap("ReloadScene");
  Run(3);
  // This is still the controller from before the reload, and it must stay ended.
  EXPECT_TRUE(level->gameEnded);

  Press("Levels", "OnCompleteLevelClicked", "-5");
  WaitForCurtain();
  EXPECT_TRUE(Constants::Levels::IsMap());
}

TEST_F(ConsoleTest, ADevelopersSceneJumpsIntoALevelOnce) {
  HearFromServer(true);
  // Set before the switch is turned on, since that is when the jump happens.
  Get<EnhancedDebugTool>("Console")->gotoLevel = 41;
  QivTesterTool::Instance()->TogglePlayerAsTester();
  Run(1);
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 41);
  SeeGreetings();
  Tap("Buttons/Play");
  // HasInstance comes first, so Instance is not asked for while the level is still loading.
  RunUntil([] { return GameplayController::HasInstance() && GameplayController::Instance()->IsGameTouchable(); });
  EXPECT_EQ(*GlobalData::Level, 41);
  ConsoleAction::Run("ReloadMapScene");
  // Leaves time for a second jump, which must not come.
  Run(8);
  EXPECT_TRUE(Constants::Levels::IsMap());
}

TEST_F(ConsoleTest, TheLevelTestWindowOpensAndUnlocks) {
  BecomeTester();
  OpenMap(3);
  TapDrawn("^");
  // The window opened by the first tap needs a step to be drawn before its buttons can be tapped.
  Step();
  TapDrawn("LT");
  EXPECT_TRUE(*TestLevels::IS_DEVICE_TIME);
  TapDrawn("KR");
  EXPECT_EQ(LiveEventManager::Instance()->GetCurrentLiveEvent(), LiveEvent::KeyRush);
  TapDrawn("Unlock All Level");
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 75060);
  // With no number entered, the limit drops from 75060 to 1.
  TapDrawn("Unlock Till");
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 1);
  TapDrawn("Close");
}

}  // namespace
