/*
 * Lets the player share the game from the map, and can hide itself while there is no Facebook
 * login. Visibility is worked out on each enabling and each login event. A tap shares through the
 * general share utility, while FacebookShare posts through FbAppRequestManager; both ask for a
 * login first if they need one.
 */
#include "social/sharing/AddFbFriendButton.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "analytics/QivGoogleAnalytics.h"
#include "popups/PopupCanvas.h"
#include "social/Communicator.h"
#include "social/network/FacebookManager.h"
#include "social/sharing/FbAppRequestManager.h"
#include "social/sharing/QivSocialShareUtility.h"

COMPONENT(AddFbFriendButton, CancelAutoPlayButton) {
  FIELDS(showOnlyIfFbConnected);
  OPERATIONS(FacebookShare);
}

void AddFbFriendButton::OnCreated() {
  CancelAutoPlayButton::OnCreated();
  // This is tied to creation, not to enabling, because Check can switch the object off. The login
  // event must still reach it then to switch it on again.
  FacebookManager::OnLogin->AddOnce(this, &AddFbFriendButton::Check);
}

void AddFbFriendButton::OnEnabled() {
  CancelAutoPlayButton::OnEnabled();
  Check();
}

void AddFbFriendButton::OnDestroyed() { FacebookManager::OnLogin->Remove(this, &AddFbFriendButton::Check); }

void AddFbFriendButton::Check() {
  gameObject->SetActive(!showOnlyIfFbConnected || FacebookManager::Instance()->IsLoggedIn());
}

void AddFbFriendButton::OnClick() {
  CancelAutoPlayButton::OnClick();
  // The connection is tested before the analytics, so a tap stopped by the popup isn't counted.
  if (PopupCanvas::Instance()->ShowEnableInternet()) return;
  QivGoogleAnalytics::Instance()->SendEventHit("Button", "MapButtonClicked", "MapAddFriend");
  QivFirebaseAnalytics::SendButtonHit("AddFriend", "MapButton");
  FacebookInvite();
}

void AddFbFriendButton::FacebookInvite() {
  // The tap ends with the login request; sharing takes another tap.
  if (!FacebookManager::Instance()->IsLoggedIn()) return FacebookManager::Instance()->LoginWithFriendsPermission();
  QivSocialShareUtility::ShareMedia(Communicator::GAME_NAME, Communicator::GetSharingText(), nullptr, false);
}

void AddFbFriendButton::FacebookShare() {
  const auto facebook = FacebookManager::Instance();
  // Being logged in isn't enough here: the friends permission must have been granted as well.
  if (!facebook->HasGrantedFriendsPermissions()) return facebook->LoginWithFriendsPermission();
  FbAppRequestManager::Instance()->ShareMe();
}
