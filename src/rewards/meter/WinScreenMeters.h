#pragma once

#include "engine/world/Component.h"
#include "rewards/OwedGifts.h"

class Button;
class QivText;
class RichText;

// A marker swings over five zones. A tap stops it, and after a video the level's coins for the piggy bank and the
// bonanza count so many times as its zone says.
class WinScreenMeterCommon : public Component {
 public:
  static void Describe(Members<WinScreenMeterCommon>& members);

  static constexpr const char* LOCATION = "WINPOPUP_METER_REWARD";
  static constexpr float slideTime = 0.3f;

  Ref<GameObject> rectTransform, indicator;  // the panel lies off the screen in its template
  float shownYPosition = 0;
  List<float> rewardsMultiplier{1.5f, 2, 3, 2, 1.5f};
  List<Ref<RichText>> texts;  // one for each zone
  Ref<Button> claimButton, NextBtn;
  Ref<QivText> piggyCoinCount, coinBonanzacoinCount, claimText;
  Ref<GameObject> piggyBankCoins, coinBonanzaCoins, piggyImg, piggyVaultImg;
  Ref<GameObject> PiggyCoinsInitialPositionReference, PiggyCoinsPositionReference;
  Ref<GameObject> CoinBonanzaInitialPositionReference, bonanzaCoinPositionReference;
  std::string meterType;  // its name in reports

  // The callback gets the multiplier that was earned, 1 without a video.
  void ShowOnWinMenu(bool showPiggy, bool showCoinBonanza, const Action<float>& onDone);
  void ClaimReward();
  float GetMultiplier() const { return rewardsMultiplier[RewardIndexBasedOnPosition()]; }

 protected:
  // Starts the swing, which reports each of its steps to OnSwing.
  virtual void Initilize() {}
  virtual size_t RewardIndexBasedOnPosition() const { return 0; }
  void OnSwing();

  int tween = 0;

 private:
  void TextHighligther();
  void MultiplierCalulation();
  void ClaimRewardCallMethod(const OwedGifts::Prize&);
  void OnVideoFailed();
  void HideUI();
  void DisableNextButton();
  void EnableNextButton();

  Action<float> AdWatched;
  float initialYPosition = 0;
  float multiplier = 1.5f;
  int piggyCoinsCount = 0, coinBonanzaCoinsCount = 0;  // of the level
  int piggyCoins = 0, bonanzaCoins = 0;                // multiplied
  bool isHiding = false;
};

// A needle. A zone reaches down to its mark.
class WinScreenStraightCurveMeter : public WinScreenMeterCommon {
 public:
  static void Describe(Members<WinScreenStraightCurveMeter>& members);

  List<float> angleMarks;
  float minValue = 0, maxValue = 0;

 private:
  void Initilize() override;
  size_t RewardIndexBasedOnPosition() const override;

  float lastAngle = 0;
};

class WinScreenHalfCircleMeter : public WinScreenStraightCurveMeter {
 public:
  static void Describe(Members<WinScreenHalfCircleMeter>& members);

  WinScreenHalfCircleMeter();
};

// A slider that goes up and down. A zone reaches up to its mark.
class WinScreenStraightMeter : public WinScreenMeterCommon {
 public:
  static void Describe(Members<WinScreenStraightMeter>& members);

  float minPosition = 145;  // where it turns
  List<int> positionMarks{-90, -30, 20, 83, 145};

 protected:
  float Vector2::*axis = &Vector2::y;

 private:
  void Initilize() override;
  size_t RewardIndexBasedOnPosition() const override;
};

// The same from side to side.
class WinScreenStraightMeter2 : public WinScreenStraightMeter {
 public:
  static void Describe(Members<WinScreenStraightMeter2>& members);

  WinScreenStraightMeter2();
};
