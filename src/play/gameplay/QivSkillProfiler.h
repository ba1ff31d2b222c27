#pragma once

#include "core/QivSingleton.h"

// Fits the number of shots to the player. Each won level gets a score from -10 to +10 that says how far below
// (positive) or above the usual number of shots the player stayed; the scores of the last hundred levels decide how
// many shots the next one has more or less.
class QivSkillProfiler : public QivSingleton<QivSkillProfiler> {
 public:
  static constexpr float LOWER_BUCKET_SIZE = 0.07f;  // with fewer shots than usual
  static constexpr float HIGHER_BUCKET_SIZE = 0.1f;  // with more
  static constexpr int MAX_LEVEL_EVALUATION = 100;
  static constexpr float MAX_BUCKET_DISTRIBUTION = 12.0f;
  static constexpr int MINIMUM_DATA_POINTS = 10;
  static constexpr int MINIMUM_LEVEL = 25;  // up to here nothing is changed
  static constexpr const char* PP_LEVELS_TO_BALLS = "QivSkillProfiler.PP_LEVELS_TO_BALLS";
  static constexpr const char* PP_LEVELS_TO_SKILL = "QivSkillProfiler.PP_LEVELS_TO_SKILL";
  static constexpr float bucketDistribution[] = {0.5f, 1.5f, 2.55f, 3.65f, 4.8f, 6.0f, 7.25f, 8.55f, 9.9f, 11.3f};

  Dictionary<int, int> levelToBallsReward;  // drawn once a level and kept
  Dictionary<int, int> levelToSkillMap;     // of the last won play

  void ReportLevelCompleted(int level, int ballsUsed);
  // Shots to add, or to take away when negative, as far as the makers let it through.
  int GetExtraSkillBalls(int level);

  int CalculateSkill(int level, int ballsUsed, float avgBalls) const;
  int GetBallsForSkill(int skill, float avgBalls, int totalBalls) const;
  bool IsValidLevel(int level) const;
  int GetPastSkillScore(int level) const;
  int GetClampedAvg(float avgBalls) const;
  int GetExtraSkillBallsInternal(int level);
  void SaveLevelToBallsReward() const;
  void SaveLevelToSkillMap() const;

  void Init() override;
};

// For whoever tunes levels: these log what the profiler makes of the numbers set on them, each time those change.
class TestQivSkillProfilerBalls : public Component {
 public:
  static void Describe(Members<TestQivSkillProfilerBalls>& members);

  int level = 1, ballsUsed = 3;

 private:
  void OnCreated() override;
  void OnFrame() override;

  int loggedLevel = 0, loggedBalls = 0;
};

class TestQivSkillProfilerSkill : public Component {
 public:
  static void Describe(Members<TestQivSkillProfilerSkill>& members);

  int level = 1, skill = 0;

 private:
  void OnCreated() override;
  void OnFrame() override;

  int loggedLevel = 0, loggedSkill = 0;
};
