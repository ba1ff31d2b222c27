#pragma once

#include "map/hud/CancelAutoPlayButton.h"
#include "rewards/OwedGifts.h"

class PlaneTweener;
class SkeletonView;

// The chest of a won level: a video brings it, and a tap opens it.
class WinPopupChestReward : public CancelAutoPlayButton {
 public:
  static void Describe(Members<WinPopupChestReward>& members);

  Ref<Button> overlayButton;  // opens the chest
  Ref<PlaneTweener> chestScreen;
  Ref<Button> nextBtn;  // leaves the level
  Ref<SkeletonView> chestOnFullBG;
  Ref<GameObject> positionToSpawn;  // of the gems
  int gemsToAward = 60;
  bool IsRewardClaim = false;  // the chest is the player's

  void OnClick() override;
  void OpenChest();

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void CheckVisibility();
  void OnRewardedVideoAdClosed(const std::string&) { CheckVisibility(); }
  void ShowAd();
  void OnVideoSeen(const OwedGifts::Prize& prize);
  void OnVideoFailed();
  void OpenChestScreen();
  void RewardPlayer();
  void RewardPlayerContinue();

  OwedGifts::Prize contents;  // of the chest; who leaves it closed gets them on the map
};
