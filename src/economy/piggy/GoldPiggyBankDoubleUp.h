#pragma once

#include <array>

#include "engine/world/Component.h"
#include "rewards/OwedGifts.h"

class Button;
class PlaneTweener;

// Offers more of the gems of a broken bank for a video. A marker runs over a scale, and stops at one of its ends.
// Nothing in the game opens it yet.
class GoldPiggyBankDoubleUp : public Component {
 public:
  static void Describe(Members<GoldPiggyBankDoubleUp>& members);

  static constexpr std::array<float, 5> rewardsPositions{-230, -95, 0, 95, 230};
  static constexpr std::array<float, 5> rewardsMultipliers{1.5f, 2, 3, 2, 1.5f};

  Ref<PlaneTweener> planeTweener;
  Ref<GameObject> movingIndicator;
  Ref<Button> notNowButton, claimButton, closeButton;

  void Show(int coins);
  void Claim();
  void NotNow() { Close(); }
  void Close();

 private:
  void Slide();
  void EnableButtons(bool enable);
  void OnWatched(const OwedGifts::Prize& prize);
  void OnNotWatched();

  int lastRewardedCoins = 0;
  int tween = 0;
};
