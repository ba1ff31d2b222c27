#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredRecord.h"
#include "engine/world/Scenes.h"
#include "rewards/quests/QivQuest.h"

enum class ActiveScene;
enum class BoostType;
enum class EnemyTheme;

// Draws the quest of the day and counts what the player does for it. It keeps the video quest, too.
class QivQuestManager : public QivSingleton<QivQuestManager> {
 public:
  static constexpr const char* PP_KEY_ACTIVE_QUEST = "QivQuestManager.PP_KEY_ACTIVE_QUEST";
  static constexpr const char* PP_KEY_VIDEO_QUEST = "QivQuestManager.PP_KEY_VIDEO_QUEST";
  static constexpr int VideoQuestLifeTimeHours = 24;

  StoredRecord<VideoQuest> VideoQuestData{PP_KEY_VIDEO_QUEST};

  Shared<QivQuest> ActiveQuest();
  void Init() override;
  // Replaces what has run out.
  void Refresh();
  // Draws anew in any case.
  void RefreshQuest();
  void SaveLocal();
  void Save() override { SaveLocal(); }
  void CompleteForTesting();

  // Pops are too many to be stored one by one: the victory does that, and a pause.
  void BallBursed(int id);
  void KilledDragon(EnemyTheme enemy);
  void LevelWon(int stars);
  void BoostUsed(BoostType boost);

  bool IsVideoQuestAvailable() const;
  // Whoever calls it gives the step's reward.
  void IncrementVideoQuestStreak();
  void ShortenWaits();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnSceneLoaded(const Scenes::LoadNotice&);
  void OnSceneSwitched(ActiveScene);
  void IntitializeNewQuest();
  void AddTask(const Shared<QivQuestTask>& task);
  void Validate();
  void Count(QivQuestType type, const std::string& identifier, int count);

  StoredRecord<QivQuest> activeQuest{PP_KEY_ACTIVE_QUEST};
};
