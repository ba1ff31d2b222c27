/*
 * Gives a canvas the current main camera each time a scene switch is announced, from its start
 * until it is destroyed.
 */
#include "map/CanvasCameraAssigner.h"

#include "core/Constants.h"
#include "engine/picture/Camera.h"
#include "engine/ui/Canvas.h"

COMPONENT(CanvasCameraAssigner, Component) { FIELDS(targetCanvas); }

void CanvasCameraAssigner::OnStarted() {
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &CanvasCameraAssigner::AssignMainCameraToCanvas);
}

void CanvasCameraAssigner::OnDestroyed() {
  MapGameSceneTransitioner::OnSceneSwitched->Remove(this, &CanvasCameraAssigner::AssignMainCameraToCanvas);
}

void CanvasCameraAssigner::AssignMainCameraToCanvas(ActiveScene) {
  if (!targetCanvas) return Log::Warning("Canvas reference is not set on " + gameObject->Name());
  // Looked up anew at each switch, since the main camera may be another one by then. If there is
  // none, the canvas keeps what it had.
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return Log::Warning("No MainCamera found in scene: " + Constants::Levels::GetActiveSceneName());
  targetCanvas->worldCamera = camera;
  QivLog::WarnBlue("Assigned main camera to canvas: " + camera->gameObject->Name());
}
