#pragma once

#include "engine/world/WidgetEvent.h"

class Toggle;

// A switch with a group of objects for each of its two states, and an event of its own.
class CustomToggle : public Component {
 public:
  static void Describe(Members<CustomToggle>& members);

  WidgetEvent<bool> toggleDelegate;
  Ref<::Toggle> myToggle;  // the one on the same object when none is named
  bool toggleState = false;
  Ref<GameObject> OnGroup, OffGroup;

  void SetToggle(bool enable) { SetToggle(enable, true); }
  void SetToggle(bool enable, bool invokeDelegate);
  void Toggle() { SetToggle(!toggleState); }
};
