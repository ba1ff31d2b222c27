/*
 * Fits the size and height of the player's map icon to whether Facebook is logged in, at each
 * enabling and at a login.
 */
#include "social/network/SetMapIconScale.h"

#include "social/network/FacebookManager.h"

COMPONENT(SetMapIconScale, Component) {}

void SetMapIconScale::OnCreated() { FacebookManager::OnLogin->AddOnce(this, &SetMapIconScale::Check); }
void SetMapIconScale::OnDestroyed() { FacebookManager::OnLogin->Remove(this, &SetMapIconScale::Check); }

void SetMapIconScale::Check() {
  // Until the manager exists the icon takes the logged-out measures.
  const bool isLoggedIn = FacebookManager::HasInstance() && FacebookManager::Instance()->IsLoggedIn();
  gameObject->SetLocalScale(isLoggedIn ? FB_SCALE : NON_FB_SCALE);
  gameObject->SetLocalPosition({0, isLoggedIn ? FB_OFFSET : NON_FB_OFFSET, 0});
}
