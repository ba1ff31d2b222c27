/*
 * Holds the facts of one chase and the date arithmetic on them. The controller creates it, reads
 * it and stores it: the methods here change fields but save nothing, so the caller must do that.
 */
#include "events/thief/CatchTheThiefEventModel.h"

#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/time/QivUnbiasedTime.h"

// These names are the keys of the stored record; a changed name would no longer find the value
// saved under the old one.
void CatchTheThiefEventModel::Describe(Members<CatchTheThiefEventModel>& members) {
  members("StartTime", &CatchTheThiefEventModel::StartTime);
  members("EndTime", &CatchTheThiefEventModel::EndTime);
  members("IsIntroShown", &CatchTheThiefEventModel::IsIntroShown);
  members("IsEventEndNotified", &CatchTheThiefEventModel::IsEventEndNotified);
  members("IsRewardGiven", &CatchTheThiefEventModel::IsRewardGiven);
  members("StartingLevel", &CatchTheThiefEventModel::StartingLevel);
  members("TargetLevel", &CatchTheThiefEventModel::TargetLevel);
  members("NextEventStartingLevel", &CatchTheThiefEventModel::NextEventStartingLevel);
  members("IsCaught", &CatchTheThiefEventModel::IsCaught).NotDefault();
}

// EndTime is computed from StartTime, which works because StartTime is declared first and so is
// initialised first.
CatchTheThiefEventModel::CatchTheThiefEventModel(float minutes, int startingLevel, int targetLevel)
    : StartTime(QivUnbiasedTime::UtcNow()),
      EndTime(StartTime.AddMinutes(minutes)),
      StartingLevel(startingLevel),
      TargetLevel(targetLevel) {}

bool CatchTheThiefEventModel::IsLive() const {
  const DateTime now = QivUnbiasedTime::UtcNow();
  // Both ends count as live.
  return StartTime <= now && now <= EndTime;
}

TimeSpan CatchTheThiefEventModel::TotalTimePassed() const { return QivUnbiasedTime::UtcNow() - StartTime; }
void CatchTheThiefEventModel::FinishEvent() { EndTime = QivUnbiasedTime::UtcNow(); }

void CatchTheThiefEventModel::SetNextStartingLevel() {
  // With target 30 and a world size of 10 this gives 40, 50 or 60. The player must be above it, so
  // after 40 the next chase can start at 41.
  NextEventStartingLevel = TargetLevel + UnlockManager::WORLD_SIZE * QivRandom::pickRandom(1, 2, 3);
}
