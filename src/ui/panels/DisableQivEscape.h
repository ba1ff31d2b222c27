#pragma once

#include "core/QivEscape.h"

// Swallows the back key while it is enabled.
class DisableQivEscape : public Component, public IEscape {
 public:
  static void Describe(Members<DisableQivEscape>& members);

  void Escaped() override {}

 private:
  void OnEnabled() override { QivEscape::Instance()->Add(this); }
  void OnDisabled() override {
    if (QivEscape::HasInstance()) QivEscape::Instance()->Remove(this);
  }
};
