#pragma once

#include "engine/ui/Pointer.h"
#include "engine/world/Component.h"

// While it is dragged, a small copy of its object follows the finger above everything else.
class DragGameObj : public Component, public DragHandler {
 public:
  static void Describe(Members<DragGameObj>& members);

  bool dragOnSurfaces = true;  // the copy lies in the plane of what is below the finger, else in that of the canvas
  float DragIconScale = 0.5f;
  Vector3 delta{0.4f, 1.4f, 0};  // from the finger to the copy

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 private:
  void SetDraggedPosition(const PointerEvent& event);

  Ref<GameObject> m_DraggingIcon;
  Ref<GameObject> m_DraggingPlane;
};
