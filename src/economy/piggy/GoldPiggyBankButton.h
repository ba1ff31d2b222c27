#pragma once

#include "engine/world/GameObject.h"
#include "ui/buttons/QivButtonBase.h"

class QivText;
enum class ActiveScene;

// The gold piggy bank on the map. It shows while there is a bank to fill or to break, the free one only once it is
// full.
class GoldPiggyBankButton : public QivButtonInteractable {
 public:
  static void Describe(Members<GoldPiggyBankButton>& members);

  static constexpr const char* PIGGY_BANK_UI = "PiggyBankPopup[Off]";
  static constexpr const char* PIGGY_INFO_UI = "PiggyBankHelpScreenUI[Off]";

  static inline Static<Event<>> onTimerEnd;

  Ref<GameObject> parent;  // of its popups
  Ref<GameObject> tutorialObj;
  Ref<GameObject> emptyPiggyBank, fullPiggyBank, vaultPiggyBank;
  Ref<GameObject> timerRootObj;
  Ref<QivText> timerTxt;
  bool IsTutorialAvailable = false;  // until the free bank is broken

  void Refresh();
  void OnClick() override;
  void ShowPiggyTutorial();
  void ShowPiggyBankUI();
  void ShowPiggyBankInfoUI();

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void OnFixedStep() override;
  void OnSceneSwitched(ActiveScene);
  void ShowIfThereIsABank();
  void ShowPictures();
  void OnBankClose() { gameObject->SetActive(false); }
  void OnRewardGivenComplete();

  Ref<GameObject> goldPiggyBankUI, goldPiggyBankInfoUI;
};
