#pragma once

#include "map/hud/CancelAutoPlayButton.h"
#include "monetization/ads/AdPlacement.h"
#include "rewards/GiftReward.h"
#include "rewards/OwedGifts.h"
#include "rewards/Roulette.h"

class LuckyWheel;
class PlaneTweener;
class QivText;
class TweenMe;

// A wheel of coins that a video turns, once an hour.
class RewardVideoRoulette : public Component {
 public:
  static void Describe(Members<RewardVideoRoulette>& members);
  using Roulette = ::Roulette;

  static inline Static<Event<>> SpinFinished;

  Ref<::LuckyWheel> LuckyWheel;
  Ref<QivButtonInteractable> CloseButton;
  Ref<GameObject> SpawnPoint, WatchVideoButton;
  Ref<PlaneTweener> SpinUITween;
  Ref<TweenMe> CoinUIObj;
  Ref<QivText> DescriptionText;

  static int GetCoinPrize(int section);
  static int GetSelection(Roulette section);
  void Show();
  void OnVideoClick();
  void Close();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void EnableSpin();
  static int GetExpectedPrize();
  void DisableClose(AdNetwork) { OnWheelStarted(); }
  void EnableClose();
  void OnVideoWatched(const OwedGifts::Prize& won);
  void OnWheelStarted();
  void OnWheelFinished(int) { GivePrize(); }
  void GivePrize();

  // Drawn once for each spin: the video may still be on its way when the player opens the wheel again.
  std::optional<int> expectedSection;
  Shared<GiftReward> prize;  // owed while the wheel turns
};

class RewardRouletteButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<RewardRouletteButton>& members);
  static constexpr const char* EVENT_LAST_SHOWN = "RewardRoulette.LastShown";
  static constexpr const char* ROULETTE_PATH = "RewardVideoRoulette";

  Ref<GameObject> RewardRouletteParent;

  void OnClick() override;

 private:
  void OnClickContinue() { RewardVideoRoulette->Show(); }

  Ref<::RewardVideoRoulette> RewardVideoRoulette;
};
