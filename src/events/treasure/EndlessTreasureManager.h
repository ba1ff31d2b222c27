#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredRecord.h"
#include "core/storage/StoredValue.h"
#include "engine/culture/DateTime.h"

class ET_UI;
struct GiftReward;
struct PurchaseOffer;

struct ET_Data {
  static void Describe(Members<ET_Data>& members);

  DateTime StartTime, EndTime;
  int CurrentTier = 1;  // the box that can be opened now
  bool IsEventStartNotified = false;
};

// The endless treasure: for two days a ladder of boxes that open one after the other. Most are free, a few are sold.
class EndlessTreasureManager : public QivSingletonScene<EndlessTreasureManager> {
 public:
  static void Describe(Members<EndlessTreasureManager>& members);

  static constexpr const char* PP_ET_DATA = "EndlessTreasureManager.Data";
  static constexpr const char* EVENT_READY_KEY = "EndlessTreasureManager.IsEventReady";
  static constexpr const char* PP_ET_IAP_FLAG = "EndlessTreasure.IapPurchased";
  static constexpr const char* PP_ET_LAST_IAP_DATE = "EndlessTreasure.LastIapDate";
  static constexpr float EVENT_GAP_TIMER_HOUR = 120;
  static constexpr StoredValue<bool> HasEndlessIap{PP_ET_IAP_FLAG, false};
  // A treasure has begun since the last island ended.
  static constexpr StoredValue<bool> canTriggerCupid{"ET_CanTriggerCupid", false};
  static inline Static<bool> TestEndlessTreasure;

  StoredRecord<ET_Data> localData{PP_ET_DATA};

  static DateTime Now();
  // The manager is there and its event is live.
  static bool IsRunning() { return HasInstance() && Instance()->IsEventLive(); }
  bool IsEventLive() const;  // from its first popup on
  bool CanShowEventStartPopUp() const { return localData && !localData->IsEventStartNotified; }
  int CurrentTier() const { return localData ? localData->CurrentTier : 1; }
  TimeSpan RemainingTime() const { return IsEventLive() ? localData->EndTime - Now() : TimeSpan(); }
  static DateTime GetLastEndlessIapDate();
  static int GetDaysSinceLastEndlessIap();

  bool CanStartNewEvent() const;
  void StartNewEvent();
  void StartEventForTesters() { StartNewEvent(); }
  static void ShortenWaits();
  // The welcome pack was seen. The next load of the map notices that by itself.
  void SetEventStartTimer() {}
  // At an arrival: shows the ladder of an event that is new.
  static bool Announce();

  void ShowPopUp(const Ref<GameObject>& parent);
  void ClosePopUp() { treasurePopUp = nullptr; }
  void MoveToFirst();

  // Opens the current box.
  void GiveRewards();
  // A bought box gives its own contents whenever it comes, and moves the ladder on only when that stands at it.
  static PurchaseOffer Offer(const std::string& productId);
  static void Deliver(const PurchaseOffer& offer);
  static void OnPurchaseSuccessful(const std::string& productId);

  void Save() override;

 private:
  void OnCreated() override;
  void OnStarted() override;
  Task<> StartWhenDue();
  void OpenBox(const List<Shared<GiftReward>>& gifts);
  static void MoveToNextTier(StoredRecord<ET_Data>& data);
  static void FinishEvent(StoredRecord<ET_Data>& data);
  static void MarkEndlessIap(const std::string& productId);

  Ref<ET_UI> treasurePopUp;
};
