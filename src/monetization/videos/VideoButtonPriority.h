#pragma once

#include "engine/world/Component.h"

struct Actions {
  // Something has changed on which the map's video depends.
  static inline Static<Event<>> CheckVideoButtonPriority;
};

// Decides which video the map offers, if any.
class VideoButtonPriority : public Component {
 public:
  static void Describe(Members<VideoButtonPriority>& members);

  Ref<GameObject> RewardedVideoGiftObject;  // gems
  Ref<GameObject> RewardRouletteObject;
  Ref<GameObject> AddFbFriendButton;  // gives way to the videos

  void SetButtonPriority();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnRewardedVideoAdClosed(const std::string&) { SetButtonPriority(); }
};
