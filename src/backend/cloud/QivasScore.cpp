/*
 * Gives scores a readable line for the log and binds the fields of both score records to the names
 * they are read and written under.
 */
#include "backend/cloud/QivasScore.h"

#include "engine/culture/Culture.h"

std::string QivasScore::ToString() const {
  return Format("[QivasScore: LevelId={0}, UserId={1}, ScoreValue={2}], FirstPinStatus={3} , LevelRated={4}", LevelId,
                std::string(UserId), ScoreValue, FirstPinStatus, BoolText(IsLevelRated));
}

void QivasScore::Describe(Members<QivasScore>& members) {
  members("LevelId", &QivasScore::LevelId);
  members("UserId", &QivasScore::UserId);
  members("ScoreValue", &QivasScore::ScoreValue);
  members("FirstPinStatus", &QivasScore::FirstPinStatus);
  members("IsLevelRated", &QivasScore::IsLevelRated);
}

// Score and pin status are bound separately, so one can be known without the other.
void ScoreTuple::Describe(Members<ScoreTuple>& members) {
  members("Score", &ScoreTuple::Score);
  members("GoldPinRushLevel", &ScoreTuple::GoldPinRushLevel);
}
