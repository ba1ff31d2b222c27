#pragma once

#include "engine/world/Component.h"

// While a level tells its goal, it offers some shots more for a video.
class LevelStartBooster : public Component {
 public:
  static void Describe(Members<LevelStartBooster>& members);

  int moves = 0;
  Ref<GameObject> rewardedContent;  // the offer keeps its look and its shots

  void CheckVisibility();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnVideoClosed(const std::string&) { CheckVisibility(); }
  bool CanShowFreeButton() const;
  void MakeOffer();
};
