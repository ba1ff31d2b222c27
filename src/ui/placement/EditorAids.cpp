/*
 * Small components for building scenes. Two of them act, one on a group's alpha and one as a
 * logged measurement; the others only register themselves, one with a field.
 */
#include "ui/placement/EditorAids.h"

#include "engine/culture/Culture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScreenPoints.h"

COMPONENT(HideInEditor, Component) {}

void HideInEditor::OnEnabled() { gameObject->Get<CanvasGroup>()->alpha = IsShow() ? 1 : 0; }

COMPONENT(TestRect, Component) { FIELDS(worldPoint, rectPoint, refRect, update); }

void TestRect::OnFrame() {
  // Clears the request while reading it, so one tick gives one line in the log.
  if (!std::exchange(update, false)) return;
  const Ref<Camera> camera = Camera::Main();
  const Vector2 screen(camera->WorldToScreen(worldPoint->Position()));
  // Where no local point is found, the log shows (0, 0).
  const Vector2 point = LocalPointAt(*refRect, screen, *camera).value_or(Vector2());
  Log::Message(Format("Calculated : ({0:F2}, {1:F2})", point.x, point.y));
}

COMPONENT(SetScale, Component) { FIELDS(scale); }

COMPONENT(RenderOrder, Component) {}

COMPONENT(Edito_MapSceneController, Component) {}
COMPONENT(MoveAnimation, Component) {}
