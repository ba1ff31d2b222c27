#pragma once

#include "engine/world/Component.h"

class Image;
class PlaneTweener;
class QIVprogressBar;
class QivButtonInteractable;
class QivText;
class Sprite;

// What is in the vault, and the button that breaks it.
class PiggyVaultPopup : public Component {
 public:
  static void Describe(Members<PiggyVaultPopup>& members);

  Ref<Image> btnUnlocked;
  Ref<QivText> priceTxt, progressTxt, messageTxt;
  Ref<QIVprogressBar> progressBar;
  Ref<GameObject> halfPathCoinText;  // beats until the vault is full
  Ref<Sprite> goldButtonSprite;      // for a full one

  void SetupUI();
  void BreakPiggy();
  void OnClickInfoBtn();
  void ClosePopUp();

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  int tweenId = 0;
};

// Explains once that the piggy bank has become a vault.
class PiggyVaultTutorial : public Component {
 public:
  static void Describe(Members<PiggyVaultTutorial>& members);

  Ref<QivButtonInteractable> OkayBtn;
  Ref<PlaneTweener> infoPopup;
  Ref<GameObject> progressRect, highlightRect, countRect;
  Ref<GameObject> disableEscape;  // keeps touches off until the bar has grown

  void OnClickInfoClose();
  void OnClickOkay();

 private:
  void OnEnabled() override { Showtutorial(); }
  void Showtutorial();
  void Explain();
};
