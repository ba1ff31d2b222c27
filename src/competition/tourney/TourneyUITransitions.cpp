/*
 * Turns touches on the board's list into changes between the league and global boards. Each frame
 * takes the current tab from the popup, then follows the drag; a release acts on the swipe found
 * during it. In frames without a drag, Reset eases the strip towards SnapPosition. The other
 * methods set highlight, icons and contents, whose lists are indexed by the tab's number.
 */
#include "competition/tourney/TourneyUITransitions.h"

#include "competition/tourney/QivasTournamentManager.h"
#include "competition/tourney/TournamentPopup.h"
#include "competition/tourney/TourneyRewardPopupView.h"
#include "engine/input/Touches.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollView.h"
#include "map/world/MovingQueue.h"
#include "ui/audio/BaseManager.h"
#include "ui/placement/RectTransformExtensions.h"

COMPONENT(TourneyUITransitions, Component) {
  FIELDS(TourneyPopup, SwipeThreshold, TransitionTime, ScrollRectToSnap, TabMovingQ, ButtonHighlightMovingQ,
         highlightAnchors, icons, contents, DefaultButtonHighlightColor, PremiumButtonHighlightcolor,
         DefaultButtonHighlightScale, CornerButtonHighlightScale, NormalFlakes, PremiumFlakes, RewardTextInfo,
         TourneyRewardPopupView);
  OPERATIONS(MoveUITo, SetTabsActive, SetIconScale, SetButtonHighlightColorAndScale);
  // The cast picks the form that takes an object over the one that takes a position.
  members.Operation("MoveButtonHighlight", static_cast<void (TourneyUITransitions::*)(const Ref<GameObject>&)>(
                                               &TourneyUITransitions::MoveButtonHighlight));
  OPERATIONS(ChangePremiumUI, CollectReward);
}

// The buttons change the board, too.
void TourneyUITransitions::OnFrame() {
  // Whatever isn't the league board counts as global here.
  CurrentTab = TourneyPopup->selectedTab == TournamentPopup::TourneyType::League ? Tab::League : Tab::Global;
  SwipeCheck();
}

void TourneyUITransitions::SwipeCheck() {
  if (Touches::WasPressed()) {
    StartTouch = Touches::Pointer();
    // Fingers slip on buttons, too, and scroll in the popups of the page.
    const Ref<GameObject> touched = Pointer::ObjectAt(StartTouch);
    // The nearest scroll view above the touched object must be the board's own. A touch on nothing
    // starts no drag.
    IsDragging = touched && touched->GetAbove<ScrollView>() == TourneyPopup->lbScrollRect;
  } else if (Touches::WasReleased()) {
    // Uses the flags of the last frame of the drag, so it must run before IsDragging is cleared
    // and Reset wipes them.
    ScrollOnSwipe();
    IsDragging = false;
  }
  if (!IsDragging) return Reset();
  // Only the drag as a whole counts: a thumb that scrolls the board often sets off sideways.
  const Vector2 delta = Touches::Pointer() - StartTouch;
  // With a threshold of 10, a drag of (-30, 12) is a swipe to the left, while (-12, 30) is long
  // enough but mostly vertical, so it is none.
  const bool isSwipe = delta.Length() > SwipeThreshold && std::abs(delta.x) > std::abs(delta.y);
  SwipeLeft = isSwipe && delta.x < 0;
  SwipeRight = isSwipe && delta.x >= 0;
}

void TourneyUITransitions::ScrollOnSwipe() {
  if (!QivasTournamentManager::CanShowTourneyUI()) return;
  // Left leads to league and right to global; a swipe towards the board already shown does
  // nothing.
  if (SwipeLeft && CurrentTab != Tab::League) {
    SetUIAccordingToTab(Tab::League);
    TourneyPopup->OnLeagueButtonClick();
  } else if (SwipeRight && CurrentTab != Tab::Global) {
    SetUIAccordingToTab(Tab::Global);
    TourneyPopup->OnGlobalButtonClick();
  }
}

void TourneyUITransitions::Reset() {
  IsDragging = SwipeLeft = SwipeRight = false;
  if (!ScrollRectToSnap) return;
  // The share applies per frame, not per second. At 0.2 a strip going from 0 to 0.4 reaches 0.08,
  // then 0.144.
  const float share = std::clamp(TransitionTime, 0.f, 1.f);
  ScrollRectToSnap->SetHorizontalPosition(std::lerp(ScrollRectToSnap->HorizontalPosition(), SnapPosition, share));
}

void TourneyUITransitions::SetUIAccordingToTab(Tab tab) {
  // Choosing the current tab again neither moves the strip nor plays the sound.
  if (std::exchange(CurrentTab, tab) == tab) return;
  SetSwipePosition(tab);
  if (BaseManager::HasInstance())
    BaseManager::Instance()->PlayOneShot(BaseManager::Instance()->ingameEffect.swap, 0.9f);
}

void TourneyUITransitions::MoveTab(Vector3 position) { TabMovingQ->moveToLocal(position, TransitionTime, {}, {}); }

void TourneyUITransitions::MoveButtonHighlight(const Ref<GameObject>& place) {
  ButtonHighlightMovingQ->moveTo(place->Position(), TransitionTime, false);
}

void TourneyUITransitions::MoveButtonHighlight(Vector3 position) {
  ButtonHighlightMovingQ->moveToLocal(position, TransitionTime, {}, {});
}

void TourneyUITransitions::SetButtonHighlightColorAndScale(Tab tab) {
  GameObject& highlight = *ButtonHighlightMovingQ->gameObject;
  // The first and last tabs use the corner scale.
  const bool isAtEnd = tab == Tab::Profile || tab == Tab::LastSeason;
  highlight.SetLocalScale(isAtEnd ? CornerButtonHighlightScale : DefaultButtonHighlightScale);
  highlight.Get<Image>()->color = tab == Tab::Premium ? PremiumButtonHighlightcolor : DefaultButtonHighlightColor;
}

void TourneyUITransitions::SetTabsActive(Tab tab) {
  // League, number 1, shows contents 0 to 2; Profile, number 0, has no left neighbour and shows 0
  // and 1.
  for (int i = 0; i < contents.Count(); i++) contents[i]->SetActive(std::abs(i - static_cast<int>(tab)) <= 1);
}

void TourneyUITransitions::CheckVisibleUI() {
  for (const auto& content : contents) {
    // One visible corner is enough to keep a content active.
    content->SetActive(RectTransformExtensions::CountCornersVisibleFrom(*content, *Camera::Main()) > 0);
  }
}

void TourneyUITransitions::SetIconScale(Tab tab) {
  // Without this the icon chosen before would stay enlarged.
  ResetIcons();
  icons[static_cast<size_t>(tab)]->SetLocalScale({1.1f, 1.1f, 1.1f});
}

void TourneyUITransitions::ResetIcons() {
  for (const auto& icon : icons) icon->SetLocalScale({1, 1, 1});
}

void TourneyUITransitions::ChangePremiumUI(bool on) {
  PremiumFlakes->SetActive(on);
  NormalFlakes->SetActive(!on);
}

void TourneyUITransitions::CollectReward() {
  // The text goes away even if Show finds nothing to open.
  RewardTextInfo->SetActive(false);
  TourneyRewardPopupView->Show();
}
