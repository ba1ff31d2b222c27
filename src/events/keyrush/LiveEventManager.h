#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"
#include "events/keyrush/LiveEventModel.h"
#include "events/timed/Reminder.h"

// The key rush. For a day or a little more the fruits of the newest level hide keys, and those of a won level go into a
// chest. A full one holds a prize, and the next one takes three keys more. Nothing in the game calls ResetLiveEvent or
// SetIntroShowTrue yet.
class LiveEventManager : public QivSingleton<LiveEventManager> {
 public:
  static constexpr const char* CrownRushDataKey = "LiveEventManager.CrownRushDataKey";
  static constexpr const char* PP_KEY_PARTICIPATION = "LiveEventManager.Participation";
  static constexpr StoredValue<bool> IsParticipatingEvents{PP_KEY_PARTICIPATION, true};

  StoredRecord<LiveEventModel> LiveEventData{CrownRushDataKey};
  int KeysTargetForCurrentLevel = 0;
  int KeysCollectedInCurrentLevel = 0;  // lost unless the level is won

  void Init() override;
  void SaveLocal() const { LiveEventData.Save(); }

  // --- the event
  // Opens the next window when one is due. The play dialog asks.
  void CheckForEvent();
  void ShortenWaits();
  static Shared<LiveEventModel> StartLiveEvent(LiveEvent kind, double minutes);
  // Once the pause is over, a window of a little less than a day in the same record; none before.
  Shared<LiveEventModel> ResetLiveEvent();
  static LiveEvent GetPossibleEvent() { return IsKeyRushAvailableInConfig() ? LiveEvent::KeyRush : LiveEvent::None; }
  static bool IsKeyRushAvailableInConfig();
  // None while the player takes no part.
  LiveEvent GetCurrentLiveEvent() const;
  bool IsEventLive() const { return LiveEventData && LiveEventData->IsCurrentEventLive(); }
  DateTime GetLiveEventEndTime() const { return LiveEventData->GetCurrentEventEndTime(); }
  bool IsKeyRushLive() const { return GetCurrentLiveEvent() == LiveEvent::KeyRush && IsEventLive(); }
  // While the play dialog is or was last open for the newest level.
  bool CanShowEventrushUI() const;
  bool IsIntroShown() const { return LiveEventData->IsIntroShown; }
  void SetIntroShowTrue();
  void SetCurrentEventRating(bool isRated);
  bool IsCurrentEventRated() const;
  int GetCrownRushStreakLevel() const { return LiveEventData ? LiveEventData->CurrentCrownrushStreak : -1; }
  void ScheduleNotifications();
  // All events that run, as in "KeyRush+LoveTale".
  static std::string GetLiveEventParameterNamesForAnalytics();

  // --- its keys
  int KeyTarget() const { return LiveEventData->KeyTarget; }
  int GetKeysCollected() const;
  bool IsKeyChestFull() const { return GetKeysCollected() >= KeyTarget(); }
  bool IsKeyChestAvailable() const { return HasKeyRush() && IsKeyChestFull(); }
  static int KeysPerLevel();
  void SetKeysTargetForCurrentLevel();
  void IncrementKeys();
  void AddKeysForCurrentLevel();
  void ResetKeysCollectedForCurrentLevel() { KeysCollectedInCurrentLevel = 0; }
  // The chest was opened.
  void ResetKeyRush();
  void IncrementKeyTarget();

  // For testers: half an hour of that event, and five keys.
  void SetTestEvents(LiveEvent kind);
  void AddKeysForCurrentLevelforTesting();

 private:
  bool HasKeyRush() const { return LiveEventData && LiveEventData->CurrentEvent == LiveEvent::KeyRush; }
  void LoadFromLocal();
  bool canShowNextEvent() const;
  static Shared<LiveEventModel> GenerateLiveEvent();

  DateTime LastHour() const { return GetLiveEventEndTime().AddHours(-1); }
  Reminder::Call LastDayCall() const;
  Reminder::Call LastHourCall() const;

  Reminder onGoingReminder{[this] { return LastDayCall(); }, LiveEventData,
                           &LiveEventModel::EventOnGoingNotificationId};
  Reminder endReminder{[this] { return LastHourCall(); }, LiveEventData, &LiveEventModel::EventEndNotificationId};
};
