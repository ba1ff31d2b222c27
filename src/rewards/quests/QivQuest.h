#pragma once

#include "engine/culture/DateTime.h"
#include "rewards/GiftReward.h"

// The numbers are stored.
enum class QivQuestType { BUBBLE, BABY_BIRD, DRAGON, BOOST, STARS };

struct QivQuestTask {
  static void Describe(Members<QivQuestTask>& members);

  QivQuestType type = QivQuestType::BUBBLE;
  std::string identifier;  // the number of a colour, or the name of an enemy or a boost
  int32_t counter = 0;     // goes on past the target
  int32_t endCounter = 0;

  bool IsCompleted() const { return counter >= endCounter; }
  std::string ToString() const;
};

// A few tasks with one reward, from four in the morning to four in the morning on the trusted clock.
class QivQuest {
 public:
  static void Describe(Members<QivQuest>& members);

  QivQuest();  // of the present day

  List<Shared<QivQuestTask>> tasks;
  Shared<GiftReward> reward;
  bool IsAwarded = false;

  bool IsActive() const;
  TimeSpan GetTimeRemaining() const;
  DateTime End() const { return end; }
  bool IsCompleted() const;
  bool CanBeClaimed() const { return IsCompleted() && !IsAwarded; }
  void UpdateTask(QivQuestType type, const std::string& identifier, int count);
  void MigrateToNewEconomy();

 private:
  DateTime start, end;
};

// Three videos in the day of the other quest.
struct VideoQuest {
  static void Describe(Members<VideoQuest>& members);

  int32_t CurrentStreak = 0;
  DateTime CurrentEndTime;
  bool Claimed = false;

  bool IsActive() const;
  TimeSpan GetTimeRemaining() const;
};
