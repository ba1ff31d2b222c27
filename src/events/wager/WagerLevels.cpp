#include "config/UnlockManager.h"
#include "core/helpers/QivRandom.h"
#include "core/storage/QivJsonConvert.h"
#include "events/wager/WagerEventManager.h"

// The levels of a run. They are drawn for each stake that is paid.

namespace {

// A level that stands twice comes up twice as often.
const List<int> meadiumLevelSet = {172, 223, 242, 317, 441, 172, 278, 373, 565, 606};
const List<int> hardLevelSetbelow400 = {353, 389, 446, 587, 671, 746, 819, 899, 926, 1039, 1196, 1251, 1413, 1777};
const List<int> veryHardLevelSetbelow400 = {726, 447, 583, 613, 876, 1102, 815, 1330, 1388, 1418};
const List<int> hardLevelSetAfter400 = {353,  389, 446, 587,  671,  746,  819,  899,  926,  1039, 1196, 1251, 1413,
                                        1777, 273, 448, 1247, 1249, 1376, 1413, 1444, 2463, 1802, 1878, 2116};
const List<int> veryHardLevelSetAfter400 = {726,  447,  583,  613,  876,  1102, 815,
                                            1330, 1388, 1418, 1531, 1468, 1286, 1282};

}  // namespace

int WagerEventManager::GetCurrentLevel() {
  if (WagerLevels.empty()) SetWagerLevels(false);
  return WagerLevels[EventData->CurrentLevel - 1];
}

void WagerEventManager::SetWagerLevels(bool changeLevels) {
  const int count = EventData->MaxLevel;
  if (!changeLevels) {
    const auto saved = QivJsonConvert::DeserializeObscuredPrefs<List<int>>(PP_LEVEL_SET_KEY);
    if (saved.Count() == count) {
      WagerLevels = saved;
      return;
    }
  }
  const bool isBeginner = UnlockManager::MaxLevelUnlocked() < 401;
  const List<int>& hard = isBeginner ? hardLevelSetbelow400 : hardLevelSetAfter400;
  const List<int>& veryHard = isBeginner ? veryHardLevelSetbelow400 : veryHardLevelSetAfter400;
  WagerLevels.clear();
  const auto draw = [this](int number, const List<int>& pool) {
    for (int i = 0; i < number; i++) WagerLevels.push_back(QivRandom::pickRandom(pool));
  };
  constexpr int shortRun = MAXLEVELS[0];
  if (IsWagerFirstTime && count == shortRun) {
    draw(3, meadiumLevelSet);
    draw(2, hard);
  } else if (WagerStreak >= 3) {
    draw(3, hard);
    draw(2, veryHard);
  } else {
    draw(1, meadiumLevelSet);
    draw(3, hard);
    draw(1, veryHard);
  }
  draw(count - shortRun, veryHard);
  QivJsonConvert::SerializeObscuredPrefs(PP_LEVEL_SET_KEY, WagerLevels);
}

void WagerEventManager::MarkLevelComplete() {
  EventData->Attempts--;
  EventData->CurrentLevel++;
  IsCompletedProperly = true;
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
  WagerStreak = 0;
  SaveData();
}

bool WagerEventManager::CanRate() const { return EventData->Attempts >= MAXATTEMPTS || EventData->CurrentLevel > 2; }
