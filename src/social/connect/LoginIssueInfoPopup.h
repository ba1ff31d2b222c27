#pragma once

#include "engine/world/Component.h"

class PlaneTweener;

// The address of a login belongs to an account already: offers the ways in which that account is reached.
class LoginIssueInfoPopup : public Component {
 public:
  static void Describe(Members<LoginIssueInfoPopup>& members);
  // With the names of MyLoginProvider.
  static void Open(const List<std::string>& providers);

  Ref<GameObject> emailBtn, googleBtn, fbBtn, appleBtn;
  Ref<GameObject> signOutBtn, advice;
  Ref<PlaneTweener> tweener;

  void Init(bool email, bool google, bool facebook, bool apple);
  void SigninWIthEmail();
  void ShowMailConnectPopup();
  void SigninWithGoogle();
  void SigninWithFacebook();
  void SignOut();
  void Close();

 private:
  void OnDisabled() override;
};
