#pragma once

#include "core/QivSingleton.h"

class AnyText;
class BaseCoinManager;
class QivText;

// An amount of coins on the first text below its object. Nothing in the game calls Set yet.
class CoinsUI : public Component {
 public:
  static void Describe(Members<CoinsUI>& members);

  void Set(int value);

 private:
  void OnCreated() override;

  Ref<AnyText> label;
};

// Coins fly as a number to the counter and are in the purse when they arrive. Nothing in the game sends any yet.
class GlobalCoinsUI : public QivSingletonSafe<GlobalCoinsUI> {
 public:
  static void Describe(Members<GlobalCoinsUI>& members);

  Ref<GameObject> coinsPrefab;
  Ref<GameObject> finalPosition, backupFinalPosition;  // the second one while it shows
  Ref<GameObject> defaultSpawnPosition;
  float alphaCoinsTime = 0.5f;

  void AddCoinsDefault(int value, int saleCoins, float startDelay, bool ignoreTimeScale);
  // The coins of a sale come a little later, from below.
  void AddCoins(Vector3 spawnPosition, int value, int saleCoins, float startDelay, float animTime, float spawnDelay,
                float saleSpawnDelay, bool ignoreTimeScale);
  void AddCurrency(int value);

 private:
  struct Flight {
    Vector3 from;
    int value;
    float startDelay, seconds;
    bool realTime;
  };
  void SpawnLater(const Flight& flight, float delay);
  void Spawn(const Flight& flight);
};

// Follows the purse.
class UpdateCoinsUI : public Component {
 public:
  static void Describe(Members<UpdateCoinsUI>& members);

  enum class Type { NONE, GOLD, DIAMOND };
  static constexpr float SCORE_ANIM_TIME = 1;

  Ref<QivText> uiText;
  int currentCoins = 0;

  // Nothing in the game reads this yet.
  Type myType = Type::NONE;

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void NumCoinsChanged(int coins);
  void Show(int coins);

  Ref<BaseCoinManager> manager;
};
