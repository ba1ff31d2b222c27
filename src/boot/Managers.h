#pragma once

#include <vector>

// One manager of the start sequence: touching it makes it when it is not there yet and logs its object's name.
struct ManagerRow {
  int group;
  void (*touch)();
};

// The managers that stand before anything else, in their order.
const std::vector<ManagerRow>& CoreManagers();

// All others, in the groups of which the start makes one a step.
const std::vector<ManagerRow>& GameManagers();
constexpr int managerGroups = 15;
