#pragma once

#include "engine/world/Component.h"

class Image;
class SkeletonView;
class Sprite;

// A wrapped box that opens and shows what was in it.
class GiftBox : public Component {
 public:
  static void Describe(Members<GiftBox>& members);
  static constexpr const char* IDLE_ANIMATION = "Idle";
  static constexpr const char* OPEN_ANIMATION = "Open";

  Ref<SkeletonView> giftBoxSpine;
  Ref<GameObject> rewardObj;
  Ref<Image> rewardImage;

  // Opens by itself. The callback comes a second after the delay.
  void AutoGiftBox(float delay, const Ref<Sprite>& reward, const Action<>& callback);
  void AutoGiftBox(const Action<>& callback) { AutoGiftBox(0, nullptr, callback); }
  // Closes it.
  void R();

 private:
  Task<> Open(float delay);
  void AutoGiftBoxContinue() { callback(); }
  void PlayAnim(const std::string& name, bool loop);
  void OnAnimationCompleted(const std::string& name);

  Action<> callback;
};
