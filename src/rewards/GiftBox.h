#pragma once

#include "engine/world/Component.h"

class Button;
class FreeGiftUI;
class Image;
class QivText;
class SkeletonView;
class Sprite;
struct GiftReward;

// A wrapped box that opens and shows what was in it: one of the free gift's, or alone after a video.
class GiftBox : public Component {
 public:
  static void Describe(Members<GiftBox>& members);
  static constexpr const char* IDLE_ANIMATION = "Idle";
  static constexpr const char* OPEN_ANIMATION = "Open";
  static constexpr const char* OPEN_1_ANIMATION = "Open1";  // lets the player see what was missed, and closes again

  Ref<FreeGiftUI> freeGiftUI;  // none for a box that stands alone
  Ref<SkeletonView> giftBoxSpine;
  Ref<GameObject> rewardObj;
  Ref<Image> rewardImage;
  Ref<QivText> rewardQuantityText;
  Ref<Button> button;

  // Closed again, with nothing in it.
  void Reset();
  void SetReward(int index, const GiftReward& gift);
  void SetInteractable(bool value);
  void OnCollectReward();
  void ShowUncollectedReward();

  // Opens by itself. The callback comes a second after the delay.
  void AutoGiftBox(float delay, const Ref<Sprite>& reward, const Action<>& callback);
  void AutoGiftBox(const Action<>& callback) { AutoGiftBox(0, nullptr, callback); }
  // Closes it.
  void R();

 private:
  Task<> Open(float delay);
  void AutoGiftBoxContinue() { callback(); }
  void AnimEvent_GiveSelectedReward();
  void AnimEvent_ShowUncollectedReward();
  void PlayAnim(const std::string& name, bool loop);
  void OnAnimationStarted(const std::string& name);
  void OnAnimationCompleted(const std::string& name);

  int myRewardIndex = -1;
  bool collected = false;
  Action<> callback;
};
