#pragma once

#include "config/AppConfig.h"
#include "core/QivSingleton.h"
#include "events/timed/Reminder.h"

enum class ReasonLabel;

// The player's wallet: gems, lives, spins of the wheel and extra shots. Whatever changes is stored at once and then
// told through the events. Nothing in the game calls ResetTimeRemainingForInfiniteLife or FirebaseCapOfLife yet.
class ItemManager : public QivSingleton<ItemManager> {
 public:
  static constexpr int MAX_INFINITE_LIFE_HOURS = 100;
  static constexpr int LIFE_TIMER_SEC = AppConfig::LIFE_TIMER_SEC;  // for each life
  static constexpr const char* EVENT_LIFE_TIMER = "ItemManager.EVENT_LIFE_TIMER";

  static inline Static<int32_t> Gems, Lifes, Spins;
  static inline Static<int32_t, 4> capOfLife;
  static inline Static<int32_t> PLUS_BUBBLES;      // a gift's extra shots for the next level; the level sets them to 0
  static inline Static<int32_t> PLUS_TEN_BUBBLES;  // each level that starts uses up one for 10 shots

  static inline Static<Event<>> GemsChanged, LifeChanged, SpinsChanged;
  static inline Static<Event<int>> GemsSpend;

  // The most lives that the player can hold.
  static int CapOfLife();

  void AddGems(int count, ReasonLabel reasonLabel);
  // Into the gold piggy bank instead of the wallet.
  void AddPiggyGems(int count, ReasonLabel reasonLabel);
  // False, and nothing spent, when the player has fewer.
  bool TrySpendGems(int count, ReasonLabel reasonLabel);
  bool TrySpendGems(int count, const std::string& reasonLabel);
  bool HaveEnoughGems(int count, ReasonLabel reasonLabel, bool showToast) const;
  // For players who want their account gone.
  void ResetGems();

  // What was earned in a level, in units of 20 gems.
  int GetEarningByLevel(int level) const;
  void SetEarningByLevel(int value);

  void AddLife(int num, bool resetTimer, bool toast);
  void SpendLife(int count);
  void FullLife();
  void FullLifeWithoutSound();
  int GetLife();
  bool IsLifeFull() const { return Lifes == CapOfLife(); }
  TimeSpan GetTimeToFullLife() const;
  void IncrementCapOfLife(int count, bool showToast);
  // One more life for the players whom the makers choose, and back.
  void FirebaseCapOfLife(bool toAdd);

  bool HasInfiniteLife() const;
  void SetInfinite(float minutes);
  TimeSpan GetInfiniteTimeRemaining() const;  // negative once it is over
  void ResetTimeRemainingForInfiniteLife(int seconds);
  // Once the date is sure: what was given shortly before lasts as long as it should.
  void MoveInfinite();

  // A player never holds a second spin.
  void AddSpin(int count, bool resetNotification);
  void SpendSpin(int count);

  void AddPlusTenBubbles(int count);
  void SpendPlusTenBubbles(int count);
  void AddPlusBubbles(int count);
  void SavePlusBubbles();

  // Rewards that depend on the time wait until it can be trusted.
  bool IsUnbiasedTimeReady() const;
  bool CanRewardLives() const { return IsUnbiasedTimeReady(); }
  bool CanRewardDavaduzavTicket() const { return IsUnbiasedTimeReady(); }
  bool CanRewardQuest() const { return IsUnbiasedTimeReady(); }
  bool CanRewardSpinWheel() const { return IsUnbiasedTimeReady(); }
  bool CanRewardSpinTourney() const { return IsUnbiasedTimeReady(); }

  void Init() override;

 private:
  void SaveGems();
  void SaveLife();
  void SaveSpins();
  void StorePlusTenBubbles();
  void MoveToNewEconomy();

  void Save() override;
  Reminder::Call FullLifeCall() const;
  Reminder::Call SpinWheelCall() const;

  DateTime infiniteLifeTill;  // UTC of the trusted clock
  Reminder lifeReminder{[this] { return FullLifeCall(); }};
  Reminder spinReminder{[this] { return SpinWheelCall(); }};
};
