#pragma once

#include <optional>

#include "map/MapGameSceneTransitioner.h"

class Camera;

// On screens that are much too tall or too wide for the game it shows the game between black bars.
class ViewPortRectManager : public QivSingleton<ViewPortRectManager> {
 public:
  void Init() override;
  // Once; later changes of the screen are not followed unless it is forced.
  void CalculateViewPortRect(bool forceRefresh);
  void SetCameraViewport();
  // Height divided by width of what the bars leave.
  static float ShownShape();

  bool needAdjustment = false;
  std::optional<Vector2> position, size;  // of the picture, in shares of the screen

 private:
  void OnSceneLoaded(const Scenes::LoadNotice&) { SetCameraViewport(); }
  void OnSceneSwitched(ActiveScene) { SetCameraViewport(); }

  Ref<Camera> blackCam;
};
