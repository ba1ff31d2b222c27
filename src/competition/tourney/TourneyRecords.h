#pragma once

#include "backend/APIRecords.h"
#include "backend/PlayerData.h"

// What goes to the backend's tournament paths and comes back. All dates are UTC.
namespace tourneyapi {

struct TourneyInfo {
  OptionalText TourneyId;
  DateTime StartDate, EndDate;
  int Participants = 0;

  bool MakesSense() const { return !TourneyId.empty() && StartDate < EndDate; }
  static void Describe(Members<TourneyInfo>& members);
};

// Stars by the number of their level.
struct CustomScore {
  Dictionary<std::string, int> Stars;

  int GetValue(const std::string& key, int otherwise) const { return Stars.Get(key, otherwise); }
  // The larger one stays.
  CustomScore& AddScore(const std::string& key, int value);
  bool HasScore() const { return !Stars.IsEmpty(); }
  int GetTotalStars() const;
  static void Describe(Members<CustomScore>& members);
};

// Stars that the server has not confirmed, with the tournament in which they were won.
struct UnsentScore : CustomScore {
  OptionalText TourneyId;  // none when no answer has named one yet
  CustomScore Undated;     // won after its end, or before anybody knew the date: the next one that takes them gets them

  void Add(const std::string& tourneyId, const std::string& level, int stars);
  CustomScore All() const;
  void Confirm(const CustomScore& held);
  // What it was won for is over.
  void ForgetTourney();
  static void Describe(Members<UnsentScore>& members);
};

// What a player has left on a phone on which somebody else plays now.
struct KeptTourney {
  Shared<tourneyapi::TourneyInfo> TourneyInfo;
  UnsentScore Stars;
  std::string PaidLeague, PaidGlobal;

  static void Describe(Members<KeptTourney>& members);
};

struct TourneyLeaderboardItem {
  int Score = 0;
  OptionalText PlayerId;
  Shared<::PlayerData> PlayerData;

  bool IsMine() const;
  static void Describe(Members<TourneyLeaderboardItem>& members);
};

struct TourneyScore : TourneyLeaderboardItem {
  OptionalText TourneyId;
  int LeagueId = 0;
  int Skill = 0;
  Shared<tourneyapi::CustomScore> CustomScore;

  static void Describe(Members<TourneyScore>& members);
};

struct TourneyLeaderboard {
  OptionalText TourneyId, PlayerId;
  int Rank = 0;  // from 1; 0 is not on the board
  List<Shared<TourneyLeaderboardItem>> Table;

  static void Describe(Members<TourneyLeaderboard>& members);
};

struct TourneyLeagueLeaderboard : TourneyLeaderboard {
  int LeagueId = 0;

  bool IsTableEmpty() const { return Table.empty(); }
  static void Describe(Members<TourneyLeagueLeaderboard>& members);
};

struct GetLeaderboardRequest : APIRequest {
  OptionalText TourneyId;
  int LeagueId = 0;
  OptionalText MeDo, MeTo;  // device and time of a tester who uses the test database

  GetLeaderboardRequest();
  static void Describe(Members<GetLeaderboardRequest>& members);
};

struct GetLeaderboardResponse : APIResponse<GetLeaderboardResponse> {
  Shared<TourneyLeaderboard> GlobalLb;
  Shared<TourneyLeagueLeaderboard> LeagueLb;
  Shared<tourneyapi::TourneyInfo> TourneyInfo;
  bool IsEnded = false;

  // It describes a tournament, brings a board, or says at least that the one asked for is over.
  bool MakesSense() const { return TourneyInfo ? TourneyInfo->MakesSense() : IsEnded || LeagueLb || GlobalLb; }
  static void Describe(Members<GetLeaderboardResponse>& members);
};

struct SaveScoreRequest : GetLeaderboardRequest {
  Shared<tourneyapi::CustomScore> CustomScore;
  Shared<::PlayerData> PlayerData;
  int Skill = 0;

  void CleanUp();
  static void Describe(Members<SaveScoreRequest>& members);
};

struct SaveScoreResponse : APIResponse<SaveScoreResponse> {
  Shared<tourneyapi::TourneyInfo> TourneyInfo;
  Shared<TourneyScore> Score;

  bool MakesSense() const { return Score && (!TourneyInfo || TourneyInfo->MakesSense()); }
  static void Describe(Members<SaveScoreResponse>& members);
};

// Never sent. -1 is no notification.
struct TourneyNotification {
  OptionalText TourneyId;
  DateTime EndDate;  // for the reminders of a start that has no boards yet
  int TourneyEndWarningNotificationId = -1;
  int TourneyStartNotificationId = -1;
  int TourneyEndNotificationId = -1;

  static void Describe(Members<TourneyNotification>& members);
};

struct Prize {
  List<int> RankRange;
  int PowerUp = 0;  // gifts that are drawn
  int Coin = 0;     // in units of AppConfig::coinMultipyer
};

// The server tells only the ranks.
class TournamentRewards {
 public:
  using Table = List<Shared<Prize>>;

  const Table& GetLeagueReward();
  const Table& GetGlobalRewards();
  // None for a rank that wins nothing.
  Shared<Prize> GetLeaguePrize(int rank);
  Shared<Prize> GetGlobalPrize(int rank);

 private:
  Table leagueRewards, globalRewards;
};

}  // namespace tourneyapi
