#pragma once

#include "engine/world/Component.h"

class MovingQueue;
class ScrollView;
class TournamentPopup;
class TourneyRewardPopupView;

// The strip of tabs above the boards. Only league and global have anything to show, and a swipe changes between these.
// Nothing in the game calls MovePanelTo, MoveTab or CheckVisibleUI yet.
class TourneyUITransitions : public Component {
 public:
  enum class Tab { Profile, League, Global, Country, Premium, LastSeason };
  static void Describe(Members<TourneyUITransitions>& members);

  Ref<TournamentPopup> TourneyPopup;
  float SwipeThreshold = 10;
  float TransitionTime = 0.2f;
  float SnapPosition = 0;
  Tab CurrentTab = Tab::Profile;

  // For a strip that has them; lists go by tab.
  Ref<ScrollView> ScrollRectToSnap;
  Ref<MovingQueue> TabMovingQ, ButtonHighlightMovingQ;
  List<Ref<GameObject>> highlightAnchors, icons, contents;
  Color DefaultButtonHighlightColor, PremiumButtonHighlightcolor;
  Vector3 DefaultButtonHighlightScale{1, 1, 1}, CornerButtonHighlightScale{1, 1, 1};
  Ref<GameObject> NormalFlakes, PremiumFlakes, RewardTextInfo;
  Ref<::TourneyRewardPopupView> TourneyRewardPopupView;

  void SwipeCheck();
  void ScrollOnSwipe();
  // Ends the drag, and eases the strip one step towards its place.
  void Reset();
  void SetUIAccordingToTab(Tab tab);
  void MoveUITo(Tab tab) { SetUIAccordingToTab(tab); }
  void MovePanelTo(float position) { SnapPosition = position; }
  void SetSwipePosition(Tab tab) { SnapPosition = static_cast<float>(tab) * 0.2f; }
  void MoveTab(Vector3 position);
  void MoveButtonHighlight(const Ref<GameObject>& place);
  void MoveButtonHighlight(Vector3 position);
  Ref<GameObject> GetHighlightTransform(Tab tab) const { return highlightAnchors[static_cast<size_t>(tab)]; }
  void SetButtonHighlightColorAndScale(Tab tab);
  // The tab and its neighbours.
  void SetTabsActive(Tab tab);
  void CheckVisibleUI();
  void SetIconScale(Tab tab);
  void ResetIcons();
  void ChangePremiumUI(bool on);
  void CollectReward();

 private:
  void OnFrame() override;

  Vector2 StartTouch;
  bool IsDragging = false, SwipeLeft = false, SwipeRight = false;
};
