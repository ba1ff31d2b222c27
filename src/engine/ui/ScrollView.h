#pragma once

#include "engine/ui/Pointer.h"
#include "engine/world/WidgetEvent.h"

// Moves its content under the finger, lets it run on and pulls it back to its edges. It goes on while game time stands
// still. The drag handlers may be overridden, and called by a view inside this one that leaves it a drag.
class ScrollView : public Component, public DragHandler {
 public:
  static void Describe(Members<ScrollView>& members);

  Ref<GameObject> content;
  Ref<GameObject> viewport;  // holds the content; none is the own rectangle
  bool horizontal = false;
  bool vertical = true;
  bool elastic = true;  // may be pulled beyond its edges
  bool inertia = true;
  float decelerationRate = 0.135f;  // the share of the speed that is left after a second
  WidgetEvent<Vector2> onValueChanged;

  // From 0 at the left and at the bottom to 1 at the right and at the top.
  Vector2 NormalizedPosition() const;
  void SetNormalizedPosition(Vector2 position);
  float HorizontalPosition() const { return NormalizedPosition().x; }
  void SetHorizontalPosition(float position) { SetNormalizedPosition({position, NormalizedPosition().y}); }
  float VerticalPosition() const { return NormalizedPosition().y; }
  void SetVerticalPosition(float position) { SetNormalizedPosition({NormalizedPosition().x, position}); }
  void StopMovement() { velocity = {}; }
  Vector2 Velocity() const { return velocity; }  // units in a second
  // A finger on what runs faster only stops it: it was meant for what is gone.
  static constexpr float fastestToTap = 200;

  void OnInitializePotentialDrag(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 protected:
  void OnDisabled() override;
  void OnLateFrame() override;

 private:
  const GameObject& Port() const { return viewport ? *viewport : *gameObject; }
  // The content seen from the viewport; one that is smaller counts as large as the viewport.
  Rect ContentRect() const;
  // How far the content has to go back after such a move so that no gap is left at an edge.
  Vector2 WayBack(Vector2 move) const;
  void MoveContent(Vector2 to);
  float Glide(float place, float back, float& speed) const;

  bool dragging = false;
  Vector2 velocity;
  Vector2 pressedAt;
  Vector2 contentAt;
  Vector2 placeBefore;
  Vector2 reported{-1, -1};
};
