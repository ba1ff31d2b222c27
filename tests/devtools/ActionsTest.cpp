/*
 * Clicks the developer console's keys in a running game and checks that each has its effect
 * without logging an error. Two tables pair a key with a function that reads the state it touches;
 * Try prepares that state, fills the key's text field, clicks, steps the game until the reading
 * changes and compares the result. A table runs in a single game, so rows inherit what earlier
 * ones left and their order matters. The last test holds the names used here against the console's
 * own actions, so a new action fails until it is listed.
 */
#include "Tester.h"
#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "characters/themes/BubbleThemeManager.h"
#include "clans/ClanConstants.h"
#include "competition/tourney/TourneyRewardPopupView.h"
#include "config/AppConfig.h"
#include "config/LevelPlayerPrefs.h"
#include "core/storage/QivSetting.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "core/time/TimeScalor.h"
#include "devtools/console/ConsoleAction.h"
#include "devtools/console/ConsoleWindow.h"
#include "economy/BoostManager.h"
#include "economy/ItemManager.h"
#include "economy/costumes/CostumePackManager.h"
#include "economy/piggy/GoldPiggyBankManager.h"
#include "economy/shop/DailySale.h"
#include "economy/shop/SeasonalPackManager.h"
#include "economy/shop/ShowAdsRequestUI.h"
#include "engine/culture/Culture.h"
#include "engine/ui/Cover.h"
#include "events/bonanza/CoinBonanzaManager.h"
#include "events/harvest/FlowerHarvestManager.h"
#include "events/island/CupidIslandManager.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/treasure/EndlessTreasureManager.h"
#include "events/wager/WagerEventManager.h"
#include "events/workshop/SantaWorkshopManager.h"
#include "map/MapFlow.h"
#include "map/QivLoading.h"
#include "map/arrival/UnlockUI.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/crosspromo/AppInstallChecker.h"
#include "monetization/crosspromo/CrossPromoUI.h"
#include "passes/offers/AdventureSuppliesManager.h"
#include "passes/offers/RoyalPackManager.h"
#include "passes/season/TundrelPassManager.h"
#include "rewards/PlayGiftManager.h"
#include "rewards/quests/QivQuestManager.h"
#include "services/ads/LocalAds.h"
#include "services/attribution/LocalAttribution.h"
#include "services/links/LocalMailComposer.h"
#include "services/rating/LocalRatingPrompt.h"
#include "settings/LanguageUIContent.h"
#include "social/RateDialog.h"
#include "ui/dialogs/QivDialogUI.h"

namespace {

// What a key must change, and to what; where that is left to chance, any change will do.
struct KeyEffect {
  // Name of the object that holds the button. With "Field" added it also names the text input, and
  // the last test compares it with ConsoleAction::KeyName.
  const char* key;
  // Reads the state as text. Try calls it before the click, again on each step while waiting and
  // again for the comparisons, so it must not alter what it reads.
  std::string (*look)();
  // Exact text expected after the click, or null when a change of any kind passes. Booleans read
  // as True or False, with a capital.
  const char* becomes = nullptr;
  // Text put into the key's input before the click; null leaves the input as it is.
  // OnUnlockPlusClicked types 3 on a map opened at level 300 and so expects 303.
  const char* typed = nullptr;
  // Runs before the first reading, to give the key something to change. ResetIAP expects 0, so its
  // row first sets TierValue to 3; had it been 0 already, the reading would not differ and the row
  // would fail. Rows are filled by position, so one without typed text passes nullptr ahead of
  // this member.
  void (*prepare)() = nullptr;
};

// Wraps an expression in a lambda, so it is evaluated afresh at each call and not when the table
// is built. The lambda captures nothing, which lets it convert to the plain function pointer in
// look. The preprocessor splits arguments at commas outside parentheses, so an expression with two
// template arguments, as in the CallsOf rows, needs a second pair of parentheses.
#define LOOK(what) [] { return Format("{0}", what); }

// Hands out a reference to the singleton itself, so a prepare step that assigns through it changes
// the running game.
template <class T>
T& The() {
  return *T::Instance();
}

// Goes by component type; the overload below goes by object name, for popups whose class is not
// used here.
template <class Popup>
bool IsUp() {
  return static_cast<bool>(Scenes::FindFirst<Popup>());
}

// Compares the start of the name, so "LoveTaleInfo" also matches a longer name that begins with
// it. Pick a prefix no other object shares, or the row reads True before its click and fails.
bool IsUp(std::string_view name) {
  return std::ranges::any_of(Scenes::FindAll<Component>(),
                             [&](const auto& part) { return part->gameObject->Name().starts_with(name); });
}

// Counts the calls of one name recorded by the local implementation of a service. Expected counts
// are totals, not increases: OpenAdInspector must read 3, not one more than before.
template <class Interface, class Local>
int CallsOf(std::string_view name) {
  // As is a template member of a type that depends on Interface, hence the template keyword;
  // without it the < would parse as less-than.
  return static_cast<int>(Service<Interface>::template As<Local>()->Calls(name).size());
}

int AdInspections() { return CallsOf<Ads, LocalAds>("OpenInspector"); }
// ClickInventory, ClickChest and ClickChallenge read this one after another with no expected text,
// so each has to leave a text different from the one it found.
std::string Pushed() { return Preferences::GetText(QivFirePushNotification::NotificationInGameReward); }
// Two rows share this counter: AddGoldPinDirect types 61 and expects 1, then OnClickDirectGoldPin
// expects 2, so removing or moving the first breaks the second.
int GoldPins() { return The<TundrelPassManager>().playerProgress->TotaFirstPinsCollected; }
// A counter beyond its end value counts as unfinished, and a quest with no tasks counts as done.
// OnCompleteQuestClicked needs False beforehand, and OnRefreshQuestClicked needs the True it
// leaves.
bool IsQuestDone() {
  return std::ranges::all_of(The<QivQuestManager>().ActiveQuest()->tasks,
                             [](const auto& task) { return task->counter == task->endCounter; });
}
// Case-sensitive search within single lines; words spread over two lines are not found. A row
// expecting True also needs the words to be absent before its click.
bool IsLogged(std::string_view words) {
  return std::ranges::any_of(Log::Lines(),
                             [&](const Log::Line& line) { return line.text.find(words) != std::string::npos; });
}

// One row a line; later rows build on earlier ones.
// clang-format off
const std::vector<KeyEffect> onTheMap = {
    {"OnClickTourneyReward", LOOK(IsUp<TourneyRewardPopupView>()), "True"},
    {"ReloadMapScene", LOOK(IsUp<TourneyRewardPopupView>()), "False"},
    {"OnUnlockPlusClicked", LOOK(LevelPlayerPrefs::GetMaxUnlockedLevel()), "303", "3"},
    {"OnCompleteLevelClicked", LOOK(LevelPlayerPrefs::GetScore(303)), "20000", "303"},
    {"OnClickIncreaseStar", LOOK(LevelPlayerPrefs::GetStar(7)), "3", nullptr, [] { MapFlow::QueuedLevel = 7; }},
    {"AddCoin", LOOK(*ItemManager::Gems), "700", "700", [] { ItemManager::Gems = 0; }},
    {"AddCoinsPiggyBank", LOOK(The<GoldPiggyBankManager>().CollectedCoin())},
    {"OnWagerIncreaseEarning", LOOK(The<ItemManager>().GetEarningByLevel(304)), nullptr, "500"},
    {"AddBoost0", LOOK(The<BoostManager>().GetBoostCount(BoostType::Bomb) / 1000), "1"},
    {"AddBoost1", LOOK(The<BoostManager>().GetBoostCount(BoostType::Magic) / 1000), "1"},
    {"AddBoost2", LOOK(The<BoostManager>().GetBoostCount(BoostType::Fireball) / 1000), "1"},
    {"AddBoost3", LOOK(The<BoostManager>().GetBoostCount(BoostType::Snake) / 1000), "1"},
    {"OnClickDecreaseLife", LOOK(The<ItemManager>().GetLife()), "4"},
    {"defaultGiftType", LOOK(The<ItemManager>().GetLife()), "5"},
    {"OnInfinitelifeClicked", LOOK(The<ItemManager>().HasInfiniteLife()), "True"},
    {"OnClickCostumeGrind", LOOK(The<BubbleThemeManager>().GetGrindProgress()), "20", "99", [] { The<BubbleThemeManager>().characterSkinIndex = CharacterSkin::Skin05; }},
    {"UnlockAllCostume", LOOK(The<CostumePackManager>().OwnsAll()), "True"},
    {"SetPaidUser", LOOK(The<LocalAnalytics>().LocalData()->IapRevenue), "2"},
    {"ResetIAP", LOOK(The<LocalAnalytics>().LocalData()->TierValue), "0", nullptr, [] { The<LocalAnalytics>().LocalData()->TierValue = 3; }},
    {"OnClickTestDailySale", LOOK(DailySale::GetMaxSaleValue(DailySale::Type::IN_APP_BONUS)), nullptr, nullptr, DailySale::ClearSale},
    {"OnClickAdWatchCount", LOOK(The<AdvManager>().AdShownCounter), "12", "12"},
    {"OnClickUnlockGiftBox", LOOK(The<PlayGiftManager>().IsAvailable()), "True", nullptr, [] { The<QivEventManager>().ResetRegisterEventHours(PlayGiftManager::FREE_GIFT_TIMER, 12); }},
    {"OnClickSetSpinwheelIndex", LOOK(*EnhancedDebugTool::SpinwheelTestIndex), "7", "7"},
    {"OnCRClicked", LOOK(The<LiveEventManager>().GetCurrentLiveEvent()), "CrownRush", nullptr, [] { The<LiveEventManager>().SetTestEvents(LiveEvent::None); }},
    {"OnKRClicked", LOOK(The<LiveEventManager>().GetCurrentLiveEvent()), "KeyRush"},
    {"OnAddKeyClicked", LOOK(The<LiveEventManager>().GetKeysCollected()), "5"},
    {"TestWagerEvent", LOOK(The<WagerEventManager>().CanStartEvent()), "True"},
    {"MarkWagerLevelComplete", LOOK(The<WagerEventManager>().EventData->CurrentLevel)},
    {"UpdateWagerDate", LOOK((WagerEventManager::Now() - QivUnbiasedTime::Now()).TotalHours() > 23), "True"},
    {"OnClickTestFlowerHarvest", LOOK(The<FlowerHarvestManager>().CanStartEvent()), "True", nullptr, [] { The<FlowerHarvestManager>().saveData = nullptr; }},
    {"OnClickFlowerHarvestDecreaseCoins", LOOK(The<FlowerHarvestManager>().WholeCoins()), "4900", nullptr, [] { The<FlowerHarvestManager>().StartEvent(); }},
    {"AddCoinsInCoinBonanza", LOOK(The<CoinBonanzaManager>().TotalCoinsCollected), nullptr, nullptr, [] { The<CoinBonanzaManager>().ShowEventStartPopUp(); }},
    {"SetCurrentEventKeyRush", LOOK(The<LiveEventManager>().GetKeysCollected()), "0"},
    {"CupidIslandEventOnOff", LOOK(The<CupidIslandManager>().CanStartEvent()), "True"},
    {"EndlessTreasure_Start", LOOK(The<EndlessTreasureManager>().CanShowEventStartPopUp()), "True"},
    {"SantaWorkshopAddBalls", LOOK(The<SantaWorkshopManager>().TotalSnowBallsCollected()), "10"},
    {"OnCompleteQuestClicked", LOOK(IsQuestDone()), "True"},
    {"OnRefreshQuestClicked", LOOK(IsQuestDone()), "False"},
    {"OnClickLoveTaleTestMode", LOOK(*EnhancedDebugTool::makeLoveTaleEasyForTesters), "True"},
    {"OnClickLoveTaleClear", LOOK(bool{EnhancedDebugTool::LoveTaleTesterKey}), "False"},
    {"AddGoldPinDirect", LOOK(GoldPins()), "1", "61"},
    {"OnClickDirectGoldPin", LOOK(GoldPins()), "2"},
    {"OnPassUnlimitedPins", LOOK(The<TundrelPassManager>().GetFirstPinsCollectedForCurrentTier()), "100"},
    {"PassFinishEvent", LOOK(The<TundrelPassManager>().playerProgress->IsFreePassEndNotified), "True"},
    {"OnAddDayClicked", LOOK(*EnhancedDebugTool::localDay), "1"},
    {"OnTestTundrelPassClicked", LOOK((The<TundrelPassManager>().Now() - DateTime::Now()).TotalHours() > 23), "True"},
    {"OnClickAdventureSupplies", LOOK(The<AdventureSuppliesManager>().IsTestActive), "True"},
    {"EnableClanTesting", LOOK(ClanConstants::IsClanTestOn()), "True"},
    {"OnTestDbClicked", LOOK(*EnhancedDebugTool::USE_TEST_DB), "True"},
    {"OnTestTourneyClicked", LOOK(IsLogged("Test tourney enableTrue")), "True"},
    {"OnLTUTKeepClicked", LOOK(EnhancedDebugTool::IsDeviceTimeOn()), "True"},
    {"OnLTUTClicked", LOOK(bool{EnhancedDebugTool::KeepLTUTAfterRestart}), "False"},
    {"OnDayDifferenceClicked", LOOK(AppConfig::GetCrownType()), "BRONZE", nullptr, [] { EnhancedDebugTool::days = 90; }},
    {"OnUniqueDaysClicked", LOOK(*EnhancedDebugTool::uniqueDays), "4", "4"},
    {"OnClickSetUniqueDays", LOOK(The<LocalAnalytics>().LocalData()->NumUniqueDays), "14", "14"},
    {"NextTheme", LOOK(The<SeasonalPackManager>().IsChristmas()), "True"},
    {"SetTestTheme", LOOK(The<SeasonalPackManager>().IsChristmas()), "False"},
    {"OnClickCheckResources", LOOK(IsLogged("SpiderPrefab")), "True"},
    {"OnSpeedUPClicked", LOOK(The<TimeScalor>().IstimeScalingEnable)},
    {"OnSwitchModeClicked", LOOK(The<QivSetting>().userSetting->tapToShoot)},
    {"OnNativeRateClicked", LOOK((CallsOf<RatingPrompt, LocalRatingPrompt>("OpenStorePage"))), "1"},
    {"OnContactUsClicked", LOOK((CallsOf<MailComposer, LocalMailComposer>("SendMail"))), "1"},
    {"SetAnalyticsEnable", LOOK(IsLogged("Analytics enabled : True")), "True"},
    {"OnNotificationTestClicked", LOOK(IsLogged("demo santa message") && IsLogged("demo wager message")), "True"},
    {"ClickInventory", Pushed},
    {"ClickChest", Pushed},
    {"ClickChallenge", Pushed},
    {"TestSingualrIap", LOOK((CallsOf<Attribution, LocalAttribution>("ReportPurchase"))), "1"},
    {"TestSingualarAd", LOOK((CallsOf<Attribution, LocalAttribution>("ReportAdRevenue")))},
    {"TestAds", LOOK(IsLogged("Test Ads:")), "True"},
    {"ShowMediationTestSuite", LOOK(IsLogged("Ad Inspector Error : ")), "True"},
    {"OpenAdInspector", LOOK(AdInspections()), "3"},
    {"OnClickedChurnReward", LOOK(IsUp<QivDialogUI>()), "True"},
    {"LoveTaleInfoPopUP", LOOK(IsUp("LoveTaleInfo")), "True"},
    {"ShowSubscriptionPopup", LOOK(IsUp("SubscriptionPassBuyPopup")), "True"},
    {"ShowRoyalityPassPopup", LOOK(IsUp("RoyaltyPassBuyPopup")), "True"},
    {"OnClickRoyalPack", LOOK(IsUp("RoyalPackPopup")), "True"},
    {"OnClickLocalize", LOOK(IsUp<LanguageUIContent>()), "True"},
    {"OnClickedDragon", LOOK(IsUp<UnlockUI>()), "True"},
    {"RateMe", LOOK(IsUp<RateDialogUI>()), "True"},
    {"OnClickShowAdPopUP", LOOK(IsUp<ShowAdsRequestUI>()), "True"},
    {"ShowCrossPromo", LOOK(IsUp<CrossPromoUI>()), "True", nullptr, [] { The<AppInstallChecker>().canPromote = {MakeShared<PromoApp>()}; }},
    {"OnOpenConsoleClicked", LOOK(IsUp<LogConsole>()), "True"},
    {"OnUnlockAllClicked", LOOK(LevelPlayerPrefs::GetMaxUnlockedLevel()), "75060"},
    {"OnClickLockAllLevel", LOOK(LevelPlayerPrefs::GetMaxUnlockedLevel()), "1"},
};

// Needs a running level, as rows read GameplayController. The ball count carries from row to row:
// set to 3, up to 8, down to 3, then OnMinus5BallsClicked stops at 1 instead of going to -2. The
// closing row relies on that 1, since it asks whether a reload brings the count above 1 and must
// read False first.
const std::vector<KeyEffect> inALevel = {
    {"OnPlusBallsClicked", LOOK(The<GameplayController>().remainBubbleShoot), "8", nullptr, [] { The<GameplayController>().remainBubbleShoot = 3; }},
    {"OnClickDecreseMoves", LOOK(The<GameplayController>().remainBubbleShoot), "3"},
    {"OnMinus5BallsClicked", LOOK(The<GameplayController>().remainBubbleShoot), "1"},
    {"LogRemainingBubbles", LOOK(IsLogged("Bubble")), "True"},
    {"OnGratificationClicked", LOOK(IsUp("Encouragement")), "True"},
    {"OnClickAlwaysThreeStar", LOOK(The<GameplayController>().GetStar()), "3"},
    {"ReloadCurrentScene", LOOK(The<GameplayController>().remainBubbleShoot > 1), "True"},
};
// clang-format on

// Switches that only show once their reader's own moment has come, or that nothing reads.
const List<std::string> plainSwitches = {"UpdateLevelConfigVariant",
                                         "FastLoadBubble",
                                         "UpdateShopCoinIAP",
                                         "OnRMClicked",
                                         "OnAddStarClicked",
                                         "OnDisablePremiumClicked",
                                         "ThreeInOneOfferResurfaceForTester",
                                         "TestRace",
                                         "ToggleForceclosePopups",
                                         "CheckCaching"};

// Keys such as restarts and level endings, which do not fit a row. Being listed here satisfies the
// last test but checks nothing, so a key added here needs a test elsewhere, as OnClickWinLevel has
// below and FreshRestart has in ConsoleTest.
const List<std::string> withTestsOfTheirOwn = {
    "OnUnlockTillClicked", "OnFinishLevelClicked", "OnFailLevelClicked", "OnClickWinLevel",
    "RestartGame",         "FreshRestart",         "ResetData"};

// Starts each test on the map as a tester. Both bases have a member called Run, and the one in
// testing::Test is private, so the using-declaration selects Tester's; without it the call in the
// constructor would be ambiguous.
class ConsoleKeysTest : public testing::Test, public Tester {
 protected:
  using Tester::Run;

  ConsoleKeysTest() {
    // A fixed date keeps rows about events and sales from depending on the day the tests run.
    SetDate(DateTime(2031, 5, 31, 12, 0, 0));
    BecomeTester();
    OpenMap(300);
    Run(3);
    Cover::AnswerBy([](const Cover&) { return 0; });
    Tap("OpenConsole");
    Tap("CloseConsole");
  }

  // Raises the button's event directly rather than tapping, because the constructor has closed the
  // console again.
  void Click(const std::string& key) { Get<Button>(key)->onClick.Raise(); }

  // The checks are EXPECTs, so a failed one does not stop the table, though rows that build on it
  // may then fail too.
  void Try(const KeyEffect& effect) {
    SCOPED_TRACE(effect.key);
    // Comes before the reading below; otherwise the change made by prepare would itself be taken
    // for the key's effect.
    if (effect.prepare) effect.prepare();
    // Two const char* cannot be joined with +, so one side is made a std::string: AddCoin gives
    // AddCoinField.
    if (effect.typed) Get<InputField>(effect.key + std::string("Field"))->SetText(effect.typed);
    ReadLog();
    const std::string before = effect.look();
    Click(effect.key);
    // A key may act over several steps. Waiting ends at the first change, so becomes must be the
    // first new value, not the end of a count that climbs in stages. A key that acts at once costs
    // no step here, and one that does nothing is given up after 300.
    for (int step = 0; step < 300 && effect.look() == before; step++) Step();
    // Checked even when becomes is given, so a row cannot pass just because the state was already
    // as wanted.
    EXPECT_NE(effect.look(), before);
    if (effect.becomes) EXPECT_EQ(effect.look(), effect.becomes);
    Step(3);
    // A key may have started a scene load, and the next row must not click into it.
    RunUntil([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });
    // Fails on kinds from Error upwards in the order of LogKind. Lines starting with Ad Inspector
    // are let through because the ShowMediationTestSuite row expects such an error.
    for (const Log::Line& line : Log::Lines()) {
      EXPECT_TRUE(line.kind < LogKind::Error || line.text.starts_with("Ad Inspector")) << line.text;
    }
  }
};

TEST_F(ConsoleKeysTest, EachDoesItsWorkOnTheMap) {
  // An example of the chain: OnKRClicked leaves the KeyRush event, OnAddKeyClicked then brings its
  // keys to 5, and SetCurrentEventKeyRush later expects them back at 0.
  for (const KeyEffect& effect : onTheMap) Try(effect);
}

TEST_F(ConsoleKeysTest, EachDoesItsWorkInALevel) {
  EnterLevel(83);
  for (const KeyEffect& effect : inALevel) Try(effect);
}

TEST_F(ConsoleKeysTest, ALevelOfTheLoveTaleIsWonOnlyThere) {
  const auto tale = LoveTaleHandler::Instance();
  tale->loveTaleEventData = MakeShared<LoveTaleModel>();
  // The win key is clicked twice on the map with no step between, so the count must change within
  // the click itself. What differs is the request flag: 0 cleared levels without it, 1 with it.
  Click("OnClickWinLevel");
  EXPECT_EQ(tale->GetClearedLevelseCount(), 0);
  tale->SetMapRequest(true);
  Click("OnClickWinLevel");
  EXPECT_EQ(tale->GetClearedLevelseCount(), 1);
}

TEST_F(ConsoleKeysTest, SwitchesShowTheirStateAndNoKeyIsLeftUntried) {
  for (const std::string& key : plainSwitches) {
    // Each switch has to start off: the first click must show True and the second False, which
    // also leaves it off for the keys that follow.
    for (const char* state : {"True", "False"}) {
      Click(key);
      // Reads the state off the end of the key's own label, searching inactive objects too because
      // the console is closed.
      EXPECT_TRUE(Find(key)->GetBelow<AnyText>(Search::InactiveToo)->text.ends_with(state)) << key;
    }
  }
  List<std::string> tried = withTestsOfTheirOwn;
  for (const std::string& key : plainSwitches) tried.push_back(key);
  // Pointers, so the loop visits both tables without copying them.
  for (const auto* effects : {&onTheMap, &inALevel}) {
    for (const KeyEffect& effect : *effects) tried.push_back(effect.key);
  }
  for (const ConsoleSection& section : ConsoleSection::All()) {
    // Works in one direction: a console action missing from the lists fails, while a listed name
    // the console no longer has goes unnoticed at this point.
    for (const ConsoleAction& action : section.actions) EXPECT_TRUE(tried.Contains(action.KeyName())) << action.name;
  }
}

}  // namespace

#undef LOOK
