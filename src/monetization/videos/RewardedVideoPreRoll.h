#pragma once

#include "engine/world/Component.h"
#include "monetization/videos/RewardedVideoGiftType.h"

class PlaneTweener;
class QivText;

// Says what a video will pay before it starts. Players can do without it from then on, for each kind of reward.
class RewardedVideoPreRoll : public Component {
 public:
  static void Describe(Members<RewardedVideoPreRoll>& members);
  static constexpr const char* RewardedVideoPreRollContent = "RewardedVideoPreRoll";

  // The popup of a button that offers videos, below `parent`. It is made when it is needed first, and active then.
  static void Prepare(Ref<RewardedVideoPreRoll>& preRoll, const Ref<GameObject>& parent);

  Ref<PlaneTweener> content;
  bool tick = true;  // show it again next time
  Ref<QivText> headerTxt, boostDescriptionText;
  Ref<GameObject> coinContent, boostContent;
  List<Ref<GameObject>> giftBoxes;  // before a level, in a level, and all others
  Ref<GameObject> lanternInfoIcon, normalInfoIcon;

  void Show(const Action<>& onWatchVideo, RewardedVideoGiftType giftType);
  void DontShowPreRoll(bool check) { tick = !check; }
  void VideoAdButtonClick();

 private:
  void OnCreated() override;
  void ShowBoostPage();
  void ShowCoinPage();

  Action<> onWatchVideo;
  RewardedVideoGiftType giftType = RewardedVideoGiftType::Coin;
};
