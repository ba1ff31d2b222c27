/*
 * Turns calls from screens, notifications, screen tests and error handling into named Firebase
 * events with a few text or number parameters. Nearly all of these methods only choose the event
 * name and the parameter names and hand both to Log; nothing is stored between calls. Three groups
 * share a path: local notifications go through LogNotification, push rewards mostly through
 * LogPushReward, which also writes to the game's log, and the screen tests through SetABTestWin.
 * The same parameter names, such as Name, Category and Source, are reused with different meanings,
 * so a value can only be read together with its event name.
 */
#include "analytics/QivFirebaseAnalytics.h"
#include "core/QivLog.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/culture/Culture.h"
#include "rewards/GiftReward.h"

// Events about screens, notifications, tests of new screens, and trouble.

namespace {

using Analytics = QivFirebaseAnalytics;

// Viewed and clicked notifications share one event and differ only in Result, so the two can be
// compared for the same message and language.
void LogNotification(const std::string& message, const std::string& language, const char* result) {
  Analytics::Log(
      "Notification",
      {Analytics::newParameter("Name", message), Analytics::newParameter("Type", language), {"Result", result}});
}

// The values go to the game's log, too.
void LogPushReward(Analytics::Parameters parameters) {
  // The log line has to be built before the parameters are moved into Log below, since they can't
  // be relied on afterwards. A challenge with 3 of 5 done adds "
  // PushNotificationChallengeCompleted=3 PushNotificationTarget=5
  // PushNotificationChallengeStatus=lose", among others.
  std::string line = "PushRewardedNotification";
  for (const auto& [name, value] : parameters) {
    line += " " + name + "=";
    // Only text and int64_t are handled; std::get throws std::bad_variant_access for a value of
    // another type, so a new kind of parameter needs its own case here.
    line += std::holds_alternative<std::string>(value) ? std::get<std::string>(value)
                                                       : std::to_string(std::get<int64_t>(value));
  }
  Analytics::Log("PushRewardedNotification", std::move(parameters));
  QivLog::Warn(line);
}

}  // namespace

void QivFirebaseAnalytics::SendButtonHit(const Text& buttonName, const Text& buttonCategory) {
  Log("Button", {newParameter("Name", buttonName), newParameter("Category", buttonCategory)});
}

void QivFirebaseAnalytics::SendPopupHit(const Text& category, const Text& name) {
  // The category is the event name itself here, so each category becomes an event of its own,
  // unlike in SendButtonHit, where it is a parameter.
  Log(category, {newParameter("Name", name)});
}

void QivFirebaseAnalytics::SendShareHit(const Text& category, const Text& itemId) {
  Log("Share", {newParameter("Name", itemId), newParameter("Category", category)});
}

void QivFirebaseAnalytics::SendScreenView(const Text& screenName) { Log("screen_view", {{"screen_name", screenName}}); }

void QivFirebaseAnalytics::LogUIViewed(const Text& popupName) {
  Log("UIViewed", {newParameter("UIName", popupName), {"Result", "Viewed"}});
}

void QivFirebaseAnalytics::LogInitialButtons(const Text& name, const Text& category, const Text& popup, const Text&) {
  Log("InitialButtons",
      {newParameter("Name", name), newParameter("Category", category), newParameter("PopupName", popup)});
}

void QivFirebaseAnalytics::LogSettingsButton(const Text& category, const Text& accessType) {
  Log("SettingsButton", {newParameter("Category", category), newParameter("AccessType", accessType)});
}

void QivFirebaseAnalytics::LogMenuLoadingTime(double seconds) {
  // The time is sent as text with two decimals, so 3.14159 seconds becomes "3.14".
  Log("MenuLoadingTime", {{"Result", Format("{0:f2}", seconds)}});
}

// These four events carry no parameters; that they were sent is the whole message.
void QivFirebaseAnalytics::LogFirstTimeMainMenuHit() { Log("MainMenuFirstTime"); }
void QivFirebaseAnalytics::LogConnectRewardRecieved() { Log("ConnectRewardRecieved"); }
void QivFirebaseAnalytics::LogRewardedAdLevel1() { Log("RewardedAdLevel1"); }
void QivFirebaseAnalytics::SendRateHit() { Log("rate_clicked"); }

void QivFirebaseAnalytics::SendLoginHit(const Text& platform) {
  // The platform is kept as a property of the user as well as being a parameter of this single
  // event.
  SetUserProperty("sign_up_method", platform);
  Log("sign_up", {newParameter("source_platform", platform)});
}

void QivFirebaseAnalytics::SetABTestViewed(const Text& test, const Text& candidate, const Text& type) {
  // The result is the third argument and the type the fourth. All four are texts, so the compiler
  // would not notice if they were swapped.
  SetABTestWin(test, candidate, "Viewed", type);
}

void QivFirebaseAnalytics::SetABTestWin(const Text& test, const Text& candidate, const Text& result, const Text& type) {
  Log("ABTest", {newParameter("Category", test), newParameter("Name", candidate), newParameter("Type", type),
                 newParameter("Result", result)});
}

void QivFirebaseAnalytics::SetABTestWinCompleted(const Text& test, const Text& candidate, const Text& type) {
  SetABTestWin(test, candidate, "WinCompleted", type);
}

void QivFirebaseAnalytics::SendLocalNotificationViewEvent(const Text& message, const Text& language) {
  LogNotification(message, language, "Viewed");
}

void QivFirebaseAnalytics::SendLocalNotificationClickEvent(const Text& message, const Text& language) {
  LogNotification(message, language, "Clicked");
}

void QivFirebaseAnalytics::LogNotificationPermission(const Text& result) {
  Log("NotificatonPermission", {newParameter("Result", result)});
}

void QivFirebaseAnalytics::SendPushRewardNotificationOpenHit(bool opened) {
  LogPushReward({{"PushNotificationOpened", BoolText(opened)}});
}

void QivFirebaseAnalytics::SendPushRewardNotificationChallengeAccepted(bool accepted) {
  LogPushReward({{"PushNotificationChallengeAccepted", BoolText(accepted)}});
}

void QivFirebaseAnalytics::SendedPushRewardNotification(const Text& notification) {
  LogPushReward({newParameter("PushNotificationReward", notification)});
}

// Reaching the target exactly is a win: 5 of 5 gives "win" and 4 of 5 gives "lose". A target of 0
// is won with nothing completed.
void QivFirebaseAnalytics::SendPushRewardNotificationChallengeEvent(const Text& challengeName, int completed,
                                                                    int target) {
  LogPushReward({newParameter("PushNotificationChallengeName", challengeName),
                 {"PushNotificationChallengeCompleted", completed},
                 {"PushNotificationTarget", target},
                 {"PushNotificationChallengeStatus", completed < target ? "lose" : "win"}});
}

void QivFirebaseAnalytics::SendPushNotificationRewardedHit(const Text& challengeName) {
  // The status is fixed to "win" because a reward implies it; unlike the challenge event, no
  // counts are sent.
  LogPushReward(
      {newParameter("PushNotificationChallengeName", challengeName), {"PushNotificationChallengeStatus", "win"}});
}

void QivFirebaseAnalytics::SendPushNotificationRewardCollected(const Dictionary<GiftType, int>& rewards) {
  Text list;
  for (const auto& [gift, count] : rewards) {
    // The separator is added only once the list has content, so two gifts read like "first X2,
    // second X1". With no rewards the event still goes out, with an empty text.
    list += (list.empty() ? "" : ", ") + EnumName(gift) + " X" + std::to_string(count);
  }
  Log("push_reward_accepted", {{"Rewards", list}});
}

void QivFirebaseAnalytics::SendLowMemoryHit(const Text& deviceTime, const Text& adNetwork) {
  Log("LowMemory", {newParameter("DeviceTime", deviceTime),
                    newParameter("ServerTime", QivUnbiasedTime::Now().ToText()),
                    {"Category", QivUnbiasedTime::IsNetworkTimeUpdated() ? "ServerTime" : "LocalTime"},
                    newParameter("Source", adNetwork)});
}

// The number of arguments picks between the two overloads. Both send LowMemory, but Category holds
// the last event here and the kind of clock in the other one.
void QivFirebaseAnalytics::SendLowMemoryHit(const Text& lastEvent, const Text& sceneName, const Text& adNetwork) {
  Log("LowMemory",
      {newParameter("Category", lastEvent), newParameter("Name", sceneName), newParameter("Source", adNetwork)});
}

void QivFirebaseAnalytics::SendLogHit(const Text& logText, const Text& stackTrace, const Text& logType) {
  Log("ErrorLogs", {newParameter("Type", logType), newParameter("Name", logText), newParameter("Source", stackTrace)});
}

void QivFirebaseAnalytics::SendQivasAPIInvokeHit(const Text& path, const Text& input) {
  // The three API events keep the path in Name and differ in Source: the input for a call, the
  // error text for a failure and a fixed word for a success.
  Log("QivasAPI.Invoke", {newParameter("Name", path), newParameter("Source", input)});
}

void QivFirebaseAnalytics::SendQivasAPIErrorHit(const Text& path, const Text& error) {
  Log("QivasAPI.Error", {newParameter("Name", path), newParameter("Source", error)});
}

void QivFirebaseAnalytics::SendQivasAPISuccessHit(const Text& path) {
  Log("QivasAPI.Success", {newParameter("Name", path), {"Source", "Success"}});
}
