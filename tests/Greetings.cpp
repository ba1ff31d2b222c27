/*
 * Keeps a table that pairs the name of each greeting with a function that puts the game into the
 * state of a player who already knows that feature. LetGreet notes a name in the driver's welcome
 * set, and SeeGreetings then runs the functions of the rows that are not in it. LetGreet therefore
 * has to come first: once a function has run, nothing here takes its state back. The functions
 * write straight to the managers and stores of the game, without a tap or a step.
 */
#include "Driver.h"
#include "clans/ClanManager.h"
#include "competition/race/MultiplayerRaceManager.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "config/AppConfig.h"
#include "config/UnlockManager.h"
#include "core/storage/QivObscuredPrefs.h"
#include "core/time/QivEventManager.h"
#include "economy/costumes/CostumePackManager.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/crownrush/CrownRushManager.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/island/CupidIslandManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/thief/CatchTheThiefController.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "events/wager/WagerEventManager.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/themes/ThemeUI.h"
#include "passes/offers/RoyalPackManager.h"
#include "passes/offers/WelcomePackHandler.h"
#include "passes/season/TundrelPassManager.h"
#include "passes/subscriptions/RoyaltyPassManager.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/calendar/DailyLoginReward.h"
#include "rewards/quests/QivQuestManager.h"
#include "rewards/roulette/RewardVideoRoulette.h"
#include "ui/InMemoryMap.h"

namespace {

// Serves as the date of past and coming events alike. A test that moves the clock by days or even
// years still stays before it, so what waits for this date remains quiet.
const DateTime farAway(2100, 1, 1, 0, 0, 0);

// The function is a plain pointer, so the lambdas in the table can capture nothing. They reach
// farAway because it is a constant of the file, and whatever else they need has to be as global.
struct Greeting {
  const char* name;
  // Leaves the feature as a player has it who knows it, so that it opens nothing by itself, also after a restart.
  void (*see)();
};

// clang-format off
const Greeting greetings[] = {
    {"wheel", [] { QivEventManager::Instance()->RegisterEventDateTime(PlayGiftManager::SPIN_TIMER, PlayGiftManager::SPIN_TIMER_HOURS * 3600, farAway); }},
    {"veteran", [] { AppConfig::SaveData(AppConfig::GetCrownType()); }},
    {"video quest", [] { auto& quest = QivQuestManager::Instance()->VideoQuestData; quest->Claimed = true; quest->CurrentEndTime = farAway; quest.Save(); }},
    {"other games", [] { InMemoryMap::Instance()->Set(ShowAdPopup::crossPromoKey, farAway); }},  // until a restart
    {"purchase offer", [] { InMemoryMap::Instance()->Set("IapPopup", farAway); }},  // until a restart
    {"roulette", [] { QivEventManager::Instance()->RegisterEventDateTime(RewardRouletteButton::EVENT_LAST_SHOWN, 3600, farAway); }},
    {"clans", [] { ClanManager::IsClanTutorialShown = true; }},
    {"costumes", [] { if (CostumePackManager::Instance()->IsFree()) CostumePackManager::Instance()->AddCostumeData(0, CharacterTheme::PlrCharacter_1); }},
    {"skin", [] { ThemeUI::PP_UNLOCKED_SKIN_INDEX = (UnlockManager::MaxLevelUnlocked() - 1) / ThemeUI::NEW_THEME_START_LEVEL; }},
    {"connect", [] { QivEventManager::Instance()->RegisterEventDateTime("FbConnectPopupKeyEvent", 96 * 3600, farAway); }},
    {"workshop", [] { auto& year = SantaWorkshopManager::Instance()->playerProgress = MakeShared<SW_PlayerProgress>(DateTime(), farAway); year->IsAllRewardsCollected = true; year.Save(); }},
    {"bonanza", [] { QivObscuredPrefs::SetDate(CoinBonanzaManager::PP_NEXT_AVAILABILITY, farAway); }},
    {"harvest", [] { auto& shop = FlowerHarvestManager::Instance()->saveData = MakeShared<FlowerHarvestSaveData>(); shop->IseventEndNotified = true; shop->CooldownEndTime = farAway; shop.Save(); }},
    {"calendar", [] { QivObscuredPrefs::SetDate(DailyLoginReward::PP_KEY_REWARD_READY_TIME, farAway); }},
    {"treasure", [] { QivEventManager::Instance()->RegisterEventDateTime(EndlessTreasureManager::EVENT_READY_KEY, 168 * 3600, farAway); }},
    {"thief", [] { auto& chase = CatchTheThiefController::Instance()->EventData = MakeShared<CatchTheThiefEventModel>(); chase->IsEventEndNotified = true; chase->NextEventStartingLevel = 1000000; chase.Save(); }},
    {"island", [] { QivEventManager::Instance()->RegisterEventDateTime(CupidIslandManager::EVENT_READY_KEY, 48 * 3600, farAway); }},
    {"royalty", [] { RoyaltyPassManager::Instance()->BuyPopUpShown(); }},
    {"season", [] { TundrelPassManager::Instance()->CheckMonth(); TundrelPassManager::Instance()->StartEvent(); }},
    {"royal pack", [] { auto& packs = RoyalPackManager::Instance()->saveData; packs->LastPackShownTime = farAway; packs.Save(); }},
    {"three in one", [] { QivEventManager::Instance()->RegisterEventDateTime(WelcomePackHandler::EVENT_READY_KEY, WelcomePackHandler::PACK_COOLDOWN_TIME_IN_HOURS * 3600, farAway); }},
    {"race", [] { auto& race = MultiplayerRaceManager::Instance()->localData = MakeShared<MultiplayerRace::MultiplayerRaceData>(); race->NewRacePopUpShown = true; race->RaceEndLevel = std::numeric_limits<int>::max(); race.Save(); }},
    {"tournament", [] { QivasTournamentManager::SetIsTourneyUnlocked(); }},
    {"crown rush", [] { CrownRushManager::Instance()->SetIntroShown(true); }},
    {"love tale", [] { auto& run = LoveTaleHandler::Instance()->loveTaleEventData = MakeShared<LoveTaleModel>(); run->IsIntroShown = run->IsEventEnd = true; run->WaitTimeForNextAppearance = farAway; run.Save(); }},
    {"wager", [] { auto& run = WagerEventManager::Instance()->EventData = MakeShared<WagerEventData>(); run->MaxLevel = 5; run->IsEventEnded = run->EndPopupShown = true; run->EndTime = farAway; run.Save(); }},
};
// clang-format on

}  // namespace

void Driver::LetGreet(const std::string& name) {
  // A misspelt name has to fail here. In the set it would match no row, the greeting would be
  // marked as seen after all, and the test would wait for it in vain. The comparison is by text,
  // as one side is a std::string, and it is exact: "love tale" is known, "Love Tale" is not.
  if (std::ranges::none_of(greetings, [&](const Greeting& greeting) { return greeting.name == name; })) {
    throw std::runtime_error("Nothing greets the player as " + name);
  }
  // Nothing empties the set, and the driver outlives its restarts, so the name also counts for
  // later calls of SeeGreetings. Adding it twice changes nothing.
  welcome.insert(name);
}

// Best called before the features are played: several rows, such as the race and the wager,
// replace the manager's data with a new object, and progress made there is gone. After a restart
// it has to be called again for the rows that write to InMemoryMap, whose marks don't last.
void Driver::SeeGreetings() {
  for (const Greeting& greeting : greetings) {
    // Being welcome means that the row is skipped, not that the greeting is brought about. After
    // LetGreet("clans") the flag for the clan tutorial stays as the game has it, while the other
    // rows run, and whether the tutorial opens is up to the game's own conditions.
    if (!welcome.contains(greeting.name)) greeting.see();
  }
}
