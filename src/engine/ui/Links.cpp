#include "engine/ui/Links.h"

#include "engine/picture/Camera.h"
#include "engine/text/Text.h"

COMPONENT(Links, Component) { members("onLink", &Links::onLink); }

void Links::OnPointerClick(PointerEvent& event) {
  const Ref<AnyText> text = gameObject->Get<AnyText>();
  if (!text || !event.camera) return;
  const std::string address = text->LinkAt(event.camera->ScreenToWorld(event.position));
  if (!address.empty()) onLink.Raise(address);
}
