/*
 * Guides the player through deleting his data. Both toggles must be on before OnIAgreeClick opens
 * the confirmation, and OnAppleDeleteAccount then runs the static DeleteAccount and leaves only
 * quitting. DeleteAccount can also run without this screen, as it uses nothing but the managers.
 */
#include "social/connect/DataDeleteUI.h"

#include "analytics/LocalAnalytics.h"
#include "analytics/notifications/LocalNotifications.h"
#include "backend/QivasLogin.h"
#include "core/net/DownloadImage.h"
#include "economy/ItemManager.h"
#include "engine/app/App.h"
#include "engine/ui/Image.h"
#include "social/account/MailLoginManager.h"
#include "social/account/QivFireAuthManager.h"
#include "social/friends/QivasLBCanvas.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "text/TextStrings.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/panels/QivToast.h"
#include "ui/toggles/CustomToggle.h"

COMPONENT(DataDeleteUI, Component) {
  FIELDS(tweener, confirmPopup, iAgreeBtn, quitGamePopup, cToggle1, cToggle2, disabledBtnImg, enabledBtnImg);
  OPERATIONS(UpdateSprites, OnIAgreeClick, OnDeclineClick, CloseDeleteDataPrompt, OnAppleDeleteAccount, QuitGame);
}

void DataDeleteUI::DeleteAccount() {
  *QivSingletonBase::CanSave = false;
  LocalNotifications::Instance()->FallSilent();
  const auto account = QivFireAuthManager::Instance();
  const auto logins = SocialLoginManager::Instance();
  if (QivasLogin::Instance()->HasAuth(MyLoginProvider::APPLE)) logins->SignOutFromApple();
  if (logins->IsPlayGamesLoggedIn()) logins->SignOutFromPlayGames();
  FacebookManager::Instance()->Logout();
  MailLoginManager::Instance()->Logout();
  if (account->IsLoggedIn()) account->Logout();  // an anonymous account would outlive the data, too
  QivasLogin::Instance()->LogoutAll();
  if (QivasLBCanvas::HasInstance()) QivasLBCanvas::Instance()->ResetImage();
  DownloadImage::Instance()->Clear();
  LocalAnalytics::Instance()->ResetFreshUser();
  ItemManager::Instance()->ResetGems();
  // The wipe follows the sign-outs and resets, so whatever they still put into the preferences
  // goes too. Save then makes the empty state last.
  Preferences::Wipe();
  Preferences::Save();
}

void DataDeleteUI::OnEnabled() {
  // Consent given at an earlier opening doesn't count: both toggles start off, and the button's
  // sprite is brought in line.
  cToggle1->SetToggle(false, false);
  cToggle2->SetToggle(false, false);
  UpdateSprites();
}

void DataDeleteUI::Show() {
  gameObject->SetActive(true);
  tweener->Show();
}

bool DataDeleteUI::HasConsent() const { return cToggle1->toggleState && cToggle2->toggleState; }

void DataDeleteUI::UpdateSprites() { iAgreeBtn->sprite = HasConsent() ? enabledBtnImg : disabledBtnImg; }

void DataDeleteUI::OnIAgreeClick() {
  // The sprite alone shows the button as disabled. A tap still arrives here and is answered with
  // the conditions.
  if (!HasConsent()) return QivToast::Instance()->Show(TextStrings::Get(Localization::ID_DEL_CONDITIONS));
  confirmPopup->Show();
}

void DataDeleteUI::OnDeclineClick() { confirmPopup->Close(); }

void DataDeleteUI::CloseDeleteDataPrompt() {
  // The Ref is checked because the screen may already be gone when the animation ends.
  tweener->Close([screen = Ref(gameObject)] {
    if (screen) screen->Destroy();
  });
}

void DataDeleteUI::OnAppleDeleteAccount() {
  DeleteAccount();
  // Closed without a callback, so the screen isn't destroyed here and its QuitGame can still serve
  // the popup shown below.
  tweener->Close();
  confirmPopup->Close();
  quitGamePopup->SetActive(true);
}

void DataDeleteUI::QuitGame() { App::AskToQuit(); }
