#pragma once

#include "core/QivSingleton.h"

// A small purse of coins beside the gems, kept under a key of its own. Nothing in the game uses it yet: players pay
// with ItemManager's gems.
class BaseCoinManager : public QivSingletonBase {
 public:
  static void Describe(Members<BaseCoinManager>& members);

  static constexpr int INFINITE = 100000;  // what is shown of endless coins

  bool hasInfiniteCoins = false;
  int DEFAULT_STARTING_COINS = 10;
  std::string LOCAL_NUM_COINS_KEY;
  Event<int> NumCoinsChanged;  // with the balance

  void Initialize(int defaultCoins, const std::string& key);
  void MyInitialize();
  int GetCoins() const { return numCoins; }
  void Add(int value);
  void Set(int value);
  // False, and nothing taken, when there are fewer.
  bool Subtract(int value);
  void CheckCoins();
  virtual void Save();

 protected:
  void OnCreated() override { MyInitialize(); }

 private:
  void Keep(int value);

  int numCoins = 0;
};

// The one purse of the game.
class CoinManager : public qiv::CreatedSingleton<CoinManager, BaseCoinManager> {
 public:
  static void Describe(Members<CoinManager>& members);

  void Init() override { Initialize(10, "SampleCoinManagerKey"); }
  void Save() override { BaseCoinManager::Save(); }
};
