/*
 * Decides when a chase starts, what an arrival on the map has to play, and when the thief counts
 * as caught, missed or paid for. A switch to the map waits for the true time, may start a chase,
 * and then has SetNeedToShowPopup choose the thiefState that SetThiefUI acts on. EventData is the
 * stored record behind nearly every decision, so changes to it are followed by Save. The reward is
 * booked when the caught popup opens and flies only when the chest has opened.
 */
#include "events/thief/CatchTheThiefController.h"

#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/helpers/QivRandom.h"
#include "core/time/QivEventManager.h"
#include "core/time/QivUnbiasedTime.h"
#include "events/thief/MinionAnimation.h"
#include "events/timed/LevelNews.h"
#include "map/arrival/ShowAdPopup.h"
#include "map/world/LevelSelectController.h"
#include "passes/season/TundrelPassManager.h"
#include "rewards/GiftManager.h"
#include "rewards/OwedGifts.h"
#include "rewards/ReasonLabel.h"
#include "ui/panels/FrostOverlay.h"
#include "ui/scrolling/TouchScroller.h"

void CatchTheThiefController::Init() {
  EventData.Load();
  isThiefCaughtRewardPending = false;
  isCatchTheThiefEnable = QivFireConfig::ENABLE_CATCH_THE_THIEF();
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &CatchTheThiefController::OnSceneSwitched);
  TundrelPassManager::OnPassPurchased->AddOnce(this, &CatchTheThiefController::OnPassPurchased);
}

void CatchTheThiefController::Save() {
  if (EventData) EventData.Save();
}

void CatchTheThiefController::OnDisabled() {
  QivSingletonUpdater::OnDisabled();
  StopTasks();
}

// What waits for the map doesn't outlast the visit.
void CatchTheThiefController::OnSceneSwitched(ActiveScene scene) {
  // The tasks go first, since a waiting one could set isThiefCaughtRewardPending again after it
  // was cleared.
  StopTasks();
  IsAnyPopupAboutToCome = isThiefCaughtRewardPending = false;
  // BookReward has entered it in OwedGifts already, so only the flight from the chest is given up.
  reward = nullptr;
  thiefState = ThiefState::None;
  if (scene != ActiveScene::MAP) return;
  isCatchTheThiefEnable = QivFireConfig::ENABLE_CATCH_THE_THIEF();
  StartTask(InitWhenTimeIsKnown());
}

Task<> CatchTheThiefController::InitWhenTimeIsKnown() {
  // Start, end and time left are all measured against this clock; judging them earlier could end
  // or start a chase wrongly.
  co_await Until(&QivUnbiasedTime::HasCaughtUp);
  CatchTheThiefInit();
}

// --- questions

bool CatchTheThiefController::IsEventUnlocked() const {
  return UnlockManager::MaxLevelUnlocked() >= UnlockManager::CATCH_THEIF_UNLOCK_LEVEL() && isCatchTheThiefEnable;
}

bool CatchTheThiefController::IsRewardAvailable() const {
  // True while the highest unlocked level is the target itself. One level further it is false,
  // even if the reward is still due.
  return EventData && EventData->IsLive() && IsThiefLevel(UnlockManager::MaxLevelUnlocked());
}

bool CatchTheThiefController::IsLastLevelCleared() const {
  return EventData && UnlockManager::MaxLevelUnlocked() == GetTargetLevel() + 1;
}

bool CatchTheThiefController::IsPlayerJustBehind() const {
  // The player's next unlock is the level where the thief shows up: start 24, highest level 23.
  // Without a record the start is -1, which matches no real level.
  return GetStartingLevel() == UnlockManager::MaxLevelUnlocked() + 1;
}

bool CatchTheThiefController::IsUserOnInitialLevelOfMap(int level) {
  // Were WORLD_SIZE 10, levels 21 and 22 would qualify, while 20 and 23 would not.
  const int place = level % UnlockManager::WORLD_SIZE;
  return place == 1 || place == 2;
}

TimeSpan CatchTheThiefController::GetRemainingTime() const {
  // Without a record this is the smallest possible span, so a check for time left reads it as
  // over.
  return EventData ? EventData->EndTime - QivUnbiasedTime::UtcNow() : TimeSpan(std::numeric_limits<int64_t>::min());
}

// --- a chase

void CatchTheThiefController::CatchTheThiefInit() {
  if (!IsEventUnlocked()) return;
  const int level = UnlockManager::MaxLevelUnlocked();
  // A new chase needs the player above both the last target and NextEventStartingLevel, and the
  // last chase paid or closed. After a miss NextEventStartingLevel is still 0, so only the old
  // target holds the next chase back.
  const bool hasRested = !EventData || (EventData->TargetLevel < level && EventData->NextEventStartingLevel < level &&
                                        (EventData->IsRewardGiven || EventData->IsEventEndNotified));
  if (hasRested) StartCatchTheThiefEvent(level);
  // Runs even if no chase has started, since an older record may still have a catch or a miss to
  // tell.
  SetNeedToShowPopup();
}

// He shows up three to five levels ahead.
void CatchTheThiefController::StartCatchTheThiefEvent(int level) {
  constexpr int highestTarget = 74999, latestStart = 6;
  const int place = level % UnlockManager::WORLD_SIZE, base = level - place, target = base + UnlockManager::WORLD_SIZE;
  // Returning here leaves the old record as it was.
  if (!IsUserOnInitialLevelOfMap(level) || target > highestTarget) return;
  // The upper bound is exclusive. Were WORLD_SIZE 10, level 21 would give place 1, base 20 and
  // target 30, and the start would be 24, 25 or 26; from level 22 it would be 25 or 26.
  const int start = base + Random::Range(place + 3, latestStart + 1);
  EventData = MakeShared<CatchTheThiefEventModel>(Total_Time_Minutes, start, target);
  // With the pass 180 minutes become 240, and OnPassPurchased reads that longer span as the hour
  // already given.
  if (TundrelPassManager::HasPerks()) EventData->EndTime = EventData->EndTime.AddHours(1);
  Save();
}

// Restarts the clock at its full length. It needs a record, which both callers check for first.
void CatchTheThiefController::UpdateCatchTheThiefTime() {
  EventData->StartTime = QivUnbiasedTime::UtcNow();
  EventData->EndTime = EventData->StartTime.AddMinutes(Total_Time_Minutes);
  Save();
}

// An arrival under the true date may have taken him for missed already.
void CatchTheThiefController::ShortenWaits() {
  if (!EventData || EventData->IsRewardGiven) return;
  if (!QivEventManager::BeginNow(EventData->StartTime, EventData->EndTime)) return;
  EventData->IsEventEndNotified = false;
  Save();
}

void CatchTheThiefController::OnPassPurchased() {
  if (EventData && EventData->IsLive()) {
    // A span above 180 minutes already holds the extra hour, so a repeated call can't add another.
    if (EventData->EndTime - EventData->StartTime > TimeSpan::FromMinutes(Total_Time_Minutes)) return;
    EventData->EndTime = EventData->EndTime.AddHours(1);
  }
  Save();
}

void CatchTheThiefController::FinishEvent() {
  EventData->FinishEvent();
  Save();
}

// Picks what this arrival must play, from the record alone. The cases are tried in order: already
// paid, live, missed and worth telling, and last a chase that is closed in silence.
void CatchTheThiefController::SetNeedToShowPopup() {
  constexpr int daysUntilMissIsTold = 4;
  thiefState = ThiefState::None;
  // Hidden until one of the sequences places him again through ShowAt.
  if (activeMinion) activeMinion->gameObject->SetActive(false);
  if (!EventData) return;
  if (EventData->IsRewardGiven) {
    if (EventData->IsLive()) FinishEvent();  // the player has left before the chest opened
    return;
  }
  // Comes before the questions below, because they read IsCaught, and a player may have reached
  // the target without HearOfWin being called.
  NoteCatch(UnlockManager::MaxLevelUnlocked());
  // A catch that was made in time but not told gets a fresh clock, so that the live branch below
  // can play it.
  if (EventData->IsCaught && CanShowEventEndPopUp() && !EventData->IsLive()) UpdateCatchTheThiefTime();  // he waits
  if (IsEventLive()) {
    SetMinionOnScreen();
    thiefState = !EventData->IsIntroShown ? ThiefState::ReadyToJump
                 : EventData->IsCaught    ? ThiefState::Caught
                                          : ThiefState::Idle;
    IsAnyPopupAboutToCome = thiefState != ThiefState::Idle;
    // An introduced thief lies asleep at his hiding spot, both while he is chased and until the
    // caught popup closes. One not yet introduced is placed by the jump sequence instead.
    if (EventData->IsIntroShown) StartTask(ThiefAtSafePosition());
  } else if (CanShowEventEndPopUp() && EventData->IsIntroShown &&
             EventData->TotalTimePassed().TotalDays() >= daysUntilMissIsTold) {
    thiefState = ThiefState::RunAway;
    IsAnyPopupAboutToCome = true;
    eventRunning = false;  // or it would be told twice
  } else {
    // A chase that was not introduced, or that ended less than four days after its start, lands
    // here and ends without a popup. The mark lets CatchTheThiefInit begin another one later.
    EventData->IsEventEndNotified = true;
    Save();
  }
}

// Who has come to his level in time has caught him, even if he leaves or the time runs out before he is told.
void CatchTheThiefController::NoteCatch(int level) {
  // The exchange stands last, so IsCaught is set only for a running chase whose target is reached,
  // and only the first catch is saved.
  if (!IsChaseOn() || level < GetTargetLevel() || std::exchange(EventData->IsCaught, true)) return;
  Save();
}

// Winning a level unlocks the next: with target 30, the win of level 29 catches him.
void CatchTheThiefController::HearOfWin(const LevelNews& news) { Instance()->NoteCatch(news.level + 1); }

void CatchTheThiefController::QivUpdate() {
  if (!EventData || EventData->IsRewardGiven || EventData->IsCaught || !Constants::Levels::IsMap()) return;
  if (IsEventLive()) {
    // Remembers that the chase was live here, so running out is told at the moment it happens and
    // not for one that was over before.
    eventRunning = true;
  } else if (eventRunning && CanShowEventEndPopUp() && ShowAdPopup::HasInstance() &&
             ShowAdPopup::Instance()->popupShowed && !FrostOverlay::IsAnyPopupOpen()) {
    eventRunning = false;
    const bool isMet = EventData->IsIntroShown;
    if (isMet) ShowEventFailPopUp();
    if (isMet || !IsPlayerJustBehind()) FlyOutMinionOnEventFail();  // a theft that has begun goes on
  }
}

// --- the reward

Shared<GiftReward> CatchTheThiefController::DrawReward() {
  const auto unlocks = UnlockManager::Instance();
  const int candidates = 2 + unlocks->IsUnlocked(BoostType::Fireball) + unlocks->IsUnlocked(BoostType::Snake);
  const auto draw = [candidates] {
    // The checks run in turn. With four candidates the fireball's weight of 20 counts only after
    // the snake's 10 has failed, and bomb or colorful is picked when both fail.
    if (candidates == 4 && QivRandom::getRandomWeightageBool(10)) return GiftType::SNAKE;
    if (candidates > 2 && QivRandom::getRandomWeightageBool(candidates == 3 ? 30 : 20)) return GiftType::FIREBALL;
    return QivRandom::pickRandom(GiftType::BOMB, GiftType::COLORFUL);
  };
  return MakeShared<GiftReward>(draw(), 2, ReasonLabel::CatchTheThiefReward);
}

// The chase itself lasts until the reward has arrived, and keeps the portal closed so long.
void CatchTheThiefController::BookReward() {
  reward = DrawReward();
  OwedGifts::Add({reward});
  // Marking the end as told here stops a second caught popup, and a failed one when the clock runs
  // out before the chest opens.
  EventData->IsEventEndNotified = EventData->IsRewardGiven = true;
  EventData->SetNextStartingLevel();
  Save();
}

void CatchTheThiefController::GiveReward(const Ref<GameObject>& chest) {
  // Empty after a scene switch or an earlier call, so the chest can't pay twice.
  if (!reward) return;
  LevelSelectController::Instance()->squirrelIcon->SetActive(true);
  // The map must hold still while the gift flies from the chest's position; OnRewardArrived turns
  // scrolling on again.
  TouchScroller::Enabled = false;
  GiftManager::Instance()->GiveGift(std::exchange(reward, nullptr), chest->Position(),
                                    {this, &CatchTheThiefController::OnRewardArrived});
}

void CatchTheThiefController::OnRewardArrived() {
  TouchScroller::Enabled = true;
  isThiefCaughtRewardPending = false;
  // Moves the end to now, so the event stops being live even if much of its time was left.
  FinishEvent();
  if (activeMinion) activeMinion->HideTreasureBox();
}
