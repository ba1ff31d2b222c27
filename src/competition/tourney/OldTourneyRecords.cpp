/*
 * Ties the fields of the tournament records to text keys and holds the functions that the header
 * only declares. A Describe function hands its Members object pairs of a key and a member pointer,
 * and a record held inside another is described by the Describe of its own type. The remaining
 * functions work on filled records: one names the operations set in a request, one compares the
 * clock with a tourney's dates, and one copies the current leaderboards over the cached ones.
 */
#include "competition/tourney/OldTourneyRecords.h"

#include "backend/Qivas.h"
#include "core/time/QivUnbiasedTime.h"

namespace oldtourney {

// A function and not a constant like its neighbours, because the id is asked of Qivas at run time
// on each call.
std::string TourneyConstants::GAMEID() { return Qivas::GameId(); }

// The key is a string of its own, so renaming the member leaves the key as it was. A new field
// needs a line here as well as its declaration, or it stays undescribed.
void Leaderboard::Describe(Members<Leaderboard>& members) { members("TourneyId", &Leaderboard::TourneyId); }

void CountryLeaderboard::Describe(Members<CountryLeaderboard>& members) {
  // Brings in TourneyId from the base. This struct lists just its own field, so without this line
  // the id would be missing from its description.
  members.Inherit<Leaderboard>();
  members("Country", &CountryLeaderboard::Country);
}

void LeagueLeaderboard::Describe(Members<LeagueLeaderboard>& members) {
  // As for the country board, the tourney's id comes from the base and the league's id is added to
  // it.
  members.Inherit<Leaderboard>();
  members("LeagueId", &LeagueLeaderboard::LeagueId);
}

// The whole dictionary goes under the single key Stars; its own keys are data and are not listed
// here.
void ScoreFormat::Describe(Members<ScoreFormat>& members) { members("Stars", &ScoreFormat::Stars); }

void CustomSkill::Describe(Members<CustomSkill>& members) { members("MaxLevel", &CustomSkill::MaxLevel); }

void PlayerTourneyScore::Describe(Members<PlayerTourneyScore>& members) {
  members("Score", &PlayerTourneyScore::Score);
  members("Country", &PlayerTourneyScore::Country);
  members("GameIdTourneyIdIsPremium", &PlayerTourneyScore::GameIdTourneyIdIsPremium);
  // This LeagueId is a number, while the records for saving a score, for leaderboard rows and for
  // sign-ups hold it as text under the same key.
  members("LeagueId", &PlayerTourneyScore::LeagueId);
  members("CustomScore", &PlayerTourneyScore::CustomScore);
  members("PlayerData", &PlayerTourneyScore::PlayerData);
  members("TourneyId", &PlayerTourneyScore::TourneyId);
  members("IsPremium", &PlayerTourneyScore::IsPremium);
  members("PlayerId", &PlayerTourneyScore::PlayerId);
}

void TourneyInstanceForScore::Describe(Members<TourneyInstanceForScore>& members) {
  members("TourneyId", &TourneyInstanceForScore::TourneyId);
  members("LeagueId", &TourneyInstanceForScore::LeagueId);
  members("PlayerId", &TourneyInstanceForScore::PlayerId);
  members("IsPremium", &TourneyInstanceForScore::IsPremium);
  members("Country", &TourneyInstanceForScore::Country);
  // Platform is described here but has no counterpart in PlayerTourneyScore, so the two score
  // records do not have the same set of keys.
  members("Platform", &TourneyInstanceForScore::Platform);
  members("PlayerData", &TourneyInstanceForScore::PlayerData);
  members("CustomScore", &TourneyInstanceForScore::CustomScore);
}

void TourneyInfo::Describe(Members<TourneyInfo>& members) { members("get", &TourneyInfo::get); }

void TourneySignUpDetials::Describe(Members<TourneySignUpDetials>& members) {
  members("TourneyId", &TourneySignUpDetials::TourneyId);
  members("PlayerId", &TourneySignUpDetials::PlayerId);
  members("Country", &TourneySignUpDetials::Country);
  members("Platform", &TourneySignUpDetials::Platform);
  // The key, the member and the type share one name; the value is a record with its own MaxLevel
  // key, not a plain number.
  members("CustomSkill", &TourneySignUpDetials::CustomSkill);
}

void TourneyAndPlayer::Describe(Members<TourneyAndPlayer>& members) {
  members("TourneyId", &TourneyAndPlayer::TourneyId);
  members("PlayerId", &TourneyAndPlayer::PlayerId);
}

void TourneyRequest::Describe(Members<TourneyRequest>& members) {
  // The operations below are pointers that may be null, whereas GameId is a text that belongs to
  // the request as a whole.
  members("GameId", &TourneyRequest::GameId);
  members("OpGetLeagueLb", &TourneyRequest::OpGetLeagueLb);
  members("OpGetCountryLb", &TourneyRequest::OpGetCountryLb);
  members("OpGetTourneyLb", &TourneyRequest::OpGetTourneyLb);
  members("OpGetPremiumLb", &TourneyRequest::OpGetPremiumLb);
  members("OpGetTourneyInfo", &TourneyRequest::OpGetTourneyInfo);
  members("OpSaveTourneyScore", &TourneyRequest::OpSaveTourneyScore);
  members("OpSaveTourneySignup", &TourneyRequest::OpSaveTourneySignup);
  members("OpGetTourneySignup", &TourneyRequest::OpGetTourneySignup);
  members("OpGetTourneyScore", &TourneyRequest::OpGetTourneyScore);
}

void PrizePattern::Describe(Members<PrizePattern>& members) {
  members("Rank", &PrizePattern::Rank);
  // Rank and RankRange are both described, whichever of them a prize uses; nothing here chooses
  // between them.
  members("RankRange", &PrizePattern::RankRange);
  members("PowerUp", &PrizePattern::PowerUp);
  members("Coin", &PrizePattern::Coin);
}

void Reward::Describe(Members<Reward>& members) {
  // The four keys lead to lists of the same PrizePattern type, so the key alone tells which board
  // a prize belongs to.
  members("League", &Reward::League);
  members("Global", &Reward::Global);
  members("Premium", &Reward::Premium);
  members("Country", &Reward::Country);
}

void TournamentData::Describe(Members<TournamentData>& members) { members("Reward", &TournamentData::Reward); }

void TourneyServerObject::Describe(Members<TourneyServerObject>& members) {
  members("TourneyId", &TourneyServerObject::TourneyId);
  members("EndDate", &TourneyServerObject::EndDate);
  // The key has the same spelling as the member. Changing this string changes the name the date is
  // described under, which is a separate matter from renaming the member.
  members("SingupStartDate", &TourneyServerObject::SingupStartDate);
  members("StartDate", &TourneyServerObject::StartDate);
  members("SignupEndDate", &TourneyServerObject::SignupEndDate);
  members("TournamentData", &TourneyServerObject::TournamentData);
}

void SavedSignup::Describe(Members<SavedSignup>& members) {
  members("TourneyId", &SavedSignup::TourneyId);
  members("PlayerId", &SavedSignup::PlayerId);
  members("LeagueId", &SavedSignup::LeagueId);
  // Skill is a plain number and CustomSkill a nested record, so the two keys carry values of
  // different shapes.
  members("Skill", &SavedSignup::Skill);
  members("CustomSkill", &SavedSignup::CustomSkill);
}

void LeaderboardTuple::Describe(Members<LeaderboardTuple>& members) {
  members("LeagueId", &LeaderboardTuple::LeagueId);
  members("TourneyId", &LeaderboardTuple::TourneyId);
  members("Country", &LeaderboardTuple::Country);
  members("Score", &LeaderboardTuple::Score);
  members("CustomScore", &LeaderboardTuple::CustomScore);
  members("PlayerData", &LeaderboardTuple::PlayerData);
  members("PlayerId", &LeaderboardTuple::PlayerId);
}

void LocalScore::Describe(Members<LocalScore>& members) {
  members("Star", &LocalScore::Star);
  members("TourneyId", &LocalScore::TourneyId);
  members("IsPostSuccess", &LocalScore::IsPostSuccess);
  members("TimeStamp", &LocalScore::TimeStamp);
}

void TourneyResponse::Describe(Members<TourneyResponse>& members) {
  members("status", &TourneyResponse::status);
  members("ErrorMessage", &TourneyResponse::ErrorMessage);
  members("activeTourneyInfo", &TourneyResponse::activeTourneyInfo);
  // The four lb keys hold lists of the same row type, while savedScore, savedSignup and mySignup
  // hold one record each.
  members("lbTourney", &TourneyResponse::lbTourney);
  members("lbLeague", &TourneyResponse::lbLeague);
  members("lbCountry", &TourneyResponse::lbCountry);
  members("lbPremium", &TourneyResponse::lbPremium);
  members("savedScore", &TourneyResponse::savedScore);
  members("savedSignup", &TourneyResponse::savedSignup);
  members("mySignup", &TourneyResponse::mySignup);
}

void Tourney::Describe(Members<Tourney>& members) {
  members("LeagueLeaderboard", &Tourney::LeagueLeaderboard);
  members("GlobalLeaderboard", &Tourney::GlobalLeaderboard);
  // The cached boards are described next to the current ones, so a described Tourney carries both
  // sets of rows.
  members("CachedLeagueLeaderboard", &Tourney::CachedLeagueLeaderboard);
  members("CachedGlobalLeaderboard", &Tourney::CachedGlobalLeaderboard);
  members("LeagueId", &Tourney::LeagueId);
  members("TotalStar", &Tourney::TotalStar);
  members("CurrentLeagueRank", &Tourney::CurrentLeagueRank);
  members("TourneyInfo", &Tourney::TourneyInfo);
  members("LastLeagueUpdateTime", &Tourney::LastLeagueUpdateTime);
  members("LastGlobalLBUpdateTime", &Tourney::LastGlobalLBUpdateTime);
  members("IsRewardCollected", &Tourney::IsRewardCollected);
  members("IsRewardChecked", &Tourney::IsRewardChecked);
  members("IsRewardAvailable", &Tourney::IsRewardAvailable);
  members("LeagueReward", &Tourney::LeagueReward);
  members("GlobalReward", &Tourney::GlobalReward);
}

void LocalTourneyData::Describe(Members<LocalTourneyData>& members) {
  // The deepest of the records: from here the description runs through Tourney,
  // TourneyServerObject, TournamentData and Reward down to PrizePattern, so a changed key in one
  // of those also changes this one.
  members("Tournies", &LocalTourneyData::Tournies);
  members("PreviousTourneyId", &LocalTourneyData::PreviousTourneyId);
  members("OnGoingTourneyId", &LocalTourneyData::OnGoingTourneyId);
  members("PlayerId", &LocalTourneyData::PlayerId);
  members("PlayerName", &LocalTourneyData::PlayerName);
  members("PlayerProfileId", &LocalTourneyData::PlayerProfileId);
  members("IsProfileIdUpdated", &LocalTourneyData::IsProfileIdUpdated);
  members("BestLeagueRank", &LocalTourneyData::BestLeagueRank);
  members("BestGlobalRank", &LocalTourneyData::BestGlobalRank);
  members("CachedLeagueRank", &LocalTourneyData::CachedLeagueRank);
  members("CachedGlobalRank", &LocalTourneyData::CachedGlobalRank);
  members("TourneyOnGoingNotificationId", &LocalTourneyData::TourneyOnGoingNotificationId);
  members("TourneyStartNotificationId", &LocalTourneyData::TourneyStartNotificationId);
  members("TourneyEndNotificationId", &LocalTourneyData::TourneyEndNotificationId);
  members("LocalScoreData", &LocalTourneyData::LocalScoreData);
  members("SavedScore", &LocalTourneyData::SavedScore);
  members("SavedSignUp", &LocalTourneyData::SavedSignUp);
  members("LastSignupRequestLevel", &LocalTourneyData::LastSignupRequestLevel);
  members("LastActiveTourneyRequestTime", &LocalTourneyData::LastActiveTourneyRequestTime);
}

std::string TourneyRequest::ToAnalyticsString() const {
  // An operation counts as set when its pointer is not null. The names come in the fixed order
  // below, not in the order they were added, and the last one keeps its comma and space: with
  // OpGetLeagueLb and OpGetTourneyInfo set, the result is "OpGetLeagueLb, OpGetTourneyInfo, ".
  // With none set it is empty. GameId is left out.
  std::string names;
  if (OpGetLeagueLb) names += "OpGetLeagueLb, ";
  if (OpGetCountryLb) names += "OpGetCountryLb, ";
  if (OpGetTourneyLb) names += "OpGetTourneyLb, ";
  if (OpGetPremiumLb) names += "OpGetPremiumLb, ";
  if (OpGetTourneyInfo) names += "OpGetTourneyInfo, ";
  if (OpSaveTourneyScore) names += "OpSaveTourneyScore, ";
  if (OpSaveTourneySignup) names += "OpSaveTourneySignup, ";
  if (OpGetTourneySignup) names += "OpGetTourneySignup, ";
  if (OpGetTourneyScore) names += "OpGetTourneyScore, ";
  return names;
}

bool Tourney::IsLive() const {
  // The clock is read once, so both comparisons use the same moment. It is UTC, so the dates must
  // be UTC too.
  const DateTime now = QivUnbiasedTime::UtcNow();
  // Both ends are excluded: for a tourney from 10:00 to 12:00, 11:00 is live but 10:00 sharp and
  // 12:00 sharp are not. TourneyInfo must be set before this is called.
  return now > TourneyInfo->StartDate && now < TourneyInfo->EndDate;
}

void Tourney::CacheLeaderboards() {
  // Replaces the former cached rows and leaves the current lists in place. The lists hold Shared
  // pointers, so the rows themselves are not cloned: replacing a current list later leaves the
  // cache alone, but editing a row in place shows in both.
  CachedLeagueLeaderboard = LeagueLeaderboard;
  CachedGlobalLeaderboard = GlobalLeaderboard;
}

}  // namespace oldtourney
