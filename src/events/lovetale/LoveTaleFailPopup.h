#pragma once

#include "core/QivUpdateManager.h"
#include "events/lovetale/LoveTalePopup.h"

class QivText;

// For a player without lives: the run begins anew for gems or, in the panel on it, for videos.
class LoveTaleFailPopup : public LoveTalePopup {
 public:
  static void Describe(Members<LoveTaleFailPopup>& members);

  Ref<QivText> coinsCountText;
  int currentPrice = 0;  // in gems

  void OnPurchasePressed();
  void RelaunchEvent();
  void ClosePressed();

 private:
  void OnStarted() override;
};

// Shows how long it is until the next run.
class LoveTaleWaitTimer : public QivUpdater {
 public:
  static void Describe(Members<LoveTaleWaitTimer>& members);

  Ref<QivText> waitTimerText;

 protected:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void QivUpdate() override;
};
