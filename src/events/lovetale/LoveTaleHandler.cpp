/*
 * Keeps the record of a love tale run and moves it from start to end. Init loads or creates the
 * record; InitializeLoveTales then decides at an arrival whether to start a run, fail one or open
 * a gift box. Levels change lives and progress through DeductOneLife, KeepWin and BookWin, and
 * IsEventFailed and IsEventCleared derive the state from those numbers. Boxes open one after
 * another, and the last leads to CountRound. loveTaleInProgress ties the delayed steps to the
 * event's own map.
 */
#include "events/lovetale/LoveTaleHandler.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "config/GlobalData.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivRandom.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "engine/culture/Culture.h"
#include "engine/world/Tween.h"
#include "events/lovetale/LoveTaleGiftManager.h"
#include "events/lovetale/LoveTaleMapUIHandler.h"
#include "events/lovetale/LoveTaleRewards.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/QivLoading.h"
#include "text/TextStrings.h"

namespace {

constexpr int TESTER_TIME = 3;

// The values are hours, minutes and seconds: a run lasts 36 hours and a rest 144, which is six
// days. With the tester switch on both shrink to 3 minutes, but the rest after a failure is 3
// hours.
TimeSpan UnlessTested(TimeSpan usual, TimeSpan tested = {0, TESTER_TIME, 0}) {
  return EnhancedDebugTool::makeLoveTaleEasyForTesters ? tested : usual;
}

TimeSpan RunTime() { return UnlessTested({36, 0, 0}); }
TimeSpan RestTime() { return UnlessTested({144, 0, 0}); }  // before the next run
TimeSpan RestTimeAfterFailure() { return UnlessTested({144, 0, 0}, {TESTER_TIME, 0, 0}); }
constexpr float pauseBefore = 0.5f;

DateTime Now() { return QivUnbiasedTime::UtcNow(); }

}  // namespace

bool LoveTaleHandler::IsLoveTaleEventInProgress() { return HasInstance() && Instance()->loveTaleInProgress; }

// While the event is locked IsInitilized stays false, and InitializeLoveTales calls here again
// later. A win that was kept but not yet booked is booked here, so it outlasts the end of the app.
void LoveTaleHandler::Init() {
  QivSingleton::Init();
  IsInitilized = IsEventUnlocked();
  if (!IsInitilized) return;
  loveTaleEventData.Load();
  if (!loveTaleEventData) StartLoveTale();
  if (IsWinKept()) BookWin();
}

void LoveTaleHandler::OnDestroyed() {
  if (exitCall) Tween::Cancel(*exitCall);
  if (giftCall) Tween::Cancel(*giftCall);
}

// --- the states of a run

bool LoveTaleHandler::IsEventUnlocked() const {
  return QivFireConfig::ENABLE_LOVETALES() &&
         UnlockManager::MaxLevelUnlocked() >= UnlockManager::LOVE_TALE_UNLOCK_LEVEL();
}

bool LoveTaleHandler::IsLoveTaleEventLive() const {
  const auto run = loveTaleEventData;
  return run && run->IsIntroShown && run->IsEventStarted && !run->IsEventEnd;
}

// With eight levels cleared a run doesn't count as failed, even without lives. With five cleared
// and totalPendingLife down from 3 to 0 it does.
bool LoveTaleHandler::IsEventFailed() const {
  const auto run = loveTaleEventData;
  return run && run->IsIntroShown && run->GetClearedCount() < TOTAL_LEVEL && run->totalPendingLife < 1;
}

bool LoveTaleHandler::IsEventCleared() const {
  const auto run = loveTaleEventData;
  return run && run->IsIntroShown && run->GetClearedCount() >= TOTAL_LEVEL && run->totalPendingLife > 0;
}

// IsEventFailed is false without a record, which keeps IsEventFailedShown from reading a missing
// one.
bool LoveTaleHandler::IsAnyPopupAboutToCome() const {
  return canShowIntro() || loveTaleInProgress || IsEventCleared() || (IsEventFailed() && !IsEventFailedShown());
}

bool LoveTaleHandler::canShowIntro() const {
  return loveTaleEventData && !loveTaleEventData->IsIntroShown && IsEventUnlocked();
}

bool LoveTaleHandler::IsRightTimeToStartTheEventAgain() const {
  return loveTaleEventData && GetRemainingWaitingTime().TotalSeconds() < 0 && !loveTaleEventData->IsEventStarted &&
         IsEventUnlocked();
}

// The record is replaced: the round alone is carried over, because it picks the group of levels,
// and the rest takes the model's defaults.
void LoveTaleHandler::StartLoveTale() {
  const int round = loveTaleEventData ? loveTaleEventData->currentRound : 0;
  loveTaleEventData = MakeShared<LoveTaleModel>();
  loveTaleEventData->currentRound = round;
  loveTaleEventData->IsEventStarted = true;
  SaveData();
}

void LoveTaleHandler::ShowIntro() {
  if (!LoveTaleMapUIHandler::HasInstance()) return;
  if (loveTaleEventData) {
    loveTaleEventData->StartTime = Now();
    loveTaleEventData->EndTime = loveTaleEventData->StartTime + RunTime();
    loveTaleEventData->IsIntroShown = true;
    SaveData();
  }
  LoveTaleMapUIHandler::Instance()->ShowInfoPopup();
}

void LoveTaleHandler::InitializeLoveTales() {
  if (!IsInitilized) Init();
  if (!IsInitilized || !LoveTaleMapUIHandler::HasInstance()) return;
  // This test comes before the one for an ended run, which would otherwise return and keep the
  // next run from starting.
  if (IsRightTimeToStartTheEventAgain()) {
    StartLoveTale();
  } else if (loveTaleEventData && loveTaleEventData->IsEventEnd) {
    return;
  }
  const auto screen = LoveTaleMapUIHandler::Instance();
  screen->InitilizationUI();
  if (IsEventFailed() && !IsEventFailedShown()) {
    FailRun();
  } else if (const int box = loveTaleEventData ? loveTaleEventData->GetGiftIndex() : -1;
             box >= 0 && loveTaleInProgress) {  // on the world map it stays due
    giftigInProgress = true;
    screen->RayCastBlocker(true);
    // Book is called while the lambda is made, before the half-second pause, and not when the
    // tween fires. The index goes along separately, since TakeBox marks the box as taken.
    const auto open = [this, box, gifts = OwedGifts::Book([this] { return TakeBox(); })] {
      InitializeLoveTalesContinue2(box, gifts);
    };
    giftCall = Tween::Call(pauseBefore, open, gameObject);
  }
  onInitilized->Raise();
}

void LoveTaleHandler::FailRun() {
  loveTaleEventData->IsEventFailedShown = true;
  loveTaleEventData->WaitTimeForNextAppearance = Now() + RestTimeAfterFailure();
  SaveData();
  if (!loveTaleInProgress) return;  // the app ended in the lost level
  exitCall = Tween::Call(pauseBefore, {this, &LoveTaleHandler::ExitLoveTale}, gameObject);
}

// Opens one box and calls itself for the next one due, so two owed boxes open in turn before the
// blocker is lifted. If the player has left the map or the boxes are gone, the blocker is lifted
// and nothing more opens.
void LoveTaleHandler::InitializeLoveTalesContinue2(int box, const OwedGifts::Prize& gifts) {
  const auto hideBlocker = [] {
    if (LoveTaleMapUIHandler::HasInstance()) LoveTaleMapUIHandler::Instance()->RayCastBlocker(false);
  };
  giftigInProgress = loveTaleInProgress && LoveTaleGiftManager::HasInstance();
  if (!giftigInProgress) return hideBlocker();
  LoveTaleGiftManager::Instance()->OpenGiftBox(box, gifts, [this, hideBlocker] {
    giftigInProgress = false;
    if (const int next = loveTaleEventData->GetGiftIndex(); next >= 0 && loveTaleInProgress) {
      return InitializeLoveTalesContinue2(next, OwedGifts::Book([this] { return TakeBox(); }));
    }
    hideBlocker();
    if (IsAllRewardGiven()) IsRightTimeToFinishLoveTale();
  });
}

// The popup comes again until the player has closed it, yet a round counts once.
void LoveTaleHandler::IsRightTimeToFinishLoveTale() {
  onEventClear->Raise();
  if (!LoveTaleMapUIHandler::HasInstance() || !loveTaleEventData) return;
  LoveTaleMapUIHandler::Instance()->ShowLoveTaleClearPopup();
  CountRound();
}

void LoveTaleHandler::CountRound() {
  // exchange gives back the old value, so a second call leaves here and neither moves the wait nor
  // raises the round.
  if (std::exchange(loveTaleEventData->IsRoundCounted, true)) return;
  loveTaleEventData->WaitTimeForNextAppearance = Now() + RestTime();
  loveTaleEventData->currentRound++;
  loveTaleEventData->numberOfToundWithoutClearing = 0;
  SaveData();
}

// The window has run out on the world map, where no box opens and no round is celebrated. What was won is paid there.
void LoveTaleHandler::EndOnWorldMap() {
  // TakeBox returns an empty prize when no box is due, so three passes also fit when fewer are
  // owed.
  for (int box = 0; box < 3; box++) OwedGifts::Book([this] { return TakeBox(); });
  if (GetClearedLevelseCount() >= TOTAL_LEVEL) CountRound();
  SetEventEnd();
}

// Closes the window at this moment, whatever EndTime was. IsEventEnd makes arrivals return early
// during the rest, and with IsEventStarted off a new run can begin once the wait is over.
void LoveTaleHandler::SetEventEnd() {
  loveTaleEventData->IsEventEnd = true;
  loveTaleEventData->IsEventStarted = false;
  loveTaleEventData->EndTime = Now();
  // A lost run has named its wait already, which goes on.
  if (!IsEventFailedShown()) loveTaleEventData->WaitTimeForNextAppearance = loveTaleEventData->EndTime + RestTime();
  SaveData();
}

// Renews the run within the same record: currentRound and IsIntroShown stay, so the same group is
// played and no intro comes. The counter raised here sets the next price: after a first restart
// for 50 the second asks 100.
void LoveTaleHandler::ResetAndRestart() {
  const auto run = loveTaleEventData;
  run->levels = {};
  run->rewardStages = {};
  run->currentLevelIndex = run->currentRewardIndex = 0;
  run->StartTime = Now();
  run->WaitTimeForNextAppearance = run->StartTime + RestTime();
  run->EndTime = run->StartTime + RunTime();
  run->IsEventFailedShown = run->IsEventEnd = false;
  run->IsEventStarted = true;  // the old window may have ended while the player looked at the price
  run->totalPendingLife = 3;
  run->numberOfToundWithoutClearing++;
  run->videoAdCounter = 0;
  SendLoveTalesEnteredEvent();
  SaveData();
}

// A pause between two videos lasts minutes: one that lies far ahead is over.
void LoveTaleHandler::ShortenWaits() {
  const auto run = loveTaleEventData;
  if (!run) return;
  bool isShorter = QivEventManager::BeginNow(run->StartTime, run->EndTime, Now());
  // |= evaluates its right side even when isShorter is already true, so the later times are looked
  // at too; || would skip them.
  isShorter |= QivEventManager::Shorten(run->WaitTimeForNextAppearance, RestTime().TotalHours(), Now());
  // AdCoolDownEnd is stored from Now() and not UtcNow(), so it is compared with the same clock.
  isShorter |= QivEventManager::Shorten(run->AdCoolDownEnd, 0, QivUnbiasedTime::Now());
  if (isShorter) SaveData();
}

// --- the event's map

void LoveTaleHandler::SetMapRequest(bool requested) {
  isLevelLoadRequested = requested;
  loveTaleInProgress = true;
}

// Its time may run out while its own map is still loading.
void LoveTaleHandler::ExitLoveTale() {
  GlobalData::ExitLoveTaleMode();
  isLevelLoadRequested = giftigInProgress = false;
  // The flag is cleared as it is read, so a second call doesn't ask for the MAP scene again.
  if (std::exchange(loveTaleInProgress, false)) QivLoading::Instance()->LoadSceneNext(Constants::Levels::MAP);
  MapGameSceneTransitioner::Instance()->GoToMapFromLovetaleScene();
}

void LoveTaleHandler::MarkMapVisited() {
  if (!loveTaleEventData) return;
  loveTaleEventData->IsMapVisted = true;
  SendLoveTalesEnteredEvent();
  SaveData();
}

// --- what levels and boxes change

void LoveTaleHandler::DeductOneLife() {
  if (!loveTaleEventData) return;
  loveTaleEventData->totalPendingLife--;
  // Init books no win for this level unless KeepWin is called after the life is taken.
  loveTaleEventData->IsLevelWon = false;
  SaveData();
}

void LoveTaleHandler::AddOneLife() {
  if (!loveTaleEventData) return;
  loveTaleEventData->totalPendingLife++;
  SaveData();
}

void LoveTaleHandler::MarkLevelComplete() {
  const auto run = loveTaleEventData;
  if (!run) return;
  run->IsLevelWon = false;
  // currentLevelIndex counts from 0 and stops at 8: at 7 it marks levels[7] and becomes 8, after
  // which nothing more is marked.
  if (run->currentLevelIndex < TOTAL_LEVEL) run->levels.at(static_cast<size_t>(run->currentLevelIndex++)) = 1;
  SaveData();
}

void LoveTaleHandler::KeepWin() {
  if (!loveTaleEventData) return;
  loveTaleEventData->IsLevelWon = true;
  SaveData();
}

void LoveTaleHandler::BookWin() {
  AddOneLife();
  // This clears IsLevelWon, so a kept win isn't booked again at the next start.
  MarkLevelComplete();
}

void LoveTaleHandler::MarkRewardAsTaken() {
  const auto run = loveTaleEventData;
  if (!run) return;
  if (run->currentRewardIndex < 3) run->rewardStages.at(static_cast<size_t>(run->currentRewardIndex++)) = 1;
  SaveData();
}

OwedGifts::Prize LoveTaleHandler::TakeBox() {
  const int box = loveTaleEventData->GetGiftIndex();
  if (box < 0) return {};
  MarkRewardAsTaken();
  return LoveTaleRewards::GetLoveTaleGifts().at(static_cast<size_t>(box));
}

void LoveTaleHandler::WinLevelFasterForTesting() {
  MarkLevelComplete();
  MapGameSceneTransitioner::Instance()->GoToMapFromLovetaleScene();
}

// --- restarts for gems or videos

int LoveTaleHandler::GetPrice() const {
  // No restart so far gives 50, one gives 100, and from two on the clamp holds the index at the
  // last price, 200.
  return loveTalePrices.at(static_cast<size_t>(std::clamp(loveTaleEventData->numberOfToundWithoutClearing, 0, 2)));
}

void LoveTaleHandler::IncreaseVideoCounter() {
  loveTaleEventData->videoAdCounter = std::clamp(loveTaleEventData->videoAdCounter + 1, 0, 5);
  SaveData();
}

void LoveTaleHandler::SetNextAdTime() {
  loveTaleEventData->AdCoolDownEnd = QivUnbiasedTime::Now().AddMinutes(QivRandom::pickRandom(std::array{2, 3, 4, 5}));
  SaveData();
}

TimeSpan LoveTaleHandler::GetRemainingAdTime() const {
  return loveTaleEventData->AdCoolDownEnd - QivUnbiasedTime::Now();
}

TimeSpan LoveTaleHandler::GetRemainingTime() const { return loveTaleEventData->EndTime - Now(); }

TimeSpan LoveTaleHandler::GetRemainingWaitingTime() const {
  return loveTaleEventData->WaitTimeForNextAppearance - Now();
}

// --- texts and reports

std::string LoveTaleHandler::GetLevelString() const {
  return TextStrings::Get(Localization::ID_LEVEL) + "      " + std::to_string(currentLevel) + "/" +
         std::to_string(TOTAL_LEVEL);
}

// The set is always told as the first.
void LoveTaleHandler::SendLoveTalesEnteredEvent() const {
  QivFirebaseAnalytics::SendLoveTalesEntered(1);
  QivLog::Warn(
      "SendLoveTalesEnteredEvent- > Player Entered on map first time or after restarting the level after lose");
}

void LoveTaleHandler::SendLoveTalesLevelHitEvent(int balls, int score, const std::string& resultValue,
                                                 float duration) const {
  // Sets are counted from 0 and repeat after three rounds: round 4 reports set 1.
  const int set = GetActiveGroupIndex();
  QivFirebaseAnalytics::SendLoveTalesLevelHit(set, currentLevel, balls, score, resultValue, duration);
  QivLog::Warn("Sending->  setNumber : " + std::to_string(set) + " currentLevel : " + std::to_string(currentLevel) +
               " balls : " + std::to_string(balls) + " score : " + std::to_string(score) +
               " duration : " + Culture::Free().Text(duration) + " resultValue : " + resultValue);
}
