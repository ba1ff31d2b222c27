#pragma once

#include "economy/BoostType.h"
#include "ui/buttons/QivButtonBase.h"

class Image;
class QivText;
class Sprite;

// The button of one boost, in a level's boost bar and in the dialog before it. Its first child is the lock.
class BoostButton : public QivButtonInteractable {
 public:
  static void Describe(Members<BoostButton>& members);

  BoostType myBoost = BoostType::None;
  bool forcedLockBoost = false;  // used up for the rest of the level
  Ref<Image> Icon;
  Ref<Sprite> IconSelected, IconDefault;
  Ref<GameObject> counterObj;
  Ref<QivText> counterText;
  Ref<GameObject> selectedObj;
  Ref<Image> greenBG;
  Ref<Sprite> greenBaseImage, brownBaseImage;  // while it is chosen, and else
  bool IsPlayPopup = false;                    // shows the count of none, too
  Ref<GameObject> unlockInfo, infiniteImg;
  Ref<GameObject> videoLantern;  // a video would fill this boost's lantern
  bool autoSetBoostSprite = true;
  // For holders of the royalty pass.
  Ref<GameObject> royaltyBG, royaltyCountBG, royaltyLock;
  Ref<QivText> counterTextRoyalty;
  Ref<Image> myImg;

  bool IsUnlocked() const;
  void RefreshMe();
  // A boost that comes for free can't be given back.
  void MarkBoostActive();
  void OnClick() override;

 protected:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  bool IsEndless() const;
  void ShowLock(bool unlocked);
  void ShowCount(bool unlocked);
  void ShowChoice(bool unlocked);
  void Use();
  void UseLantern();
  void OnLanternFilled();
  void OnLanternFillAmountChange();
  void TellLocked();

  bool toastShown = false;
};
