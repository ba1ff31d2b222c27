#pragma once

#include "map/hud/CancelAutoPlayButton.h"
#include "rewards/OwedGifts.h"

class QivText;
class RewardedVideoPreRoll;

// Gems for a video, on the map and in levels.
class RewardedVideoGiftButton : public CancelAutoPlayButton {
 public:
  static void Describe(Members<RewardedVideoGiftButton>& members);

  // 60, 80 or seldom 100.
  static int DrawGems();
  // Beginners and players who have paid a lot get no such offers.
  static bool IsForThisPlayer();

  Ref<GameObject> preRollParent;
  Ref<QivText> coins;
  bool preRollEnabled = true;
  bool checkVisibility = true;  // in levels; on the map others decide
  int gemsToAward = 60;         // for the next video

  void OnClick() override;

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void RandomizeGems();
  void CheckVisibility();
  void OnRewardedVideoAdClosed(const std::string&) { CheckVisibility(); }
  void ShowAd();
  void RewardPlayer(const OwedGifts::Prize& prize);
  void Leave();

  Ref<RewardedVideoPreRoll> preRoll;
};
