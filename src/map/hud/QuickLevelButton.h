#pragma once

#include "engine/world/Component.h"

// Leads to the player's newest level, from whatever world the map shows.
class QuickLevelButton : public Component {
 public:
  static void Describe(Members<QuickLevelButton>& members);

  void LaunchHighestUnlockedLevelOnMap();
  void GoToNextWorld();
};

// Draws its canvas through the camera of the map.
class SetCamera : public Component {
 public:
  static void Describe(Members<SetCamera>& members);

 private:
  void OnStarted() override;
};
