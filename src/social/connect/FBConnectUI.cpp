/*
 * Shows the ways to sign in or out and passes taps on to the login managers. The answer comes back
 * through the events of QivFireAuthManager: a login is reported by Check and closes the screen, as
 * do a logout and a login issue. UpdateUI works out the buttons from the sessions, the last login
 * and a stored conflict, and it runs again whenever one of these may have changed. The Facebook,
 * Google and mail handlers first pass ProviderTapped, which stops them when there is no network.
 */
#include "social/connect/FBConnectUI.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "competition/tourney/QivasTournamentManager.h"
#include "config/QivFireConfig.h"
#include "core/QivLibSetting.h"
#include "core/helpers/QivTween.h"
#include "core/net/QivReachability.h"
#include "engine/app/App.h"
#include "engine/app/Platform.h"
#include "engine/culture/Culture.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Button.h"
#include "popups/PopupCanvas.h"
#include "social/account/MailLoginManager.h"
#include "social/account/QivFireAuthManager.h"
#include "social/account/QivLoginReporter.h"
#include "social/connect/DataDeleteUI.h"
#include "social/connect/LoginButtons.h"
#include "social/connect/LoginIssueInfoPopup.h"
#include "social/connect/RegistrationUI.h"
#include "social/gameservices/SocialLoginManager.h"
#include "social/network/FacebookManager.h"
#include "text/TextStrings.h"
#include "ui/audio/BaseManager.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"
#include "ui/texts/QivText.h"

namespace {

// The platform is asked first, so SocialLoginManager isn't touched by this check outside iOS.
bool HasAppleLogin() { return Platform::IsIos() && SocialLoginManager::Instance()->IsAppleAuthSupported(); }
bool HasGoogleLogin() { return Platform::IsAndroid() && !QivLibSetting::IsAmazon(); }

}  // namespace

COMPONENT(FBConnectUI, Component) {
  FIELDS(appleButton, fbButton, googleButton, mailButton, deleteDataBtn, quitGamePopup, mailParent, themePlane,
         coinText, backText, friendText);
  OPERATIONS(Close, FbLogin, GoogleLogin, LoginByMail, OnAppleClick, OnDeleteDataClick, OnAppleDeleteAccount, QuitGame);
}

void FBConnectUI::OnCreated() {
  QivSingletonSafe::OnCreated();
  // Each button gets its text for signing in and its text for signing out. UpdateUI later chooses
  // between them with UpdateText.
  fbButton->Init(Localization::ID_SIGN_IN_FACEBOOK, Localization::ID_FACEBOOK_SIGN_OUT_TEXT);
  appleButton->Init(Localization::ID_APPLE_SIGN_IN_TEXT, Localization::ID_APPLE_SIGN_OUT_TEXT);
  googleButton->Init(Localization::ID_GOOGLE_SIGN_IN_TEXT, Localization::ID_GOOGLE_SIGN_OUT_TEXT);
  mailButton->Init(Localization::ID_MAIL_SIGN_IN_TEXT, Localization::ID_MAIL_SIGN_OUT_TEXT);
}

void FBConnectUI::OnEnabled() {
  UpdateUI();
  coinText->Set(TextStrings::GetFmt(Localization::ID_FBCONNECT_COIN, QivLoginReporter::RewardCoins()));
  coinText->gameObject->Parent()->SetActive(!QivLoginReporter::HasRewarded());  // only the first login brings them
  backText->Set(TextStrings::Get(Localization::ID_FBCONNECT_BACKUP));
  friendText->Set(TextStrings::Get(Localization::ID_FBCONNECT_FRIENDS));
  // These subscriptions last until OnDestroyed; only OnAppleDeleteAccount drops one of them
  // sooner.
  QivFireAuthManager::onLogin->AddOnce(this, &FBConnectUI::UpdateUI);
  QivFireAuthManager::onLogin->AddOnce(this, &FBConnectUI::Check);
  QivFireAuthManager::onLogout->AddOnce(this, &FBConnectUI::Close);
  QivFireAuthManager::onLoginIssue->AddOnce(this, &FBConnectUI::LoginIssuePopup);
  QivFirebaseAnalytics::LogUIViewed("ConnectUI");
}

void FBConnectUI::OnStarted() {
  fbButton->ToggleVisibilityByConfig(QivFireConfig::SHOW_FB_LOGIN());
  appleButton->ToggleVisibilityByConfig(Platform::IsIos() && QivFireConfig::SHOW_APPLE_LOGIN());
  googleButton->ToggleVisibilityByConfig(QivFireConfig::SHOW_GOOGLE_LOGIN());
  mailButton->ToggleVisibilityByConfig(QivFireConfig::SHOW_MAIL_LOGIN());
  // Repeated because the lines above may have changed the visibility that UpdateUI set in
  // OnEnabled.
  UpdateUI();
}

void FBConnectUI::OnDestroyed() {
  QivFireAuthManager::onLogin->Remove(this, &FBConnectUI::UpdateUI);
  QivFireAuthManager::onLogin->Remove(this, &FBConnectUI::Check);
  QivFireAuthManager::onLogout->Remove(this, &FBConnectUI::Close);
  QivFireAuthManager::onLoginIssue->Remove(this, &FBConnectUI::LoginIssuePopup);
}

void FBConnectUI::Show() {
  QivasTournamentManager::Instance()->AskBeforeLogin();
  gameObject->SetActive(true);
  themePlane->Show();
}

void FBConnectUI::Close() {
  // The Ref guards against a screen that was destroyed by other means before the animation ended.
  themePlane->Close([screen = Ref(gameObject)] {
    if (screen) screen->Destroy();
  });
  // onClose is emptied before the call, so a second Close doesn't tell the same subscriber again,
  // and a callback that subscribes anew isn't erased afterwards.
  std::exchange(onClose, nullptr)();
}

// --- the buttons

void FBConnectUI::UpdateUI() {
  // A session that a conflict has kept from the account is no way in: the other logins are offered.
  const bool isInConflict = Preferences::Has(QivFireAuthManager::fbTokenPPKey);
  const bool facebook = FacebookManager::Instance()->IsValidLogin() && !isInConflict;
  const bool hasSession = SocialLoginManager::Instance()->IsPlayGamesLoggedIn();  // not after an offline start
  // The last login counts as well as the session, so after an offline start Google still shows as
  // signed in.
  const bool google = (hasSession || QivFireAuthManager::IsLastLoginGoogle()) && Platform::IsAndroid();
  const bool mail = QivFireAuthManager::IsLastLoginEmail();
  const bool apple = HasAppleLogin() && QivFireAuthManager::IsLastLoginApple();
  // A session may lead to no account, after a conflict or a logout elsewhere. Then the other ways in stay open. Whose
  // account is still being looked for may have one.
  const auto account = QivFireAuthManager::Instance();
  // With a live Google session but only an anonymous account, this is true: the other logins are
  // offered while the Google button still says sign out. While no account is logged in at all, it
  // stays false.
  const bool leadsNowhere = account->IsLoggedIn() && !account->IsAuthLoggedIn();
  // Must come before the updates below, which can show a button but never hide one. Example: with
  // Facebook alone signed in to a proper account, this hides all four, and update then brings back
  // the Facebook button with its sign-out text.
  LoginButtonToggle(leadsNowhere || (!facebook && !google && !mail && !apple));
  const auto update = [](const Ref<LoginButton>& button, bool isSignedIn, bool isOffered) {
    // The text is set on hidden buttons too, so it is right if one of them is shown later.
    button->UpdateText(!isSignedIn);
    if (isSignedIn && isOffered) button->ToggleVisibility(true);
  };
  update(fbButton, facebook, true);
  update(googleButton, google, HasGoogleLogin());
  update(mailButton, mail, QivFireConfig::SHOW_MAIL_LOGIN());
  update(appleButton, apple, true);
  // In a conflict Facebook counts as signed out above, so its button may be visible by now. It is
  // hidden in favour of the others and returns only if none of them is active. Its text is then
  // the one for signing out, which sends the tap in FbLogin to Logout.
  if (isInConflict) {
    fbButton->ToggleVisibility(false);
    const auto isOffered = [](const Ref<LoginButton>& button) { return button->gameObject->IsActive(); };
    if (!isOffered(googleButton) && !isOffered(mailButton) && !isOffered(appleButton)) {
      fbButton->ToggleVisibility(true);  // signing out is the only way on
      fbButton->UpdateText(false);
    }
  }
  deleteDataBtn->SetActive(Platform::IsIos());
  Log::Message(Format("Facebook: {0}, Google: {1}, mail: {2}, last: {3}, conflict: {4}", BoolText(facebook),
                      BoolText(google), BoolText(mail), QivFireAuthManager::LastSuccessLogin(),
                      BoolText(isInConflict)));
}

// False hides all four. True shows each one only where its own condition holds; Facebook has none
// here.
void FBConnectUI::LoginButtonToggle(bool show) {
  try {
    appleButton->ToggleVisibility(show && HasAppleLogin());
    googleButton->ToggleVisibility(show && HasGoogleLogin());
    fbButton->ToggleVisibility(show);
    mailButton->ToggleVisibility(show && QivFireConfig::SHOW_MAIL_LOGIN());
  } catch (const MissingReference&) {
    Log::Message(
        Format("Missing: Apple {0}, Google {1}, Facebook {2}, mail {3}; show {4}, Amazon {5}, {6}, services {7}, "
               "Apple supported {8}",
               BoolText(!appleButton), BoolText(!googleButton), BoolText(!fbButton), BoolText(!mailButton),
               BoolText(show), BoolText(QivLibSetting::IsAmazon()), Platform::Name(),
               BoolText(SocialLoginManager::HasInstance()), BoolText(HasAppleLogin())));
    // The log only adds details. The exception goes on to the caller, so the rest of UpdateUI
    // doesn't run on missing buttons.
    throw;
  }
}

bool FBConnectUI::ProviderTapped(const LoginButton& tapped, const std::string& buttonName) {
  // The button is handled and the hit is sent before the network check, so a tap made offline is
  // counted as well.
  QivTween::Instance()->ButtonInteractable(tapped.gameObject->Get<Button>(), 0.5f);
  QivFirebaseAnalytics::SendButtonHit(buttonName, "MenuSceneButton");
  if (!QivReachability::Instance()->IsReachable()) {
    PopupCanvas::Instance()->ShowNoInternetPopup();
    return false;
  }
  // Compares addresses, so the argument must be the button itself and not a copy. Google or mail
  // sets it to true, Facebook to false, and a tap without network leaves it as it was.
  QivFireAuthManager::HasLeftFacebook = &tapped != fbButton.Get();
  BaseManager::PlayClip(&BaseManager::SFXUI::button, 0.3f);
  return true;
}

// A session that never reached the account ends without a word from the account, so the buttons follow at once.
// One that is still on its way there is not ended by a button that says "Sign in".
void FBConnectUI::FbLogin() {
  if (!ProviderTapped(*fbButton, "FBLogin")) return;
  const auto facebook = FacebookManager::Instance();
  // Without a session the tap starts a login, and the buttons wait for the account's events. With
  // one, it is ended if it is invalid or the button offers signing out; otherwise the buttons are
  // only refreshed.
  if (!facebook->IsLoggedIn()) return facebook->Login();
  if (!facebook->IsValidLogin() || !fbButton->OffersSignIn()) facebook->Logout();
  // Logging out may already have closed the screen through onLogout, and then there is nothing to
  // refresh.
  if (themePlane->IsShow()) UpdateUI();
}

void FBConnectUI::GoogleLogin() {
  if (!ProviderTapped(*googleButton, "GoogleLogin")) return;
  const auto logins = SocialLoginManager::Instance();
  // The button's state decides, not the session. After an offline start it can say sign out
  // without a session, and the tap then signs out instead of starting a login. If it says sign in
  // while a session exists, the buttons are only refreshed.
  const bool isSignedIn = !googleButton->OffersSignIn();
  if (!isSignedIn && !logins->IsPlayGamesLoggedIn()) return logins->SignInToPlayGames();
  if (isSignedIn) logins->SignOutFromPlayGames();
  if (themePlane->IsShow()) UpdateUI();
}

void FBConnectUI::LoginByMail() {
  if (!ProviderTapped(*mailButton, "EmailLogin")) return;
  // Here the manager's own login decides, whatever the button says.
  if (MailLoginManager::Instance()->IsValidLogin()) return MailLoginManager::Instance()->Logout();
  ShowMailConnectPopup();
}

void FBConnectUI::ShowMailConnectPopup() {
  OpenPopup<RegistrationUI>(PopUpAssetLoader::GetMailConnectPopUp(), mailParent);
}

void FBConnectUI::OnAppleClick() {
  const auto logins = SocialLoginManager::Instance();
  appleButton->OffersSignIn() ? logins->SignInToApple() : logins->SignOutFromApple();
}

// --- what the account tells

// A login with Facebook reports itself.
void FBConnectUI::Check() {
  // Another name, such as Facebook's, matches none of these and only closes the screen. Repeats do
  // no harm, since the reporter counts a network once.
  const std::string last = QivFireAuthManager::LastSuccessLogin();
  if (last == "GOOGLE") QivLoginReporter::Instance()->ReportGoogleLogin();
  if (last == "APPLE") QivLoginReporter::Instance()->ReportAppleLogin();
  if (last == "EMAIL") QivLoginReporter::Instance()->ReportMailLogin();
  Close();
}

// Writes the providers to the log and closes the screen; LoginIssueInfoPopup is not opened from
// here.
void FBConnectUI::LoginIssuePopup(const List<std::string>& providers) {
  Log::Message("Providers of the address: " + std::to_string(providers.Count()));
  for (const std::string& name : providers) Log::Message(name);
  Close();
}

void FBConnectUI::TestShowLoginIssuePopup() { LoginIssueInfoPopup::Open({"EMAIL", "GOOGLE", "FACEBOOK"}); }

// --- deletion

void FBConnectUI::OnDeleteDataClick() { themePlane->Close({this, &FBConnectUI::ShowDataDeleteUI}); }

// Runs as the callback of the closing panel. That way bypasses Close, so this screen isn't
// destroyed and onClose isn't called. The new screen is placed beside this one, under the same
// parent.
void FBConnectUI::ShowDataDeleteUI() {
  MakePopup(dataDeleteUI, PopUpAssetLoader::GetPopUp("DataDeleteUI"), gameObject->Parent())->Show();
}

void FBConnectUI::OnAppleDeleteAccount() {
  // DeleteAccount logs out, and the event would make Close destroy this screen along with the quit
  // popup that is shown last.
  QivFireAuthManager::onLogout->Remove(this, &FBConnectUI::Close);
  DataDeleteUI::DeleteAccount();
  themePlane->Close();
  quitGamePopup->SetActive(true);
}

void FBConnectUI::QuitGame() { App::AskToQuit(); }

COMPONENT(FBConnectUIText, Component) {
  FIELDS(loginPopup, signInInfoText);
  OPERATIONS(Close);
}

void FBConnectUIText::Show() {
  loginPopup->Show();
  signInInfoText->Set(TextStrings::Get(Localization::ID_SAVE_PROGRESS_INFO));
}

// Only the panel closes: unlike FBConnectUI::Close, this asks for no destruction afterwards.
void FBConnectUIText::Close() { loginPopup->Close(); }
