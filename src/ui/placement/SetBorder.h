#pragma once

#include "engine/world/Component.h"

// Keeps a border free around its stretched rectangle.
class SetBorder : public Component {
 public:
  static void Describe(Members<SetBorder>& members);

  float border = 100;
  bool setHeaderOnly = false;  // only at the top

  void SetNewBorder(float width);
  void QueueRefresh() { triggerRefresh = true; }

 private:
  void OnEnabled() override { QueueRefresh(); }
  void OnRectResized() override { QueueRefresh(); }
  void OnFrame() override;

  bool triggerRefresh = false;
};
