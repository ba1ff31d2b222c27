#pragma once

#include <array>

#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"
#include "events/timed/Reminder.h"
#include "events/wager/WagerEventData.h"
#include "rewards/OwedGifts.h"

// The weekend's wager: the player stakes gems on levels that he must win in a row. 5 levels bring twice the stake, then
// 8 levels four times. A lost level costs the stake, and three of them a pause.
class WagerEventManager : public QivSingleton<WagerEventManager> {
 public:
  static constexpr std::array<int, 2> MULTIPLIERS = {2, 4};  // by the selected wager
  static constexpr std::array<int, 2> MAXLEVELS = {5, 8};
  static constexpr int MAXATTEMPTS = 3;
  static constexpr const char* PP_EVENT_DATA_KEY = "WagerEventManager.EventData";
  static constexpr const char* PP_LEVEL_SET_KEY = "WagerEventManager.LevelSetKey";
  static constexpr const char* PP_LEVEL_COMPLETED_KEY = "WagerEventManager.LevelCompleted";
  static constexpr const char* PP_CURRENT_SELECTED_INDEX = "WagerCurrentSelectedIndex";
  static constexpr const char* WAGER_EVENT_POPUP = "WagerEventPopup";
  static constexpr const char* WAGER_INFO_POPUP = "WagerInfoPopup";

  // The level that starts or is played belongs to a wager.
  static inline Static<bool> IsWagerLevel;
  // The player has left such a level, and the event's popup has yet to come on the world map.
  static inline Static<bool> IsPopupDue;

  static constexpr StoredValue<bool> IsCompletedProperly{PP_LEVEL_COMPLETED_KEY, true};  // the last level had an end
  static constexpr StoredValue<bool> IsLevelWon{"WagerEventManager.LevelWon", false};    // its end is still to come
  static constexpr StoredValue<int> CurrentSelectedIndex{PP_CURRENT_SELECTED_INDEX, 0};
  static constexpr StoredValue<int> WagerStreak{"WagerStreakInEvent", 0};    // runs won since the last lost level
  static constexpr StoredValue<int> TotalAttempts{"WagerTotalAttemtps", 0};  // levels lost in this event
  static constexpr StoredValue<bool> IsWagerFirstTime{"IsWagerFirstTimePlay", true};
  static constexpr StoredValue<bool> CanSkipCoolDown{"wagercanskipcooldown", true};

  StoredRecord<WagerEventData> EventData{PP_EVENT_DATA_KEY};
  List<int> WagerLevels;  // of the run, in their order

  // The event's clock shows UTC everywhere.
  static DateTime Now();

  void Init() override;
  void SaveData() const { EventData.Save(); }

  // --- the event
  bool CanStartEvent();
  void ShowEventStartPopUp();
  void ShowEventPopUp();
  void ShowEventInfoPopUp(const Action<>& onClose);
  bool IsEventLive() const { return EventData && EventData->IsLive(); }
  TimeSpan TimeLeft() const { return IsEventLive() ? EventData->EndTime - Now() : TimeSpan(); }
  bool IsEventOver() const { return !EventData || EventData->IsEventOver(); }
  // By what the player has earned lately.
  int EntryCost() const;
  void EndEvent();  // before its time

  // --- its levels
  int GetCurrentLevel();
  void SetWagerLevels(bool changeLevels);
  void MarkLevelComplete();
  void MarkLevelLost();

  // --- pauses, and what comes after a run
  void SetCoolDown();
  void ShortenWaits();
  bool OnCoolDown() const;
  void WatchVideo(const Action<>& onComplete);
  bool CanStartNextWager() const;
  void IncreaseWagerIndex();
  void StartNextWager();
  // The prize of a won run, once: the next one follows, or the event is over.
  OwedGifts::Prize ClaimPrize();
  std::string GetCurrentMultiplier() const;  // "2x"

  // Nothing in the game calls these yet.
  bool IsWagerWeekend() const;
  bool CanRate() const;

 private:
  Shared<WagerEventData> NewWager() const;
  static bool IsOpenToPlayer();

  void ScheduleNotifications();
  Reminder::Call NextEventCall() const;
  Reminder::Call AlmostOverCall() const;
  Reminder::Call EndCall() const;

  Reminder startReminder{[this] { return NextEventCall(); }};
  Reminder almostOverReminder{[this] { return AlmostOverCall(); }};
  Reminder endReminder{[this] { return EndCall(); }};
};
