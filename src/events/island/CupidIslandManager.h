#pragma once

#include "core/QivStaticItem.h"
#include "core/storage/StoredRecord.h"
#include "core/storage/StoredValue.h"
#include "engine/culture/DateTime.h"

struct PurchaseOffer;

struct CupidIslandEventData {
  static void Describe(Members<CupidIslandEventData>& members);

  DateTime StartTime, EndTime;
  int StartLevel = 0;

  bool IsLive() const;
};

// The island: for two days the player turns over tiles, three for free and further sets for money. It follows an
// endless treasure.
class CupidIslandManager : public QivStaticItem<CupidIslandManager>, public IQivStatic {
 public:
  static constexpr const char* EVENT_READY_KEY = "CupidIslandManager.IsEventReady";
  static constexpr const char* BOARD_KEY = "CupidGameplayManager.GameData";
  static constexpr int MAX_TIER = 5;  // the board is finished
  static constexpr StoredValue<int> CupidIslandEventCurrentTier{"CupidIslandEventCurrentTier", 0};  // 0 is free
  // A set that is paid and has no pick yet; further ones, and those that an event's end has overtaken.
  static constexpr StoredValue<bool> IsSetPaid{"CupidIslandIapPurchase", false};
  static constexpr StoredValue<int> SpareSets{"CupidIslandSpareSets", 0};
  // An event's end has overtaken these after their first pick. Each comes back whole, but only once: else one payment
  // would bring picks on every island.
  static constexpr StoredValue<int> BegunSets{"CupidIslandBegunSets", 0};
  static constexpr StoredValue<bool> HasSetComeBack{"CupidIslandSetHasComeBack", false};  // the one that is played

  StoredRecord<CupidIslandEventData> EventData{"CupidIslandManager.EventData"};
  bool isEventOpenedInSession = false;
  bool PendingEventEndWhenPopupClosed = false;  // the time ran out on the open board

  void Init() override;
  void SaveData() const { EventData.Save(); }

  static DateTime Now();
  static bool IsEventUnlocked();
  bool IsEventLive() const { return EventData && EventData->IsLive(); }
  TimeSpan GetRemainingTimeSpan() const { return EventData ? EventData->EndTime - Now() : TimeSpan(); }

  bool CanStartEvent() const;
  void StartNewEvent();
  void ShortenWaits();
  void EventOver();
  void OnForcefullyEndEventForBlockedUser();
  void ResetRegisterEventHours(float hours);

  static void Deliver(const PurchaseOffer&);
  static bool HasPaidSet() { return IsSetPaid || SpareSets > 0 || BegunSets > 0; }
  // Says whether there was one.
  static bool TakePaidSet();

 private:
  static void KeepPaidSets();
};
