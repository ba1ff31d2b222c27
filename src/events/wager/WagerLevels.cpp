/*
 * Chooses the levels of a wager run and books how each one ended. A run's list is kept in memory
 * and in the prefs, so it survives a restart; SetWagerLevels restores it or draws a new one.
 * MarkLevelComplete and MarkLevelLost move the run's record and the win streak, and the streak in
 * turn decides how hard the next draw is.
 */
#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivJsonConvert.h"
#include "events/wager/WagerEventManager.h"
#include "events/wager/WagerPools.h"

// The levels of a run. They are drawn for each stake that is paid.

int WagerEventManager::GetCurrentLevel() {
  // An empty list means that nothing was loaded yet; the saved run is preferred to a new draw.
  // CurrentLevel counts from 1, so level 1 is at index 0.
  if (WagerLevels.empty()) SetWagerLevels(false);
  return WagerLevels[EventData->CurrentLevel - 1];
}

void WagerEventManager::SetWagerLevels(bool changeLevels) {
  const int count = EventData->MaxLevel;
  if (!changeLevels) {
    const auto saved = QivJsonConvert::DeserializeObscuredPrefs<List<int>>(PP_LEVEL_SET_KEY);
    // A saved list of another length belongs to a run of another size, or there is none; then new
    // levels are drawn below.
    if (saved.Count() == count) {
      WagerLevels = saved;
      return;
    }
  }
  const bool isBeginner = UnlockManager::MaxLevelUnlocked() < 401;
  using namespace WagerPools;
  const auto list = [](const auto& pool) { return List<int>(pool.begin(), pool.end()); };
  const List<int> medium = list(meadiumLevelSet);
  const List<int> hard = isBeginner ? list(hardLevelSetbelow400) : list(hardLevelSetAfter400);
  const List<int> veryHard = isBeginner ? list(veryHardLevelSetbelow400) : list(veryHardLevelSetAfter400);
  WagerLevels.clear();
  const auto draw = [this](int number, const List<int>& pool) {
    // Each pick is from the whole pool, so a run can hold the same level twice.
    for (int i = 0; i < number; i++) WagerLevels.push_back(QivRandom::pickRandom(pool));
  };
  // Each of the three mixes below adds five levels, so they must be changed together with
  // MAXLEVELS[0].
  constexpr int shortRun = MAXLEVELS[0];
  if (IsWagerFirstTime && count == shortRun) {
    draw(3, medium);
    draw(2, hard);
  } else if (WagerStreak >= 3) {
    draw(3, hard);
    draw(2, veryHard);
  } else {
    draw(1, medium);
    draw(3, hard);
    draw(1, veryHard);
  }
  // Longer runs get their extra levels from the hardest pool; a short run adds none. A run of 7
  // over a short run of 5 would add two.
  draw(count - shortRun, veryHard);
  QivJsonConvert::SerializeObscuredPrefs(PP_LEVEL_SET_KEY, WagerLevels);
}

void WagerEventManager::MarkLevelComplete() {
  EventData->Attempts--;
  EventData->CurrentLevel++;
  IsCompletedProperly = true;
  IsLevelWon = false;
  // Asked after the counters have moved, so IsWon judges the record as it is after this level.
  if (EventData->IsWon()) WagerStreak = WagerStreak + 1;
  SaveData();
}

// Back to the first level, and the stake is gone.
void WagerEventManager::MarkLevelLost() {
  TotalAttempts = TotalAttempts + 1;
  EventData->CurrentLevel = 1;
  EventData->Entered = false;
  EventData->PiggyCoinAvailable = true;
  IsCompletedProperly = true;
  IsLevelWon = false;
  // The next draw can't use the streak's harder mix until three more runs are won.
  WagerStreak = 0;
  SaveData();
}

// A run starts at level 1, so a CurrentLevel above 2 means that at least two of its levels are
// won.
bool WagerEventManager::CanRate() const { return EventData->Attempts >= MAXATTEMPTS || EventData->CurrentLevel > 2; }
