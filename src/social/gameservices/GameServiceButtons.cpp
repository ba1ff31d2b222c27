/*
 * Runs three buttons for the game services, which share one rule: a click while signed out starts
 * the sign-in and opens nothing, so the player has to click again afterwards. The first button
 * follows the sign-in state and toggles a menu; the others show leaderboards and achievements. On
 * Amazon the first two are removed, while the achievements button stays active just there.
 */
#include "social/gameservices/GameServiceButtons.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/QivLibSetting.h"
#include "popups/PopupCanvas.h"
#include "social/account/QivFireAuthManager.h"
#include "social/gameservices/SocialLoginManager.h"
#include "ui/panels/TweenMe.h"

namespace {

// Whoever is not signed in is asked to, instead.
bool IsSignedInOrAsked() {
  const auto logins = SocialLoginManager::Instance();
  if (logins->IsPlayGamesLoggedIn()) return true;
  logins->SignInToPlayGames();
  return false;
}

}  // namespace

COMPONENT(GooglePlayGamesButton, QivButtonInteractable) { FIELDS(googleGamesMenu); }

void GooglePlayGamesButton::OnCreated() {
  if (QivLibSetting::IsAmazon()) gameObject->Destroy();
  QivButtonInteractable::OnCreated();
  googleGamesMenu->gameObject->SetActive(false);
}

void GooglePlayGamesButton::OnStarted() {
  QivFireAuthManager::onLogin->AddOnce(this, &GooglePlayGamesButton::Check);
  QivFireAuthManager::onLogout->AddOnce(this, &GooglePlayGamesButton::Check);
  SocialLoginManager::OnPlayGamesLogin->AddOnce(this, &GooglePlayGamesButton::Check);  // a silent one may come late
  Check();
}

void GooglePlayGamesButton::Check() {
  const bool isSignedIn = SocialLoginManager::Instance()->IsPlayGamesLoggedIn();
  // Closed before the object goes inactive, or isShowing would stay true and the first click after
  // the next login would close the menu instead of opening it.
  if (!isSignedIn && isShowing) HideMenu();
  // The handlers added in OnStarted are what bring the button back at a later login.
  gameObject->SetActive(isSignedIn);
}

void GooglePlayGamesButton::OnClick() {
  QivButtonInteractable::OnClick();
  if (IsSignedInOrAsked()) isShowing ? HideMenu() : ShowMenu();
  QivFirebaseAnalytics::SendButtonHit("GooglePlay", "MenuSceneButton");
}

void GooglePlayGamesButton::ShowMenu() {
  isShowing = true;
  googleGamesMenu->Show();
}

void GooglePlayGamesButton::HideMenu() {
  isShowing = false;
  googleGamesMenu->CloseDisable();
}

COMPONENT(LeaderboardButton, QivButtonInteractable) {}

void LeaderboardButton::OnStarted() {
  if (QivLibSetting::IsAmazon()) gameObject->Destroy();
}

void LeaderboardButton::OnClick() {
  QivButtonInteractable::OnClick();
  // Comes before the sign-in check, so a click stopped here doesn't ask for a login.
  if (PopupCanvas::Instance()->ShowEnableInternet()) return;
  if (IsSignedInOrAsked()) SocialLoginManager::Instance()->ShowLeaderBoardsUI();
}

COMPONENT(AchievementsButton, QivButtonBase) {}

void AchievementsButton::OnEnabled() {
  QivButtonBase::OnEnabled();
  // Repeated at each enabling, so activating the object from elsewhere doesn't keep it visible on
  // other platforms.
  if (!QivLibSetting::IsAmazon()) gameObject->SetActive(false);
}

void AchievementsButton::OnClick() {
  QivButtonBase::OnClick();
  if (IsSignedInOrAsked()) SocialLoginManager::Instance()->ShowAchievementsUI();
}
