#pragma once

// What the map forgets when a level is left or the title begins a new visit.
class BranchPairSetup {
 public:
  static void ResetAllValue();
};
