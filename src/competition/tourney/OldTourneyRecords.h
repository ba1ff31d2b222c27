/*
 * Declares the data of a tournament as plain structs: what a request asks, what a response brings
 * and what the device keeps. A TourneyRequest is built by setters that can be chained, and an
 * operation left null counts as not set. TourneyResponse holds rows and sign-ups of the same types
 * that Tourney and LocalTourneyData keep. LocalTourneyData finds a Tourney by its id, and the
 * Tourney reaches its dates through its TourneyServerObject.
 */
#pragma once

#include "backend/APIRecords.h"
#include "backend/PlayerData.h"
#include "core/device/QivIdentifiers.h"

// The records of the tournament of earlier versions. Nothing sends or stores them any more.
namespace oldtourney {

// The values count up from 0 in this order, so LEAGUE is 0 and LAST_SEASON is 4. A value put in
// the middle would shift the numbers after it.
enum class TourneyType { LEAGUE, COUNTRY, GLOBAL, PREMIUM, LAST_SEASON };
// UNKNOWN is 3, not 0: a zero-initialized RankStatus reads as UP, so set UNKNOWN explicitly where
// the change of rank is not known.
enum class RankStatus { UP, DOWN, NO_CHANGE, UNKNOWN };

struct TourneyConstants {
  static constexpr const char* PATH = "tourney";
  static constexpr const char* LAMBDA_PATH = "tourney";
  static constexpr const char* LOCAL_SAVE_PATH = "PreviousTourneyData";
  // Ends in a slash, so a picture's name can be put straight after it, unlike the two paths above.
  static constexpr const char* PROFILE_PICTURE_PATH = "Avtaars/";
  static constexpr const char* PLAYER_NAME_OPTIONS_FILE = "PlayerNamingOptions";
  static constexpr const char* TIMER_EVENT_TOURNEY = "QivasTourneyManager.TIMER_EVENT_TOURNEY";
  static constexpr const char* DEFAULT_COUNTRY = "Country";
  static constexpr const char* DEFAULT_COUNTRY_FLAG = "USA";
  // The three boards have separate constants that happen to be equal, so changing one does not
  // affect the other two.
  static constexpr float LEAGUE_LEADERBOARD_UPDATE_TIME = 15;
  static constexpr float COUNTRY_LEADERBOARD_UPDATE_TIME = 15;
  static constexpr float GLOBAL_LEADERBOARD_UPDATE_TIME = 15;
  static constexpr float REQUEST_TIMEOUT = 10;
  static constexpr int DEFAULT_PLAYER_NAME_LENGTH = 8;
  static constexpr int DEFAULT_AVTAAR = 0;
  static constexpr int AVTAAR_COUNT = 8;

  // Nothing in the game calls this yet.
  static std::string GAMEID();
};

struct Leaderboard {
  OptionalText TourneyId;

  // The default argument makes this the default constructor too, which the derived structs need
  // for their own defaulted ones. Being explicit, it keeps a bare string from turning into a
  // Leaderboard unnoticed.
  explicit Leaderboard(std::string tourneyId = {}) : TourneyId(std::move(tourneyId)) {}
  static void Describe(Members<Leaderboard>& members);
};

struct CountryLeaderboard : Leaderboard {
  OptionalText Country;

  // Has to be spelled out, because the constructor below stops the compiler from supplying one.
  CountryLeaderboard() = default;
  // Both arguments are strings, so swapping them still compiles: the tourney's id comes first and
  // goes to the base.
  CountryLeaderboard(std::string tourneyId, std::string country)
      : Leaderboard(std::move(tourneyId)), Country(std::move(country)) {}
  static void Describe(Members<CountryLeaderboard>& members);
};

struct LeagueLeaderboard : Leaderboard {
  OptionalText LeagueId;

  LeagueLeaderboard() = default;
  // The same order as in CountryLeaderboard: first the tourney's id for the base, then the field
  // that this struct adds.
  LeagueLeaderboard(std::string tourneyId, std::string leagueId)
      : Leaderboard(std::move(tourneyId)), LeagueId(std::move(leagueId)) {}
  static void Describe(Members<LeagueLeaderboard>& members);
};

struct ScoreFormat {
  // One number for each key. AddScore returns the record itself, so calls can be chained to fill
  // several keys in one expression.
  Dictionary<std::string, int> Stars;

  // The newer one stays.
  ScoreFormat& AddScore(const std::string& key, int value) { return Stars.Set(key, value), *this; }
  static void Describe(Members<ScoreFormat>& members);
};

struct CustomSkill {
  int MaxLevel = 0;

  static void Describe(Members<CustomSkill>& members);
};

struct PlayerTourneyScore {
  int Score = 0;
  OptionalText Country;
  OptionalText GameIdTourneyIdIsPremium;
  int LeagueId = 0;
  // The type is written with its namespace throughout these records because many members bear the
  // name of their type, and inside such a struct the plain name means the member.
  Shared<oldtourney::ScoreFormat> CustomScore;
  // The leading colons pick the PlayerData of the global namespace; without them the name would
  // clash with the member declared here.
  Shared<::PlayerData> PlayerData;
  OptionalText TourneyId;
  bool IsPremium = false;
  OptionalText PlayerId;

  static void Describe(Members<PlayerTourneyScore>& members);
};

struct TourneyInstanceForScore {
  OptionalText TourneyId;
  // Text here but a number in PlayerTourneyScore, so a league's id must be converted when it
  // passes between the two.
  OptionalText LeagueId;
  OptionalText PlayerId;
  bool IsPremium = false;
  OptionalText Country;
  OptionalText Platform;
  Shared<::PlayerData> PlayerData;
  Shared<oldtourney::ScoreFormat> CustomScore;

  // Leaves Platform unset. The constructor below fills it from QivIdentifiers, so a record built
  // this way and filled by hand needs Platform set separately.
  TourneyInstanceForScore() = default;
  TourneyInstanceForScore(std::string tourneyId, std::string leagueId, std::string playerId, bool isPremium,
                          std::string country, Shared<::PlayerData> profile, Shared<ScoreFormat> stars)
      : TourneyId(std::move(tourneyId)),
        LeagueId(std::move(leagueId)),
        PlayerId(std::move(playerId)),
        IsPremium(isPremium),
        Country(std::move(country)),
        Platform(QivIdentifiers::Platform()),
        PlayerData(std::move(profile)),
        CustomScore(std::move(stars)) {}
  static void Describe(Members<TourneyInstanceForScore>& members);
};

struct TourneyInfo {
  // False until the caller turns it on; AddTourneyInfo stores the record as it gets it and does
  // not touch this.
  bool get = false;

  static void Describe(Members<TourneyInfo>& members);
};

struct TourneySignUpDetials {
  OptionalText TourneyId;
  OptionalText PlayerId;
  OptionalText Country;
  OptionalText Platform;
  Shared<oldtourney::CustomSkill> CustomSkill;

  // As in TourneyInstanceForScore, this way of building leaves Platform unset, while the longer
  // constructor looks it up.
  TourneySignUpDetials() = default;
  TourneySignUpDetials(std::string tourneyId, std::string playerId, std::string country,
                       Shared<oldtourney::CustomSkill> skill)
      : TourneyId(std::move(tourneyId)),
        PlayerId(std::move(playerId)),
        Country(std::move(country)),
        Platform(QivIdentifiers::Platform()),
        CustomSkill(std::move(skill)) {}
  static void Describe(Members<TourneySignUpDetials>& members);
};

struct TourneyAndPlayer {
  OptionalText TourneyId;
  OptionalText PlayerId;

  static void Describe(Members<TourneyAndPlayer>& members);
};

// Passes itself to its base as the template argument, so the base knows the concrete type;
// TourneyResponse does the same.
struct TourneyRequest : RequestResponseObject<TourneyRequest> {
  OptionalText GameId;
  Shared<oldtourney::LeagueLeaderboard> OpGetLeagueLb;
  Shared<oldtourney::CountryLeaderboard> OpGetCountryLb;
  // This and the premium board below share the plain Leaderboard type. The member it is stored in
  // is what tells the two operations apart, so the compiler does not notice a mix-up.
  Shared<oldtourney::Leaderboard> OpGetTourneyLb;
  Shared<oldtourney::Leaderboard> OpGetPremiumLb;
  Shared<oldtourney::TourneyInfo> OpGetTourneyInfo;
  Shared<oldtourney::TourneyInstanceForScore> OpSaveTourneyScore;
  Shared<oldtourney::TourneySignUpDetials> OpSaveTourneySignup;
  // The sign-up and the score are asked for with the same pair of ids, so here too the member
  // alone decides which operation it is.
  Shared<oldtourney::TourneyAndPlayer> OpGetTourneySignup;
  Shared<oldtourney::TourneyAndPlayer> OpGetTourneyScore;

  TourneyRequest& AddGetLeagueLeaderboard(Shared<LeagueLeaderboard> operation) {
    // The comma operator assigns first and then yields the request, so calls can be chained:
    // AddGetLeagueLeaderboard(a).AddTourneyInfo(b) sets two operations on one request. A second
    // call of the same setter replaces the earlier operation.
    return OpGetLeagueLb = operation, *this;
  }
  TourneyRequest& AddTourneyInfo(Shared<TourneyInfo> operation) { return OpGetTourneyInfo = operation, *this; }
  // The names of the operations that are set.
  std::string ToAnalyticsString() const;
  static void Describe(Members<TourneyRequest>& members);

  // Nothing in the game calls these yet.
  TourneyRequest& AddCountryLeaderboard(Shared<CountryLeaderboard> operation) {
    return OpGetCountryLb = operation, *this;
  }
  TourneyRequest& AddToruneyLeaderboard(Shared<Leaderboard> operation) { return OpGetTourneyLb = operation, *this; }
  TourneyRequest& AddPremiumLeaderboard(Shared<Leaderboard> operation) { return OpGetPremiumLb = operation, *this; }
  TourneyRequest& AddTourneyScore(Shared<TourneyInstanceForScore> operation) {
    return OpSaveTourneyScore = operation, *this;
  }
  TourneyRequest& AddTourneySignupDetails(Shared<TourneySignUpDetials> operation) {
    return OpSaveTourneySignup = operation, *this;
  }
  // Sets the sign-up operation, not OpGetLeagueLb; the setter for a league's board is
  // AddGetLeagueLeaderboard.
  TourneyRequest& AddGetLeague(Shared<TourneyAndPlayer> operation) { return OpGetTourneySignup = operation, *this; }
  TourneyRequest& AddGetTourneyScore(Shared<TourneyAndPlayer> operation) {
    return OpGetTourneyScore = operation, *this;
  }
};

struct PrizePattern {
  int Rank = 0;
  List<int> RankRange;
  int PowerUp = 0;
  int Coin = 0;

  static void Describe(Members<PrizePattern>& members);
};

struct Reward {
  // The four lists start empty, which means no prizes for that board, so check the length before
  // indexing.
  List<Shared<oldtourney::PrizePattern>> League;
  List<Shared<oldtourney::PrizePattern>> Global;
  List<Shared<oldtourney::PrizePattern>> Premium;
  List<Shared<oldtourney::PrizePattern>> Country;

  static void Describe(Members<Reward>& members);
};

struct TournamentData {
  Shared<oldtourney::Reward> Reward;

  static void Describe(Members<TournamentData>& members);
};

struct TourneyServerObject {
  OptionalText TourneyId;
  // The dates are not declared in order of time, so assign them by name and not by position.
  DateTime EndDate;
  DateTime SingupStartDate;
  DateTime StartDate;
  DateTime SignupEndDate;
  // May be null, and so may the Reward inside it: check both on the way to the prize lists.
  Shared<oldtourney::TournamentData> TournamentData;

  static void Describe(Members<TourneyServerObject>& members);
};

struct SavedSignup {
  OptionalText TourneyId;
  OptionalText PlayerId;
  OptionalText LeagueId;
  int Skill = 0;
  Shared<oldtourney::CustomSkill> CustomSkill;

  static void Describe(Members<SavedSignup>& members);
};

struct LeaderboardTuple {
  OptionalText LeagueId;
  OptionalText TourneyId;
  OptionalText Country;
  int Score = 0;
  Shared<oldtourney::ScoreFormat> CustomScore;
  Shared<::PlayerData> PlayerData;
  OptionalText PlayerId;

  static void Describe(Members<LeaderboardTuple>& members);
};

struct LocalScore {
  int Star = 0;
  OptionalText TourneyId;
  // Starts false, so a new score counts as not posted until something sets this.
  bool IsPostSuccess = false;
  DateTime TimeStamp;

  static void Describe(Members<LocalScore>& members);
};

struct TourneyResponse : RequestResponseObject<TourneyResponse> {
  int status = 0;
  OptionalText ErrorMessage;
  // The lists start empty and the single records further down start null, so what a response lacks
  // shows in two different ways.
  List<Shared<oldtourney::TourneyServerObject>> activeTourneyInfo;
  List<Shared<oldtourney::LeaderboardTuple>> lbTourney;
  List<Shared<oldtourney::LeaderboardTuple>> lbLeague;
  List<Shared<oldtourney::LeaderboardTuple>> lbCountry;
  List<Shared<oldtourney::LeaderboardTuple>> lbPremium;
  Shared<oldtourney::LeaderboardTuple> savedScore;
  Shared<oldtourney::SavedSignup> savedSignup;
  Shared<oldtourney::SavedSignup> mySignup;

  static void Describe(Members<TourneyResponse>& members);
};

struct Tourney {
  // Holds rows, despite sharing its name with the LeagueLeaderboard struct, which describes a
  // request for a board.
  List<Shared<oldtourney::LeaderboardTuple>> LeagueLeaderboard;
  List<Shared<oldtourney::LeaderboardTuple>> GlobalLeaderboard;
  List<Shared<oldtourney::LeaderboardTuple>> CachedLeagueLeaderboard;
  List<Shared<oldtourney::LeaderboardTuple>> CachedGlobalLeaderboard;
  OptionalText LeagueId;
  int TotalStar = 0;
  int CurrentLeagueRank = 0;
  Shared<oldtourney::TourneyServerObject> TourneyInfo;
  DateTime LastLeagueUpdateTime;
  DateTime LastGlobalLBUpdateTime;
  bool IsRewardCollected = false;
  bool IsRewardChecked = false;
  bool IsRewardAvailable = false;
  Shared<oldtourney::PrizePattern> LeagueReward;
  Shared<oldtourney::PrizePattern> GlobalReward;

  // A Tourney made without an argument has a null TourneyInfo, and IsLive reads the dates through
  // that pointer, so give it one before asking.
  explicit Tourney(Shared<TourneyServerObject> info = nullptr) : TourneyInfo(std::move(info)) {}
  bool IsLive() const;
  static void Describe(Members<Tourney>& members);

  // Nothing in the game calls this yet.
  void CacheLeaderboards();
};

struct LocalTourneyData {
  // Keyed by the tourney's id, as GetTourneyFromId looks it up. The two ids below are keys into
  // this dictionary, not records of their own.
  Dictionary<std::string, Shared<oldtourney::Tourney>> Tournies;
  OptionalText PreviousTourneyId;
  OptionalText OnGoingTourneyId;
  OptionalText PlayerId;
  OptionalText PlayerName;
  int PlayerProfileId = 0;
  bool IsProfileIdUpdated = false;
  int BestLeagueRank = 0;
  int BestGlobalRank = 0;
  int CachedLeagueRank = 0;
  int CachedGlobalRank = 0;
  int TourneyOnGoingNotificationId = 0;
  int TourneyStartNotificationId = 0;
  int TourneyEndNotificationId = 0;
  Dictionary<std::string, Shared<oldtourney::LocalScore>> LocalScoreData;
  Shared<oldtourney::LeaderboardTuple> SavedScore;
  Shared<oldtourney::SavedSignup> SavedSignUp;
  int LastSignupRequestLevel = 0;
  DateTime LastActiveTourneyRequestTime;

  // Const covers the dictionary alone: the result points to a Tourney that can be modified, so a
  // caller's change reaches the stored record.
  Shared<Tourney> GetTourneyFromId(const std::string& id) const { return Tournies.Get(id); }
  static void Describe(Members<LocalTourneyData>& members);

  // Nothing in the game calls these yet.
  LocalTourneyData& UpdateSavedScore(Shared<LeaderboardTuple> score) { return SavedScore = score, *this; }
  // Replaces the whole sign-up instead of merging fields, and returns the data for chaining as
  // UpdateSavedScore does.
  LocalTourneyData& UpdateSavedSignUp(Shared<SavedSignup> signUp) { return SavedSignUp = signUp, *this; }
  // Looks the id up on each call, so a changed OnGoingTourneyId or a replaced entry in Tournies
  // takes effect at once.
  Shared<Tourney> GetOnGoingTourney() const { return GetTourneyFromId(OnGoingTourneyId); }
  Shared<Tourney> GetPreviousTourney() const { return GetTourneyFromId(PreviousTourneyId); }
};

}  // namespace oldtourney
