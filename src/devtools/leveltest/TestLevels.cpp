/*
 * Draws two sets of keys for testers: the tabbed-away tool window of TestLevels and the level
 * table keys of TestLevelsCloudConfig. A Gui call draws a key and returns whether it was pressed,
 * so the drawing methods also carry out the actions. Many keys pass a name to ConsoleAction;
 * others change levels through LevelRoutines and then reload the map. The text boxes are fields,
 * because what was typed must last from one drawing to the next.
 */
#include "devtools/leveltest/TestLevels.h"

#include <cmath>

#include "analytics/notifications/LocalNotifications.h"
#include "config/AppConfig.h"
#include "config/LevelsConfigDownloader.h"
#include "core/Constants.h"
#include "devtools/GuiPlace.h"
#include "devtools/QivTesterTool.h"
#include "devtools/console/ConsoleAction.h"
#include "devtools/console/ConsoleWindow.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/culture/Culture.h"
#include "engine/picture/Screen.h"
#include "engine/storage/Files.h"
#include "engine/ui/TestersPanel.h"
#include "map/MapFlow.h"
#include "map/QivLoading.h"
#include "passes/season/TundrelPassManager.h"
#include "services/Services.h"
#include "services/web/WebServers.h"

COMPONENT(TestLevels, Component) { members.Inherit<LevelRoutines>(); }
COMPONENT(TestLevelsCloudConfig, Component) { FIELDS(localFilePath); }

namespace {

// The division is done in whole numbers before the cast, so a cell has no fraction of a pixel:
// 1084 / 8 gives 135.
float CellWidth() { return static_cast<float>(Screen::Width() / 8); }
float CellHeight() { return static_cast<float>(Screen::Height() / 16); }

// A column has more keys than the window has room for whole cells.
enum KeyHeight { Whole = 1, Half = 2 };

// The enum value is the divisor, so Half gives half a cell and two such keys fill the room of a
// whole one.
bool Pressed(const std::string& label, KeyHeight height = Whole) {
  return Gui::Button(label, CellWidth(), CellHeight() / static_cast<float>(height));
}

// The same as the console's key of that name.
void ConsoleKey(const std::string& label, const char* action, KeyHeight height = Whole, const std::string& text = {}) {
  if (Pressed(label, height)) ConsoleAction::Run(action, text);
}

// The exclusive or flips the flag on a press and leaves it alone otherwise. The caption is made
// before that and shows the new state at the next drawing.
void SwitchKey(const std::string& caption, bool& flag) { flag ^= Pressed(caption + "\n" + BoolText(flag)); }

// The box keeps the text just as typed, while anything that is not a whole number counts as 0 for
// the caller.
int TypedInto(std::string& box) {
  box = Gui::TextBox(box, CellWidth(), CellHeight() / 2);
  return ParseWhole<int>(box).value_or(0);
}

// Called after stored levels have changed, so that the map is built again from them.
void ReloadMap() { QivLoading::Instance()->LoadScene(Constants::Levels::MAP); }

void PlanTestNotifications() {
  constexpr int seconds = 5;
  const auto phone = LocalNotifications::Instance();
  phone->ForceInit();
  phone->ScheduleFullLife(seconds, {});
  phone->ScheduleSpinWheel(seconds, {});
  phone->ScheduleMinionNotification(50, {});
  phone->ScheduleMiniBossNotification(60, {});
  phone->ScheduleBossNotification(70, {});
  phone->ScheduleDummyMissYouNotification();
  phone->ScheduleSpinWheel(seconds, {});
}

}  // namespace

// The object outlives scene loads, which keeps both the window and the listener added in OnStarted
// at work. `days` starts from 0 here; `localDay` is not touched.
void TestLevels::OnCreated() {
  Instance = Ref(this);
  gameObject->SurviveSceneLoads();
  WipeIfWanted();
  days = 0;
}

void TestLevels::OnStarted() {
  UnlockAndLockAsWanted(this);
  Scenes::Loaded->AddOnce(this, &TestLevels::OnSceneLoaded);
  // Takes over the state that EnhancedDebugTool holds. DrawCoins later writes both together, so
  // they stay equal.
  makeLoveTaleEasyForTesters = bool{EnhancedDebugTool::LoveTaleTesterKey};
}

void TestLevels::OnSceneLoaded(const Scenes::LoadNotice& notice) {
  if (notice.index == Constants::Levels::MAP) JumpOnce();
}

void TestLevels::DrawTestersPanel() {
  // Nothing is drawn for players who are not testers, nor while a console window hangs below this
  // object, as the two would cover each other.
  if (!QivTesterTool::IsTester() || gameObject->GetBelow<ConsoleWindow>()) return;
  const int width = Screen::Width(), height = Screen::Height();
  // On a screen of 1080 by 1920 the window is 972 by 864 and starts at 54, 528. Its seven columns
  // of 135 take 945 of that width.
  const int windowWidth = static_cast<int>(std::nearbyint(0.9 * width));
  const int windowHeight = static_cast<int>(std::nearbyint(0.45 * height));
  // While the window is closed only the small key at the right edge is drawn. A press sets the
  // flag, and the window appears at the next drawing.
  if (!showDebugControls) {
    showDebugControls =
        Gui::Button(GuiPlace(width - width / 8, height / 2 - windowHeight / 36, width / 8, height / 15), "^");
    return;
  }
  Gui::Window(0, GuiPlace((width - windowWidth) / 2, (height - windowHeight) / 2, windowWidth, windowHeight),
              "Tester Tool", [this](int id) { TesterToolWindow(id); });
}

void TestLevels::TesterToolWindow(int) {
  Gui::Label({10, 10, 100, 20}, "Events");
  Gui::Row([this] {
    // The order of this list is the order of the columns. A new column needs a method of the same
    // signature and an entry here, and has to fit into the width that is left.
    for (const auto draw :
         {&TestLevels::DrawEvents, &TestLevels::DrawUnlocking, &TestLevels::DrawLocking, &TestLevels::DrawLevels,
          &TestLevels::DrawCoins, &TestLevels::DrawCompleting, &TestLevels::DrawQuests}) {
      Gui::Column([&] { (this->*draw)(); });
    }
  });
}

void TestLevels::DrawEvents() {
  ConsoleKey("CR", "SetCurrentEvent", Half, "CrownRush");
  ConsoleKey("KR", "SetCurrentEvent", Half, "KeyRush");
  SwitchKey("TestTundrelPass", TestTundrelPass);
  // The caption is the device's date moved on by `localDay`, so a value of 2 shows the day after
  // tomorrow.
  if (Pressed("AddDay\n" + Culture::Device().ShortDate(DateTime::Now().AddDays(localDay)))) *localDay += 1;
  SwitchKey("AddStars", AddDummyStars);
  *IS_DEVICE_TIME ^= Pressed(IS_DEVICE_TIME ? "UT" : "LT", Half);
  SwitchKey("DisablePremium", DisablePremiumFactor);
  ConsoleKey("Gratification", "OnGratificationClicked", Half);
}

void TestLevels::DrawUnlocking() {
  if (Pressed("Unlock All Level")) UnlockAllLevels(MapFlow::MAXLEVEL);
  ConsoleKey("Contact\nUs", "OnContactUsClicked");
  if (Pressed("Day Difference" + std::to_string(days))) *days += 15;
  ConsoleKey("Dragon", "OnClickedDragon");
}

void TestLevels::DrawLocking() {
  if (Pressed("Lock All Level")) LockAllLevels(MapFlow::MAXLEVEL);
  Pressed("TEST\nSUITE");
  ConsoleKey("Fresh\nStart", "FreshRestart");
  if (Pressed("Infinite Lifes\n" + buttonStatus)) {
    ConsoleAction::Run("OnInfinitelifeClicked");
    // The caption is chosen after the action has run and so follows the flag as the action left
    // it: OFF while the flag is true.
    buttonStatus = AppConfig::TEST_INFINITE_LIVES ? "OFF" : "ON";
  }
  ConsoleKey("Tourney\nReward", "OnClickTourneyReward");
  ConsoleKey("Show AdPopup", "OnClickShowAdPopUP", Half);
  // Sends the text of the box that DrawLevels draws in the next column, unparsed.
  ConsoleKey("Direct\nGold Pin", "AddGoldPinDirect", Half, levels);
}

void TestLevels::DrawLevels() {
  const int level = TypedInto(levels);
  if (Pressed("Unlock Till")) {
    // Locking everything first keeps levels above the typed one from staying open. For 10 typed,
    // Unlock then gets 9; for 0, a negative number or unreadable text it gets -1.
    LockAllLevels(MapFlow::MAXLEVEL);
    Unlock(std::max(level, 0) - 1, true);
    TundrelPassManager::Instance()->AddGoldPin(level, true);
    ReloadMap();
  }
  if (Pressed("Unlock +")) {
    Unlock(level, true);
    ReloadMap();
  }
  if (Pressed("Add +25 Coins Piggy +")) GoldPiggyBankManager::Instance()->AddCoins(25);
  ConsoleKey("Finish Level", "OnFinishLevelClicked");
  ConsoleKey("-1 Life", "OnClickDecreaseLife", Half);
  if (Pressed("Increase Star")) {
    IncreaseStar(level);
    ReloadMap();
  }
}

void TestLevels::DrawCoins() {
  // Called for the box alone. The number is not needed, since the key below passes the text
  // itself.
  TypedInto(coins);
  ConsoleKey("Add Coins", "AddCoin", Half, coins);
  ConsoleKey("Check Resources", "OnClickCheckResources", Half);
  ConsoleKey("Decrease Moves", "OnClickDecreseMoves", Half);
  ConsoleKey("Reset DATA", "ResetData", Half);
  ConsoleKey("SPEED UP", "OnSpeedUPClicked", Half);
  ConsoleKey("Switch Mode", "OnSwitchModeClicked", Half);
  ConsoleKey("ShowIntro/nPopup", "LoveTaleInfoPopUP", Half);
  // One pass for each key: the first turns the easy mode on, the second turns it off.
  for (const bool isEasy : {true, false}) {
    if (!Pressed(isEasy ? "LT Test Mode" : "LT Clear", Half)) continue;
    EnhancedDebugTool::LoveTaleTesterKey = isEasy;
    makeLoveTaleEasyForTesters = isEasy;
  }
  ConsoleKey("Win Level", "OnClickWinLevel", Half);
}

void TestLevels::DrawCompleting() {
  // This column has a box of its own, so a number typed for unlocking does not complete a level.
  const int level = TypedInto(cLevel);
  if (Pressed("Complete Level")) {
    CompleteLevel(level);
    ReloadMap();
  }
  if (Pressed("Close")) showDebugControls = false;
  ConsoleKey("Cross Promo", "ShowCrossPromo");
  ConsoleKey("Localize", "OnClickLocalize");
}

void TestLevels::DrawQuests() {
  ConsoleKey("RefresgQuest", "OnRefreshQuestClicked");
  ConsoleKey("Complete\nQuest", "OnCompleteQuestClicked");
  if (Pressed(std::string("Notify\nTest:") + (isTestingNotifications ? "On" : "Off"))) {
    isTestingNotifications = !isTestingNotifications;
    PlanTestNotifications();
  }
}

// --- the table of levels

void TestLevelsCloudConfig::OnCreated() { QivLog::SetLoggingLevel(QivLog::DEBUG); }

void TestLevelsCloudConfig::DrawTestersPanel() {
  if (Gui::Button({10, 0, 100, 40}, "TestCloudnow")) DownloadNow();
  if (Gui::Button({10, 50, 100, 40}, "TestLocalNow")) TestLocalNow();
  if (Gui::Button({10, 110, 100, 40}, "CopyS3Local")) CopyToS3();
}

// The address and GetFilePath end in the same CLOUD_PATH, so the mirror is laid out like the site.
// Neither adds a separator between the two parts.
std::string TestLevelsCloudConfig::url() {
  return Service<WebServers>::Get()->DataSite() + LevelsConfigDownloader::CLOUD_PATH;
}
std::string TestLevelsCloudConfig::GetFilePath() const { return localFilePath + LevelsConfigDownloader::CLOUD_PATH; }
void TestLevelsCloudConfig::DownloadNow() { LevelsConfigDownloader::Instance()->DownloadNow(); }

// The cloud is shut out just for the forced load, which then has to use the table at hand.
// Afterwards the switch is true, whatever it was before.
void TestLevelsCloudConfig::TestLocalNow() {
  LevelsConfigDownloader::Instance()->CanLoadFromCloud = false;
  GlobalData::LoadLevelData(true);
  LevelsConfigDownloader::Instance()->CanLoadFromCloud = true;
}

std::string TestLevelsCloudConfig::LoadFromResources() {
  return Resources::Get<TextAsset>(LevelsConfigDownloader::RESOURCE_PATH)->text;
}

// Only files under `localFilePath` are written; nothing is sent. Equal contents end the copy
// early, so no needless backups pile up.
void TestLevelsCloudConfig::CopyToS3() const {
  QivLog::Warn("-----COPYING-----");
  const std::string path = GetFilePath(), table = LoadFromResources(), before = Files::Read(path);
  if (before == table) return Log::Message("Local files are same. No need to copy: " + path);
  // The time in the name goes down to the second, which keeps later backups from replacing earlier
  // ones. The old table is saved before its file is overwritten.
  const std::string backup = path + "- " + DateTime::Now().ToText("yyMMddHHmmss");
  Log::Message("Backing original file to : " + backup);
  Files::Write(backup, before);
  Log::Message("Copying to : " + path);
  Files::Write(path, table);
  QivLog::Warn("----------");
}
