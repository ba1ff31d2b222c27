#pragma once

#include "core/QivUpdateManager.h"
#include "economy/costumes/CostumeConstants.h"
#include "rewards/OwedGifts.h"

class Button;
class CharacterCell;
class CostumeBuyPanel;
class CostumeCard;
class CostumePerkProgressPanel;
class CostumeToast;
class PerkBadge;
class PlaneTweener;
class QivText;
class SkeletonView;
class TweenMe;

// The wardrobe: here costumes are bought with gems, earned with videos and put on. Who owns none is led through it
// and gets the first one for nothing.
class CostumeSelectionUI : public QivUpdater {
 public:
  static void Describe(Members<CostumeSelectionUI>& members);
  static constexpr const char* COSTUME_CONFIRMATION_POPUP = "CostumeWarningPopUp";

  void Show();
  void Close();
  void TabClicked(CharacterTheme character);
  void TabClicked(int tabIndex);
  void UpdateUI();

  void OnClickBuy();
  void OnWatchAdButtonClick();
  void OnClick_InfoButton();
  void Equip();
  // Presents the costume of the royalty pass, which the player owns already, and puts it on.
  void SelectRoyaltyPassItem();

  // The lesson. Its nine steps count from 1.
  void CloseTutorial(int step);
  void OnFreeButtonClicked();
  void onTutorialEquipButtonClick();

 private:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void OnEnabled() override;
  void OnDisabled() override;
  void QivUpdate() override;

  Costume Selected() const { return {skinIndex, currentCharTheme}; }
  void TogglePrinceAndDuvessa();
  void UpdateCells();
  void SwitchSkin();
  void HandleCellClicked(Ref<CharacterCell> cell);
  void HandleUnlockLevel();
  void ShowToastMassage(const GiftReward& reward);
  void UpdatePerkRewardData();

  void ChangeCostume(Costume costume);
  static OwedGifts::Prize Own(Costume costume);  // and its perk
  void GiveGift(Costume costume);
  void ShowGift(Costume costume, const OwedGifts::Prize& perk);
  void AwaitCard(Costume costume);
  void GiveCostumeReward(Costume costume, const Action<>& onAwarded);
  void CardLanded();
  void ShowTutorial(int step);

  Ref<PlaneTweener> tweener;
  List<Ref<CharacterCell>> characterCells;  // by skin
  Ref<GameObject> focusFrame;               // around the cell that was tapped
  Ref<SkeletonView> duvessaView, princeView;
  Ref<Button> duvessaTab, princeTab;
  Ref<GameObject> duvessaContainer, princeContainer;
  Ref<GameObject> perkPanel, perkLock, playerState, equipButton, freeCostumeButton;
  Ref<PerkBadge> giftIcon;
  Ref<QivText> nextTimerText, unlockText;
  Ref<CostumeToast> toastUI;
  Ref<GameObject> rewardPosition, Blocker;
  List<Ref<TweenMe>> tutorials;
  Ref<CostumeBuyPanel> costumeBuyPanel;
  Ref<CostumePerkProgressPanel> costumePerkProgressPanel;
  Ref<CostumeCard> rewardSticker;

  CharacterTheme currentCharTheme = CharacterTheme::PlrCharacter_1;
  int skinIndex = 0;
  std::optional<Costume> arriving;  // owned, but its cell waits for the card
  bool isTeaching = false;          // until the free costume has landed
};
