#include "ui/screens/SetCanvasSetting.h"

#include "engine/picture/Screen.h"
#include "engine/ui/Canvas.h"

COMPONENT(SetCanvasSetting, Component) {
  members("enablePixelPerfect", &SetCanvasSetting::enablePixelPerfect);
  members("changeRefResolution", &SetCanvasSetting::changeRefResolution);
  members("renderMode", &SetCanvasSetting::renderMode);
}

void SetCanvasSetting::OnEnabled() {
  const Ref<Canvas> c = gameObject->Get<Canvas>();
  const float shape = static_cast<float>(Screen::Height()) / static_cast<float>(Screen::Width());
  if (shape >= 1.7778f) c->match = 0;
  if (shape <= 1.3334f) c->match = 1;
}
