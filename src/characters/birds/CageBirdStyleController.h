#pragma once

#include "engine/base/Lists.h"
#include "engine/world/Component.h"

class AnimQueue;
class SkeletonView;

// Gives a caged creature the colour of its bubble.
class CageBirdStyleController : public Component {
 public:
  static void Describe(Members<CageBirdStyleController>& members);

  List<std::string> skinName;  // by colour
  Ref<SkeletonView> skeleton;
  Ref<AnimQueue> animQueue;
  int colorId = 0;
  bool isInitialized = false;  // shows its colour anew whenever it is enabled

  void InitializedCageBird(int bubbleColorId);

  // Nothing in the game calls this yet.
  const List<std::string>& SkinName() const { return skinName; }

 private:
  void OnEnabled() override;
  Task<> color();
};
