/*
 * Turns what happens in levels, races, live events, costumes and clans into named events with
 * typed parameters. Each sender builds its list and hands it to Log, which drops the event unless
 * the suite is ready and collection is on, and otherwise appends the common parameters; so no
 * sender here checks readiness or adds session and revenue totals. Related moments share one event
 * name, such as "Wager", "LoveTales", "CostumePack" or "Clan", and are told apart by "Name" or
 * "Result". Nothing is kept between calls.
 */
#include "analytics/QivFirebaseAnalytics.h"
#include "characters/themes/Themes.h"
#include "clans/ClanType.h"
#include "core/helpers/QivExtensions.h"

// Events about levels, competition, live events, costumes and clans.

namespace {

// An empty optional and a negative number both mean unknown and are left out, while 0 is a real
// value and is sent.
template <class T>
void AddKnown(QivFirebaseAnalytics::Parameters& parameters, const char* name, const std::optional<T>& value) {
  // The optional is tested before it is read, since reading an empty one is undefined. A rate that
  // came out as NaN also fails the comparison and is left out.
  if (value && *value >= 0) parameters.push_back({name, *value});
}

// Texts land here because a std::string doesn't match the optional template. An empty text means
// unknown, and a long one is cut by newParameter.
void AddKnown(QivFirebaseAnalytics::Parameters& parameters, const char* name, const std::string& value) {
  if (!value.empty()) parameters.push_back(QivFirebaseAnalytics::newParameter(name, value));
}

}  // namespace

// Goes out whatever the result is, so a count of wins has to look at "Result" and not at the event
// name alone.
void QivFirebaseAnalytics::SendLevelMonitorHit(int level, int actualLevel, int balls, int score, const Text& result,
                                               int stars, double duration, double revenue) {
  // The same level is sent as a number in "level" and as level text in "ReportingLevel" and
  // "Name"; only "ActualLevel" comes from actualLevel.
  Log("level_up", {{"level", level},
                   {"ReportingLevel", QivExtensions::ToLevelString(level)},
                   {"ActualLevel", QivExtensions::ToLevelString(actualLevel)},
                   {"Name", QivExtensions::ToLevelString(level)},
                   newParameter("Result", result),
                   {"Balls", balls},
                   {"Score", score},
                   {"Stars", stars},
                   {"Time", duration},
                   {"value", revenue},
                   {"LevelSet", LevelSet()}});
}

// The wager level is only found in "Name": 3 gives "Wager_3". That keeps played levels apart from
// the "Start", "End", "Max_Attempts" and "Coins_Collected" entries of the same event.
void QivFirebaseAnalytics::SendWagerLevelHit(int wagerLevel, int level, int actualLevel, int balls, int score,
                                             const Text& result, double duration, double revenue, const Text& mode) {
  Log("Wager", {{"ReportingLevel", QivExtensions::ToLevelString(level)},
                {"ActualLevel", QivExtensions::ToLevelString(actualLevel)},
                {"Name", "Wager_" + std::to_string(wagerLevel)},
                {"Result", result},
                {"Balls", balls},
                {"Score", score},
                {"Time", duration},
                newParameter("ModeType", mode),
                {"value", revenue},
                {"currency", "USD"}});
}

// Entering a set is recorded as its story level 0, so set 2 gives the name "2.0" in the same
// scheme as the levels.
void QivFirebaseAnalytics::SendLoveTalesEntered(int setNumber) {
  Log("LoveTales", {{"level", 0}, {"Name", std::to_string(setNumber) + ".0"}});
}

// The name is set and level joined as text: set 2, level 1 gives "2.1" and level 10 gives "2.10".
// Read as decimal numbers the two would be the same.
void QivFirebaseAnalytics::SendLoveTalesLevelHit(int setNumber, int storyLevel, int balls, int score,
                                                 const Text& result, double duration) {
  Log("LoveTales", {{"level", storyLevel},
                    {"Name", std::to_string(setNumber) + "." + std::to_string(storyLevel)},
                    newParameter("Result", result),
                    {"Balls", balls},
                    {"Score", score},
                    {"Time", duration}});
}

// The flag travels as one of two fixed texts, not as a boolean.
void QivFirebaseAnalytics::SendContinueEvent(const Text& category, int price, bool isClose, int boardBalls,
                                             int boardRows) {
  Log("Continue_VerClose", {newParameter("Category", category),
                            {"Type", isClose ? "CloseContinue" : "NotCloseContinue"},
                            {"Coins", price},
                            {"BoardBalls", boardBalls},
                            {"BoardRows", boardRows}});
}

void QivFirebaseAnalytics::SetLevelRatingHit(int level, const Text& ratings) {
  Log("LevelRating", {{"level", level}, {"Name", ratings}});
}

// The finish level becomes part of a text, so 30 gives "Finish_30". The two durations stay
// separate, as "Time" and "ActualTime".
void QivFirebaseAnalytics::SendRaceHit(const Text& rank, int endLevel, double playDuration, double actualDuration) {
  Log("Race", {newParameter("Result", rank),
               {"Category", "Finish_" + std::to_string(endLevel)},
               {"Time", playDuration},
               {"ActualTime", actualDuration}});
}

// Numbers are sent as text here. Stars go out even at 0, but a league or rank of 0 or less is left
// out: stars 0, league 4, league rank 0 and global rank 120 send "0", "4" and "120", with no
// "league_rank".
void QivFirebaseAnalytics::SendTourneyResult(const Text& tourneyId, int stars, int leagueId, int leagueRank,
                                             int globalRank) {
  Parameters parameters{newParameter("tourney_id", tourneyId), {"stars", std::to_string(stars)}};
  // Captures the local list by reference, so it may only be called before the list is moved into
  // Log.
  const auto addPositive = [&parameters](const char* name, int value) {
    if (value > 0) parameters.push_back({name, std::to_string(value)});
  };
  addPositive("league_id", leagueId);
  addPositive("league_rank", leagueRank);
  addPositive("global_rank", globalRank);
  Log("tourney_result", std::move(parameters));
}

void QivFirebaseAnalytics::SendEventStartHit(const Text& eventName) { Log("Event_Shown", {{"Name", eventName}}); }

// Progress and target are sent as text: 7 of 10 arrives as "7" and "10".
void QivFirebaseAnalytics::SendEventFinishHit(const Text& eventName, int progress, int target, const Text& result) {
  Log("Event_Finish", {{"Name", eventName},
                       {"Progress", std::to_string(progress)},
                       {"Target", std::to_string(target)},
                       {"Result", result}});
}

// Name and type are sent even when empty; the rest passes through AddKnown. With playTime 120,
// levelsPlayed empty, tasksDone 0 and retry -1, the event has "PlayTime" 120 and "TaskDone" 0 but
// neither "LevelsPlayed" nor "Retry".
void QivFirebaseAnalytics::SendEventEndHit(const Text& eventName, std::optional<int> playTime,
                                           std::optional<int> levelsPlayed, std::optional<int> tasksDone,
                                           std::optional<int> totalTasks, std::optional<double> completionRate,
                                           const Text& result, const Text& eventType, const Text& other,
                                           std::optional<int> retry) {
  Parameters parameters{newParameter("Name", eventName), newParameter("EventType", eventType)};
  AddKnown(parameters, "PlayTime", playTime);
  AddKnown(parameters, "LevelsPlayed", levelsPlayed);
  AddKnown(parameters, "TaskDone", tasksDone);
  AddKnown(parameters, "TotalTask", totalTasks);
  AddKnown(parameters, "CompletionRate", completionRate);
  AddKnown(parameters, "Result", result);
  AddKnown(parameters, "Other", other);
  AddKnown(parameters, "Retry", retry);
  Log("Event_End", std::move(parameters));
}

void QivFirebaseAnalytics::SendWagerStartHit() { Log("Wager", {{"Name", "Start"}}); }

void QivFirebaseAnalytics::SendWagerEventFinished(int progress, int target) {
  Log("Wager", {{"Name", "End"}, {"Progress", std::to_string(progress)}, {"Target", std::to_string(target)}});
}

void QivFirebaseAnalytics::SendWagerMaxAttemtps() { Log("Wager", {{"Name", "Max_Attempts"}}); }

// The coins stay a number here, unlike the progress and target of the "End" entry, which are
// texts.
void QivFirebaseAnalytics::SendWagerCoinsCollected(int coins, const Text& mode) {
  Log("Wager", {{"Name", "Coins_Collected"}, {"Coin_Won", coins}, newParameter("ModeType", mode)});
}

void QivFirebaseAnalytics::ThemeCharacterSelected(CharacterTheme character, CharacterSkin skin) {
  Log("CharacterSkin", {{"name", EnumName(character)}, {"SkinId", EnumName(skin)}});
}

void QivFirebaseAnalytics::LogCostumeEquipped(CharacterTheme characterTheme, CharacterSkin characterSkin) {
  Log("CostumePack", {{"Result", "Equipped"},
                      {"CharacterTheme", EnumName(characterTheme)},
                      {"CharacterSkin", EnumName(characterSkin)}});
}

// Shares its event with LogCostumeEquipped. "Result" tells them apart, and only a purchase has
// "Type" and "Coins".
void QivFirebaseAnalytics::LogCostumeBought(int price, const Text& type, CharacterTheme characterTheme,
                                            CharacterSkin characterSkin) {
  Log("CostumePack", {{"Result", "Bought"},
                      {"Type", type},
                      {"Coins", price},
                      {"CharacterTheme", EnumName(characterTheme)},
                      {"CharacterSkin", EnumName(characterSkin)}});
}

// The step goes into the same "Name" field as the fixed "Create", "Join", "Leave", "Request",
// "Help" and "Claim" below, so a step with one of those names would be counted with them.
void QivFirebaseAnalytics::SendFtueClanEvent(const Text& stepName) { Log("Clan", {newParameter("Name", stepName)}); }

void QivFirebaseAnalytics::SendClanCreateEvent(CLAN_TYPE clanType) {
  Log("Clan", {{"Name", "Create"}, {"ClanType", EnumName(clanType)}});
}

void QivFirebaseAnalytics::SendClanJoinEvent(CLAN_TYPE clanType) {
  Log("Clan", {{"Name", "Join"}, {"ClanType", EnumName(clanType)}});
}

void QivFirebaseAnalytics::SendClanLeaveEvent() { Log("Clan", {{"Name", "Leave"}}); }

void QivFirebaseAnalytics::SendGiftRequestInChatEvent() { Log("Clan", {{"Name", "Request"}}); }

void QivFirebaseAnalytics::SendGiveHelpInChatEvent() { Log("Clan", {{"Name", "Help"}}); }

void QivFirebaseAnalytics::SendClaimInChatEvent() { Log("Clan", {{"Name", "Claim"}}); }
