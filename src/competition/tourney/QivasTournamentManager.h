#pragma once

#include <array>

#include "competition/tourney/TourneyRecords.h"
#include "core/QivUpdateManager.h"
#include "core/storage/StoredValue.h"
#include "events/timed/Reminder.h"
#include "social/account/RecordOwner.h"

struct LevelNews;

// The star tournament: posts the stars that the player wins, holds the boards of the league and of the world, and knows
// the prizes when the week is over. Nothing in the game starts or stops the session timer yet.
class QivasTournamentManager : public QivSingletonUpdater<QivasTournamentManager> {
 public:
  QivasTournamentManager();

  static constexpr const char* TOURNEY_UNLOCK_KEY = "QivasTourneyManager.IsTourneyUnlocked";
  static constexpr const char* PP_TOURNEY_INFO = "Tourney.PP_TOURNEY_INFO";
  static constexpr const char* PP_TOURNEY_SCORE = "Tourney.PP_TOURNEY_SCORE";
  static constexpr int DEFAULT_REFRESH_SECONDS = 3600;
  static constexpr float UPDATE_REFRESH_SEC = 60;

  static inline Static<Event<>> OnPrizeAvailable, OnLeaderboardRefresh;
  static inline Static<Event<>> OnRefreshFailed;  // no answer came, or none that makes sense

  int PlayerProfileId = 0;  // the avatar
  bool IsProfileIdUpdated = false;
  StoredRecord<tourneyapi::TourneyInfo> tourney{PP_TOURNEY_INFO};
  StoredRecord<tourneyapi::TourneyScore> score{PP_TOURNEY_SCORE};
  Shared<tourneyapi::TourneyLeaderboard> globalLb;
  Shared<tourneyapi::TourneyLeagueLeaderboard> leagueLb;
  Shared<tourneyapi::Prize> LeaguePrize, GlobalPrize;
  bool IsMyScoreOldOnLeaderboard = false;  // the player's row is newer than the league's board
  tourneyapi::TournamentRewards rewards;

  static bool IsTourneyEnable();
  // The player has been welcomed. Requests ask for the level instead.
  static bool GetIsTourneyUnlocked() { return isWelcomed; }
  static void SetIsTourneyUnlocked();
  static bool CanShowTourneyUI() { return IsTourneyEnable() && GetIsTourneyUnlocked(); }
  static bool EnableTourneyForTesters();
  static void PostToTourney(const LevelNews& won);

  void Init() override;

  bool IsRewardPending() const { return LeaguePrize || GlobalPrize; }
  int GetStarOfPlayer() const;
  bool IsLeagueLbValid() const { return leagueLb && !leagueLb->IsTableEmpty(); }
  int GetOngoingTourneyLeagueRank() const { return leagueLb ? leagueLb->Rank : 0; }
  TimeSpan GetOnGoingTourneyRemainingTime() const;
  bool IsClientEnded() const;
  double TimeSinceLastRefreshInSeconds() const;
  bool IsInvalidScore(const std::string& caller) const;

  void ReportTourneyScore(int level, int stars);
  void UploadTourneyScore();
  void RefreshLeaderboard(int gapInSeconds, bool immediate);
  void OnTourneyButtonTapped() { RefreshLeaderboard(IsMyScoreOldOnLeaderboard ? 1 : 30, false); }
  // Only the account that has won a week can ask for its prize, and an anonymous one may be gone after a login.
  void AskBeforeLogin() { RefreshLeaderboard(30, false); }
  void OnAwardPopUpOpen() { isAwardPopUpOpen = true; }
  void OnAwardPopUpClosed();
  // One of the two prizes is taken for good, while the other one may wait.
  void OnChestOpened(bool isLeague);
  void OnPrizeAwarded();
  void ClearAllData();

  void StartSessionTimer();
  void StopSessionTimer();
  static float TimeSpentInSec();

  // Nothing in the game calls these yet.
  int GetMyLocalScore() const { return GetStarOfPlayer(); }
  bool IsLeagueLbValidWithLeague() const { return IsLeagueLbValid() && leagueLb->LeagueId > 0; }
  bool IsTourneyStarted() const { return CanShowTourneyUI() && leagueLb && leagueLb->LeagueId > 0; }

 private:
  static constexpr StoredValue<bool> isWelcomed{TOURNEY_UNLOCK_KEY, false};

  void QivUpdate() override;
  bool CanRefreshLeaderboard(int gap) const;
  void Address(tourneyapi::GetLeaderboardRequest& request) const;
  bool HasLeft(const std::string& tourneyId) const;
  bool IsSurelyRunning() const;
  void TakeLeaderboards(const tourneyapi::GetLeaderboardResponse& answer);
  void TakeScore(const tourneyapi::SaveScoreResponse& answer);
  void FindPrizes();
  void FixLeagueLeaderboard();
  void ClearToUploadScores();
  void SendWhatIsLeft();
  void OnUserChanged();
  void OwnerChanged(const RecordOwner::Change& change);
  bool HasScoreOfOther() const;
  void TakeStarsAlong();
  void ReturnToLeftWeek();
  void ForgetBoards();
  void ClearExistingTournament();

  void FetchNotificationData() { tourneyNotification.Load(); }
  void SaveNotificationData() const { tourneyNotification.Save(); }
  bool AreNotificationsPlanned() const;
  void CheckForScheduleNotification();
  static TimeSpan GetNextTourneyStartNotificationTime(DateTime end);
  static TimeSpan GetTourneyEndWarningNotificationTime(DateTime end);
  // `wait` says how long it is until that notification of a tournament with this end.
  Reminder MakeReminder(const std::string& name, int tourneyapi::TourneyNotification::*id,
                        TimeSpan (*wait)(DateTime end), const Reminder::Schedule& schedule);

  StoredRecord<tourneyapi::TourneyNotification> tourneyNotification{"TournamentManger.Notification"};
  std::array<Reminder, 3> reminders;

  StoredRecord<tourneyapi::UnsentScore> toUpload{"Tourney.PP_TO_UPLOAD"};  // never none
  std::string player;                                                      // the account that boards and answers are of
  DateTime lastRefreshLeaderboard;
  bool isAwardPopUpOpen = false;
  bool isFetchingLeaderboard = false;
  bool isServerEnded = false;
  bool isUploadingScore = false;
  float TimeSpentForSession = 0;
};
