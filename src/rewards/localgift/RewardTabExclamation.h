#pragma once

#include "core/QivUpdateManager.h"

// Marks the map's gift tab while a free gift or a spin waits.
class RewardTabExclamation : public QivUpdater {
 public:
  static void Describe(Members<RewardTabExclamation>& members);

  Ref<GameObject> exclamation;

 private:
  void OnCreated() override { SetUpdateConfig(1, true); }
  void QivUpdate() override;
};
