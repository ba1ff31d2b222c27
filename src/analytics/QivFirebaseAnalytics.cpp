/*
 * Holds the gate that events, user properties and the user id pass on their way to the collector,
 * and the parameters that events share. CanSend decides on each call, and what it refuses is not
 * queued. The Log with parameters adds level, scene, session counts and revenue as they are at
 * that moment, while newParameter keeps names and texts within their limits.
 */
#include "analytics/QivFirebaseAnalytics.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFireAnalyticsManager.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/QivFire.h"
#include "core/helpers/QivExtensions.h"
#include "devtools/CustomLog.h"
#include "devtools/QivTesterTool.h"
#include "engine/app/Platform.h"
#include "engine/base/Utf16.h"
#include "engine/culture/Culture.h"
#include "events/keyrush/LiveEventManager.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/wager/WagerEventManager.h"
#include "services/Services.h"

namespace {

using Analytics = QivFirebaseAnalytics;

bool CanSend() { return QivFire::IsReady() && Analytics::IsAnalyticsEnabled; }

// UTF-8 never has fewer bytes than a text has UTF-16 units, so that short texts need no counting.
bool IsLonger(const std::string& text, int length) {
  // The byte count is the cheap test. 60 letters of two bytes are 120 bytes, which passes it for a
  // limit of 99, but the real count of 60 then says the text fits.
  return text.size() > static_cast<size_t>(length) && Utf16::Length(text) > length;
}

// A long name is logged and cut, not refused, so names must differ within their first 40 units.
std::string CheckedName(const std::string& name) {
  if (!IsLonger(name, Analytics::MAX_PARAM_LENGTH)) return name;
  QivLog::Error("Invalid parameter name length: " + std::to_string(Utf16::Length(name)) + " for : " + name);
  return Utf16::Cut(name, 0, Analytics::MAX_PARAM_LENGTH);
}

void AddCommonParameters(Analytics::Parameters& parameters) {
  const Shared<LocalAnalytics::Data> data = LocalAnalytics::Instance()->LocalData();
  const PlatformProfile& profile = Platform::Profile();
  // Added after the event's own parameters. The counts are padded to five digits, 7 giving
  // "00007", so that as texts they sort in number order up to 99999.
  parameters.insert(parameters.end(),
                    {Analytics::newParameter("LevelName", QivExtensions::ToLevelString(Analytics::GetLevel())),
                     Analytics::newParameter("SceneName", Constants::Levels::GetActiveSceneName()),
                     {"DayCount", Format("{0:d5}", data->NumUniqueDays)},
                     {"SessionCount", Format("{0:d5}", data->SessionCount)},
                     {"GameType", Analytics::Game_Type()},
                     {"LiveEvent", LiveEventManager::GetLiveEventParameterNamesForAnalytics()},
                     Analytics::newParameter("QivBuildTime", profile.buildTime),
                     Analytics::newParameter("QivAppVersion", profile.appVersion),
                     {"QivPlatform", "A"},
                     {"AdRevenue", data->AdRevenue},
                     {"IapRevenue", data->IapRevenue},
                     {"TotalRevenue", data->AdRevenue + data->IapRevenue},
                     {"currency", "USD"}});
}

}  // namespace

void QivFirebaseAnalytics::Log(const Text& name) {
  if (CanSend()) Service<EventCollector>::Get()->LogEvent(name, {});
}

// The list is a copy, so adding to it leaves the caller's list alone. The gate comes first and
// spares a dropped event the lookups.
void QivFirebaseAnalytics::Log(const Text& name, Parameters parameters) {
  if (!CanSend()) return;
  AddCommonParameters(parameters);
  Service<EventCollector>::Get()->LogEvent(name, parameters);
}

// A long value is cut without a log entry, unlike a long name.
EventParameter QivFirebaseAnalytics::newParameter(const Text& name, const Text& value) {
  return {CheckedName(name), IsLonger(value, MAX_VALUE_LENGTH) ? Utf16::Cut(value, 0, MAX_VALUE_LENGTH) : value};
}

EventParameter QivFirebaseAnalytics::newParameter(const Text& name, int64_t value) {
  return {CheckedName(name), value};
}

EventParameter QivFirebaseAnalytics::newParameter(const Text& name, double value) { return {CheckedName(name), value}; }

void QivFirebaseAnalytics::SetUserProperty(const Text& name, const Text& value) {
  if (CanSend()) Service<EventCollector>::Get()->SetUserProperty(name, value);
}

void QivFirebaseAnalytics::SetUserId(const Text& id) {
  if (CanSend()) Service<EventCollector>::Get()->SetUserId(id);
}

// The flag and the collector change together once the suite is ready; until then the old setting
// stays.
void QivFirebaseAnalytics::SetAutoCollection(bool value) {
  QivFireAnalyticsManager::Instance()->OnceFirebaseReady([value] {
    IsAnalyticsEnabled = value;
    Service<EventCollector>::Get()->SetCollection(value);
    CustomLog::LogGreen("Analytics enabled : " + BoolText(value));
  });
}

int QivFirebaseAnalytics::GetLevel() {
  const int played = GlobalData::GetCurrentLevel();
  // Playing level 12 gives 12. Outside a game, or with a current level of 1 or less, the highest
  // unlocked level is given.
  return Constants::Levels::IsGame() && played > 1 ? played : UnlockManager::MaxLevelUnlocked();
}

int QivFirebaseAnalytics::GetMaxLevel() { return UnlockManager::HasInstance() ? UnlockManager::MaxLevelUnlocked() : 0; }

// A love tale in progress is tested first and wins over a wager level.
std::string QivFirebaseAnalytics::Game_Type() {
  if (LoveTaleHandler::IsLoveTaleEventInProgress()) return "LoveTale";
  return WagerEventManager::IsWagerLevel ? "Wager" : "Normal";
}

std::string QivFirebaseAnalytics::LevelSet() {
  if (QivTesterTool::IsTester()) return "Normal";
  // With the new set switched on, a highest unlocked level of 100 still gives "New_1_100" and 101
  // gives "Normal". Testers get "Normal" in either case.
  return QivFireConfig::NEW_SET_LEVELS() && UnlockManager::MaxLevelUnlocked() <= 100 ? "New_1_100" : "Normal";
}

void QivFirebaseAnalytics::SendGoalHit(const Text& goal) { Log("GOAL_" + goal); }

// Carries the common parameters, which the form without a value doesn't.
void QivFirebaseAnalytics::SendGoalHit(const Text& goal, double value) { Log("GOAL_" + goal, {{"value", value}}); }
