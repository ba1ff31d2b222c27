#pragma once

#include "engine/world/Component.h"

class PlaneTweener;
class ProgressBar_Controller;
class QivText;

// What is in the gold piggy bank, and the button that breaks it.
class GoldPiggyBankUI : public Component {
 public:
  static void Describe(Members<GoldPiggyBankUI>& members);

  Ref<PlaneTweener> tweenMe;
  Ref<QivText> messageTxt, progressBarTxt, priceTxt, badgeCoinCountTxt;
  Ref<GameObject> fullPiggyBank, emptyPiggyBank, warningPiggyBank;
  Ref<ProgressBar_Controller> progressBarController;
  Ref<GameObject> btnLocked, btnUnlocked;
  Ref<GameObject> piggyBankEmpty, piggyBankFull;  // what is behind
  Ref<GameObject> tutorialOverlay;
  Ref<GameObject> notNow;  // turns the last offer down

  void ShowNewPiggyBankUI();
  // The free bank stays open until it is broken.
  void ClosePopUp();
  void BreakPiggy();
  void OnClickInfoBtn();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  bool IsLastOfferDue() const;
  void OpenDoubleUp() { ClosePopUp(); }
};
