#pragma once

#include "engine/ui/Pointer.h"
#include "engine/world/Component.h"

class DragGameObj;
class Image;
class Sprite;

// A place where dragged objects can be dropped. It lights up while one is above it.
class DropGameObj : public Component, public DropHandler, public HoverHandler {
 public:
  static void Describe(Members<DropGameObj>& members);

  Event<Ref<DragGameObj>> objectDropped, objectEntered, objectExited;
  Ref<Image> containerImage;
  Color highlightColor{1, 0.92156863f, 0.015686275f, 1};

  void OnDrop(PointerEvent& event) override;
  void OnPointerEnter(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;

  // Nothing in the game calls this yet.
  // The picture of what is being dragged.
  static Ref<Sprite> GetDropSprite(const PointerEvent& event);

 private:
  void OnEnabled() override;
  void SetColor(Color color);

  Color normalColor;
};
