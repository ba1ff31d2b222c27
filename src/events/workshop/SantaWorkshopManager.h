#pragma once

#include <array>

#include "core/QivUpdateManager.h"
#include "events/timed/Reminder.h"
#include "events/workshop/SW_PlayerProgress.h"
#include "rewards/OwedGifts.h"

// Santa's workshop, from 5 to 19 December. New levels and each new day bring snowballs, and at four counts of them
// there is a present.
class SantaWorkshopManager : public QivSingletonUpdater<SantaWorkshopManager> {
 public:
  static constexpr const char* SW_PLAYER_PROGRESS_KEY = "SantaWorkshopManager.PlayerProgress";
  static constexpr const char* SantaWorkshopInfoPopUp = "SantaWorkshopInfoPopup[Off]";
  static constexpr const char* SantaWorkshopRewards = "SantaWorkshopRewards";
  static constexpr const char* SantaWorkshopHowToPlay = "SantaWorkshop_HowToPlay";
  static constexpr std::array rewardTiers = {50, 150, 200, 300};
  static constexpr int MaxSnowBalls = 300;
  static constexpr int DailyBonusSnowballs = 10;
  static constexpr int EventDurationInDays = 14;

  static inline Static<Event<>> Refresh;  // a tier was collected
  static inline Static<Event<>> OnEventEnd;
  static inline Static<Event<const std::string&>> OnTimeUpdate;  // the time that is left

  StoredRecord<SW_PlayerProgress> playerProgress{SW_PLAYER_PROGRESS_KEY};
  int SnowBallCollectedInLastMatch = 0;

  static DateTime Now();
  static DateTime EventStartDate() { return {Now().Year(), 12, 5}; }
  static DateTime EventEndDate() { return EventStartDate().AddDays(EventDurationInDays); }

  void Init() override;
  void Save() override { playerProgress.Save(); }

  bool IsEventLive() const { return playerProgress && playerProgress->IsEventLive(); }
  bool CanStartEvent() const;
  void StartEvent();
  void EndEvent();
  void ShortenWaits();

  int TotalSnowBallsCollected() const { return playerProgress ? playerProgress->totalSnowballsCollected : 0; }
  int CurrentUnlockedTier() const { return playerProgress ? playerProgress->currentUnlockedTier : -1; }
  void CollectSnowBalls(int count);
  // Once a calendar day; says whether it was due.
  bool GiveDailyReward();

  void UnlockReward();
  bool IsRewardUnlockedAtTier(int tier) const;
  bool IsRewardCollectedAtTier(int tier) const;
  bool AnyRewardAvailable() const;
  bool CanRewardUser() const { return AnyRewardAvailable(); }
  // What is in the present; nothing while it is closed, and when it was taken before.
  OwedGifts::Prize CollectReward(int tier);

  void ShowSantaWorkshopInfoUI();
  void ShowSantaWorkshopHowToPlay();
  void ShowSantaWorkshopRewardsUI();

 private:
  void QivUpdate() override;
  Reminder MakeReminder(int lastDay);
  Reminder::Call LastDaysCall(int lastDay) const;

  // Of the presents, on each of the event's last days.
  std::array<Reminder, 5> reminders = {MakeReminder(5), MakeReminder(4), MakeReminder(3), MakeReminder(2),
                                       MakeReminder(1)};
  Ref<GameObject> infoPopup, howToPlayPopup, rewardsPopup;
};
