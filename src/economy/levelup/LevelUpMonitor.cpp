/*
 * Counts how often each level is started and turns that count into the offer of help and into
 * extra shots. Init loads the counts, LevelStarted raises and saves them, and CheckLevelUpPopup
 * and GetExtraBalls read them. Help that was paid for goes its own way: GiveHelp adds one to a
 * stored number, UseKeptHelp puts it to work in a level and EndHelp takes it off again. The stored
 * flag isKeptHelpInUse ties the last two together.
 */
#include "economy/levelup/LevelUpMonitor.h"

#include "analytics/LocalAnalytics.h"
#include "config/LevelPlayerPrefs.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/storage/QivJsonConvert.h"
#include "core/storage/QivPlayerPrefs.h"
#include "core/storage/StoredValue.h"
#include "devtools/EnhancedDebugTool.h"
#include "economy/boosts/AddBubbles.h"
#include "map/MapFlow.h"
#include "play/GameSceneController.h"
#include "play/gameplay/GameplayController.h"
#include "play/gameplay/QivSkillProfiler.h"

namespace {

constexpr const char* keptHelp = "LevelUpMonitor.KeptHelp";
constexpr StoredValue<bool> isKeptHelpInUse{"LevelUpMonitor.IsHelpInUse", false};  // a win may be booked later

struct Step {
  int plays, shots;
};

// Behind the last step every so many plays bring some more.
struct Growth {
  int shots, plays;
};

// The steps must be sorted by rising plays, because the last match wins and growth starts from the
// last entry. Below the first step the result is 0. With {20, 56} at the end and growth {4, 5}, 19
// plays give 52, 24 still give 56 and 25 give 60.
template <size_t count>
int ShotsAt(const Step (&steps)[count], Growth growth, int plays) {
  const Step& last = steps[count - 1];
  if (plays >= last.plays) return last.shots + growth.shots * ((plays - last.plays) / growth.plays);
  int shots = 0;
  for (const Step& step : steps) {
    if (plays >= step.plays) shots = step.shots;
  }
  return shots;
}

int64_t DollarsSpent() { return LocalAnalytics::Instance()->GetDollarsInAppPurchase(); }

// A level that has ended or is about to be won does not count, so GiveHelp spends nothing on it.
bool IsPlaying() {
  if (!Constants::Levels::IsGame() || !GameplayController::HasInstance()) return false;
  const auto level = GameplayController::Instance();
  return !level->gameEnded && !level->isGameAboutToWin;
}

}  // namespace

void LevelUpMonitor::Init() {
  // Writes the map first when nothing is stored, so that the read below finds something to parse.
  if (!Preferences::Has(PP_KEY)) QivJsonConvert::SerializeObscuredPrefs(PP_KEY, levelToPlayCountMap);
  levelToPlayCountMap = QivJsonConvert::DeserializePlayerPrefs<Dictionary<int, int>>(PP_KEY);
}

void LevelUpMonitor::LevelStarted(int level) {
  // Counts starts, not losses, so a level that is being played for the first time already has 1.
  levelToPlayCountMap.Set(level, GetPlayCount(level) + 1);
  QivJsonConvert::SerializeObscuredPrefs(PP_KEY, levelToPlayCountMap);
}

bool LevelUpMonitor::CheckLevelUpPopup(int level) const {
  constexpr int payer = 5;
  // Above level 100, or from 5 dollars spent, one start is enough. Levels 31 to 100 need two, and
  // those up to 30 need three.
  const int needed = level > 100 || DollarsSpent() >= payer ? 1 : level > 30 ? 2 : 3;
  return GetPlayCount(level) >= needed && UnlockManager::MaxLevelUnlocked() >= UnlockManager::LEVEL_UP_UNLOCK_LEVEL();
}

// ---- More shots ----

int LevelUpMonitor::GetExtraBalls(int level) const {
  constexpr int firstTestedLevel = 1001;
  const bool isTested = QivFireConfig::GAMELEVELS_CONFIG_ABTEST() || EnhancedDebugTool::GameLevelConfigABTest;
  // Either switch puts the player in the test, where no extra shots are given until level 1001 is
  // unlocked.
  if (isTested && LevelPlayerPrefs::GetMaxUnlockedLevel() < firstTestedLevel) return 0;
  const int plays = GetPlayCount(level);
  return QivSkillProfiler::Instance()->GetExtraSkillBalls(level) + GetBonusBallExperiment(level, plays) +
         GetExtraChurnBalls(plays);
}

int LevelUpMonitor::GetBonusAward4At2(int plays) {
  static constexpr Step steps[] = {{2, 4}, {4, 8}, {6, 12}, {9, 20}, {12, 28}, {15, 40}, {18, 52}, {20, 56}};
  return ShotsAt(steps, {4, 5}, plays);
}

// Differs from GetBonusAward4At2 only in the first three steps, which each come one play later.
int LevelUpMonitor::GetBonusAward4at3(int plays) {
  static constexpr Step steps[] = {{3, 4}, {5, 8}, {7, 12}, {9, 20}, {12, 28}, {15, 40}, {18, 52}, {20, 56}};
  return ShotsAt(steps, {4, 5}, plays);
}

int LevelUpMonitor::GetBonusAward5at4(int plays) {
  static constexpr Step steps[] = {{4, 5}, {8, 10}, {13, 15}, {18, 25}, {25, 35}, {33, 45}, {40, 50}};
  return ShotsAt(steps, {5, 10}, plays);
}

// Differs from GetBonusAward5at4 only in the first three steps, which come one or two plays later.
int LevelUpMonitor::GetBonusAward5at5(int plays) {
  static constexpr Step steps[] = {{5, 5}, {10, 10}, {14, 15}, {18, 25}, {25, 35}, {33, 45}, {40, 50}};
  return ShotsAt(steps, {5, 10}, plays);
}

int LevelUpMonitor::GetExtraChurnBalls(int plays) {
  using Strategy = QivFireConfig::WillChurnStrategy;
  // The strategy is a set of bits, so this one can be on together with others.
  const bool givesShots =
      (static_cast<int>(QivFireConfig::WILL_CHURN_STRATEGY()) & static_cast<int>(Strategy::AwardBalls)) != 0;
  if (!QivFireConfig::PREDICTED_CHURN() || !givesShots) return 0;
  static constexpr Step steps[] = {{3, 2}, {6, 4}, {8, 6}, {12, 10}, {15, 14}, {20, 16}};
  return ShotsAt(steps, {2, 6}, plays);
}

int LevelUpMonitor::GetBonusBallExperiment(int level, int plays) {
  switch (QivFireConfig::LEVELUP_STRATEGY_ID()) {
    case 2:
      return GetBonusAward4At2(plays);
    case 4:
      return GetBonusAward4at3(plays);
    case 5:
      return GetBonusPayRouter(level, plays);
    case 6:
      return GetBonusPayLevelRouter(level, plays);
    case 7:
      return GetBonusPayLevelRouter7(level, plays);
    // Any id without a case of its own gets this table.
    default:
      return GetBonusAward5at4(plays);
  }
}

int LevelUpMonitor::GetBonusPayRouter(int, int plays) {
  // Those who have spent more get their shots later: up to 19 dollars use the earliest table, 20
  // to 99 the middle one, and 100 or more the last.
  const int64_t spent = DollarsSpent();
  if (spent > 99) return GetBonusAward5at4(plays);
  return spent > 19 ? GetBonusAward4at3(plays) : GetBonusAward4At2(plays);
}

int LevelUpMonitor::GetBonusPayLevelRouter(int level, int plays) {
  const int64_t spent = DollarsSpent();
  // Level and spending are tested side by side and the stricter one decides: level 500 with 60
  // dollars spent gets the 5at4 table, and so does level 2500 with nothing spent.
  if (level > 2999 || spent > 99) return GetBonusAward5at5(plays);
  if (level > 1999 || spent > 49) return GetBonusAward5at4(plays);
  return level > 999 || spent > 19 ? GetBonusAward4at3(plays) : GetBonusAward4At2(plays);
}

int LevelUpMonitor::GetBonusPayLevelRouter7(int level, int plays) {
  const int64_t spent = DollarsSpent();
  // The same ladder as GetBonusPayLevelRouter with higher limits, so level 2500 with nothing spent
  // gets the 4at3 table here.
  if (level > 4999 || spent > 499) return GetBonusAward5at5(plays);
  if (level > 2999 || spent > 249) return GetBonusAward5at4(plays);
  return level > 1999 || spent > 99 ? GetBonusAward4at3(plays) : GetBonusAward4At2(plays);
}

// ---- Help that was paid for ----

void LevelUpMonitor::BeginHelp() {
  // LevelUpButton::OnFrame waits for this flag before it tops up the shots and loads boosts.
  MapFlow::UsingLevelUp = true;
  const auto level = GameplayController::Instance();
  level->RefreshLevelUpMinBalls();
  level->ReturnOwnBoosts();
  level->addTenBubbles->Hide();  // shots have no end now
  level->addThreeBubbles->Hide();
  if (level->isBoosterLoaded) GameSceneController::Instance()->EnableBottomPanel(true);  // the hamster will no longer
}

int LevelUpMonitor::KeptHelp() { return QivPlayerPrefs::GetInt(keptHelp, 0); }

void LevelUpMonitor::GiveHelp() {
  // Stored before it is used, so help that comes outside a level, or while other help is running,
  // is kept for later.
  QivPlayerPrefs::SetInt(keptHelp, KeptHelp() + 1);
  if (IsPlaying() && !MapFlow::UsingLevelUp) UseKeptHelp();
}

void LevelUpMonitor::UseKeptHelp() {
  // Written in both cases, so that a flag left over from an earlier level is cleared when no help
  // applies.
  isKeptHelpInUse = KeptHelp() > 0 && !GameplayController::IsEventLevel();
  if (isKeptHelpInUse) BeginHelp();
}

void LevelUpMonitor::EndHelp() {
  if (!isKeptHelpInUse) return;
  // The number goes down only here and not in UseKeptHelp. With the flag cleared, a second call
  // takes nothing more.
  isKeptHelpInUse = false;
  QivPlayerPrefs::SetInt(keptHelp, KeptHelp() - 1);
}
