#include "Tester.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/time/QivUnbiasedTime.h"
#include "core/time/UnbiasedTime.h"
#include "devtools/console/ConsoleAction.h"
#include "devtools/leveltest/TestLevels.h"
#include "economy/ItemManager.h"
#include "engine/ui/Cover.h"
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
  holdVersion(2.9);
  holdVersion(2.9);
  EXPECT_FALSE(QivTesterTool::IsTester());
  holdVersion(10);
  EXPECT_TRUE(CanTap("OpenConsole"));

  config->IsTester = false;
  Step();
  EXPECT_FALSE(CanTap("OpenConsole"));
  const int coins = ItemManager::Gems;
  ConsoleAction::Run("AddCoin", "500");
  Run(5);
  EXPECT_EQ(*ItemManager::Gems, coins);
}

TEST_F(ConsoleTest, ThreeLanguagesInARowSwitchAndTheSwitchOutlivesTheGame) {
  HearFromServer(true);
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
  Press("Levels", "OnUnlockTillClicked", "8");
  WaitForCurtain();
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 8);
  EXPECT_EQ(LevelPlayerPrefs::GetScore(8), 0);

  const int coins = ItemManager::Gems;
  Press("Coins and gifts", "AddCoin", "700");
  RunUntil([&] { return ItemManager::Gems == coins + 700; });

  GlobalData::Level = 8;
  MapGameSceneTransitioner::Instance()->GoToGameFromMapScene();
  RunUntil([] { return GameplayController::HasInstance() && GameplayController::Instance()->IsGameActive(); });
  Tap("FinishLevel");
  RunUntil([] { return LevelPlayerPrefs::GetMaxUnlockedLevel() == 9; }, 60);

  Press("Scenes and data", "FreshRestart");
  WaitForTitle();
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 1);
  EXPECT_FALSE(CanTap("OpenConsole"));
}

TEST_F(ConsoleTest, TheClockMovesComesBackWhenKeptAndIsReset) {
  const auto hoursAhead = [] { return std::lround((QivUnbiasedTime::UtcNow() - DateTime::UtcNow()).TotalHours()); };
  BecomeTester();
  Press("Clock", "Hours/Key", "30");
  EXPECT_EQ(hoursAhead(), 30);
  EXPECT_NEAR((UnbiasedTime::Instance()->UtcNow() - DateTime::UtcNow()).TotalHours(), 30, 0.1);
  EXPECT_EQ(Get<InputField>("Days/Field")->Text(), "1");
  Press("Clock", "Hours/Key", "many");
  EXPECT_EQ(hoursAhead(), 30);
  Press("Clock", "Keep");

  Restart();
  WaitForTitle();
  EXPECT_EQ(hoursAhead(), 0);
  Press("Clock", "Days/Key");
  EXPECT_EQ(hoursAhead(), 30);
  Press("Clock", "ResetClock");
  EXPECT_EQ(hoursAhead(), 0);
}

// Those that wipe, restart or take all levels are played above.
TEST_F(ConsoleTest, EveryKeyRunsOnTheMapAndEverySwitchShowsItsNewState) {
  const List<std::string> others = {"OnUnlockAllClicked", "OnClickLockAllLevel", "OnUnlockTillClicked",
                                    "RestartGame",        "FreshRestart",        "ResetData"};
  BecomeTester();
  OpenMap(80);
  Cover::AnswerBy([](const Cover&) { return 0; });
  Tap("OpenConsole");
  for (const ConsoleSection& section : ConsoleSection::All()) {
    for (const ConsoleAction& action : section.actions) {
      SCOPED_TRACE(action.KeyName());
      const Ref<GameObject> key = Find(action.KeyName());
      ASSERT_TRUE(key);
      if (others.Contains(action.name)) continue;
      const std::string before = action.Label();
      ReadLog();
      key->Get<Button>()->onClick.Raise();
      if (before.ends_with("False")) EXPECT_TRUE(key->GetBelow<AnyText>(Search::InactiveToo)->text.ends_with("True"));
      Run(0.5);
      for (const Log::Line& line : Log::Lines()) EXPECT_NE(line.kind, LogKind::Exception) << line.text;
    }
  }
}

TEST_F(ConsoleTest, TheLevelTestWindowOpensAndUnlocks) {
  const auto tapGui = [this](const std::string& label) {
    for (const auto& text : Scenes::FindAll<AnyText>()) {
      if (text->text == label) return Tap(*text->graphic.gameObject->Parent());
    }
    FAIL() << label << " doesn't show";
  };
  BecomeTester();
  OpenMap(3);
  tapGui("^");
  Step();
  tapGui("LT");
  EXPECT_TRUE(*TestLevels::IS_DEVICE_TIME);
  tapGui("Unlock All Level");
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 75060);
  tapGui("Unlock Till");
  EXPECT_EQ(LevelPlayerPrefs::GetMaxUnlockedLevel(), 1);
  tapGui("Close");
}

}  // namespace
