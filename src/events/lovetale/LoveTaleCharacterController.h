#pragma once

#include "engine/world/Component.h"

class SkeletonView;

// The boy waits at the next level, and at the end of the way he meets his date.
class LoveTaleCharacterController : public Component {
 public:
  static void Describe(Members<LoveTaleCharacterController>& members);

  static constexpr std::array IDLE_ANIMATIONS = {"Hi", "Idle", "Idle_2", "Idle_3"};
  static constexpr const char* WIN_ANIMATION = "Win";
  static constexpr const char* PROPOSE_ANIMATION = "Propose";

  Ref<GameObject> character;  // what is moved of the boy
  Ref<GameObject> endPoint;   // where he stands in the end
  Ref<SkeletonView> boy, girl;

  void PlayBoyAnimation(const std::string& name, bool loop);

 private:
  void OnStarted() override;
  void OnDisabled() override;
  void OnCharacterDestinationFound(Vector2 position);
  void OnLoveTaleClear();
  void OnAnimationComplete(const std::string& name);
};
