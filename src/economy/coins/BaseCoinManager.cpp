/*
 * Keeps a coin balance in Preferences under a key of its own. Add, Set and Subtract change it
 * through Keep, whose Save stores the number and then raises NumCoinsChanged. With
 * hasInfiniteCoins they leave the balance alone, and Subtract succeeds.
 */
#include "economy/coins/BaseCoinManager.h"

#include "economy/Amounts.h"
#include "engine/storage/Preferences.h"

COMPONENT(BaseCoinManager, Component) { FIELDS(hasInfiniteCoins, DEFAULT_STARTING_COINS, LOCAL_NUM_COINS_KEY); }
COMPONENT(CoinManager, BaseCoinManager) {}

void BaseCoinManager::Initialize(int defaultCoins, const std::string& key) {
  // Default and key must be in place before MyInitialize, which loads with both.
  DEFAULT_STARTING_COINS = defaultCoins;
  LOCAL_NUM_COINS_KEY = key;
  MyInitialize();
}

void BaseCoinManager::MyInitialize() {
  numCoins = Preferences::GetInt(LOCAL_NUM_COINS_KEY, DEFAULT_STARTING_COINS);
  NumCoinsChanged.Raise(numCoins);
}

void BaseCoinManager::Keep(int value) {
  numCoins = value;
  Save();
}

void BaseCoinManager::Add(int value) {
  if (!hasInfiniteCoins && value >= 1) Keep(AddAmounts(numCoins, value));
}

void BaseCoinManager::Set(int value) {
  // Values below 1 are ignored, so Set(0) changes nothing; Subtract can reach 0.
  if (!hasInfiniteCoins && value >= 1) Keep(value);
}

bool BaseCoinManager::Subtract(int value) {
  if (hasInfiniteCoins) return true;
  if (numCoins < value) return false;
  Keep(AddAmounts(numCoins, -value));
  return true;
}

void BaseCoinManager::CheckCoins() {
  if (!hasInfiniteCoins) return;
  numCoins = INFINITE;
  NumCoinsChanged.Raise(numCoins);
}

void BaseCoinManager::Save() {
  Preferences::SetInt(LOCAL_NUM_COINS_KEY, numCoins);
  NumCoinsChanged.Raise(numCoins);
}
