#pragma once

#include "engine/world/Component.h"

// Puts what its object shows just above the lowest widgets.
class SetLayerOrder : public Component {
 public:
  static void Describe(Members<SetLayerOrder>& members);

 private:
  void OnStarted() override;
};

// Puts all sprites of a figure into one sorting layer when it is told to.
class SetSpriterSortingLayer : public Component {
 public:
  static void Describe(Members<SetSpriterSortingLayer>& members);

  bool updateNow = false;  // in the next frame
  std::string sortingLayer = "Animals";

  void Set();

 private:
  void OnFrame() override;
};
