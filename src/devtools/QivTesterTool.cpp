/*
 * Compares the server's mark and the player's own switch in every frame, and shows or hides the
 * console when the answer changes. Choosing languages in the right order and holding the button
 * both end in TogglePlayerAsTester, which flips the switch in memory; Save writes it to the
 * preferences, and OnStarted reads it back. When the server withdraws its mark, the test switches
 * are turned off as well.
 */
#include "devtools/QivTesterTool.h"

#include "backend/QivasAPIUserDeviceManager.h"
#include "config/AppConfig.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/TimeChanger.h"
#include "engine/storage/Preferences.h"
#include "engine/world/Time.h"
#include "text/TextStrings.h"

COMPONENT(QivTesterTool, Component) { FIELDS(debugConsole, languageSequence); }

COMPONENT(EnableTesterBtn, Component) { FIELDS(TapDuration); }

namespace {

constexpr int mostLanguagesKept = 25;

bool IsMarkedByServer() {
  // Without the manager, or before a configuration has been fetched, nobody counts as marked.
  if (!QivasAPIUserDeviceManager::HasInstance()) return false;
  const auto& config = QivasAPIUserDeviceManager::Instance()->lastFetchConfig;
  return config && config->IsTester;
}

// Who has lost the right can't reach the console any more, and would keep what it has switched on.
void TurnEverythingOff() {
  using Console = EnhancedDebugTool;
  for (const auto* stored : {&Console::TestWager, &Console::TestCupidIsland, &Console::TestRaceForTesters,
                             &Console::KeepLTUTAfterRestart, &Console::LoveTaleTesterKey}) {
    *stored = false;
  }
  for (Static<bool>* flag : {&Console::USE_TEST_DB, &Console::ClanTestForTesters, &Console::TestFlowerHarvest,
                             &Console::makeLoveTaleEasyForTesters, &Console::TestTundrelPass, &Console::AddDummyStars,
                             &Console::AlwaysThreeStar, &Console::FastLoadBoost, &Console::GameLevelConfigABTest,
                             &Console::ShopCoinPackOrderABTest, &Console::IsWagerTimeChange, &TimeChanger::UseOffset,
                             &AppConfig::TEST_INFINITE_LIVES, &AppConfig::TEST_XMAS, &AppConfig::TEST_VALENTINE,
                             &AppConfig::TEST_HALLOWEEN}) {
    *flag = false;
  }
  // The switches above are static or stored and can be cleared without a console; those below live
  // in the console object.
  if (!Console::HasInstance()) return;
  const auto console = Console::Instance();
  console->SetDeviceTime(false);
  console->PassGoldPinFill = console->ForceClosePopups = console->TestThreeInOneOfferResurfaceLevel = false;
  console->ShowSubscriptionPopupForTester.clear();
}

}  // namespace

bool QivTesterTool::IsTester() { return HasInstance() && Instance()->testerStatus == 1 && IsMarkedByServer(); }

bool QivTesterTool::IsDebugOnForTester() { return IsTester() && Instance()->debugConsole->IsActive(); }

void QivTesterTool::OnStarted() {
  // A second copy must neither keep its own console across scenes nor listen to the language a
  // second time.
  if (Instance().Get() != this) return;
  debugConsole->SurviveSceneLoads();
  testerStatus = Preferences::GetInt(PP_KEY_TESTER_STATUS, 0);
  TextStrings::LanguageChanged->Add(this, &QivTesterTool::OnLanguageChanged);
}

// The server's word comes, and may be taken back, at any time.
void QivTesterTool::OnFrame() {
  const bool isMarked = IsMarkedByServer();
  // The exchange stores the new mark and returns the old one, so this acts only in the frame in
  // which the mark is lost. A tester who merely turns off the own switch keeps the test settings.
  if (std::exchange(wasMarked, isMarked) && !isMarked) TurnEverythingOff();
  if (isConsoleAllowed == IsTester()) return;
  isConsoleAllowed = !isConsoleAllowed;
  if (isConsoleAllowed) {
    OnTesterVerifcationSuccess();
  } else {
    OnTesterVerifcationFailed();
  }
}

void QivTesterTool::OnTesterVerifcationSuccess() { debugConsole->SetActive(IsTester()); }
void QivTesterTool::OnTesterVerifcationFailed() { debugConsole->SetActive(false); }

void QivTesterTool::TogglePlayerAsTester() {
  if (!IsMarkedByServer()) return;
  testerStatus = testerStatus == 1 ? 0 : 1;
  // Applies the change at once instead of in the next frame.
  OnFrame();
}

void QivTesterTool::OnLanguageChanged() {
  if (!IsMarkedByServer()) return;
  // English starts the count afresh, so the sequence has to be chosen without passing through it.
  if (TextStrings::Instance()->IsEnglish()) return languageOrder.clear();
  languageOrder.push_back(TextStrings::Instance()->LanguageCode());
  // Both lists are compared from their ends, so only the latest choices matter: with a sequence of
  // three and five choices made, the last three must match. The size is tested first because the
  // comparison would otherwise run past the start of the shorter list.
  const bool isSequence = languageOrder.size() >= languageSequence.size() &&
                          std::equal(languageSequence.rbegin(), languageSequence.rend(), languageOrder.rbegin());
  if (isSequence) TogglePlayerAsTester();
  // Clearing after a match keeps those choices from counting towards another toggle. The cap
  // bounds the list, at the price that a sequence under way when it is passed must begin again.
  if (isSequence || languageOrder.size() > mostLanguagesKept) languageOrder.clear();
}

void QivTesterTool::Save() { Preferences::SetInt(PP_KEY_TESTER_STATUS, testerStatus); }

void EnableTesterBtn::OnPointerDown(PointerEvent&) {
  QivLog::Dbg("Enter");
  clicking = true;
  totalDownTime = 0;
}

void EnableTesterBtn::OnPointerUp(PointerEvent&) {
  QivLog::Dbg("Exit");
  clicking = false;
  totalDownTime = 0;
}

void EnableTesterBtn::OnFrame() {
  if (!clicking) return;
  totalDownTime += Time::Delta();
  if (totalDownTime < TapDuration) return;
  // Ends the hold before toggling, so one long press toggles once, however long the finger stays
  // down.
  clicking = false;
  QivTesterTool::Instance()->TogglePlayerAsTester();
  QivLog::Dbg(">>>>>>>>>>>>>> Enable tester tool");
}
