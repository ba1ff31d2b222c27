/*
 * Keeps the scores that count as known to the cloud for one account, by level, and stores them on
 * the device. Each list, from the backend or from an old identity's map, goes through
 * ScoreListLoaded, which merges and saves it and then starts a task that raises the device's own
 * results. The score saver measures local results against this map to find what still has to go
 * up.
 */
#include "backend/cloud/QivasScoreManager.h"

#include "backend/Qivas.h"
#include "config/LevelPlayerPrefs.h"
#include "engine/ui/InputField.h"
#include "map/MapFlow.h"

COMPONENT(QivasScoreTest, Component) {
  FIELDS(level, score, scoreManager);
  OPERATIONS(SubmitScore, LoadScore, LoadFriendScore);
}

// A stored map without an owner counts as the present account's, because the account itself is the
// default. An empty list from the backend also leads to a save in ScoreListLoaded; a missing one
// doesn't.
bool QivasScoreManager::HasScoreLoadedOnce() const {
  const std::string account = Qivas::FireAuthId();
  return Preferences::Has(MY_SCORE_MAP_PP_KEY) && Preferences::GetText(MY_SCORE_MAP_OWNER_KEY, account) == account;
}

void QivasScoreManager::ReadLocal() {
  myLevelScoreMap = QivJsonConvert::DeserializeObscuredPrefs<ScoreMap>(MY_SCORE_MAP_PP_KEY);
  migratedOldUsers = QivJsonConvert::DeserializeObscuredPrefs<List<std::string>>(MIGRATED_OLD_USERS_KEY);
  ReadOldScoreMaps();
}

// The oldest versions kept a bare number for each level.
void QivasScoreManager::ReadOldScoreMaps() {
  const std::string text = Preferences::GetText(OLD_SCORE_MAPS_KEY);
  try {
    userLevelScoreMap = Records::FromText<Dictionary<std::string, ScoreMap>>(text);
  } catch (const std::runtime_error&) {
    // A bare 1200 for level 5 becomes a record with Score 1200 and its other fields at their
    // defaults.
    userLevelScoreMap.Clear();
    for (const auto& [user, scores] :
         QivJsonConvert::Deserialize<Dictionary<std::string, Dictionary<int64_t, int64_t>>>(text)) {
      ScoreMap& levels = userLevelScoreMap.Set(user, {});
      for (const auto& [level, score] : scores) levels.Set(level, {.Score = score});
    }
  }
}

void QivasScoreManager::SaveLocalScore() const {
  QivJsonConvert::SerializeObscuredPrefs(OLD_SCORE_MAPS_KEY, userLevelScoreMap);
  QivJsonConvert::SerializeObscuredPrefs(MY_SCORE_MAP_PP_KEY, myLevelScoreMap);
}

void QivasScoreManager::ScoreListLoaded(const std::optional<List<QivasScore>>& list) {
  if (!list) return;
  // What another account has in the cloud says nothing of this one, and would keep better scores from going there.
  const std::string owner = Qivas::FireAuthId();
  if (Preferences::GetText(MY_SCORE_MAP_OWNER_KEY, owner) != owner) myLevelScoreMap.Clear();
  Preferences::SetText(MY_SCORE_MAP_OWNER_KEY, owner);

  // The list belongs to the caller, while the sync task runs on over later frames, so it gets a
  // filtered copy of its own.
  List<QivasScore> sound = *list;
  // SyncLocalFromCloud casts level and score to int; whatever wouldn't fit, or is no level of the
  // map, has to go before the merge.
  std::erase_if(sound, [](const QivasScore& one) {
    return one.LevelId < 1 || one.LevelId > MapFlow::MAXLEVEL || !std::in_range<int>(one.ScoreValue);
  });
  for (const QivasScore& record : sound) {
    // Each field takes its own maximum: a known 900 with status 1 and a record of 1200 with status
    // 0 give 1200 with status 1.
    const ScoreTuple known = myLevelScoreMap.Get(record.LevelId);
    myLevelScoreMap.Set(record.LevelId, {std::max(known.Score, record.ScoreValue),
                                         std::max(known.GoldPinRushLevel, record.FirstPinStatus)});
  }
  myMaxLevel = 0;
  for (const auto& [level, known] : myLevelScoreMap) myMaxLevel = std::max(myMaxLevel, level);
  SaveLocalScore();
  StartTask(SyncLocalFromCloud(std::move(sound)));
}

Task<> QivasScoreManager::SyncLocalFromCloud(List<QivasScore> list) {
  int count = 0;
  for (const QivasScore& record : list) {
    const auto level = static_cast<int>(record.LevelId), score = static_cast<int>(record.ScoreValue);
    // A better local result stays: with 1500 here and 1200 in the cloud nothing is written, and
    // the saver sees the difference as something to send.
    if (LevelPlayerPrefs::GetScore(level) < score) LevelPlayerPrefs::SetScore(level, score);
    LevelPlayerPrefs::SetFirstPinStatus(level, record.FirstPinStatus == 1);
    // Waits after the 1st, 251st and 501st record and so on, so that a long list doesn't hold up
    // one frame.
    if (count++ % LEVELS_A_STEP == 0) co_await NextFrame();
  }
  // The highest level comes from the whole merged map, not just this list, and is read after the
  // waits.
  LevelPlayerPrefs::SetUnlock(static_cast<int>(myMaxLevel));
}

int64_t QivasScoreManager::GetMyScore(int64_t level, int64_t otherwise) const {
  const ScoreTuple* known = myLevelScoreMap.Find(level);
  return known ? known->Score : otherwise;
}

void QivasScoreManager::MigrateMyOldCloudScore(const std::string& oldUser) {
  if (const ScoreMap* old = userLevelScoreMap.Find(oldUser)) {
    List<QivasScore> list;
    for (const auto& [level, known] : *old) list.emplace_back(level, known.Score, known.GoldPinRushLevel);
    ScoreListLoaded(list);
  }
  // The identity is marked even when no map of it is on this device, and no more than once in the
  // list.
  if (!IsOldUserMigrated(oldUser)) migratedOldUsers.push_back(oldUser);
  SaveLocalMigratedUser();
}

void QivasScoreManager::SaveLocalMigratedUser() const {
  QivJsonConvert::SerializeObscuredPrefs(MIGRATED_OLD_USERS_KEY, migratedOldUsers);
}

void QivasScoreManager::ClearOldUserMigrationMap() {
  migratedOldUsers.clear();
  SaveLocalMigratedUser();
}
