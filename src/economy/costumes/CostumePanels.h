#pragma once

#include "core/QivUpdateManager.h"

class Button;
class PerkBadge;
class PlaneTweener;
class QIVprogressBar;
class QivText;
struct GiftReward;

// The smaller parts of the costume screens.

struct CostumeBuyPanelData {
  static void Describe(Members<CostumeBuyPanelData>& members);
  Ref<GameObject> Parent;
  Ref<Button> BuyButton, adButton;
  Ref<QivText> BuyButtonTxt, BuyButtonTxtRed, adText;
};

// The buttons that buy a costume, below its perk or in the room that a costume without one leaves.
class CostumeBuyPanel : public Component {
 public:
  static void Describe(Members<CostumeBuyPanel>& members);

  const CostumeBuyPanelData& Current() const;
  void Show(bool isShown);
  void SetPrice(int price);  // red for who can't pay it

 private:
  Ref<GameObject> perkObject;
  CostumeBuyPanelData NormalBuyPanel, NoPerkBuyPanel;
};

// Counts the new levels won in the costume that is worn, and pays its perk when they are enough.
class CostumePerkProgressPanel : public Component {
 public:
  static void Describe(Members<CostumePerkProgressPanel>& members);

  void ShowPerk(bool show);

 private:
  Ref<GameObject> perkPanel, noPerkPanel;
  Ref<QIVprogressBar> progressBar;
  Ref<QivText> progressTxt;
  Ref<PerkBadge> perkRewardIcon;
};

// Says something about a perk for a moment.
class CostumeToast : public Component {
 public:
  static void Describe(Members<CostumeToast>& members);

  void Show(const GiftReward& reward, const std::string& text);
  void Hide() { gameObject->SetActive(false); }

 private:
  Ref<PerkBadge> perk;
  Ref<QivText> message;
};

// Asks before a change of costume ends the timed perk that runs.
class CostumeWarningPopUp : public QivUpdater {
 public:
  static void Describe(Members<CostumeWarningPopUp>& members);

  void Show(const Action<>& onContinue);
  void Continue();
  void Close();

 private:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void QivUpdate() override;

  Ref<PlaneTweener> tweener;
  Ref<PerkBadge> perkGiftIcon;
  Ref<QivText> timerText;
  Action<> onComplete;
  bool isClosing = false;
};

// Notices the end of a timed perk.
class CostumeTimerOverlay : public QivUpdater {
 public:
  static void Describe(Members<CostumeTimerOverlay>& members);

 private:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void QivUpdate() override;
};
