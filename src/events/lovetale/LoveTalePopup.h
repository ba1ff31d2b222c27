#pragma once

#include "engine/world/Component.h"

class PlaneTweener;

// A popup of the love tale that is gone once it was closed.
class LoveTalePopup : public Component {
 public:
  static void Describe(Members<LoveTalePopup>& members);

  Ref<PlaneTweener> tweener;

  void HidePopup();
};

// Ends a cleared round.
class LoveTaleEventClearPopup : public LoveTalePopup {
 public:
  static void Describe(Members<LoveTaleEventClearPopup>& members);

  void OnClosePressed();
  void OnContinuePressed() { OnClosePressed(); }
};
