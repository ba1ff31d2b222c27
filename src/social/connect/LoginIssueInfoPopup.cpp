#include "social/connect/LoginIssueInfoPopup.h"

#include "core/QivLibSetting.h"
#include "engine/app/Platform.h"
#include "popups/PopupCanvas.h"
#include "social/account/MailLoginManager.h"
#include "social/connect/RegistrationUI.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

COMPONENT(LoginIssueInfoPopup, Component) {
  FIELDS(emailBtn, googleBtn, fbBtn, appleBtn, signOutBtn, advice, tweener);
  OPERATIONS(SigninWIthEmail, SigninWithGoogle, SigninWithFacebook, SignOut, Close);
}

void LoginIssueInfoPopup::Open(const List<std::string>& providers) {
  const auto popup =
      MakePopup(PopUpAssetLoader::GetMultipleLoginIssuePopUp(), PopupCanvas::Instance()->fbConnectParent);
  popup->Get<LoginIssueInfoPopup>()->Init(providers.Contains("EMAIL"), providers.Contains("GOOGLE"),
                                          providers.Contains("FACEBOOK"), providers.Contains("APPLE"));
  popup->SetActive(true);
}

// The game has no sign-in with Apple to offer. Where this device has none of the account's ways in, the player can at
// least leave the session that leads nowhere.
void LoginIssueInfoPopup::Init(bool email, bool google, bool facebook, bool /*apple*/) {
  appleBtn->SetActive(false);
  const bool hasGoogle = google && Platform::IsAndroid() && !QivLibSetting::IsAmazon();
  googleBtn->SetActive(hasGoogle);
  emailBtn->SetActive(email);
  fbBtn->SetActive(facebook);
  const bool hasWayIn = hasGoogle || email || facebook;
  advice->SetActive(hasWayIn);
  signOutBtn->SetActive(!hasWayIn && FacebookManager::Instance()->IsValidLogin());
}

void LoginIssueInfoPopup::SigninWIthEmail() {
  ShowMailConnectPopup();
  Close();
}

void LoginIssueInfoPopup::ShowMailConnectPopup() {
  OpenPopup<RegistrationUI>(PopUpAssetLoader::GetMailConnectPopUp(), gameObject->Parent());
}

void LoginIssueInfoPopup::SigninWithGoogle() {
  SocialLoginManager::Instance()->SignInToPlayGames();
  Close();
}

void LoginIssueInfoPopup::SigninWithFacebook() {
  FacebookManager::Instance()->Login();
  Close();
}

void LoginIssueInfoPopup::SignOut() {
  FacebookManager::Instance()->Logout();
  Close();
}

void LoginIssueInfoPopup::Close() { tweener->CloseDestroy(); }

void LoginIssueInfoPopup::OnDisabled() {
  if (MailLoginManager::HasInstance()) MailLoginManager::Instance()->DeleteMailLoginSaveData();
}
