/*
 * Carries out an arrival once the mode has switched: it waits for the curtain, hands out pending
 * gifts and then starts the unlocking action stored beforehand. Two flags hold the level indicator
 * back until the arrival is over and no unlocking runs.
 */
#include "map/ShowAdPopup.h"

#include "core/Constants.h"
#include "map/QivLoading.h"
#include "rewards/GiftUI.h"
#include "ui/scrolling/TouchScroller.h"

COMPONENT(ShowAdPopup, Component) {
  members("UIParent", &ShowAdPopup::UIParent);
  members("ThiefParent", &ShowAdPopup::ThiefParent);
}

void ShowAdPopup::OnCreated() {
  QivSingletonScene::OnCreated();
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &ShowAdPopup::OnSceneSwitched);
}

void ShowAdPopup::OnDestroyed() {
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &ShowAdPopup::OnSceneSwitched);
  QivSingletonScene::OnDestroyed();
}

void ShowAdPopup::OnSceneSwitched(ActiveScene) {
  popupShowed = isUnlockGateOrAchievement = false;
  if (Constants::Levels::IsMap() || Constants::Levels::IsLoveTale()) StartTask(ShowPopupCoroutine());
}

Task<> ShowAdPopup::ShowPopupCoroutine() {
  co_await Until([] { return QivLoading::Instance()->IsSnowFlakeHidden(); });
  co_await Seconds(0.1);
  if (const auto gifts = GiftUI::Instance()) {
    gifts->AwardPendingGifts();
    co_await Until([gifts] { return gifts->IsNotAwardingGift(); });
  }
  CallUnlockingFunction();
  // Comes after the call, when the unlocking flag is already up, so the indicator gets no gap to
  // move in.
  popupShowed = true;
}

// Whoever stores an action must call the returned one when it ends, or scrolling stays off and the
// indicator stays blocked.
Action<> ShowAdPopup::SetUnlockingFunction(const Action<>& action) {
  unlockingFunction = action;
  return {this, &ShowAdPopup::OnUnlockingComplete};
}

// The map stands still meanwhile.
bool ShowAdPopup::CallUnlockingFunction() {
  if (!unlockingFunction) return false;
  isUnlockGateOrAchievement = true;
  TouchScroller::Enabled = false;
  unlockingFunction();
  return true;
}

void ShowAdPopup::OnUnlockingComplete() {
  TouchScroller::Enabled = true;
  isUnlockGateOrAchievement = false;
}
