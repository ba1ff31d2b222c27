/*
 * Keeps the player's highest won level in Preferences and in step with a leaderboard of the game
 * services. Init reads the stored value, unlocks the levels up to it and waits for a sign-in; the
 * first sign-in may fetch the player's score, and the higher of the two is saved. ScoreFetched
 * only saves it: the next Init unlocks the levels from it.
 */
#include "social/gameservices/ScoreManager.h"

#include "config/AppVersionReader.h"
#include "config/LevelPlayerPrefs.h"
#include "core/time/QivEventManager.h"
#include "engine/storage/Preferences.h"
#include "map/MapFlow.h"
#include "social/gameservices/SocialLoginManager.h"

namespace {

// A number that is no level tells nothing about the player.
int64_t LevelOrNone(int64_t score) { return score >= 0 && score <= MapFlow::MAXLEVEL ? score : 0; }

}  // namespace

void ScoreManager::Init() {
  QivSingleton::Init();
  ReadScore();
  QivLog::Info("ScoreManager : Local HighScore = " + std::to_string(HighScore));
  CheckLevelsAreUnlocked(HighScore);
  SocialLoginManager::OnPlayGamesLogin->AddOnce(this, &ScoreManager::GameServiceDataLoaded);
  SocialLoginManager::OnGameCenterLogin->AddOnce(this, &ScoreManager::GameServiceDataLoaded);
}

void ScoreManager::ReadScore() { HighScore = LevelOrNone(Preferences::GetInt64(HIGH_SCORE_PP)); }
void ScoreManager::SaveScores() const { Preferences::SetInt64(HIGH_SCORE_PP, HighScore); }

bool ScoreManager::CheckLevelsAreUnlocked(int64_t level) {
  QivLog::Warn("ScoreManager: Default setting score: " + std::to_string(level));
  return LevelPlayerPrefs::SetUnlock(static_cast<int>(LevelOrNone(level)));
}

void ScoreManager::SubmitScore(int level) {
  if (HighScore >= level) return;
  HighScore = level;
  SaveScores();
  const auto logins = SocialLoginManager::Instance();
  if (!logins->IsPlayGamesLoggedIn() && !logins->IsGameCenterLoggedIn()) return;
  // Testers jump to the last levels.
  if (AppVersionReader::IsBetaVersion() && level >= MapFlow::MAXLEVEL - 100) {
    // HighScore is already saved here, so only the leaderboard misses the level. With a MAXLEVEL
    // of 1000 this would begin at level 900.
    return QivLog::Warn("Not submitting Testing score : " + std::to_string(level));
  }
  logins->SubmitScore(LEADERBOARD, level);
}

// Once in a run, and after a score has come not for two days.
void ScoreManager::GameServiceDataLoaded() {
  // Whichever sign-in comes first drops both listeners, so a later one asks for no score.
  SocialLoginManager::OnPlayGamesLogin->Remove(this, &ScoreManager::GameServiceDataLoaded);
  SocialLoginManager::OnGameCenterLogin->Remove(this, &ScoreManager::GameServiceDataLoaded);
  if (!QivEventManager::Instance()->IsReady(EVENT_HIGH_SCORE, true)) return;
  SocialLoginManager::Instance()->GetCurrentPlayerScore(LEADERBOARD, {this, &ScoreManager::ScoreFetched});
}

void ScoreManager::ScoreFetched(const std::optional<GameServices::Score>& score) {
  if (score) {
    QivLog::Info("ScoreManager highScoreCloud = " + std::to_string(score->value));
    // Local 40 and fetched 55 give 55; local 40 and a fetched number above MAXLEVEL, which counts
    // as 0, stay at 40.
    HighScore = std::max(HighScore, LevelOrNone(score->value));
    // Only a score that came starts the 48 hours; without one a later run may ask again.
    QivEventManager::Instance()->ResetRegisterEventHours(EVENT_HIGH_SCORE, 48);
  }
  SaveScores();
}
