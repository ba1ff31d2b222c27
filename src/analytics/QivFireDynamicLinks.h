#pragma once

#include <string>

#include "core/QivSingleton.h"

// Receives the suite's app links. No link changes anything in the game. Nothing starts it yet.
class QivFireDynamicLinks : public QivSingleton<QivFireDynamicLinks> {
 public:
  void Initialize() {}
  void RefreshPause() override;

  // Nothing in the game calls this yet.
  void OnDynamicLink();
};
