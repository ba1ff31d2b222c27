#pragma once

#include "backend/APIRecords.h"
#include "backend/BaseModel.h"

// The best score of one level, as it travels.
struct QivasScore : BaseModel {
  int64_t LevelId = 0;
  OptionalText UserId;  // only in what the backend sends
  int64_t ScoreValue = 0;
  int FirstPinStatus = 0;  // 1 for a level that was won at the first go
  bool IsLevelRated = false;

  QivasScore() = default;
  QivasScore(int64_t level, int64_t score, int pin) : LevelId(level), ScoreValue(score), FirstPinStatus(pin) {}
  static std::string GetKey(const std::string& gameId, const std::string& userId) { return gameId + DELIM + userId; }
  std::string ToString() const;
  static void Describe(Members<QivasScore>& members);
};

// What is known of one level in the cloud.
struct ScoreTuple {
  int64_t Score = 0;
  int GoldPinRushLevel = -1;  // the highest pin status; -1 before any was told
  static void Describe(Members<ScoreTuple>& members);
};
