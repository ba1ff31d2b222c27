#pragma once

#include "engine/world/Component.h"

class ScrollView;

// Beside a scroll view: an arrow bobs until the list has been scrolled to its end.
class ScrollEnd : public Component {
 public:
  static void Describe(Members<ScrollEnd>& members);

  Ref<GameObject> scrollSign;  // the arrow
  Ref<ScrollView> myScrollBar;

  void OnValueChanged();

 private:
  void OnStarted() override;
  void OnDestroyed() override;

  int bobbing = 0;
};
