#include "map/levels/BranchPairSetup.h"

#include "map/MapFlow.h"

COMPONENT(BranchPairSetup, Component) { members("achievementBox", &BranchPairSetup::achievementBox); }

void BranchPairSetup::ResetAllValue() {
  MapFlow::FinishedSetup = false;
  MapFlow::UsingLevelUp = false;
  MapFlow::IsSecondWitchAttack = false;
}
