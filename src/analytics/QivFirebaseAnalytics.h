/*
 * Gives the game a static interface for reporting, so that event names and parameter names stay in
 * one class and callers pass plain values. Senders build a list of Parameters and hand it to Log,
 * with newParameter for names or texts that may be too long. The A/B helpers are thin wrappers
 * that fix a test's name, and often its result, and call SetABTestViewed, SetABTestWin or
 * SetABTestWinCompleted. The one changeable state is IsAnalyticsEnabled, so there is no object to
 * create and no order of calls among the senders.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Lists.h"
#include "engine/base/ProcessState.h"
#include "services/analytics/EventCollector.h"

// The two structs are only passed by reference here, so a declaration is enough; whoever creates
// one needs the full type.
struct AdminGift;
struct AdPlacement;
// A scoped enum declared like this has int as its underlying type, so it can be passed by value
// without its enumerators. A definition with another underlying type would have to be matched
// here.
enum class BoostType;
enum class CharacterSkin;
enum class CharacterTheme;
enum class CLAN_TYPE;
enum class GiftType;

// Tells the analytics service what happens in the game. There is one sender for each kind of event; what is sent before
// the suite is ready, or while collection is off, is lost. Nothing in the game sends these reports yet:
// SendPurchaseFailed, SendContentSelected, SendAdViewHit, SendInterstitialHit, SendVideoHit, SetLevelRatingHit,
// LogInitialButtons, SendRateHit, SendPushRewardNotificationOpenHit, SendedPushRewardNotification,
// SendQivasAPIInvokeHit, SendQivasAPIErrorHit, SendQivasAPISuccessHit, SendNotificationHit, SendCloudAPIError and
// SendLambdaError.
class QivFirebaseAnalytics {
 public:
  using Text = std::string;
  using Parameter = EventParameter;
  using Parameters = std::vector<Parameter>;

  // Counted in UTF-16 units, not bytes. A text of 120 units passed to newParameter keeps its first
  // 99; a parameter written directly in braces doesn't go through this cut.
  static constexpr int MAX_VALUE_LENGTH = 99;
  // Also in UTF-16 units: a name of 40 passes unchanged, one of 41 loses its last unit and is
  // logged as an error.
  static constexpr int MAX_PARAM_LENGTH = 40;
  // Read on each Log, SetUserProperty and SetUserId call, so a change affects the very next one.
  // SetAutoCollection changes it together with the collector's own setting; setting it alone would
  // leave the two apart.
  static inline Static<bool, true> IsAnalyticsEnabled;

  // A bare event.
  static void Log(const Text& name);
  // The event's own parameters, then those that all events have in common.
  static void Log(const Text& name, Parameters parameters);
  // Cuts names and texts to what the service takes.
  static Parameter newParameter(const Text& name, const Text& value);
  // A plain int fits this form and the double one equally well, so such a call doesn't compile.
  // Cast it to int64_t, or write the parameter in braces as the senders do.
  static Parameter newParameter(const Text& name, int64_t value);
  static Parameter newParameter(const Text& name, double value);

  // Passes the same gate as the events, and a refused property isn't kept for later. It has to be
  // set again once the suite is ready.
  static void SetUserProperty(const Text& name, const Text& value);
  static void SetUserId(const Text& id);
  // Takes effect once the suite is ready.
  static void SetAutoCollection(bool value);

  // The level that is played, or the highest unlocked one.
  static int GetLevel();
  // Gives 0 while UnlockManager has no instance.
  static int GetMaxLevel();
  // One of "LoveTale", "Wager" and "Normal"; it goes out with each event that is logged with
  // parameters.
  static Text Game_Type();
  // Either "New_1_100" or "Normal", judged by the highest unlocked level and not by the level that
  // was played.
  static Text LevelSet();

  // The goal becomes part of the event name, after "GOAL_". Nothing here checks whether it was
  // sent before; QivFireAnalyticsManager::SendUniqueGoal does that and then calls this.
  static void SendGoalHit(const Text& goal);
  static void SendGoalHit(const Text& goal, double value);

  // Purchases and subscriptions
  static void SendInAppPaidHit(const Text& transactionId, const Text& productId, const Text& name, const Text& source,
                               double revenueShare, const Text& currency);
  // Has the same parameter types in the same order as SendInAppPaidHit, so the compiler notices
  // neither a mix-up of the two nor swapped texts.
  static void SendInAppCurrency(const Text& transactionId, const Text& productId, const Text& name, const Text& source,
                                double revenueShare, const Text& currency);
  static void SendSubscriptionPaidHit(const Text& transactionId, const Text& productId, const Text& name,
                                      double revenueShare, const Text& currency);
  static void SendSubscriptionCancelHit(const Text& productId);
  static void SendPurchaseFailed(const Text& actualProductId, const Text& source, const Text& currentProductId);
  static void SendContentSelected(const Text& category, const Text& contentId, int64_t value);

  // Ads. The type is "Interstitial", "Video" or "Banner".
  static void SendAdPaidHit(const Text& adType, const Text& network, const AdPlacement& placement, double revenue,
                            const Text& precision, const Text& currency);
  static void SendRewardedAdCancelledHit(const Text& adType, const Text& network, const AdPlacement& placement);
  static void SendAdViewErrorHit(const Text& adType, const Text& location, const Text& error);
  static void SendAdViewHit(const Text& adType, const Text& location, bool success, const Text& result);
  static void SendInterstitialHit(const Text& location, bool success, const Text& result);
  static void SendVideoHit(const Text& location, bool success, const Text& result);
  static void SendAdLoading(const Text& adType);
  static void SendAdLoaded(const Text& adType, const Text& network);
  static void SendAdLoadError(const Text& adType, const Text& network, const Text& error);
  static void SendAdShow(const Text& adType, const Text& network);
  static void SendAdOpened(const Text& adType, const Text& network);
  static void SendAdClosed(const Text& adType, const Text& network);
  static void SendAdClicked(const Text& adType, const Text& network);

  // Gems, boosts and lanterns
  static void SendCurrencySpendHit(int64_t amount, const Text& source);
  static void SendCurrencyAddedHit(int64_t amount, const Text& source);
  static void SendBoostSpendHit(BoostType boost);
  static void SendBoostAddedHit(BoostType boost, const Text& source, int64_t count, int64_t price);
  static void SendLanternGenerated(BoostType boost);
  static void SendLanternUsed(BoostType boost);

  // Offers and passes
  static void SendThreeInOneOfferEvent(const Text& result);
  static void SendThreeInOneOfferPurchased(const Text& packName);
  static void SendSubscriptionEvent(const Text& buttonAction);
  static void SendRoyaltyPassEvent(const Text& result);
  static void SendRoyaltyPassFeedback(const Text& feedback);
  static void SendAdventureSuppliesEventStarted();
  static void SendAdventureSuppliesEventEnded(const Text& result);
  static void SendAdventureSuppliesBought();
  static void SendAdventureSuppliesRewardCollected(int day);

  // Levels; durations in seconds
  static void SendLevelMonitorHit(int level, int actualLevel, int balls, int score, const Text& result, int stars,
                                  double duration, double revenue);
  // wagerLevel only forms the name of the entry, while level and actualLevel are reported as level
  // texts.
  static void SendWagerLevelHit(int wagerLevel, int level, int actualLevel, int balls, int score, const Text& result,
                                double duration, double revenue, const Text& mode);
  // Call this for entering a set; it is recorded as level 0, so a played story level should not
  // use that number.
  static void SendLoveTalesEntered(int setNumber);
  static void SendLoveTalesLevelHit(int setNumber, int storyLevel, int balls, int score, const Text& result,
                                    double duration);
  static void SendContinueEvent(const Text& category, int price, bool isClose, int boardBalls, int boardRows);
  static void SetLevelRatingHit(int level, const Text& ratings);

  // Races and tournaments
  static void SendRaceHit(const Text& rank, int endLevel, double playDuration, double actualDuration);
  // Pass 0 for a league or rank that doesn't exist, and it is left out. Stars are sent in any
  // case.
  static void SendTourneyResult(const Text& tourneyId, int stars, int leagueId, int leagueRank, int globalRank);

  // Live events; what an event doesn't know is left out
  static void SendEventStartHit(const Text& eventName);
  // Sends all four values as they are; only SendEventEndHit leaves out what is unknown.
  static void SendEventFinishHit(const Text& eventName, int progress, int target, const Text& result);
  // For an unknown number pass an empty optional or a negative value, for an unknown text an empty
  // one. A 0 counts as known and is sent. The last two have defaults, so callers without them can
  // stop at the event type.
  static void SendEventEndHit(const Text& eventName, std::optional<int> playTime, std::optional<int> levelsPlayed,
                              std::optional<int> tasksDone, std::optional<int> totalTasks,
                              std::optional<double> completionRate, const Text& result, const Text& eventType,
                              const Text& other = {}, std::optional<int> retry = {});
  // This and the next three share the event "Wager" with SendWagerLevelHit; "Name" says which
  // moment it was.
  static void SendWagerStartHit();
  static void SendWagerEventFinished(int progress, int target);
  static void SendWagerMaxAttemtps();
  static void SendWagerCoinsCollected(int coins, const Text& mode);

  // Costumes
  static void ThemeCharacterSelected(CharacterTheme character, CharacterSkin skin);
  // Logged under the same event as a purchase, with "Equipped" as its result.
  static void LogCostumeEquipped(CharacterTheme characterTheme, CharacterSkin characterSkin);
  static void LogCostumeBought(int price, const Text& type, CharacterTheme characterTheme, CharacterSkin characterSkin);

  // Clans
  static void SendFtueClanEvent(const Text& stepName);
  // Creating and joining report the clan's type; the other clan events have only a name.
  static void SendClanCreateEvent(CLAN_TYPE clanType);
  static void SendClanJoinEvent(CLAN_TYPE clanType);
  static void SendClanLeaveEvent();
  static void SendGiftRequestInChatEvent();
  static void SendGiveHelpInChatEvent();
  static void SendClaimInChatEvent();

  // Buttons, popups and screens
  static void SendButtonHit(const Text& buttonName, const Text& buttonCategory);
  static void SendPopupHit(const Text& category, const Text& name);
  static void SendShareHit(const Text& category, const Text& itemId);
  static void SendScreenView(const Text& screenName);
  static void LogUIViewed(const Text& popupName);
  static void LogInitialButtons(const Text& name, const Text& category, const Text& popup, const Text& accessType);
  static void LogSettingsButton(const Text& category, const Text& accessType);
  static void LogMenuLoadingTime(double seconds);
  static void LogFirstTimeMainMenuHit();
  static void LogConnectRewardRecieved();
  static void LogRewardedAdLevel1();
  static void SendRateHit();
  static void SendLoginHit(const Text& platform);

  // A/B tests
  static void SetABTestViewed(const Text& test, const Text& candidate, const Text& type = "None");
  // The result is free text. Most helpers below fix it to "Win", and the type stays "None" unless
  // the caller gives one.
  static void SetABTestWin(const Text& test, const Text& candidate, const Text& result, const Text& type = "None");
  static void SetABTestWinCompleted(const Text& test, const Text& candidate, const Text& type = "None");
  // The helpers mostly come in pairs, one for the view and one for the click. Both must name the
  // same test and get the same popup name, or the clicks can't be set against the views.
  static void SetPreLevelFreeBoostViewHit(const Text& popupName) { SetABTestViewed("PreLevelFreeBoostUI", popupName); }
  static void SetPreLevelFreeBoostClickHit(const Text& popupName) {
    SetABTestWin("PreLevelFreeBoostUI", popupName, "Win");
  }
  static void SetPreLevelViewHit(const Text& popupName) { SetABTestViewed("PreLevelVideoUI", popupName); }
  static void SetPreLevelClickHit(const Text& popupName) { SetABTestWin("PreLevelVideoUI", popupName, "Win"); }
  // "ContinueVideoUI", "ContinueUI" and "ContinueBalls" are three separate tests, so each helper
  // has to keep to its own name.
  static void SetContinueLevelViewHit(const Text& popupName) { SetABTestViewed("ContinueVideoUI", popupName); }
  static void SetContinueLevelClickHit(const Text& popupName) { SetABTestWin("ContinueVideoUI", popupName, "Win"); }
  static void SetRateUIViewHit(const Text& popupName) { SetABTestViewed("RateUI", popupName); }
  // The caller gives the result here, where the other click helpers send a fixed "Win".
  static void SetRateUIClickHit(const Text& popupName, const Text& result) {
    SetABTestWin("RateUI", popupName, result);
  }
  static void SetContinueUIViewHit(const Text& popupName) { SetABTestViewed("ContinueUI", popupName); }
  static void SetContinueUIClickHit(const Text& popupName) { SetABTestWin("ContinueUI", popupName, "Win"); }
  // The candidate of this test is a character's name, not a popup's.
  static void SetPerkInfoOnGameLoseViewHit(const Text& characterName) {
    SetABTestViewed("PerkInfoOnGameLose", characterName);
  }
  static void SetPerkInfoOnGameLoseUIClickHit(const Text& characterName) {
    SetABTestWin("PerkInfoOnGameLose", characterName, "Win");
  }
  static void SetWinLvlRewardedViewHit(const Text& popupName) { SetABTestViewed("WinLvlRewardedUI", popupName); }
  static void SetWinLvlRewardedClickHit(const Text& popupName) { SetABTestWin("WinLvlRewardedUI", popupName, "Win"); }
  // This test has a click and a completed step but no helper for the view.
  static void SetContinueBallsClickHit(const Text& popupName) { SetABTestWin("ContinueBalls", popupName, "Win"); }
  static void SetContinueBallsCompletedHit(const Text& popupName) { SetABTestWinCompleted("ContinueBalls", popupName); }
  // This and SetAdWatchedInGame report a completed step only, each under a test name of its own.
  static void SetContinueBallsAdRewarded(const Text& popupName) {
    SetABTestWinCompleted("ad_paid_rewarded_continue", popupName);
  }
  static void SetAdWatchedInGame(const Text& popupName) { SetABTestWinCompleted("ad_watch_gameplay", popupName); }

  // Notifications
  static void SendLocalNotificationViewEvent(const Text& message, const Text& language);
  static void SendLocalNotificationClickEvent(const Text& message, const Text& language);
  static void LogNotificationPermission(const Text& result);
  static void SendPushRewardNotificationOpenHit(bool opened);
  static void SendPushRewardNotificationChallengeAccepted(bool accepted);
  static void SendedPushRewardNotification(const Text& notification);
  static void SendPushRewardNotificationChallengeEvent(const Text& challengeName, int completed, int target);
  static void SendPushNotificationRewardedHit(const Text& challengeName);
  static void SendPushNotificationRewardCollected(const Dictionary<GiftType, int>& rewards);

  // Trouble
  static void SendLowMemoryHit(const Text& deviceTime, const Text& adNetwork);
  // Differs from the form above only in the number of texts, so leaving one out silently picks the
  // other and shifts the meaning of the rest.
  static void SendLowMemoryHit(const Text& lastEvent, const Text& sceneName, const Text& adNetwork);
  static void SendLogHit(const Text& logText, const Text& stackTrace, const Text& logType);
  static void SendQivasAPIInvokeHit(const Text& path, const Text& input);
  static void SendQivasAPIErrorHit(const Text& path, const Text& error);
  static void SendQivasAPISuccessHit(const Text& path);

  // Reported at these moments once; the service gets nothing of them now.
  static void SetShopUITestClickHit() {}
  // The gift is never read, so the declaration of AdminGift is enough even for this body.
  static void SendAdminGiftHit(const AdminGift&) {}
  static void SendFirebaseChurnGiftHit(const AdminGift&) {}
  static void SendNotificationHit(const Text& /*title*/, const Text& /*description*/) {}
  static void SendCloudAPIError(const Text& /*path*/, const Text& /*request*/, const Text& /*error*/) {}
  static void SendLambdaError(const Text& /*function*/, const Text& /*request*/, const Text& /*error*/) {}
};
