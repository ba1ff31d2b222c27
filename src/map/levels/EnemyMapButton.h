#pragma once

#include "engine/world/Component.h"

class SkeletonView;

// The enemy that waits on the button of a boss level.
class EnemyMapButton : public Component {
 public:
  static void Describe(Members<EnemyMapButton>& members);

  Ref<SkeletonView> spine;
  List<std::string> animations{"Idle", "Idle Action"};
  bool IsDefeated = false;

  // The skin is that of a giant; there are four of them.
  void Initialized(bool isDefeated, bool needSkinUpdate, int index);
  void PlayAnim(const std::string& animName);

 private:
  void PlayNext(const std::string&);
};
