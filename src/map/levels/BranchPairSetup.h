#pragma once

#include "core/QivSingleton.h"

// Holds the template of the boxes that stand on level buttons.
class BranchPairSetup : public QivSingletonScene<BranchPairSetup> {
 public:
  static void Describe(Members<BranchPairSetup>& members);

  Ref<GameObject> achievementBox;

  // What the map forgets when a level is left or the title begins a new visit.
  static void ResetAllValue();
};
