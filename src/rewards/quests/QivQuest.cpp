/*
 * Holds the state of a daily quest and its tasks, and of the video quest beside it. A new quest
 * works out its own 24-hour window, and later questions about time compare that window with
 * QivUnbiasedTime. Progress comes in through UpdateTask and is read back through IsCompleted;
 * nothing here saves it.
 */
#include "rewards/quests/QivQuest.h"

#include "core/time/QivUnbiasedTime.h"
#include "engine/culture/Culture.h"
#include "engine/records/EnumNames.h"

void QivQuestTask::Describe(Members<QivQuestTask>& members) {
  members("type", &QivQuestTask::type);
  members("identifier", &QivQuestTask::identifier);
  members("counter", &QivQuestTask::counter);
  members("endCounter", &QivQuestTask::endCounter);
}

std::string QivQuestTask::ToString() const {
  return Format("[QivQuestTask: type={0}, identifier={1}, counter={2}, endCounter={3}]", EnumName(type), identifier,
                counter, endCounter);
}

void QivQuest::Describe(Members<QivQuest>& members) {
  members("tasks", &QivQuest::tasks);
  members("reward", &QivQuest::reward);
  members("start", &QivQuest::start);
  members("end", &QivQuest::end);
  members("IsAwarded", &QivQuest::IsAwarded);
}

QivQuest::QivQuest() {
  const DateTime now = QivUnbiasedTime::Now();
  start = now.Date().AddHours(4);
  // Before four the day still belongs to yesterday's quest. At 02:30 on the 10th, start first
  // becomes 04:00 on the 10th, then moves back to 04:00 on the 9th, and end is 04:00 on the 10th.
  if (now < start) start = start.AddHours(-24);
  end = start.AddHours(24);
}

bool QivQuest::IsActive() const {
  const DateTime now = QivUnbiasedTime::Now();
  return start < now && now < end;
}

TimeSpan QivQuest::GetTimeRemaining() const { return end - QivUnbiasedTime::Now(); }

bool QivQuest::IsCompleted() const {
  // An empty list counts as completed, so a quest needs at least one task to mean anything.
  return std::ranges::all_of(tasks, [](const auto& task) { return task->IsCompleted(); });
}

void QivQuest::UpdateTask(QivQuestType type, const std::string& identifier, int count) {
  for (const auto& task : tasks) {
    // Type and identifier must both match. The count is not capped at the target.
    if (task->type == type && task->identifier == identifier) task->counter += count;
  }
}

void QivQuest::MigrateToNewEconomy() {
  // Multiplies in place and keeps no mark of it, so 5 gems become 100, and a second call on the
  // same quest would make them 2000.
  if (reward && reward->type == GiftType::GEMS) reward->quantity *= 20;
}

void VideoQuest::Describe(Members<VideoQuest>& members) {
  members("CurrentStreak", &VideoQuest::CurrentStreak);
  members("CurrentEndTime", &VideoQuest::CurrentEndTime);
  members("Claimed", &VideoQuest::Claimed);
}

bool VideoQuest::IsActive() const { return GetTimeRemaining() > TimeSpan(); }
TimeSpan VideoQuest::GetTimeRemaining() const { return CurrentEndTime - QivUnbiasedTime::Now(); }
