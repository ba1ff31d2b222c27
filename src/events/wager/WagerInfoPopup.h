/*
 * Declares the popup that explains the wager; its owner calls Show with a callback, which is held
 * until Close.
 */
#pragma once

#include "engine/world/Component.h"

class PlaneTweener;
class QivText;

// The rules of the wager in three steps.
class WagerInfoPopup : public Component {
 public:
  static void Describe(Members<WagerInfoPopup>& members);

  Ref<PlaneTweener> tweener;
  Ref<QivText> coinsNametext, prizeNametext, piggybankNametext;
  // Show switches on exactly one of these two.
  Ref<GameObject> piggyNormalIcon, piggyVaultIcon;
  Action<> onComplete;

  void Show(const Action<>& onClose);
  void Close();
};
