#pragma once

#include "core/QivSingleton.h"

class DataDeleteUI;
class LoginButton;
class PlaneTweener;
class QivText;

// Tells what signing in brings, and has a button for each way to do so. Who is signed in sees only the ways out.
// Nothing in the game calls SubscribeOnClose yet.
class FBConnectUI : public QivSingletonSafe<FBConnectUI> {
 public:
  static void Describe(Members<FBConnectUI>& members);

  Ref<LoginButton> appleButton, fbButton, googleButton, mailButton;
  Ref<GameObject> deleteDataBtn, quitGamePopup;
  Ref<GameObject> mailParent;  // a backdrop covers only what lies below a popup's parent
  Ref<PlaneTweener> themePlane;
  Ref<QivText> coinText, backText, friendText;

  void Show();
  // The screen is gone after its animation; the subscriber hears of it at once.
  void Close();
  void SubscribeOnClose(const Action<>& callback) { onClose = callback; }

  void FbLogin();
  void GoogleLogin();
  void LoginByMail();
  void ShowMailConnectPopup();
  void OnAppleClick();
  void OnDeleteDataClick();
  // Without any question.
  void OnAppleDeleteAccount();
  void QuitGame();
  void TestShowLoginIssuePopup();

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void UpdateUI();
  void LoginButtonToggle(bool show);
  // Whether the tap can be followed; the player is told when there is no network.
  bool ProviderTapped(const LoginButton& tapped, const std::string& buttonName);
  void Check();
  void LoginIssuePopup(const List<std::string>& providers);
  void ShowDataDeleteUI();

  Action<> onClose;
  Ref<DataDeleteUI> dataDeleteUI;
};

// Only asks the player to sign in. Nothing in the game opens it yet.
class FBConnectUIText : public QivSingletonSafe<FBConnectUIText> {
 public:
  static void Describe(Members<FBConnectUIText>& members);

  Ref<PlaneTweener> loginPopup;
  Ref<QivText> signInInfoText;

  void Show();
  void Close();
};
