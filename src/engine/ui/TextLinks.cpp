/*
 * Passes on the address of the link at a click's world point; without a text, a camera or a link
 * there, nothing is raised.
 */
#include "engine/ui/TextLinks.h"

#include "engine/picture/Camera.h"
#include "engine/text/Text.h"

COMPONENT(TextLinks, Component) { FIELDS(onLink); }

void TextLinks::OnPointerClick(PointerEvent& event) {
  const Ref<AnyText> text = gameObject->Get<AnyText>();
  if (!text || !event.camera) return;
  const std::string address = text->LinkAt(event.camera->ScreenToWorld(event.position));
  if (!address.empty()) onLink.Raise(address);
}
