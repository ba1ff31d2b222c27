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
  Ref<GameObject> VideoQuestObject;
  Ref<GameObject> RewardRouletteObject;
  Ref<GameObject> AddFbFriendButton;  // gives way to the videos

  // The quest while it is open, else the roulette when it is ready, else the gems.
  void SetButtonPriority();
  void DisableAllButtons() { ShowOnly(nullptr); }

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnRewardedVideoAdClosed(const std::string&) { SetButtonPriority(); }
  void ShowOnly(const Ref<GameObject>& chosen);
};
