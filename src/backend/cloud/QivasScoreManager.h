#pragma once

#include "backend/cloud/QivasScore.h"

class InputField;

// The player's scores as the cloud has them. Whatever the backend sends is merged in, and what is better than the
// device's own result takes its place. Nothing in the game calls ClearOldUserMigrationMap yet.
class QivasScoreManager : public Component {
 public:
  using ScoreMap = Dictionary<int64_t, ScoreTuple>;  // by level

  static constexpr const char* MY_SCORE_MAP_PP_KEY = "QivasScore.MY_SCORE_MAP_PP_KEY";
  static constexpr const char* MY_SCORE_MAP_OWNER_KEY = "QivasScore.SCORE_MAP_OWNER";
  static constexpr const char* MIGRATED_OLD_USERS_KEY = "QivasScore.MIGRATED_OLD_USERS_KEY";
  static constexpr const char* OLD_SCORE_MAPS_KEY = "QivasScoreMapKey";
  static constexpr int LEVELS_A_STEP = 250;

  ScoreMap myLevelScoreMap;
  int64_t myMaxLevel = 0;
  Dictionary<std::string, ScoreMap> userLevelScoreMap;  // as earlier versions of the game kept them, by identity
  List<std::string> migratedOldUsers;

  void Initialize() { ReadLocal(); }
  void ReadLocal();
  void SaveLocalScore() const;
  void ScoreListLoaded(const std::optional<List<QivasScore>>& list);
  bool HasScoreLoadedOnce() const;  // of the account that is signed in
  int64_t GetMyScore(int64_t level, int64_t otherwise) const;

  // The backend tells nothing of other players' scores.
  int64_t GetScore(const std::string& /*userId*/, int64_t /*level*/, int64_t otherwise) const { return otherwise; }
  int64_t GetUserMaxLevelScore(const std::string& /*userId*/, int64_t otherwise) const { return otherwise; }

  // Takes over what an old identity had, once.
  void MigrateMyOldCloudScore(const std::string& oldUser);
  bool IsOldUserMigrated(const std::string& oldUser) const { return migratedOldUsers.Contains(oldUser); }
  void SaveLocalMigratedUser() const;
  void ClearOldUserMigrationMap();

 private:
  void OnCreated() override { ReadLocal(); }  // a pause can cut the connection short, and then a resume loads
  void ReadOldScoreMaps();
  Task<> SyncLocalFromCloud(List<QivasScore> list);
};

// For a screen on which scores are tried by hand.
class QivasScoreTest : public Component {
 public:
  static void Describe(Members<QivasScoreTest>& members);

  Ref<InputField> level, score;
  Ref<QivasScoreManager> scoreManager;

  void SubmitScore() {}
  void LoadScore() {}
  void LoadFriendScore() {}
};
