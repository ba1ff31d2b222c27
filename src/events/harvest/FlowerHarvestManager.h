#pragma once

#include <array>

#include "core/QivUpdateManager.h"
#include "events/harvest/FlowerHarvestSaveData.h"
#include "events/timed/Reminder.h"

struct GiftReward;

// The flower harvest, for two days from a Wednesday or Thursday on. The flowers of a shop are worth many coins and lose
// them while the player is away, the faster the less water they have. New levels bring water. What is left at the end
// is the player's.
class FlowerHarvestManager : public QivSingletonUpdater<FlowerHarvestManager> {
 public:
  static constexpr const char* EventName = "flower_harvest";
  static constexpr const char* SaveDataKey = "flowerharvestsavedata";
  static constexpr int EventDurationInDays = 2;
  static constexpr int EventCooldownInDays = 14;
  static constexpr float MaxCoins = 5000;
  static constexpr float MaxWater = 100;
  static constexpr float WaterPerLevel = 10;
  static constexpr float WaterDepletionRate = 1.2f;  // a minute
  static constexpr std::array EnabledDays = {Weekday::Wednesday, Weekday::Thursday};

  static constexpr const char* StartPopup = "FlowerHarvestStartPopup";
  static constexpr const char* MainPopup = "FlowerHarvestMainPopup";
  static constexpr const char* InfoPopup = "FlowerHarvestInfoPopup";
  static constexpr const char* WelcomeBackPopup = "FlowerHarvestWelcomeBackPopup";
  static constexpr const char* WinPopup = "FlowerHarvestWinPopup";
  static constexpr const char* FailPopup = "FlowerHarvestLosePopup";
  static constexpr const char* RewardPopup = "FlowerHarvestRewardPopup";

  static inline Static<Event<>> OnEventStarted;
  static inline Static<Event<TimeSpan>> OnTimeUpdate;  // the time that is left, once a second
  static inline Static<Event<>> OnEventEnded;          // in the last second, or later

  StoredRecord<FlowerHarvestSaveData> saveData{SaveDataKey};
  float CoinsLost = 0;  // in the last absence
  int WaterEarnedInLastMatch = 0;
  TimeSpan LastTick;
  Shared<GiftReward> prize;  // owed from the moment in which the win is told

  void Init() override;
  void RefreshPause() override { ResolveAbsence(); }
  // The player leaves.
  void Save() override;

  // --- the event
  bool IsEventLive() const { return saveData && saveData->IsEventLive(); }
  bool CanStartEvent() const;
  void StartEvent();
  bool IsTutorialDue() const { return saveData && saveData->CanShowTutorial; }
  void TutorialShown();
  // Says yes once for each long absence.
  bool CanShowWelcomeBackPopup();
  bool CanShowFailPopup() const { return IsResultDue() && CoinsAvailable() <= 0; }
  bool CanShowWinPopup() const { return IsResultDue() && CoinsAvailable() > 0; }
  void EventEndNotified();

  // --- coins and water
  float CoinsAvailable() const { return saveData ? saveData->CoinsAvailable : 0; }
  float WaterAvailable() const { return saveData ? saveData->WaterAvailable : 0; }
  int WholeCoins() const { return RoundToInt(CoinsAvailable()); }
  float GetCoinDepletionRate() const;  // a minute of absence
  void ResolveCoins(TimeSpan away);
  void OnLevelCompleted();
  void TesterDecreaseCoins();
  void ShortenWaits();

  // --- popups
  void ShowStartPopup() { Open(StartPopup); }
  void ShowWelcomeBackPopup() { Open(WelcomeBackPopup); }
  void ShowFailPopup() { Open(FailPopup); }
  void ShowWinPopup() { Open(WinPopup); }
  void ShowRewardPopup() { Open(RewardPopup); }
  void ShowMainPopup() { Open(mainPopup, MainPopup); }
  void ShowInfoPopup() { Open(infoPopup, InfoPopup); }
  Ref<GameObject> GetInfoPopup() const { return infoPopup; }

 private:
  void QivUpdate() override;
  void Store();
  void NotePresence();
  Reminder::Call DryCanCall() const;
  void ResolveAbsence();
  void AddWater(float amount);
  bool IsResultDue() const { return saveData && !saveData->IseventEndNotified && !IsEventLive(); }
  static void Open(const char* name);
  static void Open(Ref<GameObject>& kept, const char* name);

  Reminder reminder{[this] { return DryCanCall(); }, saveData, &FlowerHarvestSaveData::NotificationID};
  Ref<GameObject> mainPopup, infoPopup;
};
