#pragma once

#include "engine/ui/ScrollView.h"

// A list inside another one: it leaves drags across its own direction to the outer list.
class QivScrollRect : public ScrollView {
 public:
  static void Describe(Members<QivScrollRect>& members);

  Ref<ScrollView> Parent;

  void OnInitializePotentialDrag(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 private:
  bool routeToParent = false;
};

// Pins a copy of one row to the edge of the list while that row itself is out of sight.
class ScrollRectClamp : public Component {
 public:
  static void Describe(Members<ScrollRectClamp>& members);

  Ref<GameObject> Content;
  Ref<GameObject> Reference;  // one row
  Ref<GameObject> ScrollViewPort;
  Ref<GameObject> ClampedButton;
  Ref<ScrollView> ClampingScrollRect;
  int Rank = 0;  // of the pinned row, from 1

  void CheckClamping();

 private:
  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnScroll(Vector2) { CheckClamping(); }

  float ContentStartPosition = 0;
};
