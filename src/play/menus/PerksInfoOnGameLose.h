#pragma once

#include "engine/world/Component.h"

class ContinueUI;
class NoInternetButton;
class QivText;
class RoyaltyContinueSection;
class TweenMe;

// The last face of the continue offer: what giving up costs. Closing it gives the level up.
class PerksInfoOnGameLose : public Component {
 public:
  static void Describe(Members<PerksInfoOnGameLose>& members);

  enum class CharacterUI {
    Duvessa_Character_1,
    Duvessa_Character_2,
    Prince_Character_1,
    Prince_Character_2,
    Hamster_Character_1,
    Hamster_Character_2
  };

  Ref<TweenMe> myTweener;
  Ref<GameObject> perksContent, warningHeart, warningGoldPin, warningWager, warningKeyRush, warningCoinBonanza,
      warningFlowerHarvest;
  List<Ref<GameObject>> warningCrownRushes;  // by crown
  Ref<GameObject> continueComboPackSection;  // as in the offer itself
  Ref<GameObject> warningPiggy;              // its children: the bank and the vault
  Ref<RoyaltyContinueSection> royaltyPassSection;
  Ref<QivText> description, costText, redCostText;
  List<Ref<GameObject>> characters;  // one for each CharacterUI
  Ref<NoInternetButton> noInternetBtnComboPack;
  Ref<ContinueUI> continueUIRef;
  int continuePrice = 0;
  CharacterUI CurrentCharacterUI = CharacterUI::Duvessa_Character_1;

  void Show(const Ref<ContinueUI>& continueUI);
  void Hide();
  void ContinuePressed();
  void ClosePopUp();

 private:
  void OnEnabled() override;
  void OnDestroyed() override;
  void GemsChanged();
  void ShowPerks();
  void ShowCharacterBanner(bool smaller);
};
