/*
 * Builds three lists of entries for the testers' console: data and restarts, screens and settings,
 * and outside services. Each entry ties a name and a caption to a handler that takes a
 * ConsoleInput, and some add a function that gives the current state as text. The handlers work on
 * managers reached through their singletons, and several of them do nothing when the object they
 * need is absent. The wipe and the restart are linked by the CanSave flag: once ResetData has
 * lowered it, Restart asks for a restart of the whole app and no longer loads the preloader scene.
 */
#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/SingularSdkManager.h"
#include "analytics/notifications/LocalNotifications.h"
#include "analytics/notifications/QivFirePushNotification.h"
#include "config/AppConfig.h"
#include "config/LevelPlayerPrefs.h"
#include "core/Constants.h"
#include "core/QivFire.h"
#include "core/helpers/QivRandom.h"
#include "core/net/DownloadImage.h"
#include "core/storage/QivSetting.h"
#include "core/time/TimeScalor.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/console/ConsoleAction.h"
#include "devtools/console/ConsoleWindow.h"
#include "economy/shop/SeasonalPackManager.h"
#include "engine/app/App.h"
#include "engine/assets/Resources.h"
#include "engine/culture/Culture.h"
#include "engine/world/Time.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/arrival/UnlockUI.h"
#include "monetization/ads/AdvManager.h"
#include "monetization/crosspromo/CrossPromoUI.h"
#include "play/gameplay/GameplayController.h"
#include "popups/PopupCanvas.h"
#include "services/Services.h"
#include "services/ads/Ads.h"
#include "services/rating/RatingPrompt.h"
#include "settings/LanguagePopup.h"
#include "social/ContactUsButton.h"
#include "social/RateDialog.h"

namespace {

// Living managers would write their old state back, so nothing is kept until the next start.
void ResetData(ConsoleInput&) {
  Preferences::Wipe();
  *QivSingletonBase::CanSave = false;
}

// The switches and the shifted clock stay as they are, so that the start can be seen under them. After a wipe the
// managers must go too, and so must a love tale, which the title knows nothing of.
void Restart(ConsoleInput&) {
  // A plain restart needs saving to be still on and no love tale running. After a tap on Wipe,
  // CanSave is false, so this line returns and the preloader is not loaded.
  if (!*QivSingletonBase::CanSave || LoveTaleHandler::IsLoveTaleEventInProgress()) return App::AskToRestart();
  AdvManager::Instance()->HideBanner();
  Scenes::Load(Constants::Levels::PRELOADER);
}

// A level that is over has its own ways on, and its screens would stay over the new one.
void ReloadScene(ConsoleInput&) {
  if (!MapGameSceneTransitioner::HasInstance()) return;
  const auto scenes = MapGameSceneTransitioner::Instance();
  // The mode is tested first, so gameEnded counts only inside a level. On the map the reload goes
  // ahead whatever the controller last recorded.
  if (scenes->IsGameModeOn() && GameplayController::Instance()->gameEnded) return;
  scenes->ReloadCurrentSceneForTesting();
}

// Clears the downloaded images, then the preferences through ResetData, then the level
// preferences, and only then asks for the restart. ResetData has also turned saving off by that
// point. The input is handed on just because ResetData has the signature of a handler.
void StartFresh(ConsoleInput& input) {
  QivLog::Warn(Format("[Time]: {0} ------- Editor: STARTING -------", static_cast<float>(Time::Real())));
  QivLog::Error("------- Editor: CLEAN -------");
  DownloadImage::Instance()->Clear();
  ResetData(input);
  LevelPlayerPrefs::ResetDataForDebugTool();
  Log::Message("delete save data");
  App::AskToRestart();
}

// With all three flags down, the next tap on the theme key begins the round again at Xmas.
void EndTestTheme(ConsoleInput&) {
  AppConfig::TEST_XMAS = AppConfig::TEST_VALENTINE = AppConfig::TEST_HALLOWEEN = false;
}

// Goes round Xmas, Valentine, Halloween and Regular. The flags decide what comes next, not the
// stored name: with TEST_VALENTINE up, the name becomes Halloween and only TEST_HALLOWEEN is left
// up.
void NextTestTheme(ConsoleInput&) {
  // A reference, so the assignment below also changes the name that the key shows as its state.
  std::string& theme = EnhancedDebugTool::Instance()->currentTheme;
  theme = AppConfig::TEST_XMAS        ? "Valentine"
          : AppConfig::TEST_VALENTINE ? "Halloween"
          : AppConfig::TEST_HALLOWEEN ? "Regular"
                                      : "Xmas";
  // Each flag is set from the new name, so at most one is up. Regular matches none of the three
  // and clears them all.
  AppConfig::TEST_XMAS = theme == "Xmas";
  AppConfig::TEST_VALENTINE = theme == "Valentine";
  AppConfig::TEST_HALLOWEEN = theme == "Halloween";
  // Raised last, so that listeners find the new flags already in place.
  SeasonalPackManager::onThemeChange->Raise();
}

void LogResources(ConsoleInput&) {
  for (const auto& found : Resources::GetAll<GameObject>("")) Log::Message(found->Name());
}

// Turning the scaling off first puts the speed back to 1, while the flag is still up. Turning it
// on only raises the flag and leaves the speed as it was.
void FlipSpeedUp(ConsoleInput&) {
  const auto scaler = TimeScalor::Instance();
  if (scaler->IstimeScalingEnable) scaler->SetAnimationSpeed(1);
  scaler->IstimeScalingEnable = !scaler->IstimeScalingEnable;
}

// The settings object is reached only once a user setting exists; before that the tap changes
// nothing. The exclusive or with true turns the flag over.
void FlipAiming(ConsoleInput&) {
  if (QivSetting::HasUserSetting()) QivSetting::Instance()->userSetting->tapToShoot ^= true;
}

// Picks one of the five listed themes at random. The theme is captured by value, so it stays valid
// even if the popup is handed over after this function has returned.
void ShowSomeDragon(ConsoleInput&) {
  const EnemyTheme dragon = QivRandom::pickRandom(EnemyTheme::Minion_First, EnemyTheme::Minion_Second,
                                                  EnemyTheme::MiniBoss, EnemyTheme::Boss, EnemyTheme::Giant);
  Log::Message("Unlocking Dragon: " + EnumName(dragon));
  PopupCanvas::Instance()->ShowUnlockUI([dragon](Ref<UnlockUI> popup) { popup->UnlockDragonTheme(dragon, false); });
}

// The popup is shown by an object of the loaded scene. When none is found there, the tap does
// nothing.
void ShowAdsRequest(ConsoleInput&) {
  if (const auto map = Scenes::FindFirst<ShowAdPopup>())
    map->ShowAdsRequestPopup(ShowAdsRequestUI::Origin::WelcomePopup);
}

// The search takes in inactive objects, because the log may still be switched off when it is asked
// for. The console window is closed afterwards and leaves the view to the log.
void ShowLog(ConsoleInput&) {
  const auto console = EnhancedDebugTool::Instance();
  console->gameObject->GetBelow<LogConsole>(Search::InactiveToo)->gameObject->SetActive(true);
  console->CloseDebugWindow();
}

// The flag and the collection setting change together. Until QivFire is ready neither moves, so
// the state on the key does not run ahead of the real setting.
void FlipAnalytics(ConsoleInput&) {
  if (!QivFire::IsReady()) return;
  EnhancedDebugTool::IsAnalyticsEnableForTester = !EnhancedDebugTool::IsAnalyticsEnableForTester;
  QivFirebaseAnalytics::SetAutoCollection(EnhancedDebugTool::IsAnalyticsEnableForTester);
}

// Plans the whole set in one tap. The two constants hold the same number but are not
// interchangeable: one is a delay, the other is the level handed to the minion, mini boss and boss
// notifications.
void PlanEveryNotification(ConsoleInput&) {
  constexpr int seconds = 30, level = 30;
  const auto phone = LocalNotifications::Instance();
  phone->ScheduleFullLife(seconds, {});
  phone->ScheduleSpinWheel(seconds, {});
  phone->ScheduleMinionNotification(level, {});
  phone->ScheduleMiniBossNotification(level, {});
  phone->ScheduleBossNotification(level, {});
  phone->ScheduleRaceStart(seconds, {});
  phone->ScheduleRaceHalfWay(seconds, {});
  phone->ScheduleDummyMissYouNotification();
  phone->ScheduleTourneyStart(seconds, {});
  phone->ScheduleTourneyEndWarning(seconds, {});
  phone->ScheduleTourneyEnd(seconds, {});
  phone->ScheduleCrownRushOnGoing(seconds, {});
  phone->ScheduleCrownRushEnd(seconds, {});
  phone->ScheduleSantaWorkshop("demo santa message", seconds, {});
  phone->SchedulePiggyBank(seconds, {});
  phone->ScheduleCoinBonanza(seconds, {});
  phone->ScheduleWager(seconds, "demo wager message", {});
  phone->ScheduleTundrelPass(seconds, {});
  phone->ScheduleFreeGiftNotification(seconds, {});
}

// The method to call is a template argument, so each gift key gets a function of its own with the
// plain handler signature. A reward left from an earlier push is cleared before the new one is
// made.
template <void (QivFirePushNotification::*push)()>
void PushReward(ConsoleInput&) {
  if (!QivFirePushNotification::HasInstance()) return;
  QivFirePushNotification::Instance()->ClearReward();
  ((*QivFirePushNotification::Instance()).*push)();
}

// No purchase is started here, so this exercises the reporting alone.
void ReportTestPurchase(ConsoleInput&) {
  SingularSdkManager::Instance()->ReportIAP("TestProductId", "TestPRoductName", "TestPurchaseSource", 0.1, 1, false);
}

void ReportTestAd(ConsoleInput&) {
  SingularSdkManager::Instance()->ReportAdPaid("Test", "TestNetwork", "Testing", 0.1, "TestPrecision", "Test");
}

// The three ad keys open the same inspector and differ only in the function that receives its
// error text.
template <void (*tell)(const std::string& error)>
void InspectAds(ConsoleInput&) {
  Service<Ads>::Get()->OpenInspector(tell);
}

void TellAdsTest(const std::string& error) { Log::Message("Test Ads:" + error); }
void TellMediationTest(const std::string& error) { QivLog::Error("Ad Inspector Error : " + error); }

// Stays silent on an empty text, while the two functions above log whatever they are given.
void TellInspectorError(const std::string& error) {
  if (!error.empty()) QivLog::Error("Ad inspector " + error);
}

}  // namespace

// A shortcut outside the window asks for an action by its name, so renaming an entry cuts off the
// shortcuts that still use the old text. Entries go by position as name, caption, effect and
// state; those that skip a field name their fields instead.
std::vector<ConsoleAction> DataActions() {
  using Switcher = MapGameSceneTransitioner;
  return {
      {"ReloadMapScene", "Reload the map", IfThere<Switcher, &Switcher::ReloadMapSceneForTesting>},
      {"ReloadCurrentScene", "Reload this scene", ReloadScene},
      {.name = "RestartGame", .caption = "Restart", .effect = Restart, .alias = "OnRestartClicked"},
      {.name = "FreshRestart", .caption = "Wipe and restart", .effect = StartFresh, .alias = "FreshStart"},
      {"ResetData", "Wipe", ResetData},
      {"OnClickCheckResources", "Log resources", LogResources},
      {"NextTheme", "Theme:\n", NextTestTheme, [] { return EnhancedDebugTool::Instance()->currentTheme; }},
      {"SetTestTheme", "No test theme", EndTestTheme},
  };
}

// ConsoleSwitch is given the flag itself and OwnConsoleSwitch the address of a member, so an entry
// cannot be moved from one to the other by changing the word alone.
std::vector<ConsoleAction> ScreenActions() {
  return {
      {.name = "OnSpeedUPClicked", .caption = "Flip the speed-up", .effect = FlipSpeedUp, .alias = "OnClickSpeedUP"},
      {.name = "OnSwitchModeClicked", .caption = "Switch aiming", .effect = FlipAiming, .alias = "OnClickSwitchMode"},
      OwnConsoleSwitch<&EnhancedDebugTool::ForceClosePopups>("ToggleForceclosePopups", "Fast Close Popups: "),
      ConsoleSwitch<EnhancedDebugTool::CanCheckCaching>("CheckCaching", "Caching: "),
      {"OnClickLocalize", "Language", IfThere<LanguagePopup, &LanguagePopup::Show>},
      {"OnOpenConsoleClicked", "Show the log", ShowLog},
      {"OnClickedDragon", "Unlock an enemy", ShowSomeDragon},
      {"RateMe", "Rating popup", IfThere<RateDialog, &RateDialog::Prompt>},
      {"OnClickShowAdPopUP", "Ads request", ShowAdsRequest},
      {.name = "ShowCrossPromo",
       .caption = "Another game",
       .effect = [](ConsoleInput&) { CrossPromoUI::ShowNextApp(); },
       .alias = "OnClickCrossPromo"},
  };
}

// The push keys and the ad keys are each made from one template, so a further variant needs
// another template argument and not a new handler.
std::vector<ConsoleAction> ServiceActions() {
  using Push = QivFirePushNotification;
  return {
      {"OnNativeRateClicked", "Rate in the store",
       [](ConsoleInput&) { Service<RatingPrompt>::Get()->OpenStorePage(); }},
      {"OnContactUsClicked", "Mail to support", [](ConsoleInput&) { ContactUsButton::SendMailForTester(); }},
      {"SetAnalyticsEnable", "Analytics Available ", FlipAnalytics,
       ShowFlag<EnhancedDebugTool::IsAnalyticsEnableForTester>},
      {"OnNotificationTestClicked", "All notifications", PlanEveryNotification},
      {"ClickInventory", "Push gifts", PushReward<&Push::TestInventory>},
      {"ClickChest", "Push a chest", PushReward<&Push::TestChest>},
      {"ClickChallenge", "Push a challenge", PushReward<&Push::TestChallenge>},
      {"TestSingualrIap", "Report a purchase", ReportTestPurchase},
      {"TestSingualarAd", "Report an ad", ReportTestAd},
      {"TestAds", "Test ads", InspectAds<TellAdsTest>},
      {"ShowMediationTestSuite", "Mediation test", InspectAds<TellMediationTest>},
      {"OpenAdInspector", "Ad inspector", InspectAds<TellInspectorError>},
  };
}
