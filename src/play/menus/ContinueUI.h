#pragma once

#include "core/storage/StoredValue.h"
#include "engine/world/Component.h"
#include "rewards/OwedGifts.h"
#include "text/Localization.h"

class Button;
class CountdownTimer;
class NoInternetButton;
class PerksInfoOnGameLose;
class QivAudioSource;
class QivText;
class RoyaltyContinueSection;
class SkeletonView;
class TweenMe;

// More shots for whoever has none left. A countdown runs, unless the board is nearly cleared: then the player sees what
// would be lost. Who declines is told the price of giving up, and only then loses the level.
class ContinueUI : public Component {
 public:
  static void Describe(Members<ContinueUI>& members);

  enum class UI { None = 0, TimerUI = 1, CloseContinue = 2, PerksLoseUI = 3 };

  static constexpr float CONTINUE_TIME = 9;
  // Counts the offers as they come and go, once the player knows the royalty pass.
  static constexpr StoredValue<int> ContinueShownCountRoyalty{"pp.continue.count.royalty", 0};

  int continuePrice = 0;  // in gems
  bool IsCloseContinue = false;
  UI CurrentActiveUI = UI::None;

  Ref<CountdownTimer> timer;
  Ref<QivText> costText, redCostText;  // red for those who can't pay it
  Ref<QivText> title, description, closeContinueDes, CloseContinueText;
  Ref<TweenMe> myTweener;
  Ref<QivAudioSource> audioSource;
  Ref<Button> ContinueCloseBtn, PerkInfoOnGameLoseCloseBtn;
  Ref<GameObject> CloseContinueContent, TimerContinueContent;
  Ref<GameObject> CloseContinueFruitBasket, CloseContinueFrootyBasket, CloseContinueJamBasket,
      CloseContinueCupcakeBasket, CloseContinueBurgerBasket, CloseContinueLeadTheBird, CloseContinueChariot,
      CloseContinueRescueBird, CloseContinueRescuePet;
  Ref<SkeletonView> chariotSkeletonGraphics;
  bool isChariotSet = false;
  Ref<PerksInfoOnGameLose> perksInfo;
  Ref<GameObject> continueComboPackSection;        // its first child is the pack, which hides where it isn't sold
  Ref<RoyaltyContinueSection> royaltyPassSection;  // takes its place
  Ref<GameObject> rewardedAd;                      // the button that offers shots for a video
  Ref<NoInternetButton> noInternetBtnComboPack;
  int videoContinueCounter = 0;
  int videoBubbles = 5;

  void ShowUI(bool enabled);
  void ContinuePressed();
  // Who doesn't watch to the end gives up.
  void RewardedVideoPressed();
  // Fewer shots for a video that doesn't count among those of a level, and may be left without giving up.
  void OnVideoAdBubblesClicked();
  void RoyaltyContinue();
  void OpenRoyaltyPass();
  void OnComboPack2Purchased();
  // Whoever pays here isn't hurried while the store takes its time.
  void WaitForStore();
  void GoOnAfterVideo(int shots) { OnGameContinued(shots, Payment::Video); }
  // Until the player has accepted it or has given up.
  bool IsOffering() const;
  // Leads to the perks first, and from there to the end of the level.
  void ClosePressed();
  static void SetCrownRushFooterWarning();  // shows the crown that is at stake, with its boosts
  int GetContinuePrice() const { return continuePrice; }

  // One of the two texts, by what the player holds.
  static void ShowPrice(int price, const Ref<QivText>& normal, const Ref<QivText>& red);
  static std::string OfferText();

 private:
  enum class Payment { Gems, Video, Money };
  struct Loss {
    Localization::rowIds text;
    Ref<GameObject> picture;
  };

  void OnEnabled() override;
  void OnDisabled() override;
  void GemsChanged() { ShowPrice(continuePrice, costText, redCostText); }
  void SetStyle();
  static int GetPrice();
  void ShowCountdown();
  void ShowNearlyCleared();
  void SetChariot();
  Loss WhatIsLost() const;
  void StopClock();
  void OnGameContinued(int count, Payment payment);
  bool CanShowRewardedVideo() const;
  void CheckVisibility();
  void OnVideoClosed(const std::string&) { CheckVisibility(); }
  void OnVideoWatched(const OwedGifts::Prize& shots);
  void OnVideoMissed();
  void OnShortVideoWatched(const OwedGifts::Prize& shots);
  void SetCloseButtons(bool on);
  void ClosePopup();
  void ScaleDown();
  void Report(const std::string& action) const;
};
