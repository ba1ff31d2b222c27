#pragma once

#include "core/QivUpdateManager.h"
#include "text/Localization.h"

class Button;
class Image;
class PlaneTweener;
class QivText;
struct WagerEventData;

// The one screen of the wager: it introduces it, takes the stake, starts the levels, pays the prize, and shows pauses
// and the end. Which page it shows follows from the event's record; to turn one it closes and opens again.
class WagerEventPopup : public QivUpdater {
 public:
  static void Describe(Members<WagerEventPopup>& members);

  static constexpr const char* WAGER_CONTINUE_POPUP = "WagerContinuePopup";

  Ref<PlaneTweener> tweener, rewardsPopUpTweener;
  Ref<GameObject> closeBtn, payButton, collectBtn, playButton, infoButton;
  Ref<Button> playBtn;
  Ref<QivText> playBtnTxt;
  Ref<QivText> timer, desc, desc2, rewardMultiplier, attempts, winning, prizeAmount;
  Ref<QivText> eventCost, redEventCost;  // red for those who can't pay it
  Ref<Image> progress;
  Ref<GameObject> wonObject, progressObject;
  List<Ref<GameObject>> devider;  // one for each level of the run
  Ref<GameObject> blocker;        // while the popup opens
  Ref<GameObject> rewardPosition;
  Ref<GameObject> watchAdObj;
  Ref<GameObject> gemCounter;

  void Show();
  // Turns the page, or goes for good.
  void Close(bool show);
  // What the player's way out leads to; a won run shows its prize first.
  void Close();
  void PayForEvent();
  void ShowConfirmationPopup();
  void Play();
  void ShowRewardsPopup();
  void CollectRewards();
  void ShowInfo();
  void WatchAd();

 protected:
  void OnCreated() override;
  void QivUpdate() override;

 private:
  void ResetView();
  void ShowPage();
  void ShowIntro();
  void ShowEnd();
  void ShowCooldown();
  void ShowWon();
  void ShowRun();
  void ShowContinue();
  Task<> RewardPiggyBankCoin(int coins);
  void ShowPlayButton(bool show);
  void ShowTimer();
  void ShowCooldownLeft();
  void EndCooldown();
  void Tell(Localization::rowIds first);
  void Tell(Localization::rowIds first, Localization::rowIds second);
};
