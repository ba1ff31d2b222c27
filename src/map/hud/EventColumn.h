#pragma once

#include "engine/ui/Layout.h"

// A column of buttons at a side of the map. The more there are the smaller they get, and those that still find no room
// stand in a second lane beside the first.
class EventColumn : public LayoutGroup {
 public:
  static void Describe(Members<EventColumn>& members);

  float laneWidth = 136;
  float spacing = 10;
  float minScale = 0.7f;  // below that a finger misses them

  void Arrange(Axis axis) override;
  float PreferredWidth() override { return laneWidth; }
  float PreferredHeight() override;
};
