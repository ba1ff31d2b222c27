#include "ui/screens/SetCanvasSetting.h"

#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "engine/ui/Canvas.h"

COMPONENT(SetCanvasSetting, Component) {
  members("enablePixelPerfect", &SetCanvasSetting::enablePixelPerfect);
  members("changeRefResolution", &SetCanvasSetting::changeRefResolution);
  members("renderMode", &SetCanvasSetting::renderMode);
}

void SetCanvasSetting::OnCreated() {
  c = gameObject->Get<Canvas>();
  CheckCamera();
  Scenes::Loaded->AddOnce(this, &SetCanvasSetting::OnSceneLoaded);
}

void SetCanvasSetting::OnDestroyed() { Scenes::Loaded->Remove(this, &SetCanvasSetting::OnSceneLoaded); }

void SetCanvasSetting::CheckCamera() {
  if (c && !c->worldCamera) c->worldCamera = Camera::Main();
}

void SetCanvasSetting::OnEnabled() {
  CheckCamera();
  const float shape = static_cast<float>(Screen::Height()) / static_cast<float>(Screen::Width());
  if (shape >= 1.7778f) c->match = 0;
  if (shape <= 1.3334f) c->match = 1;
}
