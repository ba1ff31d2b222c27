/*
 * Builds the console entries for timed events, for clans and tournaments, and for the clock. Most
 * of the work is done by flags and dates held in EnhancedDebugTool, which the handlers change and
 * the state functions turn into text. Where a handler also calls a manager, the order matters:
 * test flags are set before the call that starts or shows something. The clock handlers keep one
 * rule between them, that device time is kept over a restart only while it is on.
 */
#include "analytics/LocalAnalytics.h"
#include "clans/ClanManager.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "config/AppConfig.h"
#include "config/QivFireConfig.h"
#include "core/Constants.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/console/ConsoleAction.h"
#include "engine/culture/Culture.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/island/CupidIslandManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/lovetale/LoveTaleMapUIHandler.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "events/wager/WagerEventManager.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "map/arrival/ShowAdPopup.h"
#include "rewards/quests/QivQuestManager.h"

namespace {

void StartLiveEvent(LiveEvent kind) {
  if (LiveEventManager::HasInstance()) LiveEventManager::Instance()->SetTestEvents(kind);
}

// The event is found by the text in the field, and a name that matches none starts nothing.
void StartNamedEvent(ConsoleInput& kind) {
  if (const auto known = EnumFromName<LiveEvent>(kind.text, true)) StartLiveEvent(*known);
}

// Starts a key rush only when the bonanza manager exists and has no live event. The
// SetCurrentEvent entry, with KeyRush in its field, reaches StartLiveEvent without this test.
void StartKeyRush(ConsoleInput&) {
  if (!CoinBonanzaManager::HasInstance() || CoinBonanzaManager::Instance()->IsEventLive())
    return Log::Message("Coin Bonanza is Running...");
  StartLiveEvent(LiveEvent::KeyRush);
}

// The level is raised before IsWon is asked, so the win is judged on the new level. The streak
// grows only on a win, and the save comes last to take in the raised level.
void CompleteWagerLevel(ConsoleInput&) {
  const auto wager = WagerEventManager::Instance();
  if (!wager->EventData) return;
  wager->EventData->CurrentLevel++;
  WagerEventManager::IsCompletedProperly = true;
  if (wager->EventData->IsWon()) WagerEventManager::WagerStreak = WagerEventManager::WagerStreak + 1;
  wager->SaveData();
}

void StartTreasure(ConsoleInput&) {
  if (!EndlessTreasureManager::HasInstance()) return;
  // Raised before the start, so the flag is already up while the event is being set up.
  EndlessTreasureManager::TestEndlessTreasure = true;
  EndlessTreasureManager::Instance()->StartEventForTesters();
}

void FlipIslandTest(ConsoleInput&) {
  if (!CupidIslandManager::IsEventUnlocked()) return;
  // While the event is enabled in the configuration this is a plain flip. While it is disabled the
  // second half is true, so the result is true on each tap and the test cannot be turned off from
  // here.
  EnhancedDebugTool::TestCupidIsland =
      !EnhancedDebugTool::TestCupidIsland || !QivFireConfig::ENABLE_CUPIDISLAND_EVENT();
}

// The date is counted from now, not from the last wager date, and the counter grows only after it
// has been used. With the counter at 2, the date lands two days ahead and the counter becomes 3.
void NextWagerDay(ConsoleInput&) {
  EnhancedDebugTool::IsWagerTimeChange = true;
  EnhancedDebugTool::wagerCurrentDate = QivUnbiasedTime::Now().AddDays(EnhancedDebugTool::wagerDayCounter);
  *EnhancedDebugTool::wagerDayCounter += 1;
}

// The lowest date stands for no date chosen yet, and today is shown in its place.
std::string WagerDate() {
  const DateTime date = EnhancedDebugTool::wagerCurrentDate;
  return Culture::Device().ShortDate(date == DateTime::Min() ? QivUnbiasedTime::Now() : date);
}

// Sets both flags to the same value rather than flipping them, so a second tap on the same key
// changes nothing further.
template <bool isEasy>
void SetLoveTaleTestMode(ConsoleInput&) {
  EnhancedDebugTool::LoveTaleTesterKey = isEasy;
  EnhancedDebugTool::makeLoveTaleEasyForTesters = isEasy;
}

// Switching device time off also drops the wish to keep it over a restart. The new state is read
// back after the switch, so the second line acts on the result.
void FlipDeviceTime(ConsoleInput&) {
  const auto console = EnhancedDebugTool::Instance();
  console->SetDeviceTime(!console->IS_DEVICE_TIME());
  if (!console->IS_DEVICE_TIME()) EnhancedDebugTool::KeepLTUTAfterRestart = false;
}

// Device time is switched on whichever way the keep flag goes, so the flag is not left up with
// device time off.
void FlipKeepDeviceTime(ConsoleInput&) {
  EnhancedDebugTool::Instance()->SetDeviceTime(true);
  EnhancedDebugTool::KeepLTUTAfterRestart = !EnhancedDebugTool::KeepLTUTAfterRestart;
}

// Changes only the console's own number. SetUniqueDays below writes the count into the local
// analytics record instead. Both do nothing without a number.
void PretendUniqueDays(ConsoleInput& input) {
  if (const auto days = input.Number()) EnhancedDebugTool::uniqueDays = *days;
}

void SetUniqueDays(ConsoleInput& input) {
  const auto days = input.Number();
  if (!days) return;
  LocalAnalytics::Instance()->LocalData()->NumUniqueDays = *days;
  Log::Message("unique days is set to : " + std::to_string(*days));
}

}  // namespace

std::vector<ConsoleAction> EventActions() {
  return {
      {"OnCRClicked", "Start crown rush", [](ConsoleInput&) { StartLiveEvent(LiveEvent::CrownRush); }},
      {"OnKRClicked", "Start key rush", StartKeyRush},
      {.name = "SetCurrentEvent",
       .caption = "Key rush even in a bonanza",
       .effect = StartNamedEvent,
       .argument = "KeyRush"},
      {"OnAddKeyClicked", "+5 keys", IfThere<LiveEventManager, &LiveEventManager::AddKeysForCurrentLevelforTesting>},
      ConsoleSwitch<EnhancedDebugTool::TestWager>("TestWagerEvent", "Test Wager: "),
      {"MarkWagerLevelComplete", "Win a wager level", CompleteWagerLevel},
      {"UpdateWagerDate", "Wager Date: ", NextWagerDay, WagerDate},
      ConsoleSwitch<EnhancedDebugTool::TestFlowerHarvest>("OnClickTestFlowerHarvest", "Test flower harvest = "),
      {"OnClickFlowerHarvestDecreaseCoins", "Dry the flowers",
       IfThere<FlowerHarvestManager, &FlowerHarvestManager::TesterDecreaseCoins>},
      {"AddCoinsInCoinBonanza", "Bonanza coins", IfThere<CoinBonanzaManager, &CoinBonanzaManager::AddCoinsForTesting>},
      {"EndlessTreasure_Start", "Start endless treasure", StartTreasure},
      {"CupidIslandEventOnOff", "Test CupidIsland : ", FlipIslandTest, ShowFlag<EnhancedDebugTool::TestCupidIsland>},
      {"SantaWorkshopAddBalls", "+10 snowballs",
       [](ConsoleInput&) { SantaWorkshopManager::Instance()->CollectSnowBalls(10); }},
      {"OnRefreshQuestClicked", "New quest", [](ConsoleInput&) { QivQuestManager::Instance()->RefreshQuest(); }},
      {"OnCompleteQuestClicked", "Complete quest", IfThere<QivQuestManager, &QivQuestManager::CompleteForTesting>},
      {"LoveTaleInfoPopUP", "Love tale intro", IfThere<LoveTaleMapUIHandler, &LoveTaleMapUIHandler::ShowInfoPopup>},
      {"OnClickLoveTaleTestMode", "Love tale in minutes", SetLoveTaleTestMode<true>},
      {"OnClickLoveTaleClear", "Love tale in hours", SetLoveTaleTestMode<false>},
  };
}

// Where an entry's effect is a flip, its text is made by reading the flag again, so the key
// follows the flag and holds no state of its own.
std::vector<ConsoleAction> CompanyActions() {
  return {
      ConsoleSwitch<EnhancedDebugTool::ClanTestForTesters>("EnableClanTesting", "Clan Test: "),
      {"defaultGiftType", "A life from the clan",
       [](ConsoleInput&) { ClanManager::Instance()->GiftClaimedFromChat(GiftType::LIFE, 1); }},
      {"OnTestDbClicked", "",
       [](ConsoleInput&) {
         // The database is switched before the tournament data is cleared, so whatever is loaded
         // after the clearing comes under the new choice.
         EnhancedDebugTool::USE_TEST_DB = !EnhancedDebugTool::USE_TEST_DB;
         QivasTournamentManager::Instance()->ClearAllData();
       },
       [] { return std::string(EnhancedDebugTool::USE_TEST_DB ? "Using Test DB" : "Using Prod DB"); }},
      {"OnTestTourneyClicked", "Test Tourney",
       [](ConsoleInput&) {
         EnhancedDebugTool::TestTourney = !EnhancedDebugTool::TestTourney;
         Log::Message("Test tourney enable" + std::string(BoolText(EnhancedDebugTool::TestTourney)));
       }},
      {"OnClickTourneyReward", "Tourney Reward",
       [](ConsoleInput&) {
         if (!Constants::Levels::IsMap()) return;
         // Set before the popup is asked for, so that the reward already counts as ready when it
         // opens.
         AppConfig::test_TournetRewardReady = true;
         ShowAdPopup::ShowTourneyRewardedPopup();
       }},
      ConsoleSwitch<EnhancedDebugTool::TestRaceForTesters>("TestRace", "Race Test\n"),
  };
}

// The day shift grows by 15 with each tap, so three taps add 45, and no entry in this list lowers
// it. The first key reads UT while device time is on and LT otherwise.
std::vector<ConsoleAction> TimeActions() {
  return {
      {"OnLTUTClicked", "", FlipDeviceTime,
       [] { return std::string(EnhancedDebugTool::IsDeviceTimeOn() ? "UT" : "LT"); }},
      {"OnLTUTKeepClicked", "Keep LTUT After Restart = ", FlipKeepDeviceTime,
       ShowFlag<EnhancedDebugTool::KeepLTUTAfterRestart>},
      {"OnDayDifferenceClicked", "", [](ConsoleInput&) { *EnhancedDebugTool::days += 15; },
       [] { return EnhancedDebugTool::Instance()->daysDifference + std::to_string(EnhancedDebugTool::days); }},
      {"OnUniqueDaysClicked", "Days for key rush", PretendUniqueDays, nullptr, "0"},
      {"OnClickSetUniqueDays", "Days played", SetUniqueDays, nullptr, "10"},
  };
}
