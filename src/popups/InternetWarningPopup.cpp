/*
 * Warns the player that the network is missing. While the warning is enabled it pings until the
 * network is reachable, but it stays open until something closes it. It can be moved to another
 * page and lose its close buttons, and Reset undoes both. NoInternetButton opens the warning under
 * a parent that suits the current scene and hides itself when the network returns.
 */
#include "popups/InternetWarningPopup.h"

#include "analytics/QivFirebaseAnalytics.h"
#include "core/Constants.h"
#include "core/net/QivReachability.h"
#include "core/time/QivUnbiasedTime.h"
#include "engine/ui/Button.h"
#include "map/arrival/ShowAdPopup.h"
#include "play/GameSceneController.h"
#include "popups/PopupCanvas.h"
#include "ui/lookups/PopUpAssetLoader.h"
#include "ui/panels/PlaneTweener.h"
#include "ui/popups/MakePopup.h"

COMPONENT(InternetWarningPopup, Component) {
  FIELDS(tweener, closeBtn, okayBtn);
  members.Operation("Close", &InternetWarningPopup::CloseAnimated);
  OPERATIONS(Okay);
}

void InternetWarningPopup::OnEnabled() { StartTask(AskForNetwork()); }

// It may have come back since the last question, or while the player waits here.
Task<> InternetWarningPopup::AskForNetwork() {
  // Pings at once and then every 5 seconds; a network that is already reachable ends the task
  // without a ping.
  while (!QivReachability::Instance()->IsReachable()) {
    QivUnbiasedTime::Instance()->PingForPlayer();
    co_await RealSeconds(5);
  }
}

void InternetWarningPopup::Show(bool immediate) {
  // Remembered only at the first showing, so a later one on another page doesn't overwrite the
  // place that Reset returns to.
  if (!originalparent) originalparent = gameObject->Parent();
  QivFirebaseAnalytics::SendPopupHit("NoInternet", "Shown");
  if (immediate) {
    // Without the tween nothing else brings the panel to full size here.
    tweener->tweenObject->SetLocalScale(1);
  } else {
    tweener->Show();
  }
}

// An immediate close only hides the object, which can be shown again; an animated one destroys it,
// so whoever keeps a Ref must test it before the next use.
void InternetWarningPopup::Close(bool immediate) {
  QivFirebaseAnalytics::SendButtonHit("NoInternet_Closed", "NoInternet");
  if (immediate) {
    gameObject->SetActive(false);
  } else {
    tweener->CloseDestroy();
  }
}

void InternetWarningPopup::Okay() {
  QivFirebaseAnalytics::SendButtonHit("NoInternet_Okay", "NoInternet");
  tweener->CloseDestroy();
}

void InternetWarningPopup::Reset() {
  if (gameObject->Parent() != originalparent.Get()) SetParent(originalparent);
  // DisableClose switches all three settings together, so a close button that still works means
  // there is nothing to restore.
  if (closeBtn->IsInteractable()) return;
  closeBtn->SetInteractable(true);
  closeBtn->gameObject->SetActive(true);
  okayBtn->SetActive(true);
}

void InternetWarningPopup::DisableClose() {
  closeBtn->SetInteractable(false);
  closeBtn->gameObject->SetActive(false);
  okayBtn->SetActive(false);
}

void InternetWarningPopup::SetParent(const Ref<GameObject>& newParent) {
  gameObject->SetParent(newParent.Get(), Keep::Local);
}

COMPONENT(NoInternetButton, QivButtonInteractable) {
  FIELDS(parent);
  OPERATIONS(Show, Hide);
}

void NoInternetButton::OnEnabled() {
  QivButtonInteractable::OnEnabled();
  // Listens only while enabled; OnDisabled takes the listener away again, also when Hide itself
  // was the cause.
  QivReachability::InternetAvailable->AddOnce(this, &NoInternetButton::Hide);
}

void NoInternetButton::OnDisabled() {
  QivButtonInteractable::OnDisabled();
  QivReachability::InternetAvailable->Remove(this, &NoInternetButton::Hide);
}

void NoInternetButton::ShowWhileOffline() { gameObject->SetActive(QivReachability::Instance()->IsOffline()); }

// The button's own parent counts only outside the map and the levels, and PopupCanvas's parent is
// the last resort.
Ref<GameObject> NoInternetButton::WarningParent() const {
  if (Constants::Levels::IsMap()) return ShowAdPopup::Instance()->UIParent;
  if (Constants::Levels::IsGame()) return GameSceneController::Instance()->NoInternetPopUpParent;
  return parent ? parent : PopupCanvas::Instance()->noInternetParent;
}

void NoInternetButton::OnClick() {
  QivButtonInteractable::OnClick();
  // Where there is one already, this one goes.
  OpenPopup<InternetWarningPopup>(PopUpAssetLoader::GetPopUp(PopupCanvas::NO_INTERNET_UI), WarningParent())->Show();
}

COMPONENT(NoInternetPopUp, Component) { OPERATIONS(Show); }

void NoInternetPopUp::Show() { gameObject->Get<PlaneTweener>()->Show(); }
