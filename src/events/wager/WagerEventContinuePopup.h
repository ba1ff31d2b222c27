/*
 * Show stores the caller's action in onComplete and Close passes it to the tweener, so Show has to
 * come before any way of closing.
 */
#pragma once

#include "core/QivUpdateManager.h"

class PlaneTweener;
class QivText;

// Asks once more before it takes the stake.
class WagerEventContinuePopup : public QivUpdater {
 public:
  static void Describe(Members<WagerEventContinuePopup>& members);

  Ref<QivText> wagerConfirmation, timer;
  Ref<PlaneTweener> tweener;
  Action<> onComplete;

  void Show(const Action<>& onClose);
  void OnContinueBtnClick();
  void Close();

 protected:
  void OnCreated() override { SetUpdateConfig(1, true); }
  void QivUpdate() override;
};
