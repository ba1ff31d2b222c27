/*
 * Turns each reported win into a skill score and, from the scores of earlier levels, draws a
 * correction to the shots of a level. ReportLevelCompleted fills levelToSkillMap;
 * GetExtraSkillBalls reads it through GetPastSkillScore, hands the mean to GetBallsForSkill and
 * keeps the draw in levelToBallsReward. Scoring and drawing use the same buckets in opposite
 * directions, so a change to their sizes or edges shifts both. The level records must be loaded
 * first, as IsValidLevel looks levels up in them. The two components at the end log results and
 * store nothing in the profiler.
 */
#include "play/gameplay/QivSkillProfiler.h"

#include "config/AppConfig.h"
#include "config/GlobalData.h"
#include "config/QivFireConfig.h"
#include "core/storage/QivJsonConvert.h"
#include "engine/base/Random.h"

void QivSkillProfiler::Init() {
  levelToBallsReward = QivJsonConvert::DeserializePlayerPrefs<Dictionary<int, int>>(PP_LEVELS_TO_BALLS);
  levelToSkillMap = QivJsonConvert::DeserializePlayerPrefs<Dictionary<int, int>>(PP_LEVELS_TO_SKILL);
}

void QivSkillProfiler::SaveLevelToBallsReward() const {
  QivJsonConvert::SerializeObscuredPrefs(PP_LEVELS_TO_BALLS, levelToBallsReward);
}

void QivSkillProfiler::SaveLevelToSkillMap() const {
  QivJsonConvert::SerializeObscuredPrefs(PP_LEVELS_TO_SKILL, levelToSkillMap);
}

bool QivSkillProfiler::IsValidLevel(int level) const { return GlobalData::LevelConfigDataMap->Contains(level); }

// Only the bucket width rests on this. It keeps a bucket from shrinking to nothing on short
// levels: with HIGHER_BUCKET_SIZE the width stays between 1 and 2.5 shots.
int QivSkillProfiler::GetClampedAvg(float avgBalls) const { return RoundToInt(std::clamp(avgBalls, 10.0f, 25.0f)); }

// ---- From won levels to scores ----

void QivSkillProfiler::ReportLevelCompleted(int level, int ballsUsed) {
  if (!IsValidLevel(level)) return;
  const auto usual = static_cast<float>((*GlobalData::LevelConfigDataMap)[level]->AverageBalls);
  levelToSkillMap.Set(level, CalculateSkill(level, ballsUsed, usual));
  SaveLevelToSkillMap();
}

// The first bucket that reaches as far as the player was off the usual number.
int QivSkillProfiler::CalculateSkill(int level, int ballsUsed, float avgBalls) const {
  if (!IsValidLevel(level)) return 0;
  // The distance is taken from the true average; only the width below uses the clamped one.
  const float more = static_cast<float>(ballsUsed) - avgBalls;
  const float size = (more > 0 ? HIGHER_BUCKET_SIZE : LOWER_BUCKET_SIZE) * static_cast<float>(GetClampedAvg(avgBalls));
  // With an average of 20, 25 shots are 5 too many at a width of 2: the edges lie at 1, 3 and 5.1,
  // so the third holds and the score is -2. With 15 shots the width is 1.4, the fourth edge at
  // 5.11 holds and the score is 3. Past the last edge find_if returns the end, which gives 10.
  const auto bucket = std::find_if(std::begin(bucketDistribution), std::end(bucketDistribution),
                                   [&](float edge) { return std::abs(more) <= size * edge; });
  const auto skill = static_cast<int>(bucket - std::begin(bucketDistribution));
  return more > 0 ? -skill : skill;
}

// Newer levels weigh more.
int QivSkillProfiler::GetPastSkillScore(int level) const {
  constexpr int highest = std::size(bucketDistribution);
  // Level 150 looks at levels 50 to 149 with weights 1 to 100; level 30 begins at level 1.
  const int start = std::max(level - MAX_LEVEL_EVALUATION, 1);
  float scores = 0, weights = 0;
  for (int past = start; past < level; past++) {
    const int* score = levelToSkillMap.Find(past);
    // A level without a score adds no weight either, so gaps don't pull the mean towards 0.
    if (!score) continue;
    const int weight = past - start + 1;
    weights += static_cast<float>(weight);
    scores += static_cast<float>(*score * weight);
  }
  return weights == 0 ? 0 : std::clamp(RoundToInt(scores / weights), -highest, highest);
}

// ---- From scores to shots ----

int QivSkillProfiler::GetBallsForSkill(int skill, float avgBalls, int totalBalls) const {
  // Score 0 has to leave here, since the lookup below would read before the first edge.
  if (skill == 0) return 0;
  constexpr int buckets = std::size(bucketDistribution);
  const int bucket = std::abs(skill);
  if (bucket > buckets) {
    QivLog::Error("-- this cannot happen -- " + std::to_string(bucket));
    return 0;
  }
  const float from = bucketDistribution[bucket - 1];
  // The last bucket has no next edge, so bucket 10 runs from 11.3 to 12.
  const float to = bucket == buckets ? MAX_BUCKET_DISTRIBUTION : bucketDistribution[bucket];
  // The sign turns round here: too many shots used gives shots, too few takes them away. Score -2
  // at an average of 20 draws between 1.5 * 2 and 2.55 * 2, which rounds to 3, 4 or 5.
  const float size =
      (skill < 0 ? HIGHER_BUCKET_SIZE : -LOWER_BUCKET_SIZE) * static_cast<float>(GetClampedAvg(avgBalls));
  const auto shots = static_cast<float>(RoundToInt(size * Random::Range(from, to)));
  const auto total = static_cast<float>(totalBalls);
  // The caps are shares of the level's own shots and can be fractions, hence the second rounding.
  return RoundToInt(
      std::clamp(shots, AppConfig::MAX_SUB_PERCENT_SKILL * total, AppConfig::MAX_ADD_PERCENT_SKILL * total));
}

int QivSkillProfiler::GetExtraSkillBallsInternal(int level) {
  if (!IsValidLevel(level) || level <= MINIMUM_LEVEL || levelToSkillMap.Count() < MINIMUM_DATA_POINTS) return 0;
  // A stored draw wins over newer scores, so that trying a level again doesn't change its shots. A
  // stored 0 counts as drawn too.
  if (const int* drawn = levelToBallsReward.Find(level)) return *drawn;
  const auto& record = *(*GlobalData::LevelConfigDataMap)[level];
  const auto usual = static_cast<float>(record.AverageBalls);
  const int shots = GetBallsForSkill(GetPastSkillScore(level), usual, record.Balls);
  levelToBallsReward.Set(level, shots);
  SaveLevelToBallsReward();
  return shots;
}

int QivSkillProfiler::GetExtraSkillBalls(int level) {
  constexpr int givesMore = 1, givesFewer = 2;
  const int strategy = static_cast<int>(QivFireConfig::SKILL_STRATEGY());
  if (strategy == 0) {
    QivLog::Warn("Skill profiler is disabled in config");
    return 0;
  }
  const int shots = GetExtraSkillBallsInternal(level);
  // The strategy is a set of bits: 1 lets extra shots through, 2 lets cuts through, 3 both. The
  // draw is stored before this test, so a changed strategy applies to it at once.
  const bool isLetThrough = (strategy & (shots > 0 ? givesMore : givesFewer)) != 0;
  return isLetThrough ? shots : 0;
}

// ---- Tuning ----

COMPONENT(TestQivSkillProfilerBalls, Component) { FIELDS(level, ballsUsed); }

COMPONENT(TestQivSkillProfilerSkill, Component) { FIELDS(level, skill); }

namespace {

void LogResult(int level, const GlobalData::LevelConfigData& record, const std::string& result) {
  QivLog::Warn("[" + std::to_string(level) + "]: Avg: " + std::to_string(record.AverageBalls) +
               " Orig:" + std::to_string(record.Balls) + result);
}

}  // namespace

void TestQivSkillProfilerBalls::OnCreated() { GlobalData::LoadLevelData(); }

void TestQivSkillProfilerBalls::OnFrame() {
  if (level == 0 || ballsUsed == 0 || (level == loggedLevel && ballsUsed == loggedBalls)) return;
  // Noted before the lookup, so that a level without a record isn't looked up again each frame.
  loggedLevel = level;
  loggedBalls = ballsUsed;
  const auto record = GlobalData::GetLevelConfig(level);
  if (!record) return;
  const auto usual = static_cast<float>(record->AverageBalls);
  const int skill = QivSkillProfiler::Instance()->CalculateSkill(level, ballsUsed, usual);
  LogResult(level, *record, " , Used: " + std::to_string(ballsUsed) + " , Skill = " + std::to_string(skill));
}

void TestQivSkillProfilerSkill::OnCreated() { GlobalData::LoadLevelData(); }

void TestQivSkillProfilerSkill::OnFrame() {
  if (level == 0) return;
  // Written back to the field, and it keeps the score within the ten buckets that GetBallsForSkill
  // knows.
  skill = std::clamp(skill, -10, 10);
  if (level == loggedLevel && skill == loggedSkill) return;
  loggedLevel = level;
  loggedSkill = skill;
  const auto record = GlobalData::GetLevelConfig(level);
  if (!record) return;
  const auto usual = static_cast<float>(record->AverageBalls);
  // Drawn anew each time, so the same score can log different numbers.
  const int shots = QivSkillProfiler::Instance()->GetBallsForSkill(skill, usual, record->Balls);
  LogResult(level, *record, " , Skill: " + std::to_string(skill) + " , BallsToAdd = " + std::to_string(shots));
}
