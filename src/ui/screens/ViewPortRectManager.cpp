/*
 * Limits the picture to a range of screen shapes. Init works out which part of the screen the
 * picture may fill and then subscribes to scene changes, upon which SetCameraViewport gives that
 * part to the main camera. On screens within the limits the cameras are left alone.
 */
#include "ui/screens/ViewPortRectManager.h"

#include <limits>

#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "social/Communicator.h"

namespace {

constexpr float TALLEST = Communicator::SupportedAspectRatio::MAX_ASPECT_RATIO;
constexpr float WIDEST = Communicator::SupportedAspectRatio::MIN_ASPECT_RATIO;

}  // namespace

void ViewPortRectManager::Init() {
  QivSingleton::Init();
  CalculateViewPortRect(false);
  Scenes::Loaded->AddOnce(this, &ViewPortRectManager::OnSceneLoaded);
  // Map and level have cameras of their own.
  MapGameSceneTransitioner::OnSceneSwitched->AddOnce(this, &ViewPortRectManager::OnSceneSwitched);
}

void ViewPortRectManager::CalculateViewPortRect(bool forceRefresh) {
  // Within the limits position and size stay empty, so there each call measures again.
  if (!forceRefresh && position && size) return;
  const auto width = static_cast<float>(Screen::Width()), height = static_cast<float>(Screen::Height());
  needAdjustment = height / width > TALLEST || height / width < WIDEST;
  if (!needAdjustment) return;
  if (height / width > TALLEST) {
    // If TALLEST were 2, a screen of 1000 by 2500 would give 500 / 2500 = 0.2, so the picture
    // would start at 0.1 and be 0.8 high.
    const float bars = (height - TALLEST * width) / height;
    position = Vector2{0, bars / 2};
    size = Vector2{1, 1 - bars};
  } else {
    // The same sideways, where height / WIDEST is the greatest width that the picture may have.
    const float bars = (width - height / WIDEST) / width;
    position = Vector2{bars / 2, 0};
    size = Vector2{1 - bars, 1};
  }
}

float ViewPortRectManager::ShownShape() {
  return std::clamp(static_cast<float>(Screen::Height()) / static_cast<float>(Screen::Width()), WIDEST, TALLEST);
}

void ViewPortRectManager::SetCameraViewport() {
  // position and size are read below without a check, so needAdjustment may be true only when both
  // are set.
  if (!needAdjustment) return;
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  // The main camera draws only inside its viewport, so something else has to clear the strips
  // beside it.
  if (!blackCam) {
    // It draws nothing but the bars, before all others.
    blackCam = gameObject->Add<Camera>();
    blackCam->clearColor = Color::Black();
    blackCam->depth = static_cast<float>(std::numeric_limits<int>::min());
    blackCam->layers = 0;
    blackCam->orthographicSize = camera->orthographicSize;
  }
  camera->viewport = {position->x, position->y, size->x, size->y};
}
