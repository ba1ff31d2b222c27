#pragma once

#include "engine/world/Component.h"

class Button;
class QivText;

// Shows on the win screen what the level has earned, and now and then a meter that multiplies it.
class WinScreenRewardSystem : public Component {
 public:
  static void Describe(Members<WinScreenRewardSystem>& members);

  static constexpr const char* PP_KEY_LAST_METER = "WinScreenRewardSystem.LastMeter";

  Ref<GameObject> parent;         // of the meter
  Ref<GameObject> popUPBase;      // makes room for it
  Ref<GameObject> PiggyCoinsObj;  // its first children are the piggy and the vault
  Ref<GameObject> flowerHarvestObj, CoinBonanzaObj, winCoins, snowBalls, WatchVideo, Promo, wagerHeadingObj;
  Ref<QivText> _piggyEarnsCoins, flowerHarvestCount, _coinBonanzaEarnsCoins, winCoinsCount, snowBallsCount, levelTxt;
  Ref<Button> nextBtn;
  int meterRewardCount = 5;
  float bareHeight = 0;  // of the panel, when the level has earned nothing

  static bool IsPiggyRewardAvailable();
  static bool IsCoinBonanzaRewardAvailable();
  static bool AreRewardsAvailable() { return IsPiggyRewardAvailable() || IsCoinBonanzaRewardAvailable(); }
  // By chance.
  static bool CanEnableRewardMultiplierMeter();
  void ShowRewardMultiplierMeter();
  // The meters take turns.
  int GetMeter() const;
  static void SaveShownMeter(int number);

 private:
  void OnEnabled() override;
  void OnRewardGiven(float multiplier);

  Ref<GameObject> meter;
  int _piggyEarnCoins = 0, _coinBonanzaEarnCoins = 0;
};

// Hides the row of earnings when there are none.
class WinMenuRewardsSection : public Component {
 public:
  static void Describe(Members<WinMenuRewardsSection>& members);

  Ref<GameObject> rewardSection;
  List<Ref<GameObject>> rewards;

  void SetUI();

 private:
  void OnStarted() override { SetUI(); }
  Task<> SetUINextFrame();
};
