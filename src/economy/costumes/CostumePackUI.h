#pragma once

#include "economy/costumes/CostumeConstants.h"
#include "ui/buttons/QivButtonBase.h"

class Button;
class CostumeCard;
class CostumeCell;
class CostumeToast;
class Image;
class PlaneTweener;
class ProgressBar_Controller;
class QivText;

// What a costume pack holds and costs. Its boost changes every few seconds, because a purchase draws its own.
class CostumePackContents : public Component {
 public:
  static void Describe(Members<CostumePackContents>& members);

  void ShowPrice();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void RefreshFreeBoostIcon();

  Ref<QivText> coinsTxt, freezeBallTxt, costumeTxt, priceTxt;
  Ref<Image> boosterIcon;
};

// Sells the costume pack beside a list of all costumes. Who owns none gets the four plainest for nothing.
class CostumePackUI : public Component {
 public:
  static void Describe(Members<CostumePackUI>& members);
  static constexpr int SuperRareCostumeInterval = 4;

  void Show(const Action<>& onClose);
  void Close();
  void OnClick_InfoButton();
  void PurchaseRoyalWardrobe();
  // Shows what was bought. The costume is owned already.
  void OnPurchaseDone(Costume costume, const List<Shared<GiftReward>>& gifts);
  // How near the next premium costume is, from 0 to 1.
  static float Progress(int owned);

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void EnableButton();
  Task<> AskWhatIsPaid();
  void ShowAllCostumeList();
  CostumeCell& CellOf(Costume costume) const;
  void SetTaskFill();
  void ShowToastMassage(int skin, CharacterTheme character);
  void DisablePurchaseButton();
  void BeginLesson();
  void GiveBasicCostumes();
  Task<> FlyBasicCostumes();
  void SnapTo(Costume costume);
  void GiveCostumeReward(Costume costume);

  Ref<PlaneTweener> tweener;
  List<Ref<GameObject>> rows;  // basic, rare and super rare: the contents of lists that scroll sideways
  Ref<GameObject> cellTemplate;
  Ref<CostumePackContents> contents;
  Ref<QivText> percentageTxt;
  Ref<GameObject> chance;  // promises a premium costume
  Ref<ProgressBar_Controller> progressFill;
  Ref<Button> purchaseBtn;
  Ref<CostumeCard> rewardSticker;
  List<Ref<CostumeCard>> basicCards;
  Ref<GameObject> tutorialOverlay, Blocker;
  Ref<CostumeToast> toastUI;

  List<Ref<CostumeCell>> CommonCostumeCell;  // by skin, the heroine's before the prince's
  Action<> onCloseCallBack;
  bool preventClose = false;
};

// Leads from the shop to the pack, for as long as that has something to give.
class CostumePackButton : public QivButtonInteractable {
 public:
  static void Describe(Members<CostumePackButton>& members);

  void OnClick() override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Hide();
};

// Explains the pack.
class CostumeInfoPopUp : public Component {
 public:
  static void Describe(Members<CostumeInfoPopUp>& members);

  void Show(const Action<>& onClose);
  void Close();

 private:
  Ref<PlaneTweener> tweener;
  Action<> onCloseCallBack;
};
