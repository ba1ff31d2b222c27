#pragma once

#include <array>

#include "competition/race/MultiplayerRaceData.h"
#include "core/QivSingleton.h"
#include "core/storage/StoredRecord.h"
#include "core/storage/StoredValue.h"
#include "events/timed/Reminder.h"
#include "rewards/OwedGifts.h"

enum class ActiveScene;
struct LevelNews;

// Every 30 levels the player races four simulated rivals through a world. The first three places win coins.
class MultiplayerRaceManager : public QivSingleton<MultiplayerRaceManager> {
 public:
  using Players = List<Shared<MultiplayerRace::BasePlayer>>;

  static constexpr const char* TOTAL_RACES = "MultiplayerRaceManager.TotalRaces";
  static constexpr const char* RACE_LOCAL_DATA = "MultiplayerRaceManager.LocalData";
  static constexpr const char* PP_RACE_NOTIFICATION_ID_KEY = "MultiplayerRaceManager.RaceNotifyId";
  static constexpr StoredValue<int> totalRaces{TOTAL_RACES, 0};
  static constexpr StoredValue<int> raceNotifyId{PP_RACE_NOTIFICATION_ID_KEY, -1};

  static constexpr std::array PRIZES = {500, 300, 200};  // coins, by place

  static inline Static<Event<>> OnRaceStart;
  static inline Static<Event<>> OnRaceDataRefresh;  // after a pause, and while a finished race is being closed

  StoredRecord<MultiplayerRace::MultiplayerRaceData> localData{RACE_LOCAL_DATA};

  static DateTime Now();  // testers move it with the device's clock
  static void HearOfWin(const LevelNews&) { Instance()->OnLevelWon(); }

  void Init() override;
  void RefreshPause() override;

  void CheckForNewRace();
  void StartNewRace();
  void SetBoolForNewRacePopUp();
  void ShortenWaits();
  // Before the win unlocks the next level.
  void OnLevelWon();
  void OnRaceComplete();
  // Ends a race that was won; nothing for others, and when that was done before.
  OwedGifts::Prize ClaimPrize();
  void SaveLocal();

  bool IsNewRacePopUpPending() const;
  bool IsRaceStarted() const;
  bool IsRaceEnded() const { return localData && localData->HasPlayersFinishedRace(); }
  bool IsRaceForBeginners() const { return totalRaces < 3; }

  // Only while there is a race.
  bool IsRaceFinishedByOtherPlayers() const;
  int GetMyPositionInRace() const;
  Players GetLeaderboard() const { return localData->GetLeaderboard(); }
  Players GetBotPlayers() const { return localData->Bots; }
  int GetRaceStartLevel() const { return localData->RaceStartLevel; }
  int GetRaceEndLevel() const { return localData->RaceEndLevel; }
  DateTime GetRaceStartTime() const { return localData->RaceStartTime; }
  DateTime GetRaceActualStartTime() const { return localData->RaceActualStartTime; }
  double SecondsSinceStart() const;

 private:
  void OnSceneSwitched(ActiveScene);
  Task<> StartWhenTimeIsKnown();
  void DropRaceWonElsewhere();
  bool MoveRivals();
  void OnRaceEnd();
  Reminder::Call RivalsCall() const;

  Reminder reminder{[this] { return RivalsCall(); }, [] { return static_cast<int>(raceNotifyId); },
                    [](int id) { raceNotifyId = id > 0 ? id : -1; }};
};
