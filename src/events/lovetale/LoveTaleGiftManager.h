#pragma once

#include "core/QivSingleton.h"
#include "events/lovetale/LoveTaleRewards.h"

class Button;
class Canvas;
class SkeletonView;

// The three gift boxes beside the love tale's way.
class LoveTaleGiftManager : public QivSingletonScene<LoveTaleGiftManager> {
 public:
  static void Describe(Members<LoveTaleGiftManager>& members);

  static constexpr const char* IDLE_ANIMATION = "Idle";
  static constexpr const char* CLAIMED_ANIMATION = "Open static";
  static constexpr const char* REVEALED_ANIMATION = "Open";

  List<Ref<SkeletonView>> giftBoxes;
  List<Ref<Canvas>> giftCanvases;
  List<Ref<Button>> giftButtons;
  std::array<int32_t, 3> rewardState{};  // 1 for an open box

  void UpdateGiftButtonState();
  void PlayAnimation(int box, const std::string& name, bool loop);
  void OpenGiftBox(int box, const LoveTaleRewards::Gifts& gifts, const Action<>& onComplete);
  // A closed box tells what it waits for.
  void OnGiftClick(int box);

 private:
  void OnStarted() override;
  void OnDisabled() override;
  void OpenGiftBoxContinue(int box, const LoveTaleRewards::Gifts& gifts, const Action<>& onComplete);
};
