#pragma once

#include <deque>
#include <utility>

#include "engine/ui/Pointer.h"
#include "engine/world/Component.h"

// The fingers on the screen, by their place in the list.
class QivTouchInput {
 public:
  static bool IsTouch();
  static Vector2 GetTouchPosition(int index);
  static Vector2 GetTouchDelta(int index);
  static bool IsTouchMoved(int index);
  static bool IsTouchEnded(int index);

  // Nothing in the game calls this yet.
  static bool IsTouchStart(int index);
};

// Scrolls the map under the finger; a fling runs on and bounces back where the map goes no further. Its owner reads
// the position in its late frame step, may correct it, and moves the camera.
class TouchScroller : public Component {
 public:
  static void Describe(Members<TouchScroller>& members);

  // Popups switch all scrolling off while they are open.
  static inline Static<bool, true> Enabled;
  static inline Static<bool, true> EnableFlip;

  Vector2 scrollPosition;  // in hundredths of a unit of the world
  // The area that takes touches, in shares of the screen from its upper left corner.
  Vector2 pivot;
  float width = 1, height = 1;
  float inertiaDuration = 5;  // seconds until a fling rests
  float scrollSpeedFactor = 1;
  float flipSpeedRatio = 0.4f;  // of the speed, after a bounce
  float minDeltaTime = 0.00001f;
  float maxFlipVelocity = 1;

  bool IsEnabled() const { return Enabled; }
  void UpdatePosition(Vector2 position) { scrollPosition = position; }
  Vector2 ScrollVelocity() const { return scrollVelocity; }
  void ClampFlipScrollSpeed();

 private:
  void OnFrame() override;
  void Follow();
  void StartFling();
  void Glide();
  bool IsInside(Vector2 touch) const;
  bool FlipSpeed() const;

  Vector2 scrollVelocity;  // in a second
  Vector2 preScrollPosition;
  Vector2 preFrameScrollPosition;
  double timeTouchPhaseEnded = 0;
  double prevTime = 0;
  bool moved = false;
  std::deque<std::pair<double, Vector2>> recent;  // when the map stood where, in the last steps of the drag
};

// On what a scroller moves: whoever scrolls it by one of its buttons, or stops it there, doesn't mean the button.
class TouchScrolled : public Component, public DragHandler {
 public:
  static void Describe(Members<TouchScrolled>& members);

  Ref<TouchScroller> scroller;

  void OnInitializePotentialDrag(PointerEvent& event) override;
};

// On popups: the map stands still for as long as they are open.
class DisableTouchScroller : public Component {
 public:
  static void Describe(Members<DisableTouchScroller>& members);

 private:
  void OnFrame() override { TouchScroller::Enabled = false; }
  void OnDisabled() override { TouchScroller::Enabled = true; }
};
