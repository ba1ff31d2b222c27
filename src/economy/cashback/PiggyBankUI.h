#pragma once

#include "core/QivUpdateManager.h"
#include "ui/buttons/QivButtonBase.h"
#include "ui/texts/QivText.h"

class Slider;

// The cash-back bank on the map, there from the start of its event to the last second.
class PiggyBankButton : public QivButtonInteractable {
 public:
  static void Describe(Members<PiggyBankButton>& members);

  void OnClick() override;

 private:
  void OnCreated() override;
  void OnDestroyed() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void CheckVisibility();
};

// The coins in the bank. The number runs to its new value.
class PiggyCoinCounter : public QivText {
 public:
  static void Describe(Members<PiggyCoinCounter>& members);

  static inline Static<Event<>> OnCounterAnimFinish;

  void PiggyCoinChanged();
  void RefreshCounter();
  static float GetTime(int oldVal, int newVal);

 private:
  void OnCreated() override;
  void OnStarted() override { ShowCoins(); }
  void ShowCoins();
  static void RefreshCounterContinue() { OnCounterAnimFinish->Raise(); }

  int origValue = 0;
};

// The popup of the cash-back bank. Each opening shows one of its panels, and closing destroys it. Nothing in the game
// opens it yet.
class PiggyBankUI : public QivUpdater {
 public:
  static void Describe(Members<PiggyBankUI>& members);

  void ShowPiggyUnlockPopUp();  // begins the event
  void ShowPiggyInfoPopUp();
  void ShowFullPiggyPopUp();
  void ShowOldPiggyDeal();
  void ShowPiggyDescriptionPopUp();

  void BreakPiggy();
  void BreakOldPiggyDeal() { BreakPiggy(); }
  void OnResetBtnClick();
  void OnInfoBtnClick() {}
  void ClosePopUp();

 private:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void OnEnabled() override;
  void OnDisabled() override;
  void QivUpdate() override;
  void Open(const Ref<GameObject>& panel);

  Ref<GameObject> unlockPopUp, infoPopUp, fullPiggyPopUp, oldPiggyDealPopUp, piggyDescPopUp;
  Ref<GameObject> infoBtn, closeBtn;
  Ref<QivText> piggyInfoDescription, coinsCollected, timeLeftText, fullPiggyDescription, priceText, oldDealPriceText;
  Ref<QivText> heading, coinValue, message;
  Ref<Slider> ProgressBar;
  Ref<PiggyCoinCounter> coinCounter;
  bool isOldDealShown = false, isUnlockPopUpShown = false, resetInProgress = false, isClosing = false;
};

// Shows for a moment what has gone into the bank. Nothing in the game shows it yet.
class PiggyNewCoinsAnim : public QivUpdater {
 public:
  static void Describe(Members<PiggyNewCoinsAnim>& members);

  bool animInProgress = false;

  void Show();
  void Close();

 private:
  void OnCreated() override { SetUpdateConfig(1, false); }
  void QivUpdate() override;

  Ref<QivText> newCoins, timeLeftText, finalCoinsText;
  Ref<GameObject> timerBg;
};
