/*
 * Runs a race from offer to end around one stored record, localData, whose absence means that
 * there is no race. CheckForNewRace draws it, closing the first popup starts its clock, and scene
 * switches and pauses move the rivals on. The player's wins are timed as they happen. The race
 * ends through OnRaceComplete, or through DropRaceWonElsewhere when levels from elsewhere reached
 * the finish. The map and its button hear of changes from two static events, raised while the
 * record still stands. SaveLocal also plans the reminder anew, so it belongs after a change.
 */
#include "competition/race/MultiplayerRaceManager.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/notifications/LocalNotifications.h"
#include "backend/Qivas.h"
#include "competition/race/RaceMap.h"
#include "config/GlobalData.h"
#include "config/QivFireConfig.h"
#include "config/UnlockManager.h"
#include "core/Constants.h"
#include "core/time/QivUnbiasedTime.h"
#include "devtools/EnhancedDebugTool.h"
#include "devtools/QivTesterTool.h"
#include "economy/ItemManager.h"
#include "map/MapGameSceneTransitioner.h"
#include "map/world/LevelSelectController.h"
#include "rewards/ReasonLabel.h"

using MultiplayerRace::MultiplayerRaceConstants;
using MultiplayerRace::MultiplayerRaceData;

DateTime MultiplayerRaceManager::Now() {
  return QivTesterTool::IsDebugOnForTester() ? DateTime::Now() : QivUnbiasedTime::UtcNow();
}

double MultiplayerRaceManager::SecondsSinceStart() const {
  return (QivUnbiasedTime::UtcNow() - GetRaceActualStartTime()).TotalSeconds();
}

void MultiplayerRaceManager::Init() {
  localData.Load();
  // Erased before anything else reads it, because later code indexes the timelines and lists
  // without testing them again.
  if (localData && !localData->IsSound()) {
    localData = nullptr;
    SaveLocal();
  }
  DropRaceWonElsewhere();
  QivUnbiasedTime::TimeCaughtUp->AddOnce(this, &MultiplayerRaceManager::RefreshPause);
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &MultiplayerRaceManager::OnSceneSwitched);
  Qivas::OnLevelsUnlocked->AddOnce(this, &MultiplayerRaceManager::DropRaceWonElsewhere);
}

// A race whose first popup is still to be closed is drawn anew.
void MultiplayerRaceManager::CheckForNewRace() {
  const bool isEnabled =
      QivFireConfig::ENABLE_MULTIPLAYER_RACE() || (QivTesterTool::IsTester() && EnhancedDebugTool::TestRaceForTesters);
  if (!isEnabled || !ItemManager::Instance()->IsUnbiasedTimeReady()) return;
  const int level = UnlockManager::MaxLevelUnlocked();
  // Past the unlock level, races begin right after a multiple of 30: 61 passes, since 61 % 30 is
  // 1, while 60 and 62 do not.
  if (level < UnlockManager::MULTIPLAYER_RACE_UNLOCK_LEVEL() || level % 30 != 1) return;
  if (localData && localData->NewRacePopUpShown) return;
  // All 14 levels from here on must be configured, from 61 that is 61 to 74. One gap and no race
  // is offered.
  for (int i = 0; i < MultiplayerRaceConstants::TimelineLength; i++) {
    if (!GlobalData::GetLevelConfig(level + i)) return;
  }
  StartNewRace();
}

void MultiplayerRaceManager::StartNewRace() {
  localData = MakeShared<MultiplayerRaceData>();
  localData->StartMultiPlayerRaceEvent(UnlockManager::MaxLevelUnlocked());
  SaveLocal();
}

bool MultiplayerRaceManager::IsNewRacePopUpPending() const {
  return localData && UnlockManager::MaxLevelUnlocked() >= localData->RaceStartLevel && !localData->NewRacePopUpShown;
}

void MultiplayerRaceManager::SetBoolForNewRacePopUp() { StartTask(StartWhenTimeIsKnown()); }

// The popup may have stood open for a night, and levels from another device may have ended the race behind it.
Task<> MultiplayerRaceManager::StartWhenTimeIsKnown() {
  co_await Until(&QivUnbiasedTime::HasCaughtUp);
  if (!localData) co_return;
  // Both fields are set before the event, because its listeners ask IsRaceStarted, which wants
  // NewRacePopUpShown.
  localData->RaceActualStartTime = QivUnbiasedTime::UtcNow();
  localData->NewRacePopUpShown = true;
  OnRaceStart->Raise();
  SaveLocal();
}

// Rivals that set out on a date yet to come would stand still until then.
void MultiplayerRaceManager::ShortenWaits() {
  if (!localData || localData->RaceActualStartTime <= QivUnbiasedTime::UtcNow()) return;
  localData->RaceActualStartTime = QivUnbiasedTime::UtcNow();
  SaveLocal();
}

bool MultiplayerRaceManager::IsRaceStarted() const {
  return localData && localData->NewRacePopUpShown && !localData->Bots.empty() && !localData->HasPlayersFinishedRace();
}

// False tells the callers that nothing moved and nothing needs saving. The levels are updated
// first, as the icons then move towards currentLevel.
bool MultiplayerRaceManager::MoveRivals() {
  if (!Constants::Levels::IsMap() || !IsRaceStarted()) return false;
  localData->UpdateLevel();
  if (LevelSelectController::HasInstance()) LevelSelectController::Instance()->raceMapIconCanvas->ShowFriendsIcon();
  return true;
}

void MultiplayerRaceManager::OnSceneSwitched(ActiveScene) {
  if (Constants::Levels::IsMap()) DropRaceWonElsewhere();
  if (!MoveRivals()) return;
  // DateTime::Min stands for not lost yet, so the first sighting is kept on later visits.
  if (IsRaceFinishedByOtherPlayers() && localData->RaceLostTime == DateTime::Min()) localData->RaceLostTime = Now();
  SaveLocal();
}

void MultiplayerRaceManager::RefreshPause() {
  if (!MoveRivals()) return;
  OnRaceDataRefresh->Raise();
  SaveLocal();
}

// Also when the half hour has run out during the last level: without its time the end would pass for won elsewhere.
void MultiplayerRaceManager::OnLevelWon() {
  if (!localData || !localData->NewRacePopUpShown) return;
  // Entry n is the time at which level start + n was reached. MaxLevelUnlocked does not count this
  // win yet, hence the 1: in a race from 31, winning 31 fills entry 1, the arrival at 32.
  const int entry = UnlockManager::MaxLevelUnlocked() - GetRaceStartLevel() + 1;
  if (entry < 0 || entry >= localData->MyLevelFinishTimeline.Count()) return;
  localData->MyLevelFinishTimeline[entry] = static_cast<float>(SecondsSinceStart());
  SaveLocal();
}

bool MultiplayerRaceManager::IsRaceFinishedByOtherPlayers() const {
  const auto isHome = [this](const auto& bot) { return bot->currentLevel == GetRaceEndLevel(); };
  return std::ranges::count_if(localData->Bots, isHome) == 3;
}

// Places count from 1. A player missing from the standings gets the last place, which wins
// nothing.
int MultiplayerRaceManager::GetMyPositionInRace() const {
  const Players standings = GetLeaderboard();
  for (int i = 0; i < standings.Count(); i++) {
    if (standings[i]->playerType == MultiplayerRace::PlayerType::Myself) return i + 1;
  }
  return MultiplayerRaceConstants::TotalPlayers;
}

// Whom another device's levels carry to the end has won nothing, unless he was there before.
void MultiplayerRaceManager::DropRaceWonElsewhere() {
  if (!IsRaceEnded() || UnlockManager::MaxLevelUnlocked() < GetRaceEndLevel()) return;
  if (localData->MyLevelFinishTimeline[GetRaceEndLevel() - GetRaceStartLevel()] > 0) return;
  // Raised before the record goes: the map icons ask IsRaceEnded, which is false without a record,
  // and would stay on the map.
  OnRaceDataRefresh->Raise();
  localData = nullptr;
  SaveLocal();
}

// A second call finds no record and changes nothing, so a race whose prize was claimed is not
// counted again when its popup closes.
void MultiplayerRaceManager::OnRaceComplete() {
  if (!localData) return;
  totalRaces = totalRaces + 1;
  OnRaceEnd();
}

OwedGifts::Prize MultiplayerRaceManager::ClaimPrize() {
  // A missing or unfinished race is treated as fifth place, beyond the three prizes. The place is
  // read before OnRaceComplete drops the record; second place takes PRIZES[1], 300.
  const int place = IsRaceEnded() ? GetMyPositionInRace() : MultiplayerRaceConstants::TotalPlayers;
  if (place > std::ssize(PRIZES)) return {};
  OnRaceComplete();
  return {MakeShared<GiftReward>(GiftType::GEMS, PRIZES.at(place - 1), ReasonLabel::MultiplayerRace)};
}

void MultiplayerRaceManager::OnRaceEnd() {
  QivFirebaseAnalytics::SendRaceHit(std::to_string(GetMyPositionInRace()), UnlockManager::MaxLevelUnlocked(),
                                    (DateTime::Now() - GetRaceStartTime()).TotalSeconds(), SecondsSinceStart());
  OnRaceDataRefresh->Raise();
  localData = nullptr;
  SaveLocal();
}

void MultiplayerRaceManager::SaveLocal() {
  localData.Save();
  reminder.Plan();
}

// Whoever is nearly there needs no reminder, and nobody is called to a race whose prizes are gone by then.
Reminder::Call MultiplayerRaceManager::RivalsCall() const {
  constexpr double delay = 1800;
  if (!IsRaceStarted()) return {};
  const auto isHomeByThen = [&](const auto& bot) { return bot->GetCurrentLevel(delay) == GetRaceEndLevel(); };
  if (std::ranges::count_if(localData->Bots, isHomeByThen) >= std::ssize(PRIZES)) return {};
  // With 10 to 14 levels left the call is the one for the start, with 5 to 9 the one for half way.
  const int remaining = GetRaceEndLevel() - UnlockManager::MaxLevelUnlocked();
  if (remaining < 5) return {};
  const bool hasJustBegun = remaining >= 10 && remaining <= 14;
  return {TimeSpan::FromSeconds(delay),
          hasJustBegun ? &LocalNotifications::ScheduleRaceStart : &LocalNotifications::ScheduleRaceHalfWay};
}
