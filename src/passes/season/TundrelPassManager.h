#pragma once

#include "core/QivUpdateManager.h"
#include "core/storage/StoredValue.h"
#include "events/timed/Reminder.h"
#include "passes/season/TP_PlayerProgress.h"
#include "social/account/RecordOwner.h"

class Material;
class Sprite;
enum class ActiveScene;
struct GiftReward;

// Each month is a season with a track of tiers, from its second day on. Gold pins open the tiers; each has a free
// reward and one for those who have bought the season's pass. Without the pass one tier opens a day.
class TundrelPassManager : public QivSingletonUpdater<TundrelPassManager> {
 public:
  static inline Static<Event<>> OnEventStart, OnEventTimeUpdate, OnEventEnd, OnPassPurchased, OnRewardCollected;
  static inline Static<Event<int>> OnTierChange;
  static inline Static<Event<>> OnSeasonLoaded;             // another phone's news, or another player's season
  static inline Static<Event<int, bool>> OnClickChestInfo;  // the tier, and whether it is the paid reward

  static constexpr const char* PROGRESS_KEY = "TundrelPassManager.PlayerProgress";
  // The player's level when the season began for him.
  static constexpr StoredValue<int> GetPassActiveLevel{"TundrelPassManager.LevelKey", 0};

  StoredRecord<TP_PlayerProgress> playerProgress{PROGRESS_KEY};  // never none
  bool ShowEventEndPopUp = false;

  // The tier list hands these over for its rows.
  List<Ref<Sprite>> indicators;
  Ref<Sprite> chestBoxOpenFree, chestBoxOpenPaid;
  Ref<Material> grayMat;
  Ref<Sprite> GetHexaIndicator(int tier) const { return indicators[tier == CurrentTier() ? 1 : 0]; }

  // The calendar, in UTC.
  static DateTime Now();
  static int EventEndDate();
  static int TotalTiers() { return EventEndDate() - 1; }
  static DateTime EventEndTime();
  static TimeSpan GetTimeRemaining() { return EventEndTime() - Now(); }
  static DateTime GetDayFromTier(int tier);
  TimeSpan GetTimeRemainingForTierUnlock() const { return GetDayFromTier(CurrentTier()) - Now(); }

  // Who has bought the pass stays, wherever the makers let the seasons begin.
  static bool HasReachedSeason();
  static bool IsEventLive();
  bool IsEventStarted() const { return IsEventLive() && IsOfThisMonth() && playerProgress->IsEventStartNotified; }
  bool IsEventEnded() const { return IsEventLive() && playerProgress->IsEventEndNotified; }
  bool IsPassPurchased() const { return playerProgress->IsPassPurchased; }
  // The tier list has something to show.
  bool IsSeasonOpen() const { return IsEventStarted() && !IsEventEnded(); }
  // More lives, doubled gifts, a golden name. It answers also while there is no manager.
  static bool HasPerks();
  // For screens that advertise the pass.
  static bool CanOfferPass();

  int CurrentTier() const { return playerProgress->CurrentTier; }
  int CurrentSeasonNumber() const { return playerProgress->CurrentSeasonNumber; }
  std::string GetEventName() const;
  bool IsCurrentTierReady() const { return IsPassPurchased() || Now().Day() >= CurrentTier() + 1; }
  int GetFirstPinsCollectedForCurrentTier() const;
  int GetFirstPinsTargetForCurrentTier() const { return playerProgress->CurrentTierGoldPinTarget; }
  bool IsRewardReadyForCurrentTier() const;
  bool IsFreeRewardCollectedForTier(int tier) const;
  bool IsPaidRewardCollectedForTier(int tier) const;
  bool CanCollect(int tier, bool paid) const;
  bool IsRewardAvailable() const { return FirstToCollect().has_value(); }
  int GetAvailableTier() const { return FirstToCollect().value_or(0); }

  bool CanShowEventStartPopUp() const { return IsEventLive() && !playerProgress->IsEventStartNotified; }
  bool CanShowEventEndPopUp();
  // The offer, or the tiers for those who have the pass.
  void ShowTundrelPassPurchasePopUp();
  void ShowTundrelPassEndPopUp();

  void StartEvent();
  void AddGoldPin(int level, bool isFirstPinTaken);
  // These only note that the reward is taken.
  void CollectFreeReward(int tier);
  void CollectPaidReward(int tier);
  void UnlockNewTier();
  void OnPassPurchaseSuccess();
  void FinishEvent();
  void DebugFinishEvent() { FinishEvent(); }
  void DataRetrievedFromServer(const TundrelPassData& data);
  // Another month begins another season. A wrong date does so, too: the season that gives way comes back with its
  // month.
  void CheckMonth();

  void Init() override;
  void Save() override { playerProgress.Save(); }

 private:
  void OnStarted() override;
  void QivUpdate() override;
  void OnSceneSwitched(ActiveScene);
  void RefreshUnlocked();
  void OwnerChanged(const RecordOwner::Change& change);
  // Who stays on the map over the month's end has the old record until his next arrival.
  bool IsOfThisMonth() const { return IsOfThisMonth(*playerProgress); }
  static bool IsOfThisMonth(const TP_PlayerProgress& season);
  void ChangeSeason();
  void CheckCompletion();
  static bool HasPaidSeason();
  void MarkPaid();
  void CatchUp(const TundrelPassData& ahead);
  std::optional<int> FirstToCollect() const;
  int GetTargetFirstPins();
  Reminder::Call NextSeasonCall() const;

  static constexpr const char* OTHER_SEASONS_KEY = "TundrelPassManager.OtherSeasons";
  static constexpr size_t keptSeasons = 3;

  bool isUnlocked = false;
  Reminder nextSeason{[this] { return NextSeasonCall(); }};
};
