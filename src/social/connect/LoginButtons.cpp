#include "social/connect/LoginButtons.h"

#include "backend/Qivas.h"
#include "engine/ui/Image.h"
#include "popups/PopupCanvas.h"
#include "popups/QivDialog.h"
#include "social/account/QivFireAuthManager.h"
#include "social/account/RecordOwner.h"
#include "social/friends/QivasLBCanvas.h"
#include "social/network/FacebookManager.h"
#include "social/network/SPFacebook.h"
#include "text/TextStrings.h"
#include "ui/lookups/SpriteLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/texts/QivText.h"

COMPONENT(LoginButton, Component) { FIELDS(buttonTxt); }

void LoginButton::Init(Localization::rowIds signIn, Localization::rowIds signOut) {
  login = signIn;
  logout = signOut;
}

void LoginButton::UpdateText(bool signIn) {
  offersSignIn = signIn;
  buttonTxt->Set(TextStrings::Get(signIn ? login : logout));
}

void LoginButton::ToggleVisibility(bool show) {
  if (canShowButton) gameObject->SetActive(show);
}

void LoginButton::ToggleVisibilityByConfig(bool isAllowed) {
  canShowButton = isAllowed;
  if (!isAllowed) gameObject->SetActive(false);
}

COMPONENT(ConnectText, G2UText) {}

void ConnectText::OnCreated() {
  G2UText::OnCreated();
  QivFireAuthManager::onLogin->AddOnce(this, &ConnectText::Refresh);
  QivFireAuthManager::onUserChanged->AddOnce(this, &ConnectText::Refresh);
}

void ConnectText::OnDestroyed() {
  G2UText::OnDestroyed();
  QivFireAuthManager::onLogin->Remove(this, &ConnectText::Refresh);
  QivFireAuthManager::onUserChanged->Remove(this, &ConnectText::Refresh);
}

// The title may be there before the account is found: until then the last login counts.
void ConnectText::ApplyLanguage() {
  const bool isFound = QivFireAuthManager::HasInstance() && QivFireAuthManager::Instance()->IsLoggedIn();
  const bool isSignedIn = isFound
                              ? QivFireAuthManager::Instance()->IsAuthLoggedIn()
                              : QivFireAuthManager::LastSuccessLogin() != "ANONYMOUS" && !RecordOwner::HasSignedOut();
  rowId = isSignedIn ? "ID_CONNECTED" : "ID_CONNECT";
  G2UText::ApplyLanguage();
}

COMPONENT(FbLoginButton, QivButtonInteractable) {}

void FbLoginButton::OnClick() {
  QivButtonInteractable::OnClick();
  FacebookManager::Instance()->LoginWithFriendsPermission();
}

COMPONENT(FbSettingButton, QivButtonInteractable) { FIELDS(photo, frame, connectText); }

void FbSettingButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  FacebookManager::OnLogin->AddOnce(this, &FbSettingButton::Check);
  SPFacebook::OnLogOut->AddOnce(this, &FbSettingButton::Check);
  QivasLBCanvas::DataRefreshed->AddOnce(this, &FbSettingButton::Check);
  Check();
}

void FbSettingButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  FacebookManager::OnLogin->Remove(this, &FbSettingButton::Check);
  SPFacebook::OnLogOut->Remove(this, &FbSettingButton::Check);
  QivasLBCanvas::DataRefreshed->Remove(this, &FbSettingButton::Check);
}

void FbSettingButton::Check() {
  const bool isLoggedIn = FacebookManager::Instance()->IsLoggedIn();
  photo->overrideSprite = isLoggedIn ? QivasLBCanvas::MyPhotoSprite() : nullptr;
  frame->gameObject->SetActive(isLoggedIn);
  connectText->Set(TextStrings::Get(isLoggedIn ? Localization::ID_DISCONNECT : Localization::ID_CONNECT));
}

void FbSettingButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (!FacebookManager::Instance()->IsLoggedIn()) return FacebookManager::Instance()->Login();
  const std::string yes = TextStrings::Get(Localization::ID_YES);
  const auto dialog = QivDialog::Instance()->Show({.title = TextStrings::Get(Localization::ID_LOGOUT),
                                                   .text = TextStrings::Get(Localization::ID_FB_LOGOUT_WARNING),
                                                   .buttonsText = {yes, TextStrings::Get(Localization::ID_NO)},
                                                   .icon = SpriteLoader::Instance()->others.warningIcon});
  dialog->SubscribeClosed([yes](const std::string& answer) {
    if (answer == yes) FacebookManager::Instance()->Logout();
  });
}

COMPONENT(QivasEnableOnly, Component) {}

void QivasEnableOnly::OnEnabled() {
  if (!Qivas::ENABLED) gameObject->SetActive(false);
}

COMPONENT(HideQivasLeaderboard, Component) {}

void HideQivasLeaderboard::OnEnabled() {
  if (PopupCanvas::HasInstance()) PopupCanvas::Instance()->CloseLeaderboard();
}
