#include "map/levels/BranchPairSetup.h"

#include "map/MapFlow.h"

void BranchPairSetup::ResetAllValue() {
  MapFlow::FinishedSetup = false;
  MapFlow::UsingLevelUp = false;
  MapFlow::IsSecondWitchAttack = false;
}
