#pragma once

#include "engine/world/Component.h"

class Camera;

// Lets a camera show as much from side to side on tall phones as on others.
class CameraOrthoSizeCtrl : public Component {
 public:
  static void Describe(Members<CameraOrthoSizeCtrl>& members);

  float baseOrthoSize = 4;
  Ref<Camera> camera;
  bool forceCameraUpdate = false;

  void CheckOrthoSize(bool check);
  void UpdateOrthoSize();

 private:
  void OnCreated() override { CheckOrthoSize(true); }
};
