/*
 * Copies the object when a drag begins, moves the copy with each drag event and destroys it at the
 * end. The plane is remembered between events, so the copy stays on the last one while nothing
 * suitable is below the finger.
 */
#include "ui/dragging/DragGameObj.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/ScreenPoints.h"

COMPONENT(DragGameObj, Component) { FIELDS(dragOnSurfaces, DragIconScale, delta); }

void DragGameObj::OnBeginDrag(PointerEvent& event) {
  const Ref<Canvas> canvas = gameObject->GetAbove<Canvas>();
  if (!canvas) return;
  OnEndDrag(event);  // of another finger
  m_DraggingIcon = GameObject::Copy(*gameObject, canvas->gameObject);
  m_DraggingIcon->SetLastSibling();
  // At the default scale of 0.5, an object of 200 by 100 gets a copy of 100 by 50.
  m_DraggingIcon->SetSize(gameObject->Size() * DragIconScale);
  // What lies below the finger still gets its touches.
  Ref<CanvasGroup> group = m_DraggingIcon->Get<CanvasGroup>();
  if (!group) group = m_DraggingIcon->Add<CanvasGroup>();
  group->blocksRaycasts = false;
  m_DraggingPlane = dragOnSurfaces ? gameObject : canvas->gameObject;
  SetDraggedPosition(event);
}

void DragGameObj::OnDrag(PointerEvent& event) {
  // A drag that began without a canvas above it has no copy to move.
  if (m_DraggingIcon) SetDraggedPosition(event);
}

void DragGameObj::OnEndDrag(PointerEvent&) {
  if (m_DraggingIcon) m_DraggingIcon->Destroy();
}

void DragGameObj::SetDraggedPosition(const PointerEvent& event) {
  if (dragOnSurfaces && event.over && event.over->IsRect()) m_DraggingPlane = event.over;
  if (!m_DraggingPlane || !event.camera) return;
  const std::optional<Vector3> point = WorldPointAt(*m_DraggingPlane, event.position, *event.camera);
  // Without a point on the plane the copy keeps its last position and rotation.
  if (!point) return;
  m_DraggingIcon->SetPosition(*point + delta);
  m_DraggingIcon->SetRotation(m_DraggingPlane->Rotation());
}
