#pragma once

#include "core/QivUpdateManager.h"
#include "core/storage/StoredValue.h"
#include "engine/culture/DateTime.h"
#include "events/timed/Reminder.h"

class GoldPiggyBankModel;
enum class ActiveScene;
struct GiftReward;

// A piggy bank that collects gems which the player earns. Half full or more it can be broken for a fixed price. A full
// one can be bought for an hour only; who turns the last offer down waits a day for a new bank. From time to time a
// full bank becomes a vault with twice the room.
class GoldPiggyBankManager : public QivSingletonUpdater<GoldPiggyBankManager> {
 public:
  static constexpr const char* PIGGY_READY_KEY = "GoldPiggyBankManager.IsPiggyReady";
  static constexpr const char* PIGGY_BANK_MODEL_KEY = "GoldPiggyBankManager.PiggyBankModel";
  static constexpr const char* PIGGY_BANK_NOTIFICATION_ID_KEY = "GoldPiggyBankManager.NotificationId";
  static constexpr int BANK_CLOSE_DURATION_HOUR = 24;
  static constexpr int EXPIRE_DURATION_HOUR = 1;
  static constexpr int VAULT_EXPIRE_DURATION_HOUR = 96;

  static inline Static<Event<>> RefreshUI;
  static inline Static<Event<>> onCloseBank;
  static inline Static<Event<>> OnPiggyBankPurchased;             // broken, and a new one is there
  static inline Static<Event<>> OnPiggyBankPurchasedRewardGiven;  // its gems have arrived

  static bool IsBankOpen();
  static bool IsUnlocked();
  // Paid banks filled since the last vault, at most 2.
  static int NormalPiggyFillCount();
  static void SetNormalPiggyFillCount(int count);

  bool IsPiggyBankFull() const;
  bool IsFreePiggyBank() const;
  bool IsVaultActive() const;
  bool IsHighlightedForFull() const;
  int CollectedCoin() const;
  int MaxCoinToCollect() const;
  bool IsClosingTimerStart() const;
  bool IsExpired() const;
  bool IsFinalOfferSaw() const;
  TimeSpan GetRemainingAvailability() const;  // negative once it is over
  bool CanBreakPiggy() const;
  bool TutorialAvailable() const;

  // What the next fill brings. In a level the number is the stars that were won.
  void SetCoinsToBeAdded(int addCoins, bool isGameScene);
  int GetCoinsAdded() const { return coinAdded; }
  void ResetCoinRewardOnNewGameStart() { coinAdded = 0; }
  void AddCoinsBaseOnStar() { AddCoins(coinAdded); }
  void AddCoins(int coins);

  void Check();
  void CreateNewPiggyBank(int startCoin, int maxCoin, bool free);
  void SaveData();
  void SetFullHighlight(bool show);
  void CloseBank();
  // What a break that is sold under this product brings.
  int lastRewardedCoins = 0;  // of the last paid break
  int Payout(const std::string& productId) const;
  // Each bank has another.
  static int BankNumber();
  // On the map the piggy breaks and its gems, which are owed, fly; from elsewhere they come with the next arrival.
  void ShowPayout(const Shared<GiftReward>& gems);
  // The bank is broken, and a new one begins.
  void OnPiggyPurchaseSuccess();

  // True once after each level that was played, and only when the full bank becomes a vault now.
  bool CanShowVaultIntro();
  void ShowVaultIntro();
  void VaultTutorialClosed() { ShowVaultPopup(); }
  void ShowVaultTutorial();
  void ShowVaultPopup();
  void OnLevelEnd() { playedALevel = true; }

  void Init() override;

 private:
  void OnDestroyed() override;
  void OnSceneSwitched(ActiveScene);
  bool IsOutdated() const;
  bool IsVaultAvailable();
  void OweFlaggedPayout();
  Reminder::Call FullBankCall() const;

  Shared<GoldPiggyBankModel> piggyBankModel;
  int coinAdded = 0;
  static constexpr StoredValue<int> notificationId{PIGGY_BANK_NOTIFICATION_ID_KEY, -1};
  Reminder fullReminder{[this] { return FullBankCall(); }, []() -> int { return notificationId; },
                        [](int id) { notificationId = id > 0 ? id : -1; }};
  bool playedALevel = false;
  Ref<GameObject> tutorialPopup, vaultPopup;
};

inline Ref<GoldPiggyBankManager> GoldPiggy() { return GoldPiggyBankManager::Instance(); }
