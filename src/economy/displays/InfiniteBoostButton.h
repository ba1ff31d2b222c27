#pragma once

#include "core/QivUpdateManager.h"
#include "economy/BoostType.h"

class QivText;

// How long a timed boost still lasts; something else takes the place once it is over.
class InfiniteBoostButton : public QivUpdater {
 public:
  static void Describe(Members<InfiniteBoostButton>& members);

  BoostType myBoost = BoostType::None;
  Ref<GameObject> mObj, replacementObj;
  Ref<QivText> boostTimeLeft;

  bool IsLasting() const;

 protected:
  void OnCreated() override { SetUpdateConfig(1, true); }
  void OnEnabled() override;
  void QivUpdate() override;
};
