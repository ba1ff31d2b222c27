/*
 * Turns pointer events into highlight changes and into events about the dragged object. Entering,
 * leaving and dropping all look for a DragGameObj on what is dragged, and raise nothing without
 * one.
 */
#include "ui/dragging/DropGameObj.h"

#include "engine/ui/Image.h"
#include "ui/dragging/DragGameObj.h"

namespace {

Ref<DragGameObj> Dragged(const PointerEvent& event) {
  return event.dragged ? event.dragged->Get<DragGameObj>() : nullptr;
}

}  // namespace

COMPONENT(DropGameObj, Component) { FIELDS(containerImage, highlightColor); }

void DropGameObj::OnEnabled() {
  // Leaving and dropping put this colour back, so a colour given to the image in between is
  // overwritten.
  if (containerImage) normalColor = containerImage->color;
}

void DropGameObj::SetColor(Color color) {
  if (containerImage) containerImage->color = color;
}

void DropGameObj::OnPointerEnter(PointerEvent& event) {
  const Ref<DragGameObj> dragged = Dragged(event);
  if (!dragged) return;
  SetColor(highlightColor);
  objectEntered.Raise(dragged);
}

void DropGameObj::OnPointerExit(PointerEvent& event) {
  // Restored before the check, so the highlight goes even when the dragged object can no longer be
  // found.
  SetColor(normalColor);
  if (const Ref<DragGameObj> dragged = Dragged(event)) objectExited.Raise(dragged);
}

void DropGameObj::OnDrop(PointerEvent& event) {
  SetColor(normalColor);
  if (const Ref<DragGameObj> dragged = Dragged(event)) objectDropped.Raise(dragged);
}

Ref<Sprite> DropGameObj::GetDropSprite(const PointerEvent& event) {
  const Ref<Image> image = event.dragged ? event.dragged->Get<Image>() : nullptr;
  return image ? image->sprite : nullptr;
}
