#pragma once

#include "core/QivSingleton.h"
#include "core/storage/StoredValue.h"
#include "events/bonanza/CoinBonanzaEventData.h"
#include "events/timed/Reminder.h"
#include "rewards/OwedGifts.h"

class CoinBonanzaPopUp;

// The coin bonanza. For two hours the fruits of the newest level hide coins, and those of a won level are paid on the
// map, up to a limit. The next one comes a day later, and never together with a key rush.
class CoinBonanzaManager : public QivSingleton<CoinBonanzaManager> {
 public:
  static constexpr const char* POPUP_NAME = "CoinBonanzaPopup[off]";
  static constexpr const char* PP_EVENT_DATA_KEY = "CoinBonanzaManager.EventData";
  static constexpr const char* PP_EVENT_UNLOCK_POPUP_SHOWN_KEY = "CoinBonanzaManager.UnlockPopup";
  static constexpr const char* PP_NEXT_AVAILABILITY = "CoinBonanzaManager.NextAvailability";
  static constexpr int MAX_COINS_TO_GET = 2500;
  static constexpr int EVENT_TIME_IN_HOURS = 2;
  static constexpr int PAUSE_IN_HOURS = 24;

  static inline Static<Event<>> EventStarted;
  // Of won levels, until the map pays them.
  static constexpr StoredValue<int> WonCoins{"CoinBonanzaManager.WonCoins", 0};

  StoredRecord<CoinBonanzaEventData> eventData{PP_EVENT_DATA_KEY};
  DateTime NextAvailabilityTime;
  int TargetCoins = MAX_COINS_TO_GET;
  int TotalCoinsCollected = 0;  // paid in this event
  int coinCollectedInLastLevel = 0;
  bool IsAwardingGift = false;  // the arrival waits
  Ref<CoinBonanzaPopUp> coinBonanzaObj;

  void Init() override;
  // The stored record outlives its event.
  void SaveLocal() const;

  // --- the event
  bool IsEventLive() const;
  TimeSpan GetTimeRemaining() const;
  bool CanShowEventUnlockPopUp() const;
  bool IsAvailable();
  static void ShortenWaits();
  void ShowEventStartPopUp();
  void ShowEventInfoPopUp();
  void FinishEvent();

  // --- its coins
  void ResetCoinCollected() { coinCollectedInLastLevel = 0; }
  // The win screen has made more of them. When the map has paid the others already, these are a gift of their own.
  static OwedGifts::Prize RaiseWonCoins(int more);
  void OnNewLevelComplete();
  void AddCoinsForTesting();

 private:
  static constexpr StoredValue<bool> IsUnfinished{PP_EVENT_UNLOCK_POPUP_SHOWN_KEY, false};

  void OnDestroyed() override;
  void Resume();
  bool CountLevel(int coins);
  void Pay(int coins);
  void OnPaid();
  Reminder::Call LastHourCall() const;

  Reminder reminder{[this] { return LastHourCall(); }, eventData, &CoinBonanzaEventData::NotificationId};
};
