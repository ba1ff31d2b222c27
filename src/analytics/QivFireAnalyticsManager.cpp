/*
 * Keeps the player's properties current and remembers which goals were sent. Init loads the goal
 * list, subscribes to language, configuration, connection and login signals, and waits a while for
 * the advertising id; all of these lead to SetFirebaseUserProperties, which decides about
 * collection first. Goals are checked against alreadyAchieved and saved after each new one. Work
 * that must not be lost before the suite is ready goes through OnceFirebaseReady.
 */
#include "analytics/QivFireAnalyticsManager.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "backend/Qivas.h"
#include "backend/QivasLogin.h"
#include "config/ConfigDownloader.h"
#include "core/QivFire.h"
#include "core/device/QivIdentifiers.h"
#include "core/storage/QivJsonConvert.h"
#include "devtools/EnhancedDebugTool.h"
#include "engine/culture/Culture.h"
#include "engine/picture/Screen.h"
#include "engine/world/Time.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "social/network/SPFacebook.h"
#include "text/TextStrings.h"

namespace {

constexpr double longestIdWait = 7;  // seconds

// Empty means not known yet. Skipping it keeps an earlier value from being replaced by nothing.
void SetProperty(const char* name, const std::string& value) {
  if (!value.empty()) QivFirebaseAnalytics::SetUserProperty(name, value);
}

}  // namespace

void QivFireAnalyticsManager::Init() {
  QivSingleton::Init();
  // The list is loaded on the first Init only; a later one would otherwise replace the goals held
  // in memory.
  if (!std::exchange(isInited, true)) {
    alreadyAchieved = QivJsonConvert::DeserializePlayerPrefs<List<std::string>>(PP_KEY);
  }
  // Removing before adding keeps a repeated Init from registering the handlers twice.
  Unsubscribe();
  Subscribe();
  StartTask(WaitForAdvertisingId());
}

void QivFireAnalyticsManager::AppIsQuiting() {
  QivSingleton::AppIsQuiting();
  Unsubscribe();
}

// Each Add here needs its Remove in Unsubscribe, with the same target and method. Facebook's login
// has a handler of its own because it also logs an event.
void QivFireAnalyticsManager::Subscribe() {
  TextStrings::LanguageChanged->Add(this, &QivFireAnalyticsManager::SetFirebaseUserProperties);
  ConfigDownloader::ConfigUpdated->Add(this, &QivFireAnalyticsManager::SetFirebaseUserProperties);
  Qivas::OnConnected->Add(this, &QivFireAnalyticsManager::SetFirebaseUserProperties);
  SocialLoginManager::OnPlayGamesLogin->Add(this, &QivFireAnalyticsManager::SetFirebaseUserProperties);
  SocialLoginManager::OnGameCenterLogin->Add(this, &QivFireAnalyticsManager::SetFirebaseUserProperties);
  FacebookManager::OnLogin->Add(this, &QivFireAnalyticsManager::OnFbLogin);
}

void QivFireAnalyticsManager::Unsubscribe() {
  TextStrings::LanguageChanged->Remove(this, &QivFireAnalyticsManager::SetFirebaseUserProperties);
  ConfigDownloader::ConfigUpdated->Remove(this, &QivFireAnalyticsManager::SetFirebaseUserProperties);
  Qivas::OnConnected->Remove(this, &QivFireAnalyticsManager::SetFirebaseUserProperties);
  SocialLoginManager::OnPlayGamesLogin->Remove(this, &QivFireAnalyticsManager::SetFirebaseUserProperties);
  SocialLoginManager::OnGameCenterLogin->Remove(this, &QivFireAnalyticsManager::SetFirebaseUserProperties);
  FacebookManager::OnLogin->Remove(this, &QivFireAnalyticsManager::OnFbLogin);
}

void QivFireAnalyticsManager::Save() { QivJsonConvert::SerializeObscuredPrefs(PP_KEY, alreadyAchieved); }

void QivFireAnalyticsManager::RefreshPause() {
  QivSingleton::RefreshPause();
  QivFirebaseAnalytics::Log("app_open");
}

// The id comes a little after the start, or not at all.
Task<> QivFireAnalyticsManager::WaitForAdvertisingId() {
  const double start = Time::Real();
  // An id that comes after 2 seconds ends the wait there; without one it ends at 7, and the
  // properties are set with what is known.
  co_await Until([start] { return QivIdentifiers::Instance()->HasAdvId() || Time::Real() - start >= longestIdWait; });
  SetFirebaseUserProperties();
}

// Each call starts a waiting task of its own, with no time limit.
void QivFireAnalyticsManager::OnceFirebaseReady(const Action<>& action) { StartTask(RunOnceReady(action)); }

// The action is taken by value because the coroutine outlives the call that started it; a
// reference could dangle after the first wait.
Task<> QivFireAnalyticsManager::RunOnceReady(Action<> action) {
  co_await Until(&QivFire::IsReady);
  action();
}

// Readiness is checked before the goal is marked, so a goal reached too early stays open for
// another try. Testers neither send nor mark anything.
void QivFireAnalyticsManager::SendUniqueGoal(const std::string& goal) {
  if (!QivFire::IsReady() || HasAlreadySent(goal) || IsTester()) return;
  alreadyAchieved.push_back(goal);
  QivFirebaseAnalytics::SendGoalHit(goal);
  Save();
}

// Shares the list with the form above, so a goal sent through either one blocks the other.
void QivFireAnalyticsManager::SendUniqueGoal(const std::string& goal, double value) {
  if (HasAlreadySent(goal) || IsTester()) return;
  alreadyAchieved.push_back(goal);
  QivFirebaseAnalytics::SendGoalHit(goal, value);
  Save();
}

bool QivFireAnalyticsManager::IsTester() { return ConfigDownloader::IsTester(); }

// Runs with every refresh of the properties, because a new configuration can change who is a
// tester. A tester's device collects only while the debug tool's switch is on.
void QivFireAnalyticsManager::SetTester() {
  QivFirebaseAnalytics::SetAutoCollection(!IsTester() || EnhancedDebugTool::IsAnalyticsEnableForTester);
}

void QivFireAnalyticsManager::SetFirebaseUserProperties() {
  SetTester();
  SetProperty("adv_id", QivIdentifiers::Instance()->QivAdvertiserId());
  SetProperty("device_id", QivIdentifiers::DeviceId());
  // The backend ids are read only when Qivas exists already.
  if (Qivas::HasInstance()) {
    SetProperty("qivas_id", QivasLogin::Instance()->CognitoId());
    SetProperty("fire_auth_id", Qivas::FireAuthId());
  }
  SetProperty("game_service_id", SocialLoginManager::SignedInPlayGamesId());
  if (const auto user = SPFacebook::LoggedInUser()) SetProperty("fb_id", user->Id);
  if (TextStrings::HasInstance()) SetProperty("game_language", TextStrings::Instance()->LanguageValue());
  if (std::exchange(oneTimeSetProperty, true)) return;
  const int width = Screen::Width();
  const int height = Screen::Height();
  QivFirebaseAnalytics::SetUserProperty("screen_resolution", Format("{0}x{1}", width, height));
  // Height over width, with the cast preventing integer division: 2400 by 1080 gives about 2.22
  // instead of 2.
  QivFirebaseAnalytics::SetUserProperty("aspect_ratio",
                                        Culture::Device().Text(static_cast<float>(height) / width, "n2"));
}

// Waits for the suite, since both the event and the properties would be dropped before that.
void QivFireAnalyticsManager::OnFbLogin() {
  OnceFirebaseReady([self = Ref<QivFireAnalyticsManager>(this)] {
    QivFirebaseAnalytics::Log("login");
    self->SetFirebaseUserProperties();
  });
}

bool QivFireAnalyticsManager::NeedUpdate(const std::string& oldValue, const std::string& newValue) {
  return !newValue.empty() && newValue != oldValue;
}
