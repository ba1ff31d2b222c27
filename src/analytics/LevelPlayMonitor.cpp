/*
 * Measures one level at a time and reports its outcome. LevelStarted stores the level numbers and
 * the start time and sets the ball count to zero, the small counting methods in the header change
 * that count during play, and LevelFinished or LoveTaleLevelFinished reads it all for the report.
 * So LevelStarted must come first, or the numbers of the previous level are reported. Firebase
 * gets a hit for each call of LevelFinished, while the Google Analytics event depends on a
 * reporting level that is drawn once and stored.
 */
#include "analytics/LevelPlayMonitor.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "config/GlobalData.h"
#include "config/LevelPlayerPrefs.h"
#include "core/helpers/QivExtensions.h"
#include "core/helpers/QivRandom.h"
#include "economy/BoostType.h"
#include "engine/storage/Preferences.h"
#include "engine/world/Time.h"
#include "events/lovetale/LoveTaleHandler.h"
#include "events/wager/WagerEventData.h"
#include "events/wager/WagerEventManager.h"
#include "play/gameplay/GameplayController.h"

namespace {

constexpr const char* PP_LAST_LTV = "last_ltv";
constexpr int mostReportedLevel = 75060;

std::string ResultOf(bool won, bool usedLevelUp) {
  // A loss stays "Lose" even if a level-up was used.
  if (!won) return "Lose";
  return usedLevelUp ? "LevelUp" : "Win";
}

int DrawReportingLevel() {
  // Each draw is made only when the ones before it failed, so the later weights apply to the
  // remaining players, not to all of them.
  if (QivRandom::getRandomWeightageBool(10)) return 1;
  if (QivRandom::getRandomWeightageBool(25)) return 10;
  return QivRandom::getRandomWeightageBool(50) ? 50 : 100;
}

}  // namespace

void LevelPlayMonitor::LevelStarted(int reportedLevel, int actualLevel, int /*bubbles*/) {
  // The fields are set before the early returns because LevelFinished also reads them for levels
  // that are left out of the statistics.
  myLevelNum = reportedLevel;
  mappedLvlNum = actualLevel;
  startTime = Time::Game();
  myBallCount = 0;
  // The statistics count levels of events only.
  if (!GameplayController::IsEventLevel()) return;
  if (reportedLevel < 1 || reportedLevel > mostReportedLevel) return;
  LocalAnalytics::Instance()->ReportLevelPlay(reportedLevel);
  QivGoogleAnalytics::Client()->SetScreen(GetCurrentScreenName());
}

void LevelPlayMonitor::LevelFinished(bool won, bool usedLevelUp, int score) {
  const std::string result = ResultOf(won, usedLevelUp);
  // Only the income since the stored report counts: with a total of 12.50 and a stored 12.00, the
  // level gets 0.50.
  const double revenue = LocalAnalytics::Instance()->GetTotalDollarsValue() - LastReportedLevelLtv();
  if (WagerEventManager::IsWagerLevel) {
    const auto wager = WagerEventManager::Instance();
    QivFirebaseAnalytics::SendWagerLevelHit(wager->EventData->CurrentLevel, myLevelNum, mappedLvlNum, myBallCount,
                                            score, result, Duration(), revenue, wager->GetCurrentMultiplier());
  } else {
    QivFirebaseAnalytics::SendLevelMonitorHit(myLevelNum, mappedLvlNum, myBallCount, score, result,
                                              LevelPlayerPrefs::GetStar(myLevelNum, score), Duration(), revenue);
  }
  const std::string screen = GetCurrentScreenName();
  QivGoogleAnalytics::Client()->SetScreen(screen);
  // A level-up skips the reporting level altogether; CanSend() isn't even called, so nothing is
  // drawn then.
  if (!usedLevelUp && !CanSend()) return;
  // A level won by level-up sends -1 in place of the balls, while a lost one keeps its real count.
  const int balls = won && usedLevelUp ? -1 : myBallCount;
  QivGoogleAnalytics::Client()->SendEventHit(CATEGORY, result, QivExtensions::ToLevelString(myLevelNum), balls,
                                             result == "Win" ? screen : std::string());
}

void LevelPlayMonitor::LoveTaleLevelFinished(bool won, bool usedLevelUp, int score) {
  LoveTaleHandler::Instance()->SendLoveTalesLevelHitEvent(myBallCount, score, ResultOf(won, usedLevelUp),
                                                          static_cast<float>(Duration()));
}

int LevelPlayMonitor::GetBoostEquivalentBalls(BoostType boost) {
  // Boosts are counted as balls: two shots, a Bomb and one positive bubble make 2 + 3 - 1 = 4.
  if (boost == BoostType::Bomb || boost == BoostType::Magic) return BOOST_BALLS_ADDITION;
  return boost == BoostType::Fireball || boost == BoostType::Snake ? 4 : 0;
}

bool LevelPlayMonitor::CanSend() {
  // The level is looked up on first use and then kept in memory. With 50 drawn, level 49 is not
  // sent and level 50 is.
  if (!myReportingLevel) {
    const bool isDrawn = Preferences::Has(PP_KEY_REPORTING_LEVEL);
    SetReportingLevel(isDrawn ? Preferences::GetInt(PP_KEY_REPORTING_LEVEL) : DrawReportingLevel());
  }
  return myLevelNum >= *myReportingLevel;
}

void LevelPlayMonitor::SetReportingLevel(int level) {
  myReportingLevel = level;
  Preferences::SetInt(PP_KEY_REPORTING_LEVEL, level);
}

std::string LevelPlayMonitor::GetScreenName(int level) {
  return (WagerEventManager::IsWagerLevel ? "Wager-" : "Game-") + std::to_string(level);
}
std::string LevelPlayMonitor::GetCurrentScreenName() { return GetScreenName(GlobalData::Level); }
double LevelPlayMonitor::LastReportedLevelLtv() { return Preferences::GetDouble(PP_LAST_LTV); }
double LevelPlayMonitor::Duration() const { return Time::Game() - startTime; }
