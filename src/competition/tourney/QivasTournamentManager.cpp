#include "competition/tourney/QivasTournamentManager.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "backend/Qivas.h"
#include "backend/QivasAPI.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/QivTesterTool.h"
#include "engine/world/Time.h"
#include "events/timed/LevelNews.h"
#include "social/account/QivFireAuthManager.h"

namespace {

// The tournament whose prize was paid last, so that no later answer about it pays again.
constexpr const char* paidLeagueKey = "Tourney.PP_PAID_LEAGUE";
constexpr const char* paidGlobalKey = "Tourney.PP_PAID_GLOBAL";
constexpr const char* keptKey = "QivasTournamentManager.TourneyOf";
constexpr const char* leftKey = "QivasTournamentManager.LeftBy";
constexpr const char* timeSpentKey = "Tournament_TimeSpentInSec";
constexpr int soon = 2;  // seconds
constexpr int statusOutdated = 3;

// Seen from then, the next hourly refresh is two minutes away.
DateTime NearlyAnHourAgo() { return QivUnbiasedTime::UtcNow().AddSeconds(-3480); }

std::string TrueOrFalse(bool flag) { return flag ? "True" : "False"; }

// Until the records of somebody new have come, the phone holds the former player's.
bool MayTakePart() {
  return QivasTournamentManager::IsTourneyEnable() && UnlockManager::Instance()->IsTourneyUnlocked() &&
         !RecordOwner::AwaitsChange();
}

// They are there when his record comes.
void KeepForNewPlayer(const std::string& level, int stars) {
  const std::string key = std::string(keptKey) + "." + Qivas::UserId();
  auto kept = QivJsonConvert::DeserializeObscuredPrefs<tourneyapi::KeptTourney>(key);
  kept.Stars.Add("", level, stars);
  QivJsonConvert::SerializeObscuredPrefs(key, kept);
}

}  // namespace

bool QivasTournamentManager::IsTourneyEnable() { return QivFireConfig::ENABLE_TOURNEY(); }

bool QivasTournamentManager::EnableTourneyForTesters() {
  return EnhancedDebugTool::USE_TEST_DB && QivTesterTool::IsTester();
}

void QivasTournamentManager::Init() {
  SetUpdateConfig(UPDATE_REFRESH_SEC, true);
  tourney.Load();
  score.Load();
  toUpload.Load();
  if (!toUpload) toUpload = MakeShared<tourneyapi::UnsentScore>();
  lastRefreshLeaderboard = NearlyAnHourAgo();
  FetchNotificationData();
  CheckForScheduleNotification();
  QivFireAuthManager::onUserChanged->AddOnce(this, &QivasTournamentManager::OnUserChanged);
  RecordOwner::Changed->AddOnce(this, &QivasTournamentManager::OwnerChanged);
  OnUserChanged();
}

void QivasTournamentManager::QivUpdate() {
  const bool awaitsNews = !tourney || (IsClientEnded() && !isServerEnded);
  RefreshLeaderboard(awaitsNews ? soon : DEFAULT_REFRESH_SECONDS, false);
}

TimeSpan QivasTournamentManager::GetOnGoingTourneyRemainingTime() const {
  return tourney ? tourney->EndDate - QivUnbiasedTime::UtcNow() : TimeSpan();
}

double QivasTournamentManager::TimeSinceLastRefreshInSeconds() const {
  return (QivUnbiasedTime::UtcNow() - lastRefreshLeaderboard).TotalSeconds();
}

bool QivasTournamentManager::IsClientEnded() const {
  if (!tourney) return false;
  if (isServerEnded) {
    QivLog::Info("Tourney is ended on server");
    if (!QivUnbiasedTime::IsNetworkTimeUpdated()) return false;
  }
  const DateTime now = QivUnbiasedTime::UtcNow();
  return now < tourney->StartDate || now > tourney->EndDate;
}

bool QivasTournamentManager::IsInvalidScore(const std::string& caller) const {
  if (!tourney || !score || tourney->TourneyId.empty() || score->TourneyId.empty()) return false;
  if (tourney->TourneyId == score->TourneyId) return false;
  QivLog::Error(caller + " ]: TourneyId mismatch between score: " + QivJsonConvert::Serialize(*score) +
                " and tourney: " + QivJsonConvert::Serialize(*tourney));
  return true;
}

void QivasTournamentManager::Address(tourneyapi::GetLeaderboardRequest& request) const {
  if (tourney) request.TourneyId = tourney->TourneyId;
  if (score) request.LeagueId = score->LeagueId;
}

// An answer may come late, when its week is done with: it must not pass for one about the next week.
bool QivasTournamentManager::HasLeft(const std::string& tourneyId) const {
  return !tourneyId.empty() && (!tourney || tourney->TourneyId != tourneyId);
}

// --- the boards

bool QivasTournamentManager::CanRefreshLeaderboard(int gap) const {
  const auto refuse = [](const std::string& reason) {
    QivLog::Info(reason);
    return false;
  };
  if (!MayTakePart()) return refuse(" RefreshLeaderboard rejected as tourney is locked");
  if (isAwardPopUpOpen) return refuse("RefreshLeaderboard rejected as isAwardPopUpOpen: True");
  if (!Qivas::IsInitialized()) return refuse("RefreshLeaderboard rejected as qivas is not initialized yet");
  const double elapsed = TimeSinceLastRefreshInSeconds();
  if (!isFetchingLeaderboard && elapsed >= gap) return true;
  return refuse(TrueOrFalse(isFetchingLeaderboard) +
                " :RefreshLeaderboard rejected as gap: " + std::to_string(elapsed) + " < " + std::to_string(gap));
}

void QivasTournamentManager::RefreshLeaderboard(int gapInSeconds, bool immediate) {
  if (!CanRefreshLeaderboard(gapInSeconds) && !immediate) return;
  tourneyapi::GetLeaderboardRequest request;
  Address(request);
  const std::string json = QivJsonConvert::SerializeObjectIgnoreNull(request);
  if (!request.IsValid()) return QivLog::Error(" Required parameters are missing in request: " + json);
  isFetchingLeaderboard = true;
  const auto answered = [this, asked = request.TourneyId, asker = player](bool success, const std::string& text) {
    if (asker != player) return;
    isFetchingLeaderboard = false;
    if (HasLeft(asked)) return;
    const auto answer = success ? tourneyapi::GetLeaderboardResponse::FromJson(text) : nullptr;
    if (!answer || !answer->MakesSense()) return OnRefreshFailed->Raise();
    TakeLeaderboards(*answer);
  };
  StartTask(QivasAPI::CallGlobalLambdaProxy(QivasAPI::TOURNAMENT_API_GET_LB, json, answered));
}

void QivasTournamentManager::TakeLeaderboards(const tourneyapi::GetLeaderboardResponse& answer) {
  if (!tourney) {
    tourney = answer.TourneyInfo;
    IsInvalidScore("RefreshLeaderboard response");
  }
  // A prize that waits keeps the board on which it was won.
  if (!GlobalPrize) globalLb = answer.GlobalLb;
  if (!LeaguePrize) leagueLb = answer.LeagueLb;
  if (globalLb) std::erase(globalLb->Table, nullptr);
  if (leagueLb) std::erase(leagueLb->Table, nullptr);
  isServerEnded = answer.IsEnded;
  if (EnableTourneyForTesters()) isServerEnded = IsClientEnded();
  if (tourney && isServerEnded) FindPrizes();
  CheckForScheduleNotification();
  ClearExistingTournament();
  lastRefreshLeaderboard = QivUnbiasedTime::UtcNow();
  FixLeagueLeaderboard();
  SendWhatIsLeft();
  if (isServerEnded || !IsLeagueLbValid()) OnLeaderboardRefresh->Raise();  // boards that need no fixing are news, too
}

void QivasTournamentManager::FindPrizes() {
  const auto isUnpaid = [this](const char* key) { return Preferences::GetText(key) != tourney->TourneyId; };
  if (leagueLb && isUnpaid(paidLeagueKey)) LeaguePrize = rewards.GetLeaguePrize(leagueLb->Rank);
  if (globalLb && isUnpaid(paidGlobalKey)) GlobalPrize = rewards.GetGlobalPrize(globalLb->Rank);
  if (IsRewardPending()) OnPrizeAvailable->Raise();
}

// The player's row shows their newest stars at once, above all who have as many.
void QivasTournamentManager::FixLeagueLeaderboard() {
  if (isServerEnded) return;
  IsMyScoreOldOnLeaderboard = false;
  if (!IsLeagueLbValid()) return;
  auto& table = leagueLb->Table;
  auto mine = std::ranges::find_if(table, [](const auto& row) { return row->IsMine(); });
  if (mine != table.end()) {
    if (score && (*mine)->Score < score->Score) {
      *mine = std::static_pointer_cast<tourneyapi::TourneyLeaderboardItem>(score);
      IsMyScoreOldOnLeaderboard = true;
      QivLog::Info("Using my local score");
    }
    for (; mine != table.begin() && mine[-1]->Score <= mine[0]->Score; --mine) std::swap(mine[-1], mine[0]);
  }
  leagueLb->Rank = mine == table.end() ? 0 : static_cast<int>(mine - table.begin()) + 1;
  OnLeaderboardRefresh->Raise();
}

// --- the player's stars

// Who has won them on another phone has no score here, but a place in the league.
int QivasTournamentManager::GetStarOfPlayer() const {
  if (score || !leagueLb) return score ? score->Score : 0;
  for (const auto& row : leagueLb->Table) {
    if (row->PlayerId == leagueLb->PlayerId) return row->Score;
  }
  return 0;
}

void QivasTournamentManager::PostToTourney(const LevelNews& won) {
  if (won.newStars <= 0) return;
  Instance()->ReportTourneyScore(won.level, won.newStars * (EnhancedDebugTool::USE_TEST_DB ? 5 : 1));
}

// Stars are won for the tournament that is held only while it surely runs.
bool QivasTournamentManager::IsSurelyRunning() const {
  return tourney && !isServerEnded && QivUnbiasedTime::IsDateConfirmed() && !IsClientEnded();
}

void QivasTournamentManager::ReportTourneyScore(int level, int stars) {
  const std::string key = std::to_string(level);
  if (RecordOwner::AwaitsChange()) return KeepForNewPlayer(key, stars);
  const bool isRunning = IsSurelyRunning();
  if (isRunning && score && score->CustomScore) {
    if (const int held = score->CustomScore->GetValue(key, 0); held >= stars) {
      return QivLog::Info("ReportTourneyScore: Rejecting Score to upload for [" + key +
                          "] as ClientScore: " + std::to_string(stars) + " <= ServerScore: " + std::to_string(held));
    }
  }
  toUpload->Add(isRunning ? tourney->TourneyId : "", key, stars);
  if (MayTakePart()) {
    if (tourney) tourney.Save();
    toUpload.Save();
  }
  UploadTourneyScore();
}

void QivasTournamentManager::UploadTourneyScore() {
  if (!MayTakePart()) return QivLog::Info(" UploadTourneyScore rejected as tourney is locked");
  if (IsClientEnded()) {
    QivLog::Info("Rejecting UploadTourneyScore: As tournament is ended on client. IsClientEnded:True  for " +
                 QivJsonConvert::SerializeObject(*tourney, QivJsonConvert::Indented));
    return QivUpdate();
  }
  if (IsInvalidScore("UploadTourneyScore")) {
    QivLog::Info("Rejecting UploadTourneyScore: As tournament object is different than score object.");
    return QivUpdate();
  }
  if (HasScoreOfOther()) TakeStarsAlong();
  if (isUploadingScore) return QivLog::Info("Rejecting UploadTourneyScore: Score uploading is already in progress");
  // A level that was won before a kill is booked at the start. Its stars go out when the boards have come.
  if (!Qivas::IsUserAuthorized()) return QivLog::Info("Rejecting UploadTourneyScore: Nobody is logged in yet");

  tourneyapi::SaveScoreRequest request;
  Address(request);
  if (const auto stars = toUpload->All(); stars.HasScore()) {
    request.CustomScore = MakeShared<tourneyapi::CustomScore>(stars);
  }
  request.PlayerData = PlayerData::GetMyPlayerData();
  request.Skill = UnlockManager::MaxLevelUnlocked();
  const std::string json = QivJsonConvert::SerializeObjectIgnoreNull(request);
  if (!request.IsValid()) {
    return QivLog::Error("UploadTourneyScore rejected. Required parameters are missing in request: " + json);
  }
  isUploadingScore = true;
  const auto answered = [this, asked = request.TourneyId, asker = player](bool success, const std::string& text) {
    if (asker != player) return;
    isUploadingScore = false;
    if (!success || HasLeft(asked)) return;
    if (const auto answer = tourneyapi::SaveScoreResponse::FromJson(text)) TakeScore(*answer);
  };
  StartTask(QivasAPI::CallGlobalLambdaProxy(QivasAPI::TOURNAMENT_API_SAVE_SCORE, json, answered));
}

void QivasTournamentManager::TakeScore(const tourneyapi::SaveScoreResponse& answer) {
  if (!answer.IsSuccess()) {
    const std::string message =
        "Error in saveScoreResponse [" + std::to_string(answer.Status) + " ]: " + answer.ErrorMessage;
    if (answer.Status != statusOutdated) return QivLog::Error(message);
    QivLog::Warn(message);
    return RefreshLeaderboard(soon, false);
  }
  if (!answer.MakesSense()) return QivLog::Error("The answer to saveScore names no score or no tournament");
  if (!tourney) tourney = answer.TourneyInfo;
  score = answer.Score;
  tourney.Save();
  score.Save();
  CheckForScheduleNotification();  // the boards may not be asked for another hour
  ClearToUploadScores();
  FixLeagueLeaderboard();
}

// What was won while the answer was on its way goes next.
void QivasTournamentManager::ClearToUploadScores() {
  if (!score || !score->CustomScore) return;
  const int before = toUpload->All().GetTotalStars();
  toUpload->Confirm(*score->CustomScore);
  toUpload.Save();
  if (toUpload->All().GetTotalStars() < before) SendWhatIsLeft();
}

// A report may have failed, in this run of the game or in an earlier one.
void QivasTournamentManager::SendWhatIsLeft() {
  if (!tourney || isServerEnded) return;
  if (toUpload->TourneyId != tourney->TourneyId) toUpload->ForgetTourney();
  if (toUpload->All().HasScore()) UploadTourneyScore();
}

// --- another account

// Another login takes the stars along. Without one they go on with the next that is won: perhaps he has only signed out
// to let somebody else in.
void QivasTournamentManager::OnUserChanged() {
  const std::string user = Qivas::UserId();
  if (user.empty() || user == player) return;
  const bool isStart = std::exchange(player, user).empty();
  isFetchingLeaderboard = isUploadingScore = false;
  if (IsRewardPending()) return;
  const bool isOther = HasScoreOfOther();
  if (!RecordOwner::AwaitsChange()) {
    if (isOther && Qivas::IsAuthConnected()) TakeStarsAlong();
    ReturnToLeftWeek();
  }
  if (isOther || !isStart) ForgetBoards();
}

// Only the login that has won a week can ask for its prize. What was won here since then follows after that.
void QivasTournamentManager::ReturnToLeftWeek() {
  const std::string key = std::string(leftKey) + "." + player;
  const auto left = QivJsonConvert::DeserializeObscuredPrefs<Shared<tourneyapi::TourneyInfo>>(key);
  if (!left) return;
  Preferences::Delete(key);
  if (IsSurelyRunning()) toUpload->Undated = toUpload->All();
  toUpload->ForgetTourney();
  toUpload.Save();
  tourney = left;
  tourney.Save();
}

// The score on which a prize was won stays until that is taken.
bool QivasTournamentManager::HasScoreOfOther() const {
  return score && !player.empty() && score->PlayerId != player && !IsRewardPending();
}

void QivasTournamentManager::TakeStarsAlong() {
  if (!score) return;
  if (score->CustomScore) {
    for (const auto& [level, stars] : score->CustomScore->Stars) toUpload->Add(score->TourneyId, level, stars);
  }
  score = nullptr;
  score.Save();
  toUpload.Save();
}

void QivasTournamentManager::ForgetBoards() {
  globalLb = nullptr;
  leagueLb = nullptr;
  lastRefreshLeaderboard = {};
  RefreshLeaderboard(soon, false);
}

// The former player's stars wait here, with the prize that they may have won. A new account goes on with the marks of
// what was paid, or each new mail address would bring a prize again.
void QivasTournamentManager::OwnerChanged(const RecordOwner::Change& change) {
  player = change.owner;
  if (isAwardPopUpOpen) {  // it gives what it shows
    OnChestOpened(true);
    OnChestOpened(false);
  }
  TakeStarsAlong();
  const auto own = change.Exchange<tourneyapi::KeptTourney>(
      keptKey, {tourney, *toUpload, Preferences::GetText(paidLeagueKey), Preferences::GetText(paidGlobalKey)});
  ClearAllData();
  tourney = own.TourneyInfo;
  *toUpload = own.Stars;
  tourney.Save();
  toUpload.Save();
  if (!change.isNewAccount) {
    Preferences::SetText(paidLeagueKey, own.PaidLeague);
    Preferences::SetText(paidGlobalKey, own.PaidGlobal);
  }
  ReturnToLeftWeek();
  ForgetBoards();
}

// --- the end of a week

void QivasTournamentManager::OnAwardPopUpClosed() {
  isAwardPopUpOpen = false;
  OnLeaderboardRefresh->Raise();
}

void QivasTournamentManager::OnChestOpened(bool isLeague) {
  const auto prize = std::exchange(isLeague ? LeaguePrize : GlobalPrize, nullptr);
  if (prize && tourney) Preferences::SetText(isLeague ? paidLeagueKey : paidGlobalKey, tourney->TourneyId);
}

void QivasTournamentManager::OnPrizeAwarded() {
  if (tourney && leagueLb && globalLb) {
    QivFirebaseAnalytics::SendTourneyResult(tourney->TourneyId, GetStarOfPlayer(), leagueLb->LeagueId, leagueLb->Rank,
                                            globalLb->Rank);
  }
  OnChestOpened(true);
  OnChestOpened(false);
  if (isServerEnded) score = nullptr;  // its prize is taken: whoever has won it needn't return for that
  ClearExistingTournament();
  RefreshLeaderboard(soon, true);
}

void QivasTournamentManager::ClearExistingTournament() {
  QivLog::Info(">>>ClearExistingTournament isServerEnded:" + TrueOrFalse(isServerEnded) +
               " IsRewardPending:" + TrueOrFalse(IsRewardPending()));
  if (tourney && (!isServerEnded || IsRewardPending())) return;
  if (tourney && HasScoreOfOther()) {
    QivJsonConvert::SerializeObscuredPrefs(std::string(leftKey) + "." + score->PlayerId,
                                           Shared<tourneyapi::TourneyInfo>(tourney));
  }
  QivLog::Info(">>>Clearing the existing tournament on client and now will fetch new");
  ClearAllData();
}

void QivasTournamentManager::ClearAllData() {
  QivLog::Info("---- tournament ClearAllData---- : ");
  Preferences::Delete(PP_TOURNEY_INFO);
  Preferences::Delete(PP_TOURNEY_SCORE);
  tourney = nullptr;
  score = nullptr;
  lastRefreshLeaderboard = NearlyAnHourAgo();
  globalLb = nullptr;
  leagueLb = nullptr;
  LeaguePrize = GlobalPrize = nullptr;
  toUpload->ForgetTourney();
  toUpload.Save();
  IsMyScoreOldOnLeaderboard = isServerEnded = false;
}

// --- time spent

void QivasTournamentManager::StartSessionTimer() { TimeSpentForSession = static_cast<float>(Time::Real()); }

void QivasTournamentManager::StopSessionTimer() {
  const float seconds = std::trunc(static_cast<float>(Time::Real()) - TimeSpentForSession);
  Preferences::SetFloat(timeSpentKey, TimeSpentInSec() + seconds);
}

float QivasTournamentManager::TimeSpentInSec() { return Preferences::GetFloat(timeSpentKey); }
