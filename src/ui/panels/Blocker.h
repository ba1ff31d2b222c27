#pragma once

#include "engine/world/Component.h"

// Keeps the player out while something is shown to its end. The picture of its object takes the touches, and where it
// takes them the back key stops, too; a popup that opens above it gets both. The widget "widgets/Blocker" is one that
// can't be seen.
class Blocker : public Component {
 public:
  static void Describe(Members<Blocker>& members);

  // Whether a finger would meet one in the middle of the screen, or on its way to this object.
  static bool Covers(const GameObject* object);
  // What a finger meets that goes to this widget; missing when that is nothing, or it is no widget.
  static Ref<GameObject> MetAt(const GameObject* object);
};
