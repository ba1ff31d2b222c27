/*
 * Scales a camera's orthographic size with the height by width of the shown picture, on the tall
 * screens that CheckOrthoSize lets through.
 */
#include "ui/screens/CameraOrthoSizeCtrl.h"

#include "core/helpers/QivUILib.h"
#include "engine/picture/Camera.h"
#include "ui/screens/ViewPortRectManager.h"

COMPONENT(CameraOrthoSizeCtrl, Component) { FIELDS(baseOrthoSize, camera, forceCameraUpdate); }

void CameraOrthoSizeCtrl::CheckOrthoSize(bool check) {
  const bool isTall = QivUILib::ScreenAspectRatio() == QivUILib::ARRange::MORE_IPHONE;
  if (check && (QivUILib::IsIphoneX() || (isTall && forceCameraUpdate))) UpdateOrthoSize();
}

void CameraOrthoSizeCtrl::UpdateOrthoSize() {
  // baseOrthoSize holds for 16:9; at a shown shape of 2 a base of 4 becomes 4.5.
  camera->orthographicSize = ViewPortRectManager::ShownShape() * baseOrthoSize / 1.777778f;
}
