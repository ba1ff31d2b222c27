#pragma once

#include <string>

#include "engine/world/Component.h"

class Animator;
class QivText;
class SkeletonView;

// The gold pin that flies in when the newest level is won at the first go. Nothing in the game calls
// HideFirstPinEffectContinue2 yet.
class FirstPinEffectUI : public Component {
 public:
  static void Describe(Members<FirstPinEffectUI>& members);

  void PlayAnim(const std::string& animName, bool loop);
  void ShowFirstPinEffectContinue(const std::string& animName) { PlayAnim(animName, true); }
  void HideFirstPinEffect();
  void HideFirstPinEffectContinue();
  static void HideFirstPinEffectContinue2(const Ref<GameObject>& rt);  // upwards, out of the picture

 private:
  void OnEnabled() override;
  // Once the animation would have ended at its ordinary speed.
  void After(const std::string& animation, const Action<>& next);

  Ref<SkeletonView> flyingAnimationSkeleton;
  Ref<Animator> firstPinGlow;
};

// Whether the pin can still be won.
class FirstPinMessageHandler {
 public:
  static bool CanShowFirstPinInfo(bool isOnMap);
};

// Names the level whose pin can still be won.
class FirstTimePinUI : public Component {
 public:
  static void Describe(Members<FirstTimePinUI>& members);

  Ref<GameObject> firstTimeGoldPinMessageContainer;
  bool isOnMap = false;  // there the level that is about to be played counts
  Ref<QivText> levelNumber;

  // Nothing in the game reads this yet.
  bool needToShowCrownRushMessage = false;

 private:
  void OnEnabled() override;
};
