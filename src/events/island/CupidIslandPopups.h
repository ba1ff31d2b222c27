/*
 * Declares three popups that are driven from outside by Show and OnClose. Two of them carry a
 * closing flag beside an Animator. The start popup also runs an update of its own.
 */
#pragma once

#include "core/QivUpdateManager.h"

class Animator;
class PlaneTweener;
class QivText;

class CupidIslandStartPopup : public QivUpdater {
 public:
  static void Describe(Members<CupidIslandStartPopup>& members);

  Ref<PlaneTweener> planeTweener;
  Ref<QivText> timerText;
  Ref<Animator> animator;
  Ref<GameObject> tutorialObject;  // the first time

  void Show();
  void OnPlay();
  void OnClose();

 private:
  void QivUpdate() override;
  // The end of the timer takes the same way out as a direct OnClose, so a change to the closing
  // steps reaches both.
  void OnTimerEnd() { OnClose(); }

  bool closing = false;
};

// The rules. It is kept for the next time.
class CupidIslandInfoPopup : public Component {
 public:
  static void Describe(Members<CupidIslandInfoPopup>& members);

  Ref<PlaneTweener> planeTweener;

  void Show();
  void OnClose();
};

// Sells one more set of picks.
class CupidIslandIapPopup : public Component {
 public:
  static void Describe(Members<CupidIslandIapPopup>& members);

  Ref<PlaneTweener> planeTweener;
  Ref<QivText> pickText, priceText;
  Ref<Animator> animator;

  void Show();
  void BuyPack();
  void OnClose();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnPurchaseSuceessful(const std::string& productId);

  bool closing = false;
};
