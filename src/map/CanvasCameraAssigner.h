#pragma once

#include "map/MapGameSceneTransitioner.h"

class Canvas;

// Map and level have cameras of their own: after each switch the canvas is shown by the one that is then the main one.
class CanvasCameraAssigner : public Component {
 public:
  static void Describe(Members<CanvasCameraAssigner>& members);

  Ref<Canvas> targetCanvas;

  void AssignMainCameraToCanvas(ActiveScene activeScene);

 private:
  void OnStarted() override;
  void OnDestroyed() override;
};
