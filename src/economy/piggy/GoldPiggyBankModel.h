#pragma once

#include "engine/culture/DateTime.h"

// The gold piggy bank as it is kept on the device.
class GoldPiggyBankModel {
 public:
  static void Describe(Members<GoldPiggyBankModel>& members);

  int32_t Coins = 0;
  int32_t MaxCoin = 0;
  bool IsExpiredShown = false;  // the last offer was turned down, and the bank closed
  bool IsFree = false;          // the first bank, which teaches the feature
  bool IsHighlightedForFull = false;
  bool IsVaultActive = false;
  bool IsCoinCollected = false;
  DateTime AvailableDuration = DateTime::Min();  // UTC; until then a full bank can be bought
  int32_t ExtraCoinsCount = 0;                   // what a full bank had no room for

  bool IsFull() const { return Coins >= MaxCoin; }
  bool IsExpired() const;
  bool HasWindow() const { return AvailableDuration != DateTime::Min(); }

  void AddCoins(int count);
  // The time to buy a full bank begins.
  void SetAvailability();
  void ConvertToVault();
  void MigrateToNewEconomy();
};
