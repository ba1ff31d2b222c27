#pragma once

#include "core/QivUpdateManager.h"
#include "core/storage/StoredRecord.h"
#include "core/storage/StoredValue.h"
#include "engine/culture/DateTime.h"
#include "events/timed/Reminder.h"

struct PurchaseOffer;

// The cash-back bank as it is kept on the device. Times are UTC of the trusted clock.
struct PiggyBankModel {
  static void Describe(Members<PiggyBankModel>& members);

  DateTime StartDate = DateTime::Min(), EndDate = DateTime::Min();
  float Coins = 0;
  bool piggyUnlockPopUpShown = false, piggyFullPopUpShown = false, piggyEventEndPopUpShown = false;

  bool IsLive() const;
  bool IsEnded() const;
  void Initialize();
};

// For three days a share of all gems that the player spends goes into a piggy bank, which a purchase breaks. A bank
// that was worth breaking when its time ran out is offered once more. Nothing of it runs before Initialize. Nothing in
// the game calls that yet.
class PiggyBankManager : public QivSingletonUpdater<PiggyBankManager> {
 public:
  static constexpr const char* PIGGY_READY_KEY = "PiggyBankManager.IsPiggyReady";
  static constexpr const char* PIGGY_BANK_MODEL_KEY = "PiggyBankManager.PiggyBankModel";
  static constexpr const char* PIGGY_BANK_NOTIFICATION_ID_KEY = "PiggyBankManager.NotificationId";
  static constexpr int EVENT_GAP_TIMER_HOUR = 48, EVENT_TIMER_HOUR = 72;

  static inline Static<Event<>> OnPiggyEventStart, OnPiggyBankPurchased;

  bool CanPurchaseOldPiggyDeal = false;
  int NetCoinsAdded = 0;  // since they were last shown

  void Initialize();
  void AddCoins(int coinsSpent);

  static int GetMinimumRequiredCoins();
  static int GetMaximumPiggyCoins();
  int GetCollectedCoins() const { return static_cast<int>(Coins()); }
  int CashBackPercent() const { return IsPiggyHalfFull() ? 10 : 20; }
  bool IsModelActive() const { return piggyBankModel != nullptr; }
  bool IsPiggyLive() const { return piggyBankModel && piggyBankModel->IsLive(); }
  bool IsPiggyFull() const { return Coins() >= static_cast<float>(GetMaximumPiggyCoins()); }
  bool IsPiggyHalfFull() const { return Coins() > static_cast<float>(GetMinimumRequiredCoins()); }
  bool IsPiggyPurchaseValid() const { return Coins() >= static_cast<float>(GetMinimumRequiredCoins()); }
  TimeSpan GetTimeRemaining() const;

  void SetPiggyUnlockStatus();
  void SetPiggyEndPopUpShown();
  void ResetNetCoinsAdded() { NetCoinsAdded = 0; }
  void EmptyPiggyBank();
  void SaveData() const;
  void ScheduleNotification() { fullReminder.Plan(); }

  // The gold piggy bank is sold as the same product; the offer tells whose it was.
  PurchaseOffer Offer() const;
  static bool HasSold(const PurchaseOffer& offer);
  void Deliver(const PurchaseOffer& offer);
  void OnPiggyPurchaseSuccess();

  // Nothing in the game calls these yet.
  static int GetVaultACoins() { return 4000; }
  static int GetVaultBCoins() { return 8000; }
  bool IsPiggyUnlockPopUpShown() const { return piggyBankModel && piggyBankModel->piggyUnlockPopUpShown; }
  bool IsPiggyFullPopUpShown() const { return piggyBankModel && piggyBankModel->piggyFullPopUpShown; }
  void SetPiggyFullPopUpShown();
  static void EnableForTesting();

 private:
  void QivUpdate() override;
  float Coins() const { return piggyBankModel ? piggyBankModel->Coins : 0; }
  bool IsOldDealDue() const;
  Reminder::Call FullBankCall() const;

  StoredRecord<PiggyBankModel> piggyBankModel{PIGGY_BANK_MODEL_KEY};
  bool eventEnded = false;
  static constexpr StoredValue<int> notificationId{PIGGY_BANK_NOTIFICATION_ID_KEY, -1};
  Reminder fullReminder{[this] { return FullBankCall(); }, []() -> int { return notificationId; },
                        [](int id) { notificationId = id > 0 ? id : -1; }};
};
